/**
 * The one database of the server. States and pictures of graphs are files beside it, and so is a copy
 * of it: whoever copies the folder while the server writes gets the database in halves, but the copy
 * whole.
 */
import { once } from 'node:events';
import {
  existsSync,
  fdatasync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { type FileHandle, open, rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import type BetterSqlite3 from 'better-sqlite3';
import { databaseDriver } from './database-driver.mjs';

export type Database = BetterSqlite3.Database;

const { default: Sqlite }: { default: typeof BetterSqlite3 } = await import(databaseDriver);

const FILE = 'site.sqlite';
const COPY = 'site-copy.sqlite';
/** Tells when the file was last changed, if the server has ended cleanly since. */
const END = 'site-end.txt';

/** Each step brings a database one version further. Times are milliseconds since 1970. */
const steps = [
  `CREATE TABLE users (
    id TEXT PRIMARY KEY,
    email TEXT NOT NULL UNIQUE COLLATE NOCASE,
    name TEXT NOT NULL,
    password TEXT,            -- none for who signs in through another site
    isTeacher INTEGER NOT NULL DEFAULT 0,
    isVerified INTEGER NOT NULL DEFAULT 0,
    consentTime INTEGER,
    erasureTime INTEGER       -- set while the account waits for its end
  ) STRICT;
  CREATE TABLE outsideAccounts (
    provider TEXT NOT NULL,
    subject TEXT NOT NULL,
    userId TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
    PRIMARY KEY (provider, subject)
  ) STRICT;
  CREATE TABLE sessions (
    tokenHash TEXT PRIMARY KEY,
    userId TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
    endTime INTEGER NOT NULL
  ) STRICT;
  CREATE TABLE mailLinks (
    tokenHash TEXT PRIMARY KEY,
    purpose TEXT NOT NULL,
    userId TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
    endTime INTEGER NOT NULL
  ) STRICT;
  CREATE TABLE graphs (
    hash TEXT PRIMARY KEY,
    ownerId TEXT REFERENCES users ON DELETE SET NULL,
    -- 'list', 'draft', 'replaced' (a draft), 'link', 'awaited' (replaced before it came), 'aside' (of an
    -- account that changed hands), or 'erased', which keeps the hash taken
    place TEXT NOT NULL,
    title TEXT NOT NULL,
    parentHash TEXT,
    recoveryParentHash TEXT,
    creationTime INTEGER NOT NULL
  ) STRICT;
  CREATE INDEX graphsOfOwner ON graphs (ownerId, place);
  CREATE TABLE contestEntries (
    userId TEXT PRIMARY KEY REFERENCES users ON DELETE CASCADE,
    name TEXT NOT NULL,
    email TEXT NOT NULL,
    url TEXT NOT NULL,
    ageGroup TEXT NOT NULL,
    country TEXT NOT NULL
  ) STRICT;`,
  // A mailed link proves the address that it was sent to, and stands for the password of that time.
  `CREATE TRIGGER endMailLinks AFTER UPDATE OF email, password ON users BEGIN
    DELETE FROM mailLinks WHERE userId = OLD.id;
  END;`,
  // So does an account at another site: whoever has it by then gets in with the address alone.
  `DROP TRIGGER endMailLinks;
  CREATE TRIGGER endWaysIn AFTER UPDATE OF email, password ON users BEGIN
    DELETE FROM mailLinks WHERE userId = OLD.id;
    DELETE FROM outsideAccounts WHERE userId = OLD.id;
  END;
  CREATE TABLE browsers (
    tokenHash TEXT NOT NULL,
    userId TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
    endTime INTEGER NOT NULL,
    PRIMARY KEY (tokenHash, userId)
  ) STRICT;`,
];

/** Makes no objects of it, which takes seconds for ten megabytes of brackets: everybody would wait. */
export function isJsonObject(database: Database, text: string): boolean {
  // The database would take a zero for the end of the text.
  if (!/^\s*\{/.test(text) || text.includes('\0')) return false;
  return database.prepare('SELECT json_valid(?)').pluck().get(text) === 1;
}

export function openDatabase(folder: string): Database {
  const database = openWhole(folder);
  // A change that was confirmed survives a power cut.
  database.pragma('synchronous = FULL');
  database.pragma('foreign_keys = ON');
  const version = database.pragma('user_version', { simple: true }) as number;
  steps.slice(version).forEach((step, index) => {
    database.transaction(() => {
      database.exec(step);
      database.pragma(`user_version = ${version + index + 1}`);
    })();
  });
  return database;
}

/** Of the database under a running server. */
export class Damage extends Error {}

/** Fails unless the copy is whole. It runs in a thread: with many accounts, everybody would wait for seconds. */
const checker = `
  const { workerData } = require('node:worker_threads');
  const database = new (require('${databaseDriver}'))(workerData);
  const read = (name) => database.pragma(name, { simple: true });
  if (!read('user_version') || read('quick_check(1)') !== 'ok') {
    throw Object.assign(new Error('The copy is damaged.'), { code: 'SQLITE_CORRUPT' });
  }
`;

/** Has each part of a copy on the disk before the next: everybody would wait for all of it at the end. */
function createPacer(copy: FileHandle): () => number {
  let isSaving = false;
  return () => {
    if (isSaving) return 0;
    isSaving = true;
    fdatasync(copy.fd, () => {
      isSaving = false;
    });
    return 100;
  };
}

/** Makes a new copy, unless nothing has changed since the last one. Others are served meanwhile. */
export function createCopier(database: Database, folder: string): () => Promise<void> {
  const countChanges = database.prepare('SELECT total_changes()').pluck();
  let copiedChanges: unknown;
  return async () => {
    const changes = countChanges.get();
    const unfinished = join(folder, 'site-copy.unfinished');
    try {
      // A database that is gone takes no changes.
      if (changes === copiedChanges && !isNew(database)) return;
      const copy = await open(unfinished, 'w');
      const progress = createPacer(copy);
      await database.backup(unfinished, { progress }).finally(() => copy.close());
      // The last whole copy must outlast what befalls the database. What NODE_OPTIONS loads could hide errors.
      const checking = { eval: true, workerData: unfinished, env: {}, execArgv: [] };
      await once(new Worker(checker, checking), 'exit');
      await rename(unfinished, join(folder, COPY));
    } catch (error) {
      // Perhaps only the copy is: it stays empty while another program locks the database.
      if (isDamage(error) && !isWhole(join(folder, FILE), true)) {
        throw new Damage(
          `${FILE} is damaged. The next start goes on from its last copy, without what was saved since.`,
        );
      }
      throw error;
    } finally {
      await rm(unfinished, { force: true });
    }
    copiedChanges = changes;
  };
}

export function closeDatabase(database: Database, folder: string): void {
  database.close();
  writeFileSync(join(folder, END), getChangeTime(join(folder, FILE)));
}

/** No change leaves this time the same, and no copy brings it along. */
const getChangeTime = (file: string) => String(statSync(file).ctimeMs);

function openWhole(folder: string): Database {
  const [file, copy, end] = [FILE, COPY, END].map((name) => join(folder, name));
  const hasCopy = existsSync(copy);
  const isAsLeft =
    existsSync(file) && existsSync(end) && readFileSync(end, 'utf8') === getChangeTime(file);
  const database = openUnlessDamaged(file, isAsLeft);
  // An empty one beside a copy is what was left of it.
  if (database && !(hasCopy && isNew(database))) return database;
  database?.close();
  if (hasCopy && isWhole(copy)) {
    const time = statSync(copy).mtime.toISOString();
    // They may hold what the copy does not: those of the next time must not take their name.
    const remains = join(folder, `site-damaged-${Date.now()}.sqlite`);
    console.error(
      `${file} is damaged and now called ${remains}. The server goes on from its copy of ${time}.`,
    );
    renameSync(file, remains);
    rmSync(`${file}-journal`, { force: true });
    // A full disk has no room for both. The server makes a new copy once it runs.
    renameSync(copy, file);
    return openUnlessDamaged(file, true)!;
  }
  throw new Error(`${file} is damaged, and there is no whole copy of it.`);
}

const isNew = (database: Database) => database.pragma('user_version', { simple: true }) === 0;

const isDamage = (error: unknown) =>
  /^SQLITE_(CORRUPT|NOTADB)/.test((error as { code?: string }).code ?? '');

function isWhole(file: string, isAsLeft = false): boolean {
  const database = openUnlessDamaged(file, isAsLeft);
  const isFilled = database !== undefined && !isNew(database);
  database?.close();
  return isFilled;
}

/**
 * A file that was copied in the middle of a change may have pages of before and after, each of them whole. Only
 * the thorough check compares them. It takes many times as long.
 */
function openUnlessDamaged(file: string, isAsLeft = false): Database | undefined {
  const database = new Sqlite(file);
  try {
    // The only journal that reading does without: a full or read-only disk must not keep us from starting.
    database.pragma('journal_mode = TRUNCATE');
    const check = isAsLeft ? 'quick_check(1)' : 'integrity_check(1)';
    if (database.pragma(check, { simple: true }) === 'ok') return database;
  } catch (error) {
    if (!isDamage(error)) throw error;
  }
  database.close();
  return undefined;
}
