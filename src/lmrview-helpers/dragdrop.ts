/** Follows one drag of the mouse or of one finger across the whole page. */
import { cancelAnimationFrame, requestAnimationFrame } from '#lib/animation-frame';
import { ObservableModelShim } from '#lib/observable-model-shim';
import { followFinger, type TapEvent, type TapPoint } from '#touchtracking';

interface Point {
  x: number;
  y: number;
}

/** What the events "onGrab", "onDrag" and "onDrop" carry; lengths in pixels. */
export interface DragRecord extends Point {
  /** The way from the start. */
  dx: number;
  dy: number;
  evt: TapEvent;
}

export class DragDrop extends ObservableModelShim {
  dragging = false;
  private _offset: Point = { x: 0, y: 0 };
  private _start: Point = { x: 0, y: 0 };
  private _frame = 0;
  private _stop?: () => void;
  private _isDestroyed = false;

  /** With an origin, the place of the press counts as that point. */
  startDrag(event: TapEvent, { origin }: { origin?: Point } = {}): void {
    if (this.dragging) return;
    const [start] = event.changedTouches;
    const { x, y } = start;
    this._stop = followFinger(start.identifier, {
      move: (touch, move) => {
        move.preventDefault();
        cancelAnimationFrame(this._frame);
        this._frame = requestAnimationFrame(() => this._tell('onDrag', touch, move));
      },
      end: (touch, last) => {
        cancelAnimationFrame(this._frame);
        // The end of a cancelled press has no place.
        if (last.type !== 'lmr-tapcancel') this._tell('onDrag', touch, last);
        this.setProperty('dragging', false);
        this._tell('onDrop', touch, last);
      },
    });
    this._offset = origin ? { x: x - origin.x, y: y - origin.y } : { x: 0, y: 0 };
    this._start = { x: x - this._offset.x, y: y - this._offset.y };
    this.setProperty('dragging', true);
    this._tell('onGrab', start, event);
  }

  /** Ends the instance for good: it tells nothing more. */
  destroy(): void {
    this._stop?.();
    this._isDestroyed = true;
  }

  private _tell(name: 'onGrab' | 'onDrag' | 'onDrop', touch: TapPoint, evt: TapEvent): void {
    if (this._isDestroyed) return;
    const x = touch.x - this._offset.x;
    const y = touch.y - this._offset.y;
    const record: DragRecord = { x, y, dx: x - this._start.x, dy: y - this._start.y, evt };
    this.triggerEvent(name, record);
  }
}
