/**
 * A small bubble that explains a part of a screen. It shows when the pointer has rested on its hit
 * area, or on a tap, and can be pinned. It lies in the nearest tap container, so that no scrolling
 * panel cuts it off, and goes when its target moves away under it.
 */
import $ from 'jquery';
import { ESCAPE, lookup } from '#keys';
import { Class, const as constant, type LMRView, mountToNode, unmountFromNode } from '#lmrview';
import { type Gravity, TooltipView } from './tooltip-view';

interface TooltipProps {
  /** The text, or LaTeX; nothing shows while it is empty. */
  tooltip: () => string;
  gravity?: () => Gravity;
  /** Moves the bubble, in pixels. */
  offset?: () => { top?: number; left?: number };
  renderAsLatex?: () => boolean;
  /** How long the pointer must rest, in milliseconds. */
  delay?: () => number;
  /** Keeps the bubble from showing by hovering; taps still act. */
  disabled?: () => boolean;
  /** A class for the bubble. */
  class?: () => string;
  targetClickBehavior?: () => 'hide' | 'show' | 'stick';
}

interface Bubble {
  mountPoint: HTMLElement;
  view: LMRView;
  /** Where the hit area stood when the bubble was shown. */
  left: number;
  top: number;
  /** Ends what listens for it on the page. */
  watch: AbortController;
}

const showDelay = 500;
const hideDelay = 150;
/** Pixels that the target may move while the bubble stays. */
const tolerance = 3;
/** A tap may take the keypad away. For this long, in milliseconds, rows move into its room. */
const settleTime = 300;

/** The children are the hit area's content. */
export class Tooltip extends Class<TooltipProps> {
  private _mayShow!: boolean;
  private _isStuck!: boolean;
  private _tapTime!: number;
  /** Shows or hides the bubble later; one of them at most waits. */
  private _timer: number | undefined;
  private _bubble: Bubble | undefined;

  override init() {
    this._mayShow = true;
    this._isStuck = false;
    this._tapTime = 0;
  }

  template() {
    return (
      <div
        class="lmr-tooltip-hit-area-container"
        handleevent="true"
        onMount={(node) => this._listenToHover(node)}
        onTap={() => this._tap()}
      >
        {this.children}
      </div>
    );
  }

  override didUpdate() {
    this._refresh();
  }

  override willUnmount() {
    this._mayShow = false;
    this._cancelTimer();
    this._hide();
  }

  private _behavior(): 'hide' | 'show' | 'stick' {
    return this.props.targetClickBehavior?.() ?? 'hide';
  }

  /** The bubble listens like the hit area: the pointer may move onto it. */
  private _listenToHover(element: HTMLElement): void {
    $(element)
      .on('hovershow', (event) => {
        if (event.target !== element || this.props.disabled?.()) return;
        this._startTimer(() => this._show(), this.props.delay?.() ?? showDelay);
      })
      .on('hoverhide', (event) => {
        if (event.target !== element || this._isStuck) return;
        this._startTimer(() => this._hide(), hideDelay);
      });
  }

  private _startTimer(run: () => void, delay: number): void {
    this._cancelTimer();
    this._timer = window.setTimeout(run, delay);
  }

  private _cancelTimer(): void {
    clearTimeout(this._timer);
  }

  private _tap(): void {
    const behavior = this._behavior();
    this._tapTime = performance.now();
    if (behavior === 'hide' || this._isStuck) {
      this._hide();
    } else {
      this._show();
      if (behavior === 'stick') this._stick();
    }
  }

  private _show(): void {
    const hitArea = this.findRootNode();
    const container = hitArea.closest('.lmr-tap-container');
    if (!this._mayShow || this._bubble || this.props.tooltip() === '' || !container) return;
    const mountPoint = document.createElement('div');
    mountPoint.className = 'lmr-tooltip-mount-pt';
    container.append(mountPoint);
    this._listenToHover(mountPoint);
    $(mountPoint).on('lmr-tap', () => {
      if (this._behavior() === 'stick') this._stick();
    });
    const { width, height } = hitArea.getBoundingClientRect();
    const place = this._measureOffset(mountPoint);
    const originX = mountPoint.getBoundingClientRect().left;
    const { tooltip, gravity, offset, renderAsLatex } = this.props;
    const view = mountToNode(TooltipView, mountPoint, {
      tooltip,
      class: this.props.class ?? constant(''),
      isStickyNotStuck: () => this._behavior() === 'stick' && !this._isStuck,
      offset: () => offset?.() ?? {},
      gravity: () => gravity?.() ?? 's',
      renderAsLatex: () => Boolean(renderAsLatex?.()),
      hitArea: constant({ ...place, width, height, originX }),
    });
    const watch = new AbortController();
    const { signal } = watch;
    window.addEventListener('scroll', () => this._refresh(), { capture: true, signal });
    const onKey = (event: KeyboardEvent) => lookup(event) === ESCAPE && this._hide();
    document.addEventListener('keydown', onKey, { signal });
    this._bubble = { mountPoint, view, ...place, watch };
    if (this._behavior() === 'show') this._hideOnOutsidePress(this._bubble);
  }

  private _stick(): void {
    if (!this._bubble || this._isStuck) return;
    this._hideOnOutsidePress(this._bubble);
    this._isStuck = true;
    this._refresh();
  }

  private _hideOnOutsidePress({ mountPoint, watch: { signal } }: Bubble): void {
    const onPress = (event: Event) => {
      const target = event.target as Node;
      // A finger on the bubble touches what lies behind it.
      const isFinger =
        event.type === 'touchstart' || (event as PointerEvent).pointerType === 'touch';
      const isOnBubble = mountPoint.contains(target) && !isFinger;
      if (!isOnBubble && !this.findRootNode().contains(target)) this._hide();
    };
    for (const press of ['mousedown', 'touchstart', 'pointerdown']) {
      document.addEventListener(press, onPress, { signal });
    }
  }

  private _hide(): void {
    this._cancelTimer();
    const bubble = this._bubble;
    if (!bubble) return;
    this._bubble = undefined;
    this._isStuck = false;
    bubble.watch.abort();
    unmountFromNode(bubble.mountPoint);
    bubble.mountPoint.remove();
  }

  /** The bubble stays where it was shown; its content follows the owner. Only the tap that pins it may move it. */
  private _refresh(): void {
    const bubble = this._bubble;
    if (!bubble) return;
    const { left, top } = this._measureOffset(bubble.mountPoint);
    const hasMoved =
      Math.abs(left - bubble.left) > tolerance || Math.abs(top - bubble.top) > tolerance;
    if (this.props.tooltip() !== '' && !hasMoved) {
      bubble.view.update();
      return;
    }
    const isSettling = this._isStuck && performance.now() - this._tapTime < settleTime;
    this._hide();
    if (!isSettling) return;
    this._show();
    this._stick();
  }

  private _measureOffset(mountPoint: HTMLElement): { left: number; top: number } {
    const hitArea = this.findRootNode().getBoundingClientRect();
    const origin = mountPoint.getBoundingClientRect();
    return { left: hitArea.left - origin.left, top: hitArea.top - origin.top };
  }
}
