/**
 * The saved records of one kind of item: fields at their default are left out. In the parts that are
 * records themselves that goes field by field.
 */
import { stripDefaults, stripDefaultsAndMaybeReturnUndefined } from '#core/lib/default-spec';
import { readSaved } from '#core/lib/read-saved';

type Saved<Fields, Part extends keyof Fields> = Partial<Omit<Fields, Part>> & {
  [Name in Part]?: Partial<Fields[Name]>;
};

export function savedRecord<
  Type extends string,
  Fields extends object,
  Part extends keyof Fields = never,
>(type: Type, DEFAULTS: Fields, parts: readonly Part[] = []) {
  type Item = { type: Type; id: string };
  type SavedItem = Item & Saved<Fields, Part>;
  return {
    DEFAULTS,
    /** The full record; it shares the default parts, so copy it deeply before a change. */
    inflateDefaults(state: SavedItem): Item & Fields {
      return { ...state, type, ...readSaved(state, DEFAULTS) };
    },
    stripDefaults(record: Item & Fields): SavedItem {
      const stripped = parts.map((part) => [
        part,
        stripDefaultsAndMaybeReturnUndefined(DEFAULTS[part] as object, record[part] as object),
      ]);
      return stripDefaults(DEFAULTS, { ...record, ...Object.fromEntries(stripped) }) as SavedItem;
    },
  };
}
