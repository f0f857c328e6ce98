/** A horizontal slider. It shows the value of its owner and tells what the user asks for. */
import { clamp } from '#core/lib/clamp';
import './slider.css';
import * as keys from '#keys';
import conditionalBlur from '#lib/conditional_blur';
import { shortestDecimalBetween } from '#lib/rounding';
import { Class, type FocusManager, If } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import { DragDrop, type DragRecord } from './dragdrop';

export type SliderAdjustment = 'up' | 'down' | 'bigup' | 'bigdown' | 'min' | 'max';

interface SliderProps {
  min: () => number;
  max: () => number;
  /** The step between tick marks; without one there are none. */
  step: () => number | undefined;
  value: () => number;
  ariaLabel: () => string;
  onDragUpdate: (value: number) => void;
  onKeyboardUpdate: (adjustment: SliderAdjustment) => void;
  onUpPress?: () => void;
  onDownPress?: () => void;
  onEnterPress?: () => void;
  onGrab?: () => void;
  onDrop?: () => void;
  /** The focus of the thumb; both or neither. */
  isFocused?: () => boolean;
  onFocusedChanged?: (focused: boolean, event: FocusEvent) => void;
}

const adjustments = new Map<string | undefined, SliderAdjustment>([
  [keys.LEFT, 'down'],
  [keys.RIGHT, 'up'],
  [keys.PAGEDOWN, 'bigdown'],
  [keys.PAGEUP, 'bigup'],
  [keys.HOME, 'min'],
  [keys.END, 'max'],
]);

/** A finger that moves so far up or down scrolls, in pixels. */
const SCROLL_DISTANCE = 8;

export default class SliderWidget extends Class<SliderProps> {
  private _dragDrop: DragDrop | undefined;
  /** Of a finger, until it moves sideways or taps: it may be there to scroll. */
  private _pendingPress: TapEvent | undefined;
  private _valueAtGrab!: number;
  /** The distance of the tick marks that are drawn, in percent; 0 for none. */
  private _tickSpacing!: number;

  override init() {
    this._tickSpacing = 0;
  }

  template() {
    const { min, max, value, ariaLabel } = this.props;
    return (
      <div
        class={() => ({ 'lmr-slider-interior': true, 'lmr-disable-slider': min() === max() })}
        style="touch-action: pan-y"
        onTapStart={(event) => this._press(event)}
        onTapMove={(event) => this._followFinger(event)}
        onTapEnd={(event) => this._followFinger(event)}
      >
        <div class="lmr-track">
          <div
            class="lmr-ticks"
            onMount={(node) => this._drawTicks(node)}
            didUpdate={(node) => this._drawTicks(node)}
          />
          <div class="lmr-graphic" />
        </div>
        <If predicate={() => min() <= 0 && max() >= 0}>
          {() => <div class="lmr-zeroMarker" style={() => ({ left: this._percent(0) })} />}
        </If>
        <div
          class={() => ({ 'lmr-thumb': true, 'lmr-down': this._dragDrop?.dragging })}
          role="slider"
          tabindex="0"
          style={() => ({ left: this._percent(value()) })}
          aria-label={ariaLabel}
          aria-valuemin={min}
          aria-valuemax={max}
          aria-valuenow={value}
          onKeydown={(event) => this._pressKey(event)}
          manageFocus={this._focusManager()}
        >
          <div class="lmr-graphic" />
          <div class="lmr-center" />
        </div>
      </div>
    );
  }

  override didMount() {
    this._dragDrop = new DragDrop();
    this._dragDrop.observeEvent('onGrab', () => {
      this._valueAtGrab = this.props.value();
      this.update();
      this.props.onGrab?.();
    });
    this._dragDrop.observeEvent('onDrag', (_, record: DragRecord) => {
      this.props.onDragUpdate(this._valueAt(record.x));
    });
    this._dragDrop.observeEvent('onDrop', (_, { evt }: DragRecord) => {
      if (evt.type === 'lmr-tapcancel') this.props.onDragUpdate(this._valueAtGrab);
      this.update();
      this.props.onDrop?.();
    });
  }

