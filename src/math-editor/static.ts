/** Typeset math that is only read. It listens to nothing on its element. */
import { putLatex } from './clipboard';
import type { MathOptions } from './interface';
import type { Row } from './tree';
import { TypesetField } from './typeset';

const fields = new WeakMap<Element, StaticField>();
const documentsWithCopying = new WeakSet<Document>();
/** What holds a calculator, and on the calculators' own pages everything. */
const CALCULATOR = '.lmr-calculator-api-container';
/** What holds the value of a row with the name and the sign before it: who copies the value may begin there. */
const RESULT = '.lmr-evaluation-content';

export class StaticField extends TypesetField {
  constructor(el: HTMLElement, options: MathOptions = {}) {
    super(el, options, false);
    if (!el.hasAttribute('role')) el.setAttribute('role', 'img');
    fields.set(el, this);
    offerCopying(el.ownerDocument);
    if (this._firstText.trim() !== '') this.latex(this._firstText);
  }

  override revert(): void {
    fields.delete(this._el);
    super.revert();
  }

  protected override _load(root: Row): void {
    this._render(root);
    this._writeLabel();
    this.reflow();
  }

  protected override _writeLabel(): void {
    this._el.setAttribute('aria-label', this._describe());
  }
}

/**
 * What is copied out of static fields is their LaTeX. Unless part of it is selected, the result that has
 * the focus is copied: a computed cell, or a parameter of a fit.
 */
function offerCopying(page: Document): void {
  if (documentsWithCopying.has(page)) return;
  documentsWithCopying.add(page);
  page.addEventListener('copy', (event) => {
    const selection = page.getSelection();
    const range = selection?.isCollapsed ? undefined : selection?.getRangeAt(0);
    const focused = page.activeElement;
    const isWithin = !!range && !!focused?.contains(range.commonAncestorContainer);
    const text =
      (!isWithin && focusedResult(focused)) || (range && selectedMath(selection!, range));
    if (!text) return;
    putLatex(event, text);
    event.preventDefault();
  });
}

/** A formula of which something is selected. */
interface Selected {
  field: StaticField;
  seen: string;
}

/** The math in a selection; part of a formula stands for all of it. */
function selectedMath(selection: Selection, range: Range): string | undefined {
  const node = range.commonAncestorContainer;
  const element = node instanceof Element ? node : (node.parentElement ?? document.body);
  const around = fields.get(element.closest('.lmr-mf')!);
  const selected = (around ? [around] : fieldsIn(element))
    .map((field) => ({ field, seen: textWithin(range, field.el()) }))
    .filter(({ seen }) => around || seen !== '');
  const isOnlyMath = selected.map(({ seen }) => seen).join('') === withoutBlanks(range.toString());
  if (isOnlyMath) return asValue(selected.map(writePart).join(' '));
  const results = selected.filter(isResult);
  const ends = results.filter((it) => isAtEnd(selection, it));
  const values = ends.filter(({ seen }) => seen !== '=');
  const isOneRow = new Set(ends.map(wholeOf)).size === 1;
  if (isOneRow && values.length === 1 && !isAtText(selection)) return asValue(writePart(values[0]));
  // A host's own text is copied by the browser, with its look.
  return element.closest(CALCULATOR) && results.length > 0
    ? textWithResults(selection.toString(), selected)
    : undefined;
}

function writePart({ field, seen }: Selected): string {
  return seen.includes('=') ? field.latex() : numberOf(field.latex());
}

/** Whether a formula of a calculator stands by itself, and not among words. */
function isResult({ field }: Selected): boolean {
  const { parentElement, textContent } = field.el();
  return parentElement?.textContent === textContent && parentElement.closest(CALCULATOR) !== null;
}

function wholeOf({ field }: Selected): Element {
  return field.el().closest(RESULT) ?? field.el().parentElement!;
}

function isAtEnd({ anchorNode, focusNode }: Selection, part: Selected): boolean {
  const whole = wholeOf(part);
  return whole.contains(anchorNode) || whole.contains(focusNode);
}

/** Whether a selection begins or ends among words. Who drags beyond a result ends between all texts. */
function isAtText({ anchorNode, focusNode }: Selection): boolean {
  return [anchorNode, focusNode].some(
    (node) => node instanceof Text && !node.parentElement!.closest('.lmr-mf'),
  );
}

/** What the browser copies, with formulas and numbers as they are read: "1 × 10−9" says another one. */
function textWithResults(text: string, selected: Selected[]): string {
  let done = '';
  let rest = text;
  for (const part of selected) {
    const characters = Array.from(part.seen, (it) => `\\u{${it.codePointAt(0)!.toString(16)}}`);
    const found = new RegExp(characters.join('\\s*'), 'u').exec(rest);
    if (!found) continue;
    done += rest.slice(0, found.index) + (isResult(part) ? asValue(writePart(part)) : found[0]);
    rest = rest.slice(found.index + found[0].length);
  }
  return (done + rest).replace(/^\s*=?\s*\n/gm, '');
}

function focusedResult(element: Element | null): string | undefined {
  if (!element?.matches('[tabindex="0"]:is(:not([role]), [role="textbox"])')) return undefined;
  const latex = fieldsIn(element).map((field) => field.latex());
  return asValue(numberOf(latex.join('')));
}

function fieldsIn(element: Element): StaticField[] {
  const elements = [element, ...element.querySelectorAll('.lmr-mf')];
  return elements.flatMap((el) => fields.get(el) ?? []);
}

function textWithin(range: Range, element: Element): string {
  const part = range.cloneRange();
  const whole = new Range();
  whole.selectNodeContents(element);
  if (!range.intersectsNode(element)) return '';
  if (part.compareBoundaryPoints(Range.START_TO_START, whole) < 0) part.setStart(element, 0);
  if (part.compareBoundaryPoints(Range.END_TO_END, whole) > 0) {
    part.setEnd(element, element.childNodes.length);
  }
  return withoutBlanks(part.toString());
}

function withoutBlanks(text: string): string {
  return text.replace(/\s/g, '');
}

const NUMBER = /-?(?:[\d.]+(?:\\times10\^\{-?\d+\})?|\\frac\{\d+\}\{\d+\})/.source;
const VALUE = new RegExp(`^(?:[^=]*=)?(${NUMBER})$`);

/** The number in "m=2.5", or the whole formula. */
function numberOf(latex: string): string {
  return VALUE.exec(latex)?.[1] ?? latex;
}

/** What a result says, large and small numbers in the form that spreadsheets read, too. */
function asValue(latex: string): string {
  return latex.replace(/^= ?(?=.)/, '').replace(/^(-?[\d.]+)\\times10\^\{(-?\d+)\}$/, '$1e$2');
}
