/**
 * LaTeX as web pages and chat answers hold it: between dollars, in environments of several lines, with
 * commands for its look, and with characters in place of commands.
 */
import { fractionOf, ordinaryForm, pastedForm, RAISED, writeOutSmall } from './characters';
import type { Rules } from './names';
import { meaningOfTyped } from './symbols';
import { wordOfSign } from './words';
import { writeLatex } from './write';

const CASES =
  /\\begin\{([dr]?cases)\}([\s\S]*?)\\end\{\1\}|\\left\s*\\\{\s*\\begin\{(array|aligned)\}(?:\{[^}]*\})?([\s\S]*?)\\end\{\3\}\s*\\right\s*\./g;
const ENVIRONMENT =
  /(?:\$\$|\\\[)?\s*\\begin\{((?:align(?:ed|at)?|equation|gather(?:ed)?|split|multline|eqnarray)\*?)\}([\s\S]*?)\\end\{\1\}\s*(?:\$\$|\\\])?/g;
/** A price is no formula: "$5 and $6". */
const FORMULA =
  /\$\$([^$]+)\$\$|\\\[([\s\S]+?)\\\]|\\\(([\s\S]+?)\\\)|(?<!\\)\$(?!\s)([^$\n\t]*[^$\s])\$(?!\d)|^\s*\$([^$]+)\$\s*$/g;
/** Between the parts of one formula: "$x^2$ + $y^2$ = $25$". */
const JOINT = /(?<=[^\s$\\])\$( +[-+−*·×/=<>≤≥][-+−*·×/=<>≤≥ \d.]*)\$(?=[^\s$])/g;
const LINE_END = /\\\\(?:\[[^\]]*\])?/;
/** On a line that was copied out of an environment. */
const LAST_LINE_END = new RegExp(`\\s*${LINE_END.source}\\s*$`);

/** The text with each formula of LaTeX on a line of its own, without the words beside it. */
export function formulaLines(text: string): string {
  if (!/[$\\]|&=/.test(text)) return text;
  return withoutCopies(text)
    .replace(CASES, (_, _name, cases, _other, rows) =>
      readCases((cases ?? rows).replace(/\s+/g, ' ')),
    )
    .replace(ENVIRONMENT, (_, _name, body) => {
      const lines = body.replaceAll('&', '').split(LINE_END).join('\\\\');
      return `$$${lines}$$`;
    })
    .replace(JOINT, '$1')
    .replace(FORMULA, (formula) => formula.replace(/\s+/g, ' '))
    .replaceAll('&=', '=')
    .split('\n')
    .map((line) => line.replace(LAST_LINE_END, ''))
    .flatMap((line) => {
      const formulas = [...line.matchAll(FORMULA)].map((found) => found.slice(1).join(''));
      if (formulas.length === 0) return line;
      return formulas.flatMap((it) => it.split(LINE_END)).filter((it) => it.trim() !== '');
    })
    .join('\n');
}

