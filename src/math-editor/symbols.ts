/**
 * Every symbol the editor knows: its LaTeX, the character that shows it, its role and its spoken word.
 *
 * A symbol is named by its LaTeX throughout the editor: "x", "7", "\le". Characters outside the table
 * stand for themselves.
 */
import { escapeHtml } from '#core/lib/escape-html';

export type SymbolKind =
  | 'variable' // a letter that may carry an index: x, \theta
  | 'constant' // \pi, \infty
  | 'digit'
  | 'operator'
  | 'relation'
  | 'comma'
  | 'colon'
  | 'dots'
  | 'percent' // "percent of"
  | 'blank'
  | 'prime'
  | 'open'
  | 'close'
  | 'bar'
  | 'plain';

export interface MathSymbol {
  latex: string;
  /** The character shown, ready for HTML. */
  html: string;
  kind: SymbolKind;
  spoken: string;
  italic: boolean;
}

export const PERCENT_OF = '\\%\\operatorname{of}';

/** Kind, then entries "LaTeX character spoken words", separated by bars; "\u2423" stands for a blank. */
const TABLE: [SymbolKind, string][] = [
  [
    'variable',
    `\\alpha α alpha|\\beta β beta|\\gamma γ gamma|\\delta δ delta|\\epsilon ϵ epsilon|\\varepsilon ε epsilon
    |\\zeta ζ zeta|\\eta η eta|\\theta θ theta|\\vartheta ϑ theta|\\iota ι iota|\\kappa κ kappa|\\lambda λ lambda
    |\\mu μ mu|\\nu ν nu|\\xi ξ xi|\\omicron ο omicron|\\varpi ϖ pi|\\rho ρ rho|\\varrho ϱ rho|\\sigma σ sigma
    |\\varsigma ς sigma|\\upsilon υ upsilon|\\phi ϕ phi|\\varphi φ phi|\\chi χ chi|\\psi ψ psi|\\omega ω omega
    |\\Alpha Α upper alpha|\\Beta Β upper beta|\\Gamma Γ upper gamma|\\Delta Δ upper delta|\\Epsilon Ε upper epsilon
    |\\Zeta Ζ upper zeta|\\Eta Η upper eta|\\Theta Θ upper theta|\\Iota Ι upper iota|\\Kappa Κ upper kappa
    |\\Lambda Λ upper lambda|\\Mu Μ upper mu|\\Nu Ν upper nu|\\Xi Ξ upper xi|\\Omicron Ο upper omicron
    |\\Pi Π upper pi|\\Rho Ρ upper rho|\\Sigma Σ upper sigma|\\Tau Τ upper tau|\\Upsilon Υ upper upsilon
    |\\Phi Φ upper phi|\\Chi Χ upper chi|\\Psi Ψ upper psi|\\Omega Ω upper omega`,
  ],
  ['constant', '\\pi π pi|\\tau τ tau|\\infty ∞ infinity|\\emptyset ∅ empty set'],
  [
    'operator',
    `+ + plus|- − minus|\\cdot · times|\\times × times|\\div ÷ divided by|\\pm ± plus or minus
    |\\mp ∓ minus or plus|\\cup ∪ union|\\cap ∩ intersection|\\wedge ∧ and|\\vee ∨ or`,
  ],
  [
    'relation',
    `= = equals|< < less than|> > greater than|\\le ≤ less than or equal to|\\ge ≥ greater than or equal to
    |\\sim ∼ tilde|\\ne ≠ not equal to|\\neq ≠ not equal to|\\approx ≈ approximately equal to|\\cong ≅ congruent to
    |\\equiv ≡ identical to|\\propto ∝ proportional to|\\parallel ∥ parallel to|\\nparallel ∦ not parallel to
    |\\perp ⊥ perpendicular to|\\in ∈ in|\\notin ∉ not in|\\subset ⊂ subset of|\\subseteq ⊆ subset of or equal to
    |\\to → to|\\rightarrow → right arrow|\\leftarrow ← left arrow|\\leftrightarrow ↔ left right arrow
    |\\Rightarrow ⇒ implies|\\Leftrightarrow ⇔ if and only if`,
  ],
  ['comma', ', , comma|; ; semicolon'],
  ['colon', ': : colon'],
  ['dots', '\\ldots … dot dot dot|\\dots … dot dot dot|\\cdots … dot dot dot'],
  ['percent', `${PERCENT_OF} %␣of percent of`],
  ['prime', "' ′ prime|\\prime ′ prime"],
  [
    'open',
    `( ( open parenthesis|[ [ open bracket|\\{ { open brace|\\langle ⟨ open angle bracket
    |\\lfloor ⌊ open floor|\\lceil ⌈ open ceiling`,
  ],
  [
    'close',
    `) ) close parenthesis|] ] close bracket|\\} } close brace|\\rangle ⟩ close angle bracket
    |\\rfloor ⌋ close floor|\\rceil ⌉ close ceiling`,
  ],
  [
    'plain',
    `! ! factorial|. . point|\\% % percent|\\$ $ dollar|\\# # number sign|\\& & ampersand|\\_ _ underscore
    |\\backslash \\ backslash|\\\\ \\ backslash|\\circ ∘ degrees|\\degree ° degrees|\\angle ∠ angle
    |\\triangle △ triangle|\\partial ∂ partial|\\nabla ∇ nabla|\\forall ∀ for all|\\exists ∃ there exists
    |\\neg ¬ not|/ / slash|@ @ at|? ? question mark|" " quote`,
  ],
];

