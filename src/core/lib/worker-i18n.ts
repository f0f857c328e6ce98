/**
 * Messages that are written where no catalogue is at hand, such as in the evaluation threads.
 * They travel as plain data; the page turns them into text with `unpack` of `lib/i18n`.
 */

export interface PackedMessage {
  /** The message's id in the catalogue. */
  key: string;
  vars?: PackedVars;
}

export type PackedVars = Record<string, string | number | PackedMessage | undefined>;

export function s(key: string, vars?: PackedVars): PackedMessage {
  return vars === undefined ? { key } : { key, vars };
}
