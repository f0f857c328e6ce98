/** How a playing slider goes on when it reaches an end. */
export const SliderLoopMode = {
  /** Back and forth between the ends. */
  LOOP_FORWARD_REVERSE: 'LOOP_FORWARD_REVERSE',
  /** Forward, then again from the lower end. */
  LOOP_FORWARD: 'LOOP_FORWARD',
  /** Forward once, then it stops. */
  PLAY_ONCE: 'PLAY_ONCE',
  /** Forward without end, past the upper end. */
  PLAY_INDEFINITELY: 'PLAY_INDEFINITELY',
} as const;
export type SliderLoopMode = keyof typeof SliderLoopMode;

const icons = new Map<string, string>([
  [SliderLoopMode.LOOP_FORWARD_REVERSE, 'lmr-icon-arrow-two-way'],
  [SliderLoopMode.LOOP_FORWARD, 'lmr-icon-arrow-one-way'],
  [SliderLoopMode.PLAY_ONCE, 'lmr-icon-arrow-once'],
  [SliderLoopMode.PLAY_INDEFINITELY, 'lmr-icon-arrow-infinite'],
]);

export function getSliderIcon(loopMode: string): string | undefined {
  return icons.get(loopMode);
}
