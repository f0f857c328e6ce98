/**
 * Texts of the page by message id, in the language of the moment.
 *
 * English is built in; other catalogues come from the server when their language is first chosen.
 * A missing message is an empty text and a warning, never an error.
 */
import { get as getConfig } from '#config';
import type { PackedMessage } from '#core/lib/worker-i18n';
import englishText from '#l10n/all-en-strings.ftl';
import { warn } from '#lib/console';
import { ENABLED_LANGUAGES, expandLocaleOptionsThoroughly } from '#lib/enabled-languages';
import { FluentBundleSequence, type MessageVars } from '#lib/fluent-bundle-sequence';
import { isHomepageLanguage } from '#lib/i18n-homepage-langs';
import { toOwnServer } from '#settings';

declare global {
  interface LumaroNamespace {
    /** Catalogue texts by language code. A page may bring some along. */
    localeData?: Record<string, string>;
    /** The languages whose catalogue the page holds. */
    supportedLanguages?: string[];
  }
}

/** What can be asked for besides the languages of the menu; xx-XX shows which texts are messages. */
const furtherLanguages = ['ar', 'xx-XX'];

const catalogues = new Map<string, string>();
const chains = new Map<string, FluentBundleSequence>();
/** Where the messages of a language are looked for, by its code. */
export const locale_dict = new Map<string, string[]>();

let current = detectLanguage();
let fetchCount = 0;
registerLocaleData();

export function currentLanguage(): string {
  return current;
}

export function s(key: string, vars?: MessageVars, language?: string): string {
  const given = Object.entries(vars ?? {}).filter(([, value]) => value != null);
  const text = getChain(language).format(key, Object.fromEntries(given));
  if (text === undefined) warn(`Could not format string ${key}`);
  return text ?? '';
}

export { s as formatWithFluent };

/** A lookup that asks for the language at each call. */
export function createDictionaryLookupFunction(
  getLanguage: () => string,
): (key: string, vars?: MessageVars) => string {
  return (key, vars) => s(key, vars, getLanguage());
}

/** The text of a message that was packed where no catalogue is at hand. */
export function unpack(
  packed: PackedMessage | string | number | null | undefined,
  language?: string,
): string {
  if (packed === undefined || packed === null) return '';
  if (typeof packed !== 'object') return String(packed);
  const vars = Object.entries(packed.vars ?? {}).map(([name, value]) => [
    name,
    typeof value === 'number' ? value : unpack(value, language),
  ]);
  return s(packed.key, Object.fromEntries(vars), language);
}

/** Fills "__name__" in a text that is no message. */
export function raw(text: string, vars: Record<string, unknown> = {}): string {
  return Object.entries(vars).reduce(
    (result, [name, value]) => result.replaceAll(`__${name}__`, () => String(value)),
    text,
  );
}

/** Whether the catalogue of exactly that language holds the message. */
export function hasTranslation(key: string, code = current): boolean {
  return getChain(code).hasTranslation(key, code);
}

export function isSupportedLanguage(code: string): boolean {
  return Object.hasOwn(ENABLED_LANGUAGES, code) || furtherLanguages.includes(code);
}

/** The language to start with: what the page asks for, else what the browser speaks. */
export function detectLanguage(): string {
  const browser = (globalThis.navigator ?? {}) as { userLanguage?: string; language?: string };
  const wanted = [getConfig('language'), browser.userLanguage, browser.language];
  return expandLocaleOptionsThoroughly(wanted).find(isSupportedLanguage) ?? 'en';
}

/** Whether the texts of a language, or of the one that it belongs to, are there. */
export function isLanguageLoaded(code: string): boolean {
  return expandLocaleOptionsThoroughly([code]).some(isHeld);
}

function isHeld(code: string): boolean {
  const held = globalThis.Lumaro?.supportedLanguages;
  return code === 'en' || code === 'xx-XX' || Boolean(held?.includes(code));
}

/**
 * Loads a catalogue and makes its language current. Rejects without a value when there is none.
 * Who chooses twice gets the second language, whichever catalogue arrives last.
 */
export async function fetchLanguage(code: string): Promise<true> {
  const page = globalThis.Lumaro;
  if (!page) return Promise.reject();
  fetchCount += 1;
  const ownCount = fetchCount;
  page.supportedLanguages ??= [];
  const isKnown = (it: string) => isHeld(it) || isSupportedLanguage(it);
  const loaded = expandLocaleOptionsThoroughly([code]).find(isKnown) ?? code;
  if (!isHeld(loaded)) {
    const text = await requestCatalogue(loaded);
    page.localeData = { ...page.localeData, [loaded]: text };
    if (!isHeld(loaded)) page.supportedLanguages.push(loaded);
    registerLocaleData();
  }
  if (ownCount === fetchCount) current = loaded;
  return true;
}

/** Leaves only the languages of the home page. */
export function restrictToHomepageLanguages(): void {
  for (const code of Object.keys(ENABLED_LANGUAGES)) {
    if (!isHomepageLanguage(code)) delete ENABLED_LANGUAGES[code];
  }
}

function getChain(code = current): FluentBundleSequence {
  let chain = chains.get(code);
  if (!chain) {
    chain = buildChain(code);
    chains.set(code, chain);
  }
  return chain;
}

function buildChain(code: string): FluentBundleSequence {
  const expansion = locale_dict.get(code) ?? expandLocaleOptionsThoroughly([code]);
  locale_dict.set(code, expansion);
  const sources = expansion
    .filter((lang) => catalogues.has(lang))
    .map((lang) => ({ lang, source: catalogues.get(lang)! }));
  const hideLetters = (text: string) => text.replace(/[a-z]/gi, '♦');
  return FluentBundleSequence.fromSources(
    [...sources, { lang: 'en', source: englishText }],
    warn,
    code === 'xx-XX' ? { transform: hideLetters } : {},
  );
}

function registerLocaleData() {
  for (const [code, text] of Object.entries(globalThis.Lumaro?.localeData ?? {})) {
    catalogues.set(code, text);
  }
  // Regions read the catalogue of their language, too.
  chains.clear();
}

/** By the request object, not `fetch`: a native host app replaces it to answer requests itself. */
function requestCatalogue(code: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const path = `/api/v1/calculator/language/${encodeURIComponent(code)}.ftl`;
    request.open('GET', toOwnServer(path));
    request.onload = () => {
      if (request.status === 404) warn(`${code} is not an available language.`);
      const text = request.status === 200 ? readCatalogue(request.responseText, code) : undefined;
      if (text === undefined) reject();
      else resolve(text);
    };
    request.onerror = () => reject();
    request.send();
  });
}

function readCatalogue(reply: string, code: string): string | undefined {
  try {
    const text = JSON.parse(reply)?.[code];
    return typeof text === 'string' ? text : undefined;
  } catch {
    return undefined;
  }
}
