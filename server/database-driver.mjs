/**
 * The package that opens databases: the newest that this Node can run. Version 13 crashes Node before
 * 22.14, and version 12 crashes it from 24.19 on. They open each other's files.
 */
export const databaseDriver =
  Number(process.versions.napi) < 10 ? 'better-sqlite3-12' : 'better-sqlite3';
