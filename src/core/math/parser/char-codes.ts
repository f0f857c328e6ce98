/**
 * Classes of characters, asked by UTF-16 code unit. A position past the end of a text has the code
 * NaN, which belongs to no class.
 */
export function isDigit(code: number): boolean {
  return code >= 0x30 && code <= 0x39;
}

export function isLowerCaseLetter(code: number): boolean {
  return code >= 0x61 && code <= 0x7a;
}

export function isUpperCaseLetter(code: number): boolean {
  return code >= 0x41 && code <= 0x5a;
}

export function isLetter(code: number): boolean {
  return isLowerCaseLetter(code) || isUpperCaseLetter(code);
}

export function isBackslash(code: number): boolean {
  return code === 0x5c;
}

export function isDot(code: number): boolean {
  return code === 0x2e;
}

export function isSingleQuote(code: number): boolean {
  return code === 0x27;
}

/** Whether the next code unit belongs to the same character. */
export function isFirstHalf(code: number): boolean {
  return code >= 0xd800 && code < 0xdc00;
}

export function isWhitespace(code: number): boolean {
  if (code < 0xa0) return code === 0x20 || (code >= 0x09 && code <= 0x0d);
  return (
    code === 0xa0 ||
    code === 0x1680 ||
    (code >= 0x2000 && code <= 0x200a) ||
    code === 0x2028 ||
    code === 0x2029 ||
    code === 0x202f ||
    code === 0x205f ||
    code === 0x3000 ||
    code === 0xfeff
  );
}
