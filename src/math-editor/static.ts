/** Typeset math on an element of the page, read-only; editable fields build on it. */
import type { FieldOptions, StaticMath } from './interface';
import type { Rules } from './names';
import { rulesOf, withPageOptions } from './options';
import { readLatex } from './read';
import { render } from './render';
import { speak } from './speech';
import type { Row } from './tree';
import { writeLatex } from './write';

let made = 0;
const fields = new WeakMap<Element, StaticField>();
const documentsWithCopying = new WeakSet<Document>();

export class StaticField implements StaticMath {
  readonly id = ++made;
  data: unknown;
  protected readonly _options: FieldOptions;
  protected readonly _rules: Rules;
  protected readonly _block: HTMLElement;
  protected _root: Row = [];
  protected _label = '';
  private readonly _before: { nodes: ChildNode[]; classes: string | null; role: string | null };

  constructor(
    protected readonly _el: HTMLElement,
    options: FieldOptions = {},
    private readonly _editable = false,
  ) {
    this._options = withPageOptions(options);
    this._rules = rulesOf(options);
    this._before = {
      nodes: [..._el.childNodes],
      classes: _el.getAttribute('class'),
      role: _el.getAttribute('role'),
    };
    const text = _el.textContent ?? '';
    this._block = _el.ownerDocument.createElement('span');
    this._block.className = 'lmr-mf-block';
    this._block.setAttribute('aria-hidden', 'true');
    _el.replaceChildren(this._block);
    _el.classList.add('lmr-mf');
    if (!_editable) {
      if (this._before.role === null) _el.setAttribute('role', 'img');
      fields.set(_el, this);
      offerCopying(_el.ownerDocument);
    }
    if (text.trim() !== '') this.latex(text);
  }

  el(): HTMLElement {
    return this._el;
  }

  latex(): string;
  latex(text: string): void;
  latex(text?: string): string | undefined {
    if (text === undefined) return writeLatex(this._root);
    this._show(readLatex(text, this._rules));
    return undefined;
  }

  html(): string {
    return render(this._root, false).html;
  }

  mathspeak(): string {
    return speak(this._root, this._rules);
  }

  getAriaLabel(): string {
    return this._label;
  }

  setAriaLabel(text: string): void {
    this._label = text;
    this._labelElement();
  }

  reflow(): void {
    this._options.handlers?.reflow?.({ field: this });
  }

  revert(): void {
    fields.delete(this._el);
    const { nodes, classes, role } = this._before;
    this._el.replaceChildren(...nodes);
    restore(this._el, 'class', classes);
    restore(this._el, 'role', role);
    if (!this._editable) this._el.removeAttribute('aria-label');
  }

  /** Shows another formula and reports the new layout. */
  protected _show(root: Row): void {
    this._root = root;
    this._block.innerHTML = render(root, this._editable).html;
    this._labelElement();
    this.reflow();
  }

  protected _labelElement(): void {
    this._el.setAttribute('aria-label', [this._label, this.mathspeak()].filter(Boolean).join(', '));
  }
}

function restore(el: Element, name: string, value: string | null): void {
  if (value === null) el.removeAttribute(name);
  else el.setAttribute(name, value);
}

/** What is copied out of one static field is its LaTeX: for a result, the number itself. */
function offerCopying(page: Document): void {
  if (documentsWithCopying.has(page)) return;
  documentsWithCopying.add(page);
  page.addEventListener('copy', (event) => {
    const selection = page.getSelection();
    const field = fieldAround(selection?.anchorNode);
    if (!field || selection!.isCollapsed || field !== fieldAround(selection!.focusNode)) return;
    event.clipboardData?.setData('text/plain', field.latex());
    event.preventDefault();
  });
}

function fieldAround(node: Node | null | undefined): StaticField | undefined {
  const element = node instanceof Element ? node : node?.parentElement;
  const el = element?.closest('.lmr-mf');
  return el ? fields.get(el) : undefined;
}
