/** Moves chosen fields between records. */
import deepCopy from '#core/lib/deepCopy';

type Fields = Record<string, unknown>;

/** Copies those fields of `from` that `props` marks true. */
export function copyProperties({ from, to, props }: { from: object; to: object; props: object }) {
  for (const [key, wanted] of Object.entries(props)) {
    if (wanted === true && Object.hasOwn(from, key))
      (to as Fields)[key] = deepCopy((from as Fields)[key]);
  }
}

/** Sets every field of `from` on `to`; values are shared. */
export function copyAllProperties(from: object, to: object) {
  Object.assign(to, from);
}

/** A record with exactly the fields of the template, holding the values of `record`. */
export function extractPropertiesLike<T extends object>(record: object, template: T): T {
  // Copying first is faster: the fields need not be added one by one.
  const extracted = { ...template } as Fields;
  for (const key in template) extracted[key] = (record as Fields)[key];
  return extracted as T;
}

export function makeTrueMap<K extends string>(record: Record<K, unknown>): Record<K, true> {
  return Object.fromEntries(Object.keys(record).map((key) => [key, true])) as Record<K, true>;
}
