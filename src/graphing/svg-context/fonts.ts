/** The fonts that a vector picture has to bring along to be read when it is opened by itself. */

/** Gives the rules of those fonts of the page whose data stands in its style sheets. */
export function getFontRules(families: ReadonlySet<string>): string {
  const isUsed = (name: string) => [...families].some((family) => family.includes(name));
  return [...document.styleSheets]
    .flatMap(getRules)
    .filter((rule) => rule instanceof CSSFontFaceRule)
    .filter(
      ({ style }) =>
        style.getPropertyValue('src').startsWith('url("data:') &&
        isUsed(style.getPropertyValue('font-family').replace(/["']/g, '')),
    )
    .map((rule) => rule.cssText)
    .join('\n');
}

function getRules(sheet: CSSStyleSheet): CSSRule[] {
  try {
    return [...sheet.cssRules];
  } catch {
    // Browsers keep those of other sites to themselves.
    return [];
  }
}
