/**
 * Typeset formulas of web pages as LaTeX: MathML, and what KaTeX draws, which are layers above each other. Of the
 * latter, a selection may have a part.
 */

/** KaTeX, which chats and courses use, writes each formula twice: as MathML that nobody sees, and drawn. */
export const FORMULA = 'math, .katex-html';
/** Stands for what is drawn in a way that is not read, such as accents and matrices. */
const UNCLEAR = '\ufffd';

/** Nothing where a formula is unclear. */
export function writeFormula(node: Element): string | undefined {
  // The second time
  if (node.matches('.katex-mathml + .katex-html')) return '';
  const latex = writeMath(node);
  if (latex.includes(UNCLEAR)) return undefined;
  // KaTeX draws this stroke over "=" for "≠".
  return latex.replace(/\ue020(.)/gu, (_, sign) => `${sign}\u0338`.normalize());
}

/** Elements of MathML as LaTeX, with the places of their parts. */
const FORMS = new Map([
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
  if (node instanceof Text) return writeSigns(node.data);
  if (!(node instanceof Element)) return '';
  const { localName } = node;
  const writeParts = () => Array.from(node.children, writeMath);
  const form = FORMS.get(localName);
  // Only one part may be selected.
  if (form && node.children.length > 1) {
    const parts = writeParts();
    const isBinomial = Number.parseFloat(node.getAttribute('linethickness') ?? '') === 0;
    return (isBinomial ? '\\binom{0}{1}' : form).replace(/\d/g, (at) => parts[Number(at)] ?? '');
  }
  if (localName === 'mtr') {
    const cells = writeParts().filter((it) => !NUMBER.test(it));
    return `${cells.join('&')}\\\\`;
  }
  if (localName === 'mtable') {
    const name = node.previousElementSibling?.textContent === '{' ? 'cases' : 'aligned';
    return `\\begin{${name}}${writeParts().join('')}\\end{${name}}`;
  }
  if (node.matches('.vlist')) return writeLayers(node);
  if (node.matches('mfenced')) return UNCLEAR;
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
function writeLayers(list: Element): string {
  const layers = Array.from(list.children) as HTMLElement[];
  const parts = layers.map(writeMath);
  const all = parts.join('');
  const find = (drawn: string) => layers.findIndex((it) => it.lastElementChild?.matches(drawn));
  const bar = find('.frac-line');
  if (parts[bar - 1] && parts[bar + 1]) return `\\frac{${parts[bar + 1]}}{${parts[bar - 1]}}`;
  const place = list.parentElement?.parentElement?.parentElement;
  if (place?.matches('[class$="root"]')) return `\\sqrt[${all}]`;
  if (find('.hide-tail') >= 0)
    return place?.querySelector('[class$="root"]') ? `{${all}}` : `\\sqrt{${all}}`;
  if (place?.matches('.mfrac') && parts[1]) return `\\binom{${parts[1]}}{${parts[0]}}`;
  if (!all || find('.fbox') >= 0 || place?.matches('.mfrac, .sqrt')) return all;
  if (!place?.matches('.msupsub, .op-limits')) return UNCLEAR;
  // All stand on struts of one height.
  const strut = layers.at(-1)?.firstElementChild as HTMLElement | null | undefined;
  const base = -Number.parseFloat(strut?.style.height ?? '');
  let [line, scripts] = ['', ''];
  for (const [at, { style }] of layers.entries()) {
    const depth = Number.parseFloat(style.top) - base;
    if (Math.abs(depth) > 0.1) scripts += `${depth > 0 ? '_' : '^'}{${parts[at]}}`;
    else line += parts[at];
  }
  return line + scripts;
}
