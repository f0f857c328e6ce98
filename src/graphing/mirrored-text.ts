/** Texts of languages that are written from right to left. Canvases and vector pictures begin all texts on the left. */

export function isMirrored(text: string): boolean {
  return /[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(text);
}

/** Has digits, brackets and marks stand where the first letter of a mirrored text wants them. */
export function keepDirection(text: string): string {
  return isMirrored(text) ? `\u2068${text}\u2069` : text;
}
