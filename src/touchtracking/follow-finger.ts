import $ from 'jquery';
import type { TapEvent, TapPoint } from '#touchtracking/tap-event';

interface Follower {
  move?(touch: TapPoint, event: TapEvent): void;
  /** Also when the press is cancelled. */
  end?(touch: TapPoint, event: TapEvent): void;
}

/**
 * Follows a finger that is down, or the mouse, which has no identifier, across the whole page until it is lifted.
 * Others may be at work elsewhere. Returns how to stop that.
 */
export function followFinger(finger: number | undefined, { move, end }: Follower): () => void {
  const types = 'lmr-tapmove lmr-tapend lmr-tapcancel';
  const follow = (triggered: JQuery.TriggeredEvent) => {
    const event = triggered as unknown as TapEvent;
    const touch = event.changedTouches.find(({ identifier }) => identifier === finger);
    if (!touch) return;
    if (event.type === 'lmr-tapmove') {
      move?.(touch, event);
      return;
    }
    stop();
    end?.(touch, event);
  };
  const stop = () => void $(document).off(types, follow);
  $(document).on(types, follow);
  return stop;
}