/** Other spellings that are read as the symbol on the right. */
const SPELLINGS = new Map([
  ['\\lt', '<'],
  ['\\gt', '>'],
  ['\\leq', '\\le'],
  ['\\leqslant', '\\le'],
  ['\\geqslant', '\\ge'],
  ['\\geq', '\\ge'],
  ['*', '\\cdot'],
  ['~', '\\sim'],
  ['%', '\\%'],
  ['\\ast', '\\cdot'],
  ['\\land', '\\wedge'],
  ['\\lor', '\\vee'],
  ['\\vert', '|'],
  ['\\lvert', '|'],
  ['\\rvert', '|'],
  ['\\Vert', '\\|'],
  ['\\lbrace', '\\{'],
  ['\\rbrace', '\\}'],
]);

/** What a typed character stands for, where it is not the symbol of that look: keys to type, or LaTeX. */
const TYPED = new Map([
  ['–', '-'],
  ['\u2010', '-'],
  ['—', '-'],
  ['⁄', '/'],
  ['’', "'"],
  ['‘', "'"],
  ['′', "'"],
  ['“', '"'],
  ['”', '"'],
  ['∗', '*'],
  ['⋅', '\\cdot'],
  ['∙', '\\cdot'],
  ['•', '\\cdot'],
  ['…', '...'],
  ['φ', '\\phi'],
  ['ε', '\\epsilon'],
  ['∆', '\\Delta'],
  ['µ', '\\mu'],
  ['º', '\\degree'],
  ['\\', '\\backslash'],
  ['~', '\\sim'],
  ['≦', '\\le'],
  ['⩽', '\\le'],
  ['≧', '\\ge'],
  ['⩾', '\\ge'],
  // What the keys of "[", "<", "," and the like give in Chinese and Japanese input
  ['【', '['],
  ['「', '['],
  ['】', ']'],
  ['」', ']'],
  ['《', '<'],
  ['》', '>'],
  ['、', ','],
  ['。', '.'],
  ['ー', '-'],
  ['〜', '~'],
  // Dead keys by themselves
  ['\u02c6', '^'],
  ['\u02dc', '~'],
  ['・', '\\cdot'],
]);

const symbols = new Map<string, MathSymbol>();
const latexByCharacter = new Map<string, string>();

function define(kind: SymbolKind, latex: string, text: string, spoken: string): void {
  const italic = /^[a-zA-Zα-ωϵϑϕϱϖ]$/.test(text);
  symbols.set(latex, { latex, html: escapeHtml(text), kind, spoken, italic });
  if (!latexByCharacter.has(text)) latexByCharacter.set(text, latex);
}

for (let code = 97; code <= 122; code++) {
  const letter = String.fromCharCode(code);
  define('variable', letter, letter, letter);
  define('variable', letter.toUpperCase(), letter.toUpperCase(), `upper ${letter.toUpperCase()}`);
}
for (const digit of '0123456789') define('digit', digit, digit, digit);
for (const [kind, entries] of TABLE) {
  for (const entry of entries.split('|').map((it) => it.trim())) {
    const [latex, text, ...words] = entry.split(' ');
    if (latex !== '') define(kind, latex, text.replace('␣', ' '), words.join(' '));
  }
}
define('bar', '|', '|', 'vertical bar');
define('bar', '\\|', '∥', 'double bar');
define('blank', '\\space', '\u2005', 'space');
define('blank', '\\ ', '\u2005', 'space');
define('blank', '\\,', '\u2006', '');
define('blank', '\\:', '\u205f', '');
define('blank', '\\;', '\u2005', '');
define('blank', '\\quad', '\u2004\u2004\u2004', '');
define('blank', '\\!', '', '');

/** The symbol that a piece of LaTeX means, or `undefined` for a command that is none. */
export function findSymbol(latex: string): MathSymbol | undefined {
  return symbols.get(latex) ?? symbols.get(SPELLINGS.get(latex) ?? '');
}

/** The symbol that a word such as "pi" stands for. */
export function symbolOfWord(word: string): MathSymbol | undefined {
  return findSymbol(word === 'infinity' ? '\\infty' : `\\${word}`);
}

/** The symbol with this LaTeX; an unknown character, escaped or not, stands for itself. */
export function symbolOf(latex: string): MathSymbol {
  const text = latex.length > 1 && latex[0] === '\\' ? latex.slice(1) : latex;
  return (
    findSymbol(latex) ?? {
      latex,
      html: escapeHtml(text),
      kind: 'plain',
      spoken: text,
      italic: false,
    }
  );
}

/**
 * What a typed character means: the keys to type instead ("-" for a dash), or the LaTeX of a symbol
 * that no key types ("\le" for "≤"). An ordinary character gives itself.
 */
export function meaningOfTyped(character: string): string {
  const typed = TYPED.get(character);
  if (typed !== undefined) return typed;
  return character < '\u0080' ? character : (latexByCharacter.get(character) ?? character);
}

export function isLetterAt(text: string, at: number): boolean {
  const lower = text.charCodeAt(at) | 32;
  return lower >= 97 && lower <= 122;
}

const UNWANTED = /(?![\t\n\r])[\p{Cc}\p{Cf}]/gu;

/** Drops control characters and those that change the direction of the text. */
export function cleanText(text: string): string {
  return /^[ -~]*$/.test(text) ? text : text.replace(UNWANTED, '');
}

/** The characters that a text in LaTeX shows. */
export function plainText(latex: string, keepsBlanks: boolean): string {
  return latex.replace(/\\([a-zA-Z]+|[\s\S])|[{}]|\s/g, (found, escaped?: string) => {
    if (escaped !== undefined) return /^[\s,:;]$/.test(escaped) ? '\u00a0' : escaped;
    return keepsBlanks && found.trim() === '' ? '\u00a0' : '';
  });
}
