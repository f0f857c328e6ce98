/**
 * Keeps the focus of the page inside an element once it is there. What loses it to the page, such as
 * a field that closes, leaves it to the element itself, whose keys thus go on working. Where the user
 * turns to another part of the page, the focus is free to go.
 */
export class FocusKeeper {
  private _isKeeping = false;
  /** The focus is on its way there; until it arrives, the page seems to have it. */
  private _destination: EventTarget | null = null;

  constructor(private readonly _element: HTMLElement) {
    _element.tabIndex = -1;
    _element.style.outline = 'none';
    // Before anybody else hears of it, whose answer may be an update.
    _element.addEventListener('blur', this._onLeaving, true);
    _element.addEventListener('focusout', this._onFocusOut);
    _element.addEventListener('keydown', this._onKey, true);
    _element.addEventListener('keyup', this._onKey, true);
    for (const type of turns) window.addEventListener(type, this._onTurn, true);
  }

  /** To be called when elements may have gone: browsers tell nothing of the focus that goes along. */
  update() {
    if (this._destination instanceof Node && this._destination.isConnected) return;
    const { activeElement, body } = document;
    const isFree = activeElement === body || activeElement === null;
    if (this._isKeeping && isFree) this._element.focus({ preventScroll: true });
  }

  destroy() {
    this._element.removeEventListener('blur', this._onLeaving, true);
    this._element.removeEventListener('focusout', this._onFocusOut);
    this._element.removeEventListener('keydown', this._onKey, true);
    this._element.removeEventListener('keyup', this._onKey, true);
    for (const type of turns) window.removeEventListener(type, this._onTurn, true);
  }

  private _onLeaving = ({ relatedTarget }: FocusEvent) => {
    this._destination = relatedTarget;
  };

  private _onFocusOut = ({ relatedTarget }: FocusEvent) => {
    if (!relatedTarget) this.update();
  };

  /** Behind the last control, the Tab key leaves the page. */
  private _onKey = ({ type, key }: KeyboardEvent) => {
    this._isKeeping = type === 'keyup' || key !== 'Tab';
  };

  private _onTurn = ({ target }: Event) => {
    this._destination = null;
    this._isKeeping = this._element.contains(target as Node);
    this.update();
  };
}

/** By these the user turns to a part of the page. */
const turns = ['pointerdown', 'focusin'];
