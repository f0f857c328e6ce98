/**
 * Reads saved items. Hosts write states by hand, so a value of the wrong kind counts as missing
 * and never reaches a model.
 */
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
    const value = copyValue((saved as Fields)[key], defaults[key]);
    if (value !== undefined) record[key] = value;
  }
  return record as T;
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
  return entry ? readSavedList(value, entry) : value.map((text) => copyValue(text, '') ?? '');
}

/** The full records of a list; what is no record is left out. */
export function readSavedList<T extends object>(saved: unknown, defaults: T): T[] {
  if (!Array.isArray(saved)) return [];
  const records = saved.filter((entry) => typeof entry === 'object' && entry !== null);
  return records.map((record) => readSaved(record, defaults));
}

function copyNumbers(value: object): Record<string, number> {
  return Object.fromEntries(Object.entries(value).filter(([, entry]) => typeof entry === 'number'));
}

function isEmpty(record: object): boolean {
  for (const _ in record) return false;
  return true;
}

/** Brings back those fields of the model that the saved form has. */
export function restoreFields(model: object, saved: object, fields: readonly string[]) {
  for (const field of fields) {
    if (Object.hasOwn(saved, field)) (model as Fields)[field] = (saved as Fields)[field];
  }
}