  override willUnmount() {
    this._dragDrop?.destroy();
  }

  private _focusManager(): FocusManager | undefined {
    const { isFocused, onFocusedChanged } = this.props;
    if (!isFocused || !onFocusedChanged) return undefined;
    return { shouldBeFocused: isFocused, onFocusedChanged };
  }

  private _press(event: TapEvent): void {
    if (event.device === 'keyboard' || !event.target) return;
    this._pendingPress = event.device === 'touch' ? event : undefined;
    if (!this._pendingPress) this._startDrag(event);
  }

  private _followFinger({ type, changedTouches: [touch] }: TapEvent): void {
    const press = this._pendingPress;
    if (!press) return;
    const [{ identifier, clientX, clientY }] = press.changedTouches;
    if (touch.identifier !== identifier) return;
    const across = Math.abs(touch.clientX - clientX);
    const upOrDown = Math.abs(touch.clientY - clientY);
    if (type === 'lmr-tapmove' && Math.max(across, upOrDown) < SCROLL_DISTANCE) return;
    this._pendingPress = undefined;
    // The drag hears of this event, too, once it reaches the document.
    if (upOrDown < Math.max(across, SCROLL_DISTANCE)) this._startDrag(press);
  }

  /** Grabbing the thumb leaves it where it is; the track answers when the press ends. */
  private _startDrag(event: TapEvent): void {
    event.preventDefault();
    conditionalBlur();
    const { left, width } = this.findRootNode().getBoundingClientRect();
    const x = event.target.closest('.lmr-thumb')
      ? width * this._fraction(this.props.value())
      : event.changedTouches[0].clientX - left;
    this._dragDrop?.startDrag(event, { origin: { x, y: 0 } });
  }

  private _pressKey(event: KeyboardEvent): void {
    const { onUpPress, onDownPress, onEnterPress, onKeyboardUpdate } = this.props;
    const key = keys.lookup(event);
    const adjustment = adjustments.get(key);
    if (adjustment) {
      event.preventDefault();
      onKeyboardUpdate(adjustment);
    } else if (key === keys.ESCAPE) {
      (document.activeElement as HTMLElement | null)?.blur();
    } else {
      const handlers = {
        [keys.UP]: onUpPress,
        [keys.DOWN]: onDownPress,
        [keys.ENTER]: onEnterPress,
      };
      const handler = handlers[key as keyof typeof handlers];
      if (!handler) return;
      event.preventDefault();
      handler();
    }
  }

  private _fraction(value: number): number {
    const [min, max] = [this.props.min(), this.props.max()];
    return min === max ? 0 : clamp((value - min) / (max - min), 0, 1);
  }

  private _percent(value: number): string {
    return `${100 * this._fraction(value)}%`;
  }

  /**
   * The shortest number within one pixel of the place, which is measured from the left edge. The ends of the track
   * are exact, such as π.
   */
  private _valueAt(x: number): number {
    if (!this._isMounted) return 0;
    const [min, max] = [this.props.min(), this.props.max()];
    const { width } = this.findRootNode().getBoundingClientRect();
    if (x <= 0) return min;
    if (x >= width) return max;
    const pixel = (max - min) / width;
    const value = min + pixel * x;
    // Near an end the shortest number may lie outside the track.
    return clamp(shortestDecimalBetween(value - pixel, value + pixel), min, max);
  }

  /** Marks that would stand too close together are left out. */
  private _drawTicks(container: HTMLElement): void {
    const step = this.props.step();
    const wanted = step === undefined ? 0 : (100 * step) / (this.props.max() - this.props.min());
    const spacing = wanted >= 3 && wanted <= 100 ? wanted : 0;
    if (spacing === this._tickSpacing) return;
    this._tickSpacing = spacing;
    const ticks: HTMLElement[] = [];
    if (spacing > 0) {
      for (let left = spacing; left < 100; left += spacing) {
        const tick = document.createElement('div');
        tick.className = 'lmr-tick';
        tick.style.left = `${left}%`;
        ticks.push(tick);
      }
    }
    container.replaceChildren(...ticks);
  }
}
