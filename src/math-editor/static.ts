/** Typeset math that is only read. It listens to nothing on its element. */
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
 * What is copied out of one static field is its LaTeX: for a result, the number without its "=", in the
 * form that spreadsheets read, too.
 */
function offerCopying(page: Document): void {
  if (documentsWithCopying.has(page)) return;
  documentsWithCopying.add(page);
  page.addEventListener('copy', (event) => {
    const selection = page.getSelection();
    const field = fieldAround(selection?.anchorNode);
    if (!field || selection!.isCollapsed || field !== fieldAround(selection!.focusNode)) return;
    const text = field
      .latex()
      .replace(/^=(?=.)/, '')
      .replace(/^(-?[\d.]+)\\times10\^\{(-?\d+)\}$/, '$1e$2');
    event.clipboardData?.setData('text/plain', text);
    event.preventDefault();
  });
}

function fieldAround(node: Node | null | undefined): StaticField | undefined {
  const element = node instanceof Element ? node : node?.parentElement;
  const el = element?.closest('.lmr-mf');
  return el ? fields.get(el) : undefined;
}
