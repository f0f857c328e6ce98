/** The page's settings, and the rules that a field's own options make of them. */
import type { FieldOptions, PageOptions } from './interface';
import { makeRules, type Rules } from './names';

let page: PageOptions = { announce() {} };
const rulesByOptions = new Map<string, Rules>();

export function configure(options: PageOptions): void {
  page = options;
}

export function announce(text: string): void {
  if (text !== '') page.announce(text);
}

/** A field's options over those of the page. */
export function withPageOptions(options: FieldOptions): FieldOptions {
  return { ...page, ...options };
}

export function rulesOf(options: FieldOptions): Rules {
  const names = options.autoOperatorNames ?? page.autoOperatorNames ?? '';
  const words = options.autoCommands ?? page.autoCommands ?? '';
  const asterisk = options.typingAsteriskWritesTimesSymbol ?? page.typingAsteriskWritesTimesSymbol;
  const slash = options.typingSlashWritesDivisionSymbol ?? page.typingSlashWritesDivisionSymbol;
  const key = [names, words, asterisk, slash].join('\n');
  let rules = rulesByOptions.get(key);
  if (!rules) {
    rules = makeRules(
      names,
      words,
      asterisk ? '\\times' : '\\cdot',
      slash ? 'division' : 'fraction',
    );
    rulesByOptions.set(key, rules);
  }
  return rules;
}
