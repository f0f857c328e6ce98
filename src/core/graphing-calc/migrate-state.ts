/**
 * Brings saved states of every age to the present layout, one version at a time, and back to the
 * layout in which they are stored.
 */

import { isRecord } from '#core/lib/is-record';
import type { GraphState } from './json/state';
import migration0 from './migrations/0';
import migration1 from './migrations/1';
import migration2 from './migrations/2';
import migration3 from './migrations/3';
import migration4 from './migrations/4';
import { migrateState as migration5 } from './migrations/5';
import { migrateState as migration6 } from './migrations/6';
import migration7 from './migrations/7';
import migration8 from './migrations/8';
import migration9 from './migrations/9';
import backMigration from './migrations/back-migration';
import { has, type Old, without } from './migrations/old-state';
import { validateState } from './validate-state';

export const currentVersion = 9;
export const persistedVersion = 8;

/** The migration of index n leads to version n. */
const migrations = [
  migration0,
  migration1,
  migration2,
  migration3,
  migration4,
  migration5,
  migration6,
  migration7,
  migration8,
  migration9,
];

/**
 * A new state in the present layout, with unique ids. The argument stays as it is. Throws when the
 * state has no list of items or holds what its version cannot hold.
 */
export function migrateToLatest(state: object): GraphState {
  let migrated = dropDamage(state);
  const { version } = migrated;
  if (typeof version === 'number' && version > currentVersion) {
    console.warn(
      `Loading saved state with version ${version} but last known version is ${currentVersion}. States saved in a newer version of the calculator may not load correctly in an older version of the calculator.`,
    );
    return validateState(migrated);
  }
  if (version !== undefined && !(Number.isInteger(version) && version >= 0)) {
    const name = typeof version === 'object' ? JSON.stringify(version) : version;
    console.warn(
      `State has invalid version ${name}. If a version is present, it should be a non-negative integer less than or equal to ${currentVersion}.`,
    );
    return validateState(migrated);
  }
  const next = version === undefined ? 0 : version + 1;
  for (const migration of migrations.slice(next)) migrated = migration(migrated);
  return validateState(migrated);
}

/** A new state in the layout for storage. */
export function migrateToPersisted(state: object): GraphState {
  return backMigration(migrateToLatest(state)) as GraphState;
}

/** What is no record where only a record can stand is damage. */
function dropDamage(state: Old): Old {
  if (!Array.isArray(state?.expressions?.list)) throw new Error('The state has no list of items.');
  const list = keepRecords(state.expressions.list).map(dropStrayColumns);
  const isGraphBroken = has(state, 'graph') && !isRecord(state.graph);
  return {
    ...state,
    ...(isGraphBroken && { graph: {} }),
    expressions: { ...state.expressions, list },
  };
}

function dropStrayColumns(item: Old): Old {
  const fields = ['columns', 'headings'].filter((field) => has(item, field));
  if (fields.length === 0) return item;
  const lists = fields.filter((field) => Array.isArray(item[field]));
  if (lists.length < fields.length) console.warn('Leaving out table columns that are no list.');
  const kept = lists.map((field) => [field, keepRecords(item[field])]);
  return { ...without(item, ...fields), ...Object.fromEntries(kept) };
}

function keepRecords(list: unknown[]): Old[] {
  const records = list.filter(isRecord);
  const count = list.length - records.length;
  if (count > 0) console.warn(`Leaving out ${count} items or table columns that are no records.`);
  return records.map(dropStrayNames);
}

/** Ids and types are texts, ids of old states also numbers. Anything else counts as missing. */
function dropStrayNames(record: Old): Old {
  const stray = ['id', 'folderId', 'type'].filter(
    (field) => has(record, field) && !['string', 'number'].includes(typeof record[field]),
  );
  return stray.length === 0 ? record : without(record, ...stray);
}
