/**
 * The fonts that a vector picture brings along, so that it looks the same when it is opened by itself.
 *
 * Only browsers take fonts from a picture. Ours go there by the name of the next one in their list, such as
 * "Times New Roman": other programs then show that.
 */
export class PictureFonts {
  /** Those fonts of the page whose data stands in its style sheets. */
  private readonly _own = [...document.styleSheets]
    .flatMap(getRules)
    .filter((rule) => rule instanceof CSSFontFaceRule)
    .filter(({ style }) => style.getPropertyValue('src').startsWith('url("data:'));
  private readonly _names = new Set(this._own.map(getName));
  /** The names that our fonts go by in this picture. */
  private readonly _standIns = new Map<string, string>();

  /** The list of names as the picture has it. */
  use(family: string): string {
    const [first, ...others] = family.split(/, */);
    const name = unquote(first);
    if (!this._names.has(name)) return family;
    this._standIns.set(name, unquote(others[0] ?? first));
    return others.length > 0 ? others.join(', ') : family;
  }

  getRules(): string {
    return this._own
      .filter((rule) => this._standIns.has(getName(rule)))
      .map((rule) => rule.cssText.replace(getName(rule), this._standIns.get(getName(rule))!))
      .join('\n');
  }
}

function getName({ style }: CSSFontFaceRule): string {
  return unquote(style.getPropertyValue('font-family'));
}

function unquote(name: string): string {
  return name.replace(/["']/g, '');
}

function getRules(sheet: CSSStyleSheet): CSSRule[] {
  try {
    return [...sheet.cssRules];
  } catch {
    // Browsers keep those of other sites to themselves.
    return [];
  }
}
