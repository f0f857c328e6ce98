/** Addresses of pictures, as the page shows them. */

/** The address in its absolute form. */
export function coerceURL(address: string): string {
  const link = document.createElement('a');
  link.href = address;
  return link.href;
}

/** What a style property takes for the picture. It must never become part of a style text. */
export function pictureStyle(address: string): string {
  const escaped = coerceURL(address).replace(/["\\\n\r\f]/g, (character) =>
    character === '"' || character === '\\'
      ? `\\${character}`
      : `\\${character.charCodeAt(0).toString(16)} `,
  );
  return `url("${escaped}")`;
}
