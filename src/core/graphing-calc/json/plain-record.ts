/** The saved records of a kind of item whose fields are simple values: those at their default are left out. */
import { stripDefaults } from '#core/lib/default-spec';
import { readSaved } from '#core/lib/read-saved';

export function plainRecord<Type extends string, Fields extends object>(
  type: Type,
  DEFAULTS: Fields,
) {
  type Item = { type: Type; id: string };
  return {
    DEFAULTS,
    inflateDefaults(state: Item & Partial<Fields>): Item & Fields {
      return { ...state, type, ...readSaved(state, DEFAULTS) };
    },
    stripDefaults(record: Item & Fields): Item & Partial<Fields> {
      return stripDefaults(DEFAULTS, record) as Item & Partial<Fields>;
    },
  };
}
