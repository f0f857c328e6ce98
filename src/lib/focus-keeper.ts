/**
 * Gives a calculator the focus that none of its controls has, so that its keys go on working.
 *
 * Others come first. A new rule for a control, a menu or a dialog belongs to them:
 *
 * 1. A press inside `.lmr-do-not-blur` leaves the focus where it is. Elsewhere the browser gives it to what is
 *    pressed, and `end` in touchtracking/gesture.ts takes it from what takes no text.
 * 2. In the graphing calculator, `focusLocation` names the control that has it. Actions call `setFocusLocation`
 *    in graphing-calc/models/focus.ts, and the control follows. For one that is gone, focus/controls.ts beside it
 *    names an heir. After the menu of a row, `closeItemSettingsMenu` in graphing-calc/actions/list-operations.ts
 *    gives the focus back. In the other calculators, basic/model.ts names the focused line.
 * 3. Around the calculator, dialogs give it back to what had it before (`giveFocusBack` in restrict-focus.ts), and
 *    so do the menus of the header (calculator-shell/menu.tsx). For a control that is gone,
 *    calculator-shell/keep-focus.ts finds another.
 * 4. What is left to the page then comes here, unless the user has turned to another part of the page.
 */

/** Keeps the focus of the page inside an element once it is there. */
export class FocusKeeper {
  private readonly _watch = new AbortController();
  private _isKeeping = false;
  /** Runs while the focus may be going into a frame, which no event names. */
  private _leaving: ReturnType<typeof setTimeout> | undefined;
  /** The focus is on its way there; until it arrives, the page seems to have it. */
  private _destination: EventTarget | null = null;
  /** Around what had the focus last, at the start of what the user has pressed since, or where that was. */
  private readonly _place = document.createRange();
  /** Stands there while the Tab key is at work. */
  private readonly _mark = Object.assign(document.createElement('span'), { tabIndex: -1 });

  constructor(private readonly _element: HTMLElement) {
    _element.tabIndex = -1;
    _element.style.outline = 'none';
    this._place.setStart(_element, 0);
    // Before anybody else hears of it, whose answer may be an update.
    const options = { capture: true, signal: this._watch.signal };
    _element.addEventListener('blur', this._onLeaving, options);
    _element.addEventListener('keydown', this._onKey, options);
    _element.addEventListener('keyup', this._onKey, options);
    for (const type of turns) window.addEventListener(type, this._onTurn, options);
    window.addEventListener('keydown', this._onUnusedKey, { signal: this._watch.signal });
  }

  /** To be called when elements may have gone: browsers tell nothing of the focus that goes along. */
  update() {
    if (this._leaving !== undefined) return;
    if (this._destination instanceof Node && this._destination.isConnected) return;
    // In a frame, the focus may have gone to the page around it.
    if (!document.hasFocus()) return;
    const { activeElement, body } = document;
    const isFree = activeElement === body || activeElement === null;
    if (this._isKeeping && isFree) this._element.focus({ preventScroll: true });
  }

  destroy() {
    clearTimeout(this._leaving);
    this._watch.abort();
  }

  private _onLeaving = ({ relatedTarget }: FocusEvent) => {
    this._destination = relatedTarget;
    clearTimeout(this._leaving);
    this._leaving = relatedTarget ? undefined : setTimeout(this._onArrival);
  };

  private _onArrival = () => {
    this._leaving = undefined;
    const { activeElement, body } = document;
    if (activeElement && activeElement !== body) this._turnTo(activeElement);
    else this.update();
  };

  /** Behind the last control, the Tab key leaves the page. */
  private _onKey = ({ type, key }: KeyboardEvent) => {
    this._isKeeping = type === 'keyup' || key !== 'Tab';
  };

  /**
   * From the element itself, the Tab key would lead to its first control. Browsers let it go on from where
   * something had the focus and has gone.
   */
  private _onUnusedKey = ({ key, shiftKey, defaultPrevented }: KeyboardEvent) => {
    if (key !== 'Tab' || defaultPrevented || document.activeElement !== this._element) return;
    this._place.collapse(shiftKey);
    this._place.insertNode(this._mark);
    this._mark.focus({ preventScroll: true });
    this._mark.remove();
  };

  private _onTurn = (event: Event) => {
    const target = event.target as Node;
    // The field around it does not get the focus.
    if (target === this._mark) {
      event.stopImmediatePropagation();
      return;
    }
    this._turnTo(target);
    if (this._isKeeping && event.type === 'pointerdown') {
      this._place.setStart(target, 0);
      this._place.collapse(true);
    } else if (this._isKeeping && target !== this._element) this._place.selectNode(target);
    // Many controls leave the focus where it is, even when that is another calculator. A finger may
    // only want to scroll.
    const isPress = event instanceof PointerEvent && event.pointerType !== 'touch';
    if (isPress && this._isKeeping && !this._element.contains(document.activeElement)) {
      this._element.focus({ preventScroll: true });
    }
  };

  private _turnTo(target: Node) {
    this._destination = null;
    this._isKeeping = this._element.contains(target);
    if (this._isKeeping) abandoned.delete(this._element);
    else abandoned.add(this._element);
    this.update();
  }
}

const abandoned = new WeakSet<Element>();

/**
 * Whether the user has turned from an element to another part of the page. From then on, keys are not
 * meant for the element, even when nothing has the focus any more.
 */
export function isAbandoned(element: Element | undefined): boolean {
  return element !== undefined && abandoned.has(element);
}

/** By these the user turns to a part of the page. */
const turns = ['pointerdown', 'focusin'];
