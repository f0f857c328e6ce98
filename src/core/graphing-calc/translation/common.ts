/** How the texts of a graph are named for translators, and how one of them is replaced. */
import { isRecord } from '#core/lib/is-record';

export interface TranslationKey {
  location: 'expression' | 'object' | 'settings';
  /** The item or object that has the text; absent for settings. */
  id?: string;
  /** The way through the fields, as in "clickableInfo.description". */
  path: string;
}

/** Where a record may hold a text that the user wrote. */
export type TextPlace = [
  path: string,
  /** An interpolated text may hold values that are filled in when it is shown. */
  type: 'string' | 'interpolated-string' | 'image',
  /** Tells translators where the text is shown. */
  context: string,
];

export function serializeTranslationKey({ location, id, path }: TranslationKey): string {
  return location === 'settings' ? `${location}:${path}` : `${location}:${id}:${path}`;
}

/** Ids may hold colons, paths never do. */
export function deserializeTranslationKey(key: string): TranslationKey {
  const setting = /^settings:([^:]*)$/.exec(key);
  if (setting) return { location: 'settings', path: setting[1] };
  const text = /^(expression|object):(.*):([^:]*)$/s.exec(key);
  if (!text) throw new Error(`Invalid key: ${key}`);
  return { location: text[1] as 'expression' | 'object', id: text[2], path: text[3] };
}

/** The text at the path; undefined where there is none or an empty one. */
export function findString(record: unknown, path: string): string | undefined {
  const value = path.split('.').reduce(getOwn, record);
  return typeof value === 'string' && value !== '' ? value : undefined;
}

/** Replaces the text at the path. Where there is none, nothing changes. */
export function mutateString(record: unknown, path: string, text: string) {
  if (findString(record, path) === undefined) return;
  const steps = path.split('.');
  const last = steps.pop()!;
  (steps.reduce(getOwn, record) as Record<string, string>)[last] = text;
}

function getOwn(record: unknown, key: string): unknown {
  const isOwn = isRecord(record) && key !== '__proto__' && Object.hasOwn(record, key);
  return isOwn ? record[key] : undefined;
}
