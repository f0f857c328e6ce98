/**
 * A copy that shares no list and no record with the original. Functions are shared, and a value
 * that offers a JSON form is copied as that form.
 */
export default function deepCopy<T>(value: T): T;
export default function deepCopy(value: unknown): unknown {
  const plain = hasJsonForm(value) ? value.toJSON() : value;
  if (typeof plain !== 'object' || plain === null) return plain;
  if (Array.isArray(plain)) return plain.map((item) => deepCopy(item));
  return Object.fromEntries(Object.entries(plain).map(([key, item]) => [key, deepCopy(item)]));
}

function hasJsonForm(value: unknown): value is { toJSON(): unknown } {
  return typeof (value as { toJSON?: unknown } | null | undefined)?.toJSON === 'function';
}
