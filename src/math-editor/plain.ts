/**
 * Pasted text to rows. Plain math is typed into an empty formula, but with ordinary precedence: "1/2+3"
 * is a half plus three, whereas a user who types it sees the cursor go on in the denominator.
 */
import { nameLengthAt, type Rules } from './names';
import { readLatex } from './read';
import { atEnd, besides, finishBrackets } from './state';
import { cleanText } from './symbols';
import { type Path, type Row, replaceRow, rowAt } from './tree';
import { typeText } from './typing';

/** Longer texts are no formulas that anyone wants typeset. */
const LONGEST = 3000;

/** Words whose structure has blocks that plain text cannot fill. */
const WITH_LIMITS = /^(sum|prod|int|nthroot|frac)$/;

export function readPasted(pasted: string, rules: Rules): Row {
  // Labels quote their math with backticks.
  const text = pasted.replaceAll('`', '').trim();
  const isLatex = /\\[a-zA-Z]|[_^]\{/.test(text) || text.length > LONGEST;
  return isLatex ? readLatex(text.replace(/^\$+|\$+$/g, ''), rules) : readPlain(text, rules);
}

function readPlain(text: string, rules: Rules): Row {
  const typed = spellOutScripts(cleanText(text)).replace(/\s+/g, ' ');
  const autoWords = rules.autoWords.filter((word) => !WITH_LIMITS.test(word));
  const typingRules = { ...rules, autoWords };
  let state = atEnd([]);
  /** The blocks that typing has opened, each with the place in the text where its content ends. */
  const blocks: { path: Path; end: number }[] = [];
  for (let at = 0; at <= typed.length; at++) {
    while (blocks.length > 0 && (blocks[blocks.length - 1].end <= at || at === typed.length)) {
      const { path } = blocks.pop()!;
      state = { root: withoutBrackets(state.root, path), head: besides(path, 1) };
    }
    const next = typeText(state, typed[at] ?? '', typingRules);
    if (typed[at] === ' ' && !/^[a-zA-Z0-9] [a-zA-Z0-9]$/.test(typed.slice(at - 1, at + 2)))
      continue;
    const opens = next.root !== state.root && !/[([{|_]/.test(typed[at]);
    const isDeeper = next.head.path.length > state.head.path.length || typed[at] === '/';
    state = next;
    if (!opens || !isDeeper) continue;
    const { path } = state.head;
    blocks.push({ path, end: endOfFactor(typed, skipBlank(typed, at + 1), rules) });
  }
  return finishBrackets(state.root);
}

/** "10⁻³" is written as "10^(-3)", and "x₁" as "x_1". */
function spellOutScripts(text: string): string {
  const ordinary = (run: string, small: string) =>
    Array.from(run, (it) => '0123456789+-'[small.indexOf(it)]).join('');
  return text
    .replace(/[⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻]+/g, (run) => `^(${ordinary(run, '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻')})`)
    .replace(/[₀₁₂₃₄₅₆₇₈₉]+/g, (run) => `_${ordinary(run, '₀₁₂₃₄₅₆₇₈₉')}`);
}

/** Brackets around a whole exponent, numerator or denominator have done their work. */
function withoutBrackets(root: Row, path: Path): Row {
  const [last] = path.slice(-1);
  const blocks = last[1] === 'den' ? (['num', 'den'] as const) : [last[1]];
  return blocks.reduce((now, block) => {
    const there: Path = [...path.slice(0, -1), [last[0], block]];
    const [only, more] = rowAt(now, there);
    const encloses = only?.k === 'fence' && only.open === '(' && !more;
    return encloses ? replaceRow(now, there, only.body) : now;
  }, root);
}

/** The end of one number, variable, call or bracket with its powers. */
function endOfFactor(text: string, start: number, rules: Rules): number {
  let at = start;
  while (text[at] === '-' || text[at] === '+') at = skipBlank(text, at + 1);
  const run = matchAt(/[a-zA-Z]+/y, text, at);
  const word = rules.autoWords.find((it) => run.startsWith(it)) ?? '';
  const name = Math.max(nameLengthAt(run, 0, rules), word.length);
  if ('([{'.includes(text[at] ?? ' ')) at = endOfBracket(text, at);
  else if (name > 0) {
    at += name;
    if (text[at] === '^') at = endOfFactor(text, at + 1, rules);
    if (!/^(pi|tau|ans|inf|alpha|beta|theta|phi)/.test(word)) {
      return endOfFactor(text, skipBlank(text, at), rules);
    }
  } else {
    at += run ? 1 : matchAt(/\d*\.?\d*/y, text, at).length || 1;
    if (run) at += matchAt(/\d*'*/y, text, at).length;
    if (run && text[at] === '(') at = endOfBracket(text, at);
  }
  for (;;) {
    if (text[at] === '^') at = endOfFactor(text, skipBlank(text, at + 1), rules);
    else if (text[at] === '_') at += 1 + matchAt(/[a-zA-Z0-9]*/y, text, at + 1).length;
    else if (text[at] === '!') at++;
    else return at;
  }
}

/** Behind the partner of a bracket; the end of the text when it has none. */
function endOfBracket(text: string, start: number): number {
  let depth = 0;
  for (let at = start; at < text.length; at++) {
    if ('([{'.includes(text[at])) depth++;
    else if (')]}'.includes(text[at]) && --depth === 0) return at + 1;
  }
  return text.length;
}

function skipBlank(text: string, at: number): number {
  return text[at] === ' ' ? at + 1 : at;
}

function matchAt(pattern: RegExp, text: string, at: number): string {
  pattern.lastIndex = at;
  return pattern.exec(text)?.[0] ?? '';
}
