/** An opacity held between 0 and 1; the fallback where there is none. */
import { clamp } from '#core/lib/clamp';

export function _clampedOpacity(value: number | undefined, fallback: number): number {
  if (value === undefined || Number.isNaN(value)) return fallback;
  return clamp(value, 0, 1);
}
