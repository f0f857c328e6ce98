/**
 * Formulas of web pages and documents. The plain text of a copy has lost their shape: a raised 5 makes "105" of
 * "10⁵", and a typeset formula is a line for each of its characters. The HTML that comes with it has both.
 *
 * KaTeX, which chats and courses use, writes each formula twice: as MathML that nobody sees, and drawn with layers
 * above each other. A selection that begins in a formula has only the drawn one.
 */
import { withoutListMarks } from './list-marks';

const SHAPE = /<(?:su[bp]|math)\b|vertical-align: ?su[bp]|class="vlist/i;
/** In characters and elements. Browsers take quadratic time for elements that nest. */
const LONGEST = 10_000;
/** Layers that are not read: accents, matrices, and those of which only a part was selected. Nor are old brackets. */
const UNCLEAR = `.vlist-t:not(.msupsub > *, .op-limits > *, .mfrac > *, .sqrt > :last-child),
  .pstrut:not(.vlist > * > *), mfenced`;
/** What goes on from typed text to typeset, here "□": "y = □", "3□" and "□ + 1". */
const JOINED = /[=<>≤≥+−*·/] ?□|\d□|□ ?[=<>≤≥+−*·/]/;
/** "y = 2 □", "3 - □", "□ - 3" and "(□, □)", unless there are words, where these are dashes and remarks. */
const JOINED_WITHOUT_WORDS = /^(?!.*\p{L}{2}).*(?:[=<>≤≥].*□|[\w)] ?- ?□|□ ?- ?[\w(]|\(□)/u;

/** The text of a paste, with its exponents, indices and typeset formulas. */
export function pastedText({ clipboardData }: ClipboardEvent): string {
  const text = clipboardData?.getData('text/plain') ?? '';
  const html = clipboardData?.getData('text/html') ?? '';
  // Cells have footnotes, and LaTeX is complete.
  if (!SHAPE.test(html) || html.includes('<td') || /[$\\]/.test(text)) return text;
  if (html.replace(/<\/[^<>]*>|(?<=<)[^<>]*>/g, '').length > LONGEST) return text;
  // Line breaks of the source count in code only.
  const lines = html
    .replace(/<pre\b.*?(?:<\/pre|$)|\s+/gs, (it) => (it.startsWith('<') ? it : ' '))
    .replace(/<(?:[bh]r|\/?(?:p|pre|div|li|d[dt]|h\d))\b/g, '\n$&');
  const { body } = new DOMParser().parseFromString(lines, 'text/html');
  for (const copy of body.querySelectorAll('.katex-mathml + .katex-html')) copy.remove();
  if (body.querySelector(UNCLEAR)) return text;
  if (body.querySelector('math, .katex-html')) {
    return writePage(body, (it) => it).replace(/.+/g, joinFormula);
  }
  // Only part of a formula
  if (body.querySelector('.vlist-t')) return writeFormula(body);
  const shown = withoutBlanks(body.textContent);
  // The plain text may also have the marks of a list. If it has more, such as that of a picture, it stays as it is.
  const plain = [text, withoutListMarks(text)].find((it) => withoutBlanks(it) === shown);
  if (plain === undefined) return text;
  const signs = plain.trimEnd().match(/\s*\S/g) ?? [];
  let at = 0;
  return writePage(body, (it) => {
    const start = at;
    at += withoutBlanks(it).length;
    return signs.slice(start, at).join('');
  });
}

/** Text around typeset formulas is dropped as prose, but not where a line is one formula. */
function joinFormula(line: string): string {
  const typed = line.replace(/\\\(.*?\\\)/g, '□');
  const isFormula = JOINED.test(typed) || JOINED_WITHOUT_WORDS.test(typed);
  return isFormula ? line.replace(/\\[()]/g, ' ') : line;
}

const withoutBlanks = (text: string) => text.replace(/\s/g, '');

/** What an exponent or index stands behind. */
const VALUE = /[\p{L}\p{N})\]|∫∑∏]$/u;
/** Not "[1]", a footnote, nor "°". */
const SCRIPT = /^[-−–+]?[\p{L}\p{N}(]/u;
/** Exponents of exponents of exponents. A page may nest thousands, which a field takes long to show. */
const HIGHEST = 3;

/** The text of a page, with signs for its exponents and indices and LaTeX for its formulas. */
function writePage(body: HTMLElement, readText: (text: string) => string): string {
  let before = '';
  const write = (node: Node, level: number): string => {
    if (node instanceof Text) {
      const text = readText(node.data);
      before = text.slice(-2) || before;
      return text;
    }
    if (!(node instanceof Element)) return '';
    if (node.matches('math, .katex-html')) return writeFormula(node);
    const { verticalAlign } = (node as HTMLElement).style ?? {};
    const [place] = /su[bp]/.exec(node.localName + verticalAlign) ?? [];
    const isScript = place && level < HIGHEST && VALUE.test(before);
    const parts = Array.from(node.childNodes, (it) => write(it, place ? level + 1 : level));
    const content = parts.join('');
    if (!isScript || !SCRIPT.test(content)) return content;
    return `${place === 'sup' ? '^' : '_'}(${content})`;
  };
  return write(body, 0);
}

function writeFormula(node: Element): string {
  const latex = writeMath(node);
  return latex && `\\(${latex}\\)`;
}

/** Elements of MathML as LaTeX, with the places of their parts. */
const FORMS = new Map([
  ['semantics', '0'],
  ['mfrac', '\\frac{0}{1}'],
  ['mroot', '\\sqrt[1]{0}'],
  ['msup', '0^{1}'],
  ['mover', '0^{1}'],
  ['msub', '0_{1}'],
  ['munder', '0_{1}'],
  ['msubsup', '0_{1}^{2}'],
  ['munderover', '0_{1}^{2}'],
]);
/** The cell beside an equation: "(1)" or nothing. */
const NUMBER = /^(?:\\text\{\([^()]*\)\})?$/;

function writeMath(node: Node): string {
  if (!(node instanceof Element)) return writeSigns(node.textContent ?? '');
  const { localName } = node;
  const writeParts = () => Array.from(node.children, writeMath);
  const form = FORMS.get(localName);
  if (form) {
    const parts = writeParts();
    const isBinomial = Number.parseFloat(node.getAttribute('linethickness') ?? '') === 0;
    return (isBinomial ? '\\binom{0}{1}' : form).replace(/\d/g, (at) => parts[Number(at)] ?? '');
  }
  if (localName === 'mtr') {
    const cells = writeParts().filter((it) => !NUMBER.test(it));
    return cells.join('&');
  }
  if (localName === 'mtable') {
    const name = node.previousElementSibling?.textContent === '{' ? 'cases' : 'aligned';
    return `\\begin{${name}}${writeParts().join('\\\\')}\\end{${name}}`;
  }
  if (node.matches('.msupsub, .op-limits, .mfrac, .sqrt')) return writeLayers(node);
  // A decimal comma; the one of a list is followed by a blank.
  if (node.matches('.mord > .mpunct')) return '{,}';
  const content = Array.from(node.childNodes, writeMath).join('');
  if (localName === 'msqrt') return `\\sqrt{${content}}`;
  if (localName === 'mtext' && /[\p{L}\p{N}]/u.test(content)) return `\\text{${content}}`;
  const isName = node.matches('mi, mo, .mop') && /^[a-z]{2,}$/i.test(content);
  return isName ? `\\operatorname{${content}}` : content;
}

function writeSigns(text: string): string {
  return text
    .trim()
    .replace('{', '\\left\\{')
    .replace('}', '\\right\\}')
    .replace(/′/g, '\\prime ')
    .replace(/(?<=\d),/g, '{,}');
}

/** Layers are listed from the bottom up. Of the outermost, some may not be selected. */
function writeLayers(node: Element): string {
  const list = node.lastElementChild?.firstElementChild?.firstElementChild;
  const layers = Array.from(list?.children ?? []) as HTMLElement[];
  const parts = layers.map(writeMath);
  const all = parts.join('');
  if (node.matches('.sqrt')) return all && `\\sqrt{${all}}`;
  if (node.matches('.mfrac')) {
    // The middle one of a fraction is its bar.
    const [den, num] = parts.length === 3 ? [parts[0], parts[2]] : parts;
    if (!den || !num) return all;
    return `\\${parts.length === 3 ? 'frac' : 'binom'}{${num}}{${den}}`;
  }
  // All stand on struts of one height.
  const strut = layers.at(-1)?.firstElementChild as HTMLElement | null | undefined;
  const base = -Number.parseFloat(strut?.style.height ?? '');
  let [line, scripts] = ['', ''];
  for (const [at, { style }] of layers.entries()) {
    const depth = Number.parseFloat(style.top) - base;
    if (Math.abs(depth) > 0.1 && parts[at]) scripts += `${depth > 0 ? '_' : '^'}{${parts[at]}}`;
    else line += parts[at];
  }
  return line + scripts;
}
