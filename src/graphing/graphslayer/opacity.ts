/** An opacity held between 0 and 1; the fallback where there is none. */
export function _clampedOpacity(value: number | undefined, fallback: number): number {
  if (value === undefined || Number.isNaN(value)) return fallback;
  return Math.min(1, Math.max(0, value));
}
