/**
 * Typeset formulas of web pages as LaTeX: MathML, and what typesetters draw in its place, mostly layers above each
 * other. Of the latter, a selection may have a part.
 */
import { isLate, readPage } from './page-html';

/** Chats and courses write a formula twice: as MathML that nobody sees, or that an attribute keeps, and drawn. */
export const FORMULA = 'math, mjx-math, .katex-html, [data-mathml]';
/** Cells, limits and the like, where they are drawn in a way that is not read. */
const PIECE =
  'mfenced, mfrac, mroot, mjx-dbox:first-child, .mjx-denominator:first-child, .mtd, .mjx-mtd, .mjx-op, .mjx-over, .mjx-under';

/** The parts of an unclear formula are lines of their own, so that they don't run together. */
export function writeFormula(node: Element): string {
  // The second time
  if (node.matches('.katex-html') && node.previousElementSibling?.querySelector('math')) return '';
  if (isCut(node)) return '';
  const attribute = node.getAttribute('data-mathml');
  const latex = writeMath((attribute && readPage(attribute)) || node);
  // This stroke is drawn over "=" for "≠".
  const joined = latex.replace(/\ue020(.)/gu, (_, sign) => `${sign}\u0338`.normalize());
  return joined.trim().replace(/\n+/g, '\n');
}

/** Chromium also leaves out the last signs of a selection where these are no text. */
function isCut(node: Element): boolean {
  if (!node.matches('mjx-math') || node.textContent.trim() !== '') return false;
  let last = node;
  while (last.lastElementChild) last = last.lastElementChild;
  return !last.matches('mjx-c, mjx-tstrut, mjx-mspace');
}

/** Elements as LaTeX, with the places of their parts. */
const FORMS = new Map([
  ['mfrac', '\\frac{0}{1}'],
  ['mroot', '\\sqrt[1]{0}'],
  ['msup', '0^{1}'],
  ['mover', '0^{1}'],
  ['msub', '0_{1}'],
  ['munder', '0_{1}'],
  ['msubsup', '0_{1}^{2}'],
  ['munderover', '0_{1}^{2}'],
  ['mjx-mover', '10'],
  ['mjx-munderover', '10'],
]);
/** Elements or what has such a class as LaTeX, with the place of the content. */
const FRAMES = new Map([
  ['msqrt', '\\sqrt{0}'],
  ['mjx-over', '^{0}'],
  ['mjx-under', '_{0}'],
  ['mjx-sup', '^{0}'],
  ['mjx-sub', '_{0}'],
  ['mjx-num', '\\frac{0}'],
  ['mjx-numerator', '\\frac{0}'],
  ['mjx-dbox', '{0}'],
  ['mjx-denominator', '{0}'],
  ['mjx-root', '\\sqrt[0]'],
  ['mjx-surd', '\\sqrt'],
]);
/** The cell beside an equation: "(1)" or nothing. */
const NUMBER = /^(?:\\text\{\([^()]*\)\})?$/;
/** What is drawn by layers that are listed from the base on. */
const STACK = ':is(.mfrac, .mroot, .msqrt, .msubsup, .mtable, .munderover) > span:not([class])';

/** Puts parts in their places, unless one of them is in pieces. */
function fill(form: string, ...parts: string[]): string {
  if (parts.some((it) => it.includes('\n'))) return splitUp(parts);
  return form.replace(/\d/g, (at) => parts[Number(at)] ?? '');
}
const splitUp = (parts: string[]) => ['', ...parts, ''].join('\n');

