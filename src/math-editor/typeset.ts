/** What editable and static fields share: a formula on an element of the page. */
import type { FieldOptions, StaticMath } from './interface';
import type { Rules } from './names';
import { rulesOf, withPageOptions } from './options';
import { readLatex } from './read';
import { render } from './render';
import { speak } from './speech';
import type { Row } from './tree';
import { writeLatex } from './write';

/**
 * Counts the fields created through this module. It is raised before it is read, so the first
 * field gets id 1 and no two fields share one.
 */
let made = 0;

/**
 * Takes over the element when constructed and gives it back in revert(). A subclass decides in
 * _load how a new formula is taken in, and in _writeLabel how the element is labelled.
 */
export abstract class TypesetField implements StaticMath {
  readonly id = ++made;
  data: unknown;
  protected readonly _options: FieldOptions;
  protected readonly _rules: Rules;
  protected readonly _block: HTMLElement;
  /** The text that the element held, which is the field's first LaTeX. */
  protected readonly _firstText: string;
  protected _root: Row = [];
  protected _label = '';
  private _isJoined = false;
  /**
   * The last LaTeX written, with the root it was written from. Rows are never changed in place, so
   * the same root object means that the text still holds.
   */
  private _latex: { root: Row; text: string } | undefined;
  private readonly _nodesBefore: ChildNode[];
  private readonly _attributesBefore: [name: string, value: string | null][];

  constructor(
    protected readonly _el: HTMLElement,
    options: FieldOptions,
    private readonly _editable: boolean,
  ) {
    this._options = withPageOptions(options);
    this._rules = rulesOf(options);
    this._firstText = _el.textContent ?? '';
    // The text, the nodes and the attributes have to be read before replaceChildren and
    // classList.add below, which overwrite what revert() later restores.
    this._nodesBefore = [..._el.childNodes];
    this._attributesBefore = ['class', 'role', 'aria-label'].map((it) => [
      it,
      _el.getAttribute(it),
    ]);
    this._block = _el.ownerDocument.createElement('span');
    this._block.className = 'lmr-mf-block';
    this._block.setAttribute('aria-hidden', 'true');
    _el.replaceChildren(this._block);
    _el.classList.add('lmr-mf');
  }

  el(): HTMLElement {
    return this._el;
  }

  latex(): string;
  latex(text: string): void;
  latex(text?: string): string | undefined {
    // Compared with undefined and not for truth, because an empty text is a valid formula to set:
    // it clears the field.
    if (text !== undefined) {
      this._load(readLatex(text, this._rules));
      return undefined;
    }
    if (this._latex?.root !== this._root) {
      this._latex = { root: this._root, text: writeLatex(this._root) };
    }
    return this._latex.text;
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
    this._writeLabel();
  }

  reflow(): void {
    this._options.handlers?.reflow?.({ field: this });
  }

  revert(): void {
    this._el.replaceChildren(...this._nodesBefore);
    for (const [name, value] of this._attributesBefore) {
      if (value === null) this._el.removeAttribute(name);
      else this._el.setAttribute(name, value);
    }
  }

  /** Takes a formula that was set from outside. */
  protected abstract _load(root: Row): void;

  /** Tells screen readers what the field holds. */
  protected abstract _writeLabel(): void;

  protected _describe(postLabel = ''): string {
    // Empty parts drop out before joining, so a field without a label gives no leading comma.
    return [this._label, this.mathspeak(), postLabel].filter(Boolean).join(', ');
  }

  protected _render(root: Row, isAtRest = false): void {
    const { html, isJoined } = render(root, this._editable, isAtRest);
    this._root = root;
    this._isJoined = isJoined;
    this._block.innerHTML = html;
  }

  /** Gives each node of an editable field its element. */
  protected _split(): void {
    // Renders again only if the last rendering joined nodes; _render then refreshes the flag.
    // Called without isAtRest, it renders with false.
    if (this._isJoined) this._render(this._root);
  }
}
