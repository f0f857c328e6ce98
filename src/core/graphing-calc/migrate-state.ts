/**
 * Brings saved states of every age to the present layout, one version at a time, and back to the
 * layout in which they are stored.
 */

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
import { isRecord, type Old } from './migrations/old-state';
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
  let migrated = dropStrayItems(state);
  const { version } = migrated;
  if (typeof version === 'number' && version > currentVersion) {
    console.warn(
      `Loading saved state with version ${version} but last known version is ${currentVersion}. States saved in a newer version of the calculator may not load correctly in an older version of the calculator.`,
    );
    return validateState(migrated);
  }
  if (version !== undefined && !(Number.isInteger(version) && version >= 0)) {
    console.warn(
      `State has invalid version ${version}. If a version is present, it should be a non-negative integer less than or equal to ${currentVersion}.`,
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

/** Entries of the list that are no records can be nothing but damage. */
function dropStrayItems(state: Old): Old {
  const list: unknown[] = state.expressions.list;
  const items = list.filter(isRecord);
  if (items.length === list.length) return state;
  console.warn(`Leaving out ${list.length - items.length} items that are no records.`);
  return { ...state, expressions: { ...state.expressions, list: items } };
}
