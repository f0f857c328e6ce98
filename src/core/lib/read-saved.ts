/**
 * Reads saved records. Hosts write states by hand, so a value of the wrong kind counts as missing
 * and gets no further.
 */
import { isRecord } from '#core/lib/is-record';
import numberToLatex from '#core/lib/number-to-latex';

type Fields = Record<string, unknown>;

/**
 * The full record: the defaults, overlaid with a copy of what was saved. The defaults also tell
 * what kind of value a field takes. An empty record stands for any names with numbers, an absent
 * value for a choice that may be left open, the entry of a list for all its entries, and an empty
 * list for texts.
 */
export function readSaved<T extends object>(saved: object, defaults: T): T {
  const record = { ...defaults } as Fields;
  for (const key in defaults) {
    if (!Object.hasOwn(saved, key)) continue;
    const given = (saved as Fields)[key];
    const value = copyValue(given, defaults[key]);
    const isAbsent = given === undefined || given === null;
    if (value !== undefined) record[key] = value;
    else if (!isAbsent) console.warn(`Leaving out an unreadable "${key}".`);
  }
  return record as T;
}

/** The record itself, with defaults in place of what cannot be read. Nothing is added. */
export function repairSaved(saved: Fields, defaults: object): Fields {
  const readable = readSaved(saved, defaults) as Fields;
  return Object.fromEntries(
    Object.entries(saved).map(([key, value]) => [
      key,
      Object.hasOwn(readable, key) ? readable[key] : value,
    ]),
  );
}

function copyValue(value: unknown, standard: unknown): unknown {
  if (value === undefined || value === null) return undefined;
  switch (typeof standard) {
    case 'string':
      if (typeof value === 'number') return numberToLatex(value);
      return typeof value === 'string' ? value : undefined;
    case 'number':
      return Number.isFinite(value) ? value : undefined;
    case 'object':
      if (typeof value !== 'object') return undefined;
      if (Array.isArray(standard)) return copyList(value, standard[0]);
      return isEmpty(standard as object)
        ? copyNumbers(value)
        : readSaved(value, standard as object);
    default:
      return Boolean(value);
  }
}

function copyList(value: object, entry: object | undefined): unknown[] | undefined {
  if (!Array.isArray(value)) return undefined;
  if (entry) return readSavedList(value, entry);
  // Scripts leave holes in their lists, and `map` would keep them.
  return Array.from(value, (text) => copyValue(text, '') ?? '');
}

/** The full records of a list; what is no record is left out. */
export function readSavedList<T extends object>(saved: unknown, defaults: T): T[] {
  if (!Array.isArray(saved)) return [];
  return saved.filter(isRecord).map((record) => readSaved(record, defaults));
}

function copyNumbers(value: object): Record<string, number> {
  return Object.fromEntries(Object.entries(value).filter(([, entry]) => typeof entry === 'number'));
}

function isEmpty(record: object): boolean {
  for (const _ in record) return false;
  return true;
}