function writeMath(node: Node): string {
  if (node instanceof Text) return writeSigns(node.data);
  if (!(node instanceof Element) || isLate()) return '';
  const { localName } = node;
  // Some signs are drawn by the style sheet and have only their number.
  const [, glyph] = /\bmjx-c([\dA-F]{2,5})\b/.exec(node.getAttribute('class') ?? '') ?? [];
  if (glyph) return writeSigns(String.fromCodePoint(Number.parseInt(glyph, 16)).normalize('NFKC'));
  const writeParts = () => Array.from(node.children, writeMath);
  const form = FORMS.get(localName);
  // Only one part may be selected.
  if (form && node.children.length > 1) {
    const isBinomial = Number.parseFloat(node.getAttribute('linethickness') ?? '') === 0;
    return fill(isBinomial ? '\\binom{0}{1}' : form, ...writeParts());
  }
  if (localName === 'mtr') {
    const cells = writeParts().filter((it) => !NUMBER.test(it));
    return `${cells.join('&')}\\\\`;
  }
  if (localName === 'mtable') {
    const before = node.previousElementSibling;
    const name = before && writeMath(before) === '\\left\\{' ? 'cases' : 'aligned';
    return `\\begin{${name}}${writeParts().join('')}\\end{${name}}`;
  }
  // The sign behind the index of a root
  if (node.matches(':is(mjx-root, .mjx-root) + * > :first-child')) return '';
  if (localName === 'mjx-script') return writeScripts(node as HTMLElement);
  if (node.matches('.vlist')) return writeLayers(node);
  if (node.matches(STACK)) return writeStack(node);
  const content = Array.from(node.childNodes, writeMath).join('');
  if (node.matches(PIECE)) return splitUp([content]);
  if (content === ',' && node.matches(':is(mo, .mo, .mpunct):only-child')) return '{,}';
  if (node.matches('[atop] > mjx-num')) return fill('\\binom{0}', content);
  if (node.matches(':is(mjx-surd, .mjx-surd) + *')) return fill('{0}', content);
  const frame = FRAMES.get(localName) ?? FRAMES.get(node.classList[0]);
  if (frame) return fill(frame, content);
  if (node.matches('mn, .mn, .mjx-mn')) return content.replace(/,/g, '{,}');
  if (localName === 'mtext' && /[\p{L}\p{N}]/u.test(content)) return `\\text{${content}}`;
  const isName =
    node.matches('mi, mo, .mi, .mo, .mop, .mjx-mi, .mjx-mo') && /^[a-z]{2,}$/i.test(content);
  return isName ? `\\operatorname{${content}}` : content;
}

function writeSigns(text: string): string {
  return text
    .replace(/[\s\u200b]+/g, ' ')
    .trim()
    .replace('{', '\\left\\{')
    .replace('}', '\\right\\}')
    .replace(/′/g, '\\prime ');
}

/** Layers are listed from the bottom up. Of the outermost, some may not be selected. */
function writeLayers(list: Element): string {
  const layers = Array.from(list.children) as HTMLElement[];
  const parts = layers.map(writeMath);
  const all = parts.join('');
  const find = (drawn: string) => layers.findIndex((it) => it.lastElementChild?.matches(drawn));
  const bar = find('.frac-line');
  if (parts[bar - 1] && parts[bar + 1]) return fill('\\frac{0}{1}', parts[bar + 1], parts[bar - 1]);
  const place = list.parentElement?.parentElement?.parentElement;
  if (place?.matches('[class$="root"]')) return fill('\\sqrt[0]', all);
  if (find('.hide-tail') >= 0)
    return fill(place?.querySelector('[class$="root"]') ? '{0}' : '\\sqrt{0}', all);
  if (place?.matches('.mfrac') && parts[1]) return fill('\\binom{0}{1}', parts[1], parts[0]);
  if (!all || find('.fbox') >= 0 || place?.matches('.mfrac, .sqrt')) return all;
  if (!place?.matches('.msupsub, .op-limits')) return splitUp(parts);
  // All stand on struts of one height.
  const strut = layers.at(-1)?.firstElementChild as HTMLElement | null | undefined;
  const base = -Number.parseFloat(strut?.style.height ?? '');
  let [line, scripts] = ['', ''];
  for (const [at, { style }] of layers.entries()) {
    const depth = Number.parseFloat(style.top) - base;
    if (Math.abs(depth) > 0.1) scripts += fill(depth > 0 ? '_{0}' : '^{0}', parts[at]);
    else line += parts[at];
  }
  return line + scripts;
}

/** An exponent, an index, or both, with a gap between them. */
function writeScripts({ children, style }: HTMLElement): string {
  const [first = '', , second] = Array.from(children, writeMath);
  if (second) return fill('_{0}^{1}', second, first);
  return fill(style.verticalAlign.startsWith('-') ? '_{0}' : '^{0}', first);
}

function writeStack({ children, parentElement }: Element): string {
  const layers = Array.from(children) as HTMLElement[];
  const parts = layers.map(writeMath);
  const tops = layers.map(({ style }) => Number.parseFloat(style.top));
  const kind = parentElement?.className;
  // Binomials have no bar.
  if (kind === 'mfrac' && parts.length > 2) return fill('\\frac{0}{1}', ...parts);
  if (kind === 'msqrt') return parts[0];
  if (kind !== 'msubsup') return splitUp(parts);
  return parts
    .map((it, at) => (at === 0 ? it : fill(tops[at] < tops[0] ? '^{0}' : '_{0}', it)))
    .join('');
}
