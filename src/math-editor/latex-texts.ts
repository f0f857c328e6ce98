/**
 * LaTeX as web pages and chat answers hold it: between dollars, in environments of several lines, with
 * commands for its look, and with characters in place of commands.
 */
import { fractionOf, ordinaryForm, pastedForm, RAISED, writeOutSmall } from './characters';
import type { Rules } from './names';
import { meaningOfTyped } from './symbols';
import { wordOfSign } from './words';
import { writeLatex } from './write';

/** Finds any of several patterns. */
const either = (...patterns: string[]) => new RegExp(patterns.join('|'), 'g');

/** Around an environment, braces say nothing more. */
const BRACE = /\\left\s*\\(?:\{|lbrace)[\s{]*(?=\\begin)/g;
const RELATION = String.raw`(?:[=<>]|\\(?:[lg]eq?(?:slant)?|approx)(?![a-z]))`;
/** Marks what stands below each other. */
const ALIGNED = either(
  String.raw`&(?=[\s{}&]*${RELATION})`, // "y &= 2x"
  String.raw`(?<=${RELATION}[\s{}]*)&`, // "y =& 2x"
  String.raw`&(\s*[-+]\s*)&(?=.*${RELATION})`, // "2x &+& 3y = 5"
);
/** Values with their conditions, or several equations. */
const CASES = /\\begin\{([dr]?cases|array|matrix)\}([\s\S]*?)\\end\{\1\}/g;
/** How its columns are set: "{l|r@{\quad}l}". */
const COLUMNS = /^\{(?:[lcr|\s]|@\{[^{}]*\})+\}/;
/** The others hold formulas, a line each. Those "at" columns tell first how many there are. */
const EDGE =
  /\\(begin|end)\{(?:align\w*|equation|gather\w*|split|multline|eqnarray)\*?\}(?:(?<=at\*?\})\{\d+\})?/g;
/** In an equation by itself: "& 2x &+ 3y = 5". Elsewhere, "1 & -2", it parts the cells of a matrix. */
const LEFT_OVER = new RegExp(String.raw`(?:^\s*&|&(?=\s*[-+]))(?=.*${RELATION})`, 'g');
/** Around another pair, brackets say nothing more. */
const NESTED = /\\\[\s*(?=\\\[)|(?<=\\\])\s*\\\]/g;
/** The innermost of several pairs. */
const FORMULA = either(
  String.raw`\$\$((?:(?!\\\[)[^$])+)\$\$`, // "$$x$$"
  String.raw`\\[[(]((?:(?!\\[[(])[\s\S])+?)\\[\])]`, // "\[x\]" and "\(x\)"
  String.raw`(?<![\\\d$])\$((?:(?!\\\[)[^$\n\t])+)\$(?!\d)`, // "$x$", but not "$5 and $6"
);
/** Between the parts of one formula: "$x^2$ + $y^2$ = $25$". */
const JOINT = /(?<=[^\s$\\])\$( [-+−*·×/=<>≤≥ \d.]+)\$/g;

/** The text with each formula of LaTeX on a line of its own, without the words beside it. */
export function formulaLines(text: string): string {
  if (!/[$\\]|&=/.test(text)) return text;
  return withoutCopies(text)
    .replace(/\\\\\[[^\]]*\]/g, '\\\\')
    .replace(BRACE, '')
    .replace(ALIGNED, '$1')
    .replace(CASES, (_, _name, body) => readCases(body.replace(COLUMNS, '')))
    .replace(EDGE, (_, edge) => (edge === 'begin' ? '\\[' : '\\]'))
    .replace(NESTED, '')
    .replace(JOINT, '$1')
    .replace(FORMULA, (formula) => formula.replace(/\s+/g, ' '))
    .split('\n')
    .flatMap((line) => {
      const formulas = [...line.matchAll(FORMULA)].map((found) => found.slice(1).join(''));
      return (formulas.length > 0 ? formulas : [line]).flatMap((it) => it.split('\\\\'));
    })
    .map((line) => line.replace(LEFT_OVER, ''))
    .filter((line) => !/^\s*(?:\$\$|\\[[\]])?\s*$/.test(line))
    .join('\n');
}

/** Encyclopedias copy a formula as it looks, and then as "{\displaystyle …}". */
function withoutCopies(text: string): string {
  const [, ...parts] = text.split('{\\displaystyle');
  if (parts.length === 0) return text;
  const formulas = parts.map((part) => `$$${part.slice(0, endOfGroup(part))}$$`);
  return formulas.join(' ');
}

/** "\{x>0:1,0\}" for cases with conditions; others are equations, a line each. */
function readCases(body: string): string {
  if (!body.includes('&')) return `\\[${body}\\]`;
  const rows = body.split('\\\\').filter((row) => row.trim() !== '');
  const cases = rows.map((row) => {
    const [value, condition] = row.split('&').map((part) =>
      part
        .replace(/\\(?:text|mbox)\w*\s*\{([^{}]*)\}/g, (_, words) =>
          words.replace(/\$|(?<![\\\p{L}])\p{L}{2,}/gu, ''),
        )
        .replace(/\{\s*\}|[.,;](?:\s|\\q?quad)*$/g, '')
        .trim(),
    );
    return condition ? `${condition}:${value}` : value;
  });
  return `\\left\\{${cases.join(',')}\\right\\}`;
}

