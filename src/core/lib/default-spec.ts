/** Leaves defaults out of saved records and fills them in again. */

import { deepEqual } from '#core/lib/deep-equal';
import deepCopy from '#core/lib/deepCopy';

/** The fields of the record that differ from the defaults, and those that the defaults lack. */
export function stripDefaults<T extends object>(defaults: object, record: T): Partial<T> {
  const known = defaults as Record<string, unknown>;
  const kept = Object.entries(record).filter(
    ([key, value]) =>
      value !== undefined && !(Object.hasOwn(known, key) && deepEqual(value, known[key])),
  );
  return Object.fromEntries(kept) as Partial<T>;
}

/** The same, or undefined when nothing differs. */
export function stripDefaultsAndMaybeReturnUndefined<T extends object>(
  defaults: object,
  record: T | undefined,
): Partial<T> | undefined {
  const kept = stripDefaults(defaults, record ?? {});
  return Object.keys(kept).length > 0 ? kept : undefined;
}

/** The record with a copy of every default that it lacks. */
export function populateDefaults<D extends object, T extends object>(
  defaults: D,
  record: T | undefined,
): D & T {
  const given = record ?? {};
  const missing = Object.entries(defaults).filter(([key]) => !Object.hasOwn(given, key));
  const filled = missing.map(([key, value]) => [key, deepCopy(value)]);
  return { ...Object.fromEntries(filled), ...given } as D & T;
}
