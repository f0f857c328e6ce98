import '#lib/handled-event';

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
  /** What is down now. */
  touches: readonly TapPoint[];
  changedTouches: readonly TapPoint[];
  wasLongheld(): boolean;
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

/** Whether the element takes typed text. */
export function elIsFocusable(element: Element): boolean {
  return element.matches(
    'input, textarea, select, [role=textbox], .lmr-math-input-span, [contenteditable=true]',
  );
}
