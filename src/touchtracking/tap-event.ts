/** The events that taps send, as their handlers see them. */

export type TapEventType =
  'lmr-tapstart' | 'lmr-tapmove' | 'lmr-tapend' | 'lmr-tapcancel' | 'lmr-tap' | 'lmr-longhold';

export interface TapPoint {
  /** Only fingers and pointers have one. */
  identifier?: number;
  /** The position on the page, as `pageX`. */
  x: number;
  y: number;
  screenX: number;
  screenY: number;
  pageX: number;
  pageY: number;
  clientX: number;
  clientY: number;
}

/** What a tap gesture sends, whatever the device; it wraps the browser's event behind it. */
export interface TapEvent
  extends Omit<
    JQuery.TriggeredEvent<Element, undefined, Element, Element>,
    'touches' | 'changedTouches'
  > {
  type: TapEventType;
  device: 'touch' | 'mouse' | 'keyboard';
  /** What is down now. A key has the position 0, 0. */
  touches: readonly TapPoint[];
  changedTouches: readonly TapPoint[];
  wasLongheld(): boolean;
  /** Whether the press took as long as a long hold, which every move prevents. Never true of keys. */
  isSlow: boolean;
  /** No `lmr-tap` will end this gesture. */
  preventTap(): void;
}

declare global {
  namespace JQuery {
    interface TypeToTriggeredEventMap<TDelegateTarget, TData, TCurrentTarget, TTarget>
      extends Record<
        TapEventType,
        TapEvent & TriggeredEvent<TDelegateTarget, TData, TCurrentTarget, TTarget>
      > {}
  }
}
