/** Puts every rule of a style sheet under a class, so that it applies only inside such elements. */
export default function prefixCss(text: string, className?: string): string {
  if (!className) return text;
  const prefix = `.${className}`;
  if (!/^\.-?[_a-z][\w-]*$/i.test(prefix)) {
    throw new Error(`Illegal css selector prefix ${prefix}`);
  }
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(text);
  prefixRules(sheet.cssRules, prefix);
  return Array.from(sheet.cssRules, (rule) => rule.cssText).join('\n');
}

function prefixRules(rules: CSSRuleList, prefix: string) {
  for (const rule of rules) {
    if (rule instanceof CSSStyleRule) {
      const selectors = splitSelectors(rule.selectorText);
      rule.selectorText = selectors.map((selector) => prefixSelector(selector, prefix)).join(', ');
    } else if (rule instanceof CSSGroupingRule) {
      prefixRules(rule.cssRules, prefix);
    }
  }
}

function prefixSelector(selector: string, prefix: string): string {
  if (selector === 'html' || selector.includes('aria-alert')) return selector;
  if (/^html body\b/.test(selector)) {
    const rest = selector.slice('html body'.length);
    return `html${prefix} body${rest}, html body ${prefix}${rest}`;
  }
  if (/^html\b/.test(selector)) throw new Error(`Cannot correctly prefix selector ${selector}`);
  return `${prefix} ${selector}`;
}

/** Splits at commas, but not inside parentheses, as in `:is(a, b)`. */
function splitSelectors(text: string): string[] {
  return text.split(/,(?![^(]*\))/).map((selector) => selector.trim());
}