/** Whether a text can only be read as LaTeX. */
export function isLatex(text: string): boolean {
  return /\\[a-zA-Z{},;:!% ]|[_^]\{|\{,\}/.test(text);
}

/** Commands that say how a formula looks, not what it means. */
const LOOK = new Set(
  `displaystyle textstyle limits boxed vec boldsymbol bm mathbf mathit mathsf rm bf it quad qquad nonumber notag
  big bigl bigr bigm bigg biggl biggr biggm Big Bigl Bigr Bigm Bigg Biggl Biggr Biggm`.split(/\s+/),
);

/** Words in upright letters, which may be a subscript. */
const WORD = /(_\s*\{?\s*)?\\(?:text|textrm|mathrm|operatorname)\s*\{\s*([a-zA-Z0-9]+)\s*\}/g;

/** The "10{,}000" that is no "3{,}14". */
const GROUPED = /(?<![\d}])[1-9]\d{0,2}(?:\{,\}\d{3})+(?![\d{])/g;

/** "sen" in "sen^{2}(x)". */
const CALLED = /(?<![\\a-zA-Z])[a-zA-Z]{2,}(?=(?:\^[{}\d-]+)?\s*(?:\\left\s*)?\()/g;

/** "{}^{2}\\log(8)", where the base stands before the name. */
const OTHER_BASE_OF_LOG = /(?:\{\}|(?<![\w)\]}|!']\s*))\^\s*(\{[^{}]*\}|\w)(?:\s|\\!)*\\log/g;

/** LaTeX with nothing but the formula: "\mathrm{d}x" is "dx", and "3{,}14" is "3.14". */
export function pureLatex(latex: string, rules: Rules): string {
  const withFunction = (letters: string, otherwise = letters) => {
    const name = rules.findFunction?.(letters);
    return name ? `${letters.slice(0, -name.length)}\\operatorname{${name}}` : otherwise;
  };
  return braceArguments(withCommands(latex))
    .replace(/\\([a-zA-Z]+)/g, (command, name) => (LOOK.has(name) ? '' : command))
    .replace(/\\(?:label|tag)\s*\{[^}]*\}/g, '')
    .replaceAll('\\cfrac', '\\frac')
    .replace(/\\[dt]?binom\s*\{([^{}]*)\}\s*\{([^{}]*)\}/g, '\\operatorname{nCr}($1,$2)')
    .replace(OTHER_BASE_OF_LOG, '\\log_$1')
    .replace(/\^\s*\{?((?:\s*\\prime)+)\s*\}?/g, (_, primes) => primes.replaceAll('\\prime', "'"))
    .replace(WORD, (word, subscript, letters) => {
      if (subscript) return `${subscript}{${letters}}`;
      if (letters.length === 1) return ` ${letters}`;
      return rules.names.has(letters) ? `\\operatorname{${letters}}` : withFunction(letters, word);
    })
    .replace(CALLED, (letters) => withFunction(letters))
    .replace(GROUPED, (number) => number.replaceAll('{,}', ''))
    .replaceAll('{,}', '.');
}

/** LaTeX with commands in place of signs that stand as characters: "x^{2} ≤ 2π". */
export function withCommands(latex: string): string {
  if (/^[\0-~]*$/.test(latex)) return latex;
  const parts = latex.split(/(\\(?:text|mathrm)\s*\{[^{}]*\})/);
  return braceArguments(parts.map((part, at) => (at % 2 ? part : replaceSigns(part))).join(''));
}

const ROOT = new RegExp(`(${RAISED.source}*)√(\\d[\\d.]*)?`, 'g');

function replaceSigns(latex: string): string {
  return writeOutSmall(pastedForm(latex), '{}', (num, den) => `\\frac{${num}}{${den}}`)
    .replace(
      ROOT,
      (_, index, number) =>
        `\\sqrt${index && `[${ordinaryForm(index)}]`}${number ? `{${number}}` : ' '}`,
    )
    .replace(/[^\0-~]/gu, (sign) => {
      const fraction = fractionOf(sign);
      if (fraction) return writeLatex([fraction]);
      const word = wordOfSign(sign);
      const meaning = word ? `\\${word}` : meaningOfTyped(sign);
      // The blank parts a command from a letter behind it.
      return meaning[0] === '\\' ? `${meaning} ` : meaning;
    });
}

/** "\sqrt(x+1)" means the root of all that the bracket holds, and "x^(2)" has an exponent. */
function braceArguments(latex: string): string {
  const closing: string[] = [];
  const bracket = /(\\sqrt(?:\[[^\]]*\])?\s*|[\^_])\(|[()]/g;
  const braced = latex.replace(bracket, (found, before) => {
    if (found === ')') return closing.pop() ?? found;
    closing.push(before ? '}' : ')');
    return before ? `${before}{` : found;
  });
  return braced + closing.filter((it) => it === '}').join('');
}

/** The place of the brace that closes the group in which a text begins. */
function endOfGroup(text: string): number {
  let at = 0;
  for (let level = 1; at < text.length; at++) {
    if (text[at] === '\\') at++;
    else if (text[at] === '{') level++;
    else if (text[at] === '}' && --level === 0) break;
  }
  return at;
}
