/** Texts of languages that are written from right to left. Canvases and vector pictures begin all texts on the left. */

/** The marks before a text that is read in that direction; "auto" is the one of its first letter. */
const starts = { auto: '\u2068', ltr: '\u2066', rtl: '\u2067' };
export type TextDirection = keyof typeof starts;

/** Whether the whole line decides where words and marks stand. */
export function isMirrored(text: string, direction: TextDirection): boolean {
  return direction === 'rtl' || /[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(text);
}

/** Has digits, brackets and marks stand where the direction of a mirrored text wants them. */
export function keepDirection(text: string, direction: TextDirection = 'auto'): string {
  return isMirrored(text, direction) ? `${starts[direction]}${text}\u2069` : text;
}
