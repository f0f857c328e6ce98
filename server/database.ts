/** The one database of the server. States and pictures of graphs are files beside it. */
import { join } from 'node:path';
import BetterSqlite3 from 'better-sqlite3';

export type Database = BetterSqlite3.Database;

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
    -- 'list', 'draft', 'replaced' (a draft), 'link', 'awaited' (replaced before it came), or 'erased',
    -- which keeps the hash taken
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
];

/** Makes no objects of it, which takes seconds for ten megabytes of brackets: everybody would wait. */
export function isJsonObject(database: Database, text: string): boolean {
  // The database would take a zero for the end of the text.
  if (!/^\s*\{/.test(text) || text.includes('\0')) return false;
  return database.prepare('SELECT json_valid(?)').pluck().get(text) === 1;
}

export function openDatabase(folder: string): Database {
  const database = new BetterSqlite3(join(folder, 'site.sqlite'));
  // The only journal that reading does without: a full or read-only disk must not keep us from starting.
  database.pragma('journal_mode = TRUNCATE');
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
