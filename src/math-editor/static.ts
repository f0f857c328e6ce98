/** Typeset math that is only read. It listens to nothing on its element. */
import { putLatex } from './clipboard';
import type { MathOptions } from './interface';
import type { Row } from './tree';
import { TypesetField } from './typeset';

const fields = new WeakMap<Element, StaticField>();
const documentsWithCopying = new WeakSet<Document>();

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
    const text = (!isWithin && focusedResult(focused)) || (range && selectedMath(range));
    if (!text) return;
    putLatex(event, text);
    event.preventDefault();
  });
}

/** The math in a range, if it holds nothing else; part of a formula stands for all of it. */
function selectedMath(range: Range): string | undefined {
  const node = range.commonAncestorContainer;
  const element = node instanceof Element ? node : (node.parentElement ?? document.body);
  const around = fields.get(element.closest('.lmr-mf')!);
  const parts = (around ? [around] : fieldsIn(element))
    .map((field) => ({ latex: field.latex(), seen: textWithin(range, field.el()) }))
    .filter(({ seen }) => around || seen !== '');
  const isOnlyMath = parts.map(({ seen }) => seen).join('') === withoutBlanks(range.toString());
  if (!isOnlyMath) return undefined;
  const text = parts.map(({ latex, seen }) => (seen.includes('=') ? latex : numberOf(latex)));
  return withExponent(text.join(' ').replace(/^= ?(?=.)/, ''));
}

function focusedResult(element: Element | null): string | undefined {
  if (!element?.matches('[tabindex="0"]:is(:not([role]), [role="textbox"])')) return undefined;
  const latex = fieldsIn(element).map((field) => field.latex());
  return withExponent(numberOf(latex.join('')));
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
const RESULT = new RegExp(`^[^=]*=(${NUMBER})$`);

/** The number in "m=2.5", or the whole formula. */
function numberOf(latex: string): string {
  return RESULT.exec(latex)?.[1] ?? latex;
}

/** Large and small numbers in the form that spreadsheets read, too. */
function withExponent(latex: string): string {
  return latex.replace(/^(-?[\d.]+)\\times10\^\{(-?\d+)\}$/, '$1e$2');
}
