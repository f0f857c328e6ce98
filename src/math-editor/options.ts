/** The page's settings, and the rules that a field's own options make of them. */
import type { FieldOptions, PageOptions } from './interface';
import { makeRules, type Rules } from './names';

let page: PageOptions = { announce() {} };
/**
 * The key holds just the four settings given to makeRules, so fields that agree on them share one
 * object.
 */
const rulesByOptions = new Map<string, Rules>();

export function configure(options: PageOptions): void {
  page = options;
}

export function announce(text: string): void {
  if (text !== '') page.announce(text);
}

/** A field's options over those of the page. */
export function withPageOptions(options: FieldOptions): FieldOptions {
  // An option present as undefined also hides the page's, and rulesOf then takes its default.
  return { ...page, ...options };
}

export function rulesOf(options: FieldOptions): Rules {
  const {
    autoOperatorNames: names = '',
    autoCommands: words = '',
    typingAsteriskWritesTimesSymbol: isTimes = false,
    typingSlashWritesDivisionSymbol: isDivision = false,
    findFunction,
    isDefined,
  } = withPageOptions(options);
  // Line breaks part the values, or names "ab" without words would share a key with words "ab"
  // without names.
  const key = [names, words, isTimes, isDivision].join('\n');
  let rules = rulesByOptions.get(key);
  if (!rules) {
    const slash = isDivision ? 'division' : 'fraction';
    rules = makeRules(names, words, isTimes ? '\\times' : '\\cdot', slash);
    rulesByOptions.set(key, rules);
  }
  // A copy, as the cached rules also serve fields with another findFunction.
  return findFunction ? { ...rules, findFunction, isDefined } : rules;
}