/** Encyclopedias copy a formula as it looks, and then as "{\displaystyle …}". */
function withoutCopies(text: string): string {
  const [, ...parts] = text.split(/\{\\displaystyle(?![a-zA-Z])/);
  if (parts.length === 0) return text;
  const formulas = parts.map((part) => `$$${part.slice(0, endOfGroup(part, 0, '{}'))}$$`);
  return formulas.join(' ');
}

/** "\{x>0:1,0\}" for cases with conditions; others are equations, a line each. */
function readCases(body: string): string {
  if (!body.includes('&')) return `\\begin{gather}${body}\\end{gather}`;
  const rows = body.split(LINE_END).filter((row) => row.trim() !== '');
  const cases = rows.map((row) => {
    const [value, condition] = row.split('&').map((part) =>
      part
        .replace(/\\(?:text|textrm|mathrm|mbox)\s*\{([^{}]*)\}/g, (_, words) =>
          /[<>=≤≥]/.test(words) ? words.replace(/\$|[a-zA-Z]{2,}/g, '') : '',
        )
        .replace(/\{\s*\}/g, '')
        .replace(/^(?:\s|\\q?quad)+|(?:[\s.,;]|\\q?quad)+$/g, ''),
    );
    return condition ? `${condition}:${value}` : value;
  });
  return `\\left\\{${cases.join(',')}\\right\\}`;
}

/** Whether a text can only be read as LaTeX. */
export function isLatex(text: string): boolean {
  return /\\[a-zA-Z{},;:!% ]|[_^]\{|\{,\}/.test(text);
}

const LOOK =
  /\\(?:(?:label|tag)\s*\{[^}]*\}|(?:displaystyle|textstyle|(?:no)?limits|[bB]igg?[lrm]?|boxed|boldsymbol|bm|vec|math(?:bf|it|sf)|rm|bf|it|q?quad|no(?:number|tag))(?![a-zA-Z]))/g;

/** "sen" in "sen^{2}(x)". */
const CALLED = /(?<![\\a-zA-Z])[a-zA-Z]{2,}(?=(?:\^(?:2|\{(?:2|-1)\}))?\s*(?:\\left\s*)?\()/g;

/** "{}^{2}\\log(8)", where the base stands before the name. */
const OTHER_BASE_OF_LOG =
  /(?:\{\s*\}\s*|(?<![\w)\]}|!']\s*))\^\s*(\{[^{}]*\}|\w)(?:\s|\\!)*\\log(?![a-zA-Z])/g;

/** LaTeX with nothing but the formula: "\mathrm{d}x" is "dx", and "3{,}14" is "3.14". */
export function pureLatex(latex: string, rules: Rules): string {
  const withFunction = (letters: string, otherwise = letters) => {
    const name = rules.findFunction?.(letters);
    return name ? `${letters.slice(0, -name.length)}\\operatorname{${name}}` : otherwise;
  };
  return braceRadicands(withCommands(latex))
    .replace(LOOK, '')
    .replace(/\\cfrac(?![a-zA-Z])/g, '\\frac')
    .replace(/\\[dt]?binom\s*\{([^{}]*)\}\s*\{([^{}]*)\}/g, '\\operatorname{nCr}($1,$2)')
    .replace(OTHER_BASE_OF_LOG, '\\log_$1')
    .replace(/\^\s*\{?\s*((?:\\prime\s*)+)\}?/g, (_, primes) =>
      "'".repeat(primes.split('p').length - 1),
    )
    .replace(
      /_\s*(\{?)\s*\\(?:text|textrm|mathrm|operatorname)\s*\{\s*([a-zA-Z0-9]+)\s*\}/g,
      (_, brace, index) => `_{${index}${brace ? '' : '}'}`,
    )
    .replace(/\\(?:mathrm|text)\{([a-zA-Z]+)\}/g, (word, letters) => {
      if (letters.length === 1) return ` ${letters}`;
      return rules.names.has(letters) ? `\\operatorname{${letters}}` : withFunction(letters, word);
    })
    .replace(CALLED, (letters) => withFunction(letters))
    .replace(/\d+(?:\{,\}\d+)+/g, (number) => {
      const isGrouped = /^[1-9]\d{0,2}(?:\{,\}\d{3})+$/.test(number);
      return number.replaceAll('{,}', isGrouped ? '' : '.');
    });
}

/** LaTeX with commands in place of signs that stand as characters: "x^{2} ≤ 2π". */
export function withCommands(latex: string): string {
  if (/^[\0-~]*$/.test(latex)) return latex;
  const parts = latex.split(/(\\(?:text|mathrm)\s*\{[^{}]*\})/);
  return braceRadicands(parts.map((part, at) => (at % 2 ? part : replaceSigns(part))).join(''));
}

const ROOT = new RegExp(`(${RAISED.source}*)√(\\d[\\d.]*)?`, 'g');

function replaceSigns(latex: string): string {
  return writeOutSmall(pastedForm(latex), '{}', (num, den) => `\\frac{${num}}{${den}}`)
    .replace(ROOT, (root, index, number, at, text) => {
      const command = `\\sqrt${index && `[${ordinaryForm(index)}]`}`;
      return number ? `${command}{${number}}` : apart(command, text[at + root.length]);
    })
    .replace(/[^\0-~]/gu, (sign, at, text) => {
      const fraction = fractionOf(sign);
      if (fraction) return writeLatex([fraction]);
      const word = wordOfSign(sign);
      return apart(word ? `\\${word}` : meaningOfTyped(sign), text[at + sign.length]);
    });
}

/** A command word, kept from running into a letter behind it. */
function apart(command: string, next: string | undefined): string {
  return /\\[a-zA-Z]+$/.test(command) && /^[a-zA-Z]/.test(next ?? '') ? `${command} ` : command;
}

/** "\sqrt(x+1)" means the root of all that the bracket holds. */
function braceRadicands(latex: string): string {
  const root = /\\sqrt(?:\[[^\]]*\])?\s*(?=\()/;
  let [done, rest] = ['', latex];
  for (let found = root.exec(rest); found; found = root.exec(rest)) {
    const start = found.index + found[0].length + 1;
    const end = endOfGroup(rest, start, '()');
    done += `${rest.slice(0, start - 1)}{`;
    rest = `${rest.slice(start, end)}}${rest.slice(end + 1)}`;
  }
  return done + rest;
}

/** The place of the closing bracket, one of two characters, of the group that a place stands in. */
function endOfGroup(text: string, start: number, [open, close]: string): number {
  let at = start;
  for (let level = 1; at < text.length; at++) {
    if (text[at] === '\\') at++;
    else if (text[at] === open) level++;
    else if (text[at] === close && --level === 0) break;
  }
  return at;
}
