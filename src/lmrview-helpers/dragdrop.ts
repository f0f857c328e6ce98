/** Follows one drag of the mouse or of one finger across the whole page. */
import $ from 'jquery';
import { cancelAnimationFrame, requestAnimationFrame } from '#lib/animation-frame';
import { ObservableModelShim } from '#lib/observable-model-shim';
import { findTouch, type TapEvent } from '#touchtracking';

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

let instanceCount = 0;

export class DragDrop extends ObservableModelShim {
  dragging = false;
  private readonly _namespace = `.dragdrop-class${instanceCount++}`;
  private _offset: Point = { x: 0, y: 0 };
  private _start: Point = { x: 0, y: 0 };
  private _frame = 0;
  /** Others may be at work elsewhere. */
  private _finger?: number;
  private _isDestroyed = false;

  /** With an origin, the place of the press counts as that point. */
  startDrag(event: TapEvent, { origin }: { origin?: Point } = {}): void {
    if (this.dragging) return;
    const { x, y, identifier } = event.changedTouches[0];
    this._finger = identifier;
    $(document)
      .on(`lmr-tapmove${this._namespace}`, (event) => {
        const move = event as unknown as TapEvent;
        if (!findTouch(move, this._finger)) return;
        move.preventDefault();
        cancelAnimationFrame(this._frame);
        this._frame = requestAnimationFrame(() => this._drag(move));
      })
      .on(`lmr-tapend${this._namespace} lmr-tapcancel${this._namespace}`, (event) =>
        this._end(event as unknown as TapEvent),
      );
    this._offset = origin ? { x: x - origin.x, y: y - origin.y } : { x: 0, y: 0 };
    this._start = { x: x - this._offset.x, y: y - this._offset.y };
    this.setProperty('dragging', true);
    this._tell('onGrab', event);
  }

  /** Ends the instance for good: it tells nothing more. */
  destroy(): void {
    $(document).off(this._namespace);
    this._isDestroyed = true;
  }

  private _drag(event: TapEvent): void {
    if (this.dragging) this._tell('onDrag', event);
  }

  private _end(event: TapEvent): void {
    if (!this.dragging || !findTouch(event, this._finger)) return;
    $(document).off(this._namespace);
    cancelAnimationFrame(this._frame);
    // The end of a cancelled press has no place.
    if (event.type !== 'lmr-tapcancel') this._drag(event);
    this.setProperty('dragging', false);
    this._tell('onDrop', event);
  }

  private _tell(name: 'onGrab' | 'onDrag' | 'onDrop', evt: TapEvent): void {
    if (this._isDestroyed) return;
    const touch = findTouch(evt, this._finger)!;
    const x = touch.x - this._offset.x;
    const y = touch.y - this._offset.y;
    const record: DragRecord = { x, y, dx: x - this._start.x, dy: y - this._start.y, evt };
    this.triggerEvent(name, record);
  }
}
