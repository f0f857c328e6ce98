/** Whether two plain values hold the same: texts, numbers, booleans, lists and records. */
export function deepEqual(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) {
    // NaN is unequal to itself under ===, yet counts as the same value here.
    return Number.isNaN(a) && Number.isNaN(b);
  }
  // A list never equals a record, even when both are empty.
  if (Array.isArray(a) || Array.isArray(b)) {
    if (!Array.isArray(a) || !Array.isArray(b) || a.length !== b.length) return false;
    return a.every((item, index) => deepEqual(item, b[index]));
  }
  const keys = Object.keys(a);
  // With equal counts, finding each key of one in the other rules out extras on either side.
  if (keys.length !== Object.keys(b).length) return false;
  const [left, right] = [a as Record<string, unknown>, b as Record<string, unknown>];
  return keys.every((key) => Object.hasOwn(right, key) && deepEqual(left[key], right[key]));
}
