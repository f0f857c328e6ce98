/** What the server says to people, in their language: errors, mails and small pages. */
import { existsSync, readFileSync } from 'node:fs';
import { FluentBundle, FluentResource } from '@fluent/bundle';
import { expandLocaleOptionsThoroughly } from '#lib/enabled-languages';

export type Variables = Record<string, string | number>;

export interface Speaker {
  lang: string;
  say(id: string, vars?: Variables): string;
}

const ENGLISH_PAGE_TEXTS = 'src/l10n/all-en-strings.ftl';
const bundles = new Map<string, FluentBundle | undefined>();

/** Codes come from outside, and taking apart ten megabytes of them keeps everybody waiting. */
const LONGEST_CODE = 20;

/** English stands in for languages and messages that are missing. */
export function speak(code = 'en'): Speaker {
  const codes = expandLocaleOptionsThoroughly([code.slice(0, LONGEST_CODE)]);
  const lang = codes.find(getBundle) ?? 'en';
  return {
    lang,
    say(id, vars) {
      const found = [getBundle(lang), getBundle('en')].find((bundle) => bundle?.hasMessage(id));
      const pattern = found?.getMessage(id)?.value;
      if (!found || !pattern) throw new Error(`There is no text for ${id}.`);
      return found.formatPattern(pattern, vars);
    },
  };
}

function getBundle(lang: string): FluentBundle | undefined {
  if (!/^[a-z]{2,3}(-[A-Z]{2})?$/.test(lang)) return undefined;
  if (!bundles.has(lang)) bundles.set(lang, readBundle(lang));
  return bundles.get(lang);
}

/** The server's own texts, and those of the page for titles of examples. */
function readBundle(lang: string): FluentBundle | undefined {
  const pageTexts = lang === 'en' ? ENGLISH_PAGE_TEXTS : `server/languages/${lang}.ftl`;
  const files = [`server/messages/${lang}.ftl`, pageTexts].filter((file) => existsSync(file));
  if (files.length === 0) return undefined;
  // Marks of direction around a link would be copied with it.
  const bundle = new FluentBundle(lang, { useIsolating: false });
  for (const file of files) bundle.addResource(new FluentResource(readFileSync(file, 'utf8')));
  return bundle;
}
