/** The interface languages and how a language code falls back to one of them. */
import { warn } from '#lib/console';
import { site } from '#settings';

export interface EnabledLanguage {
  /** The language's own name for itself. */
  displayName: string;
  userGuideURL: string;
  /** Stands for its bare root: who asks for zh or zh-SG gets zh-CN. */
  useAsRoot: boolean;
}

/** In the order of the language menu. */
export const ENABLED_LANGUAGES: Record<string, EnabledLanguage> = Object.assign(
  Object.create(null),
  {
    en: language('English (US)', 'en'),
    es: language('Español (LATAM)', 'es', true),
    et: language('Eesti'),
    ru: language('Русский', 'ru'),
    da: language('Dansk'),
    de: language('Deutsch', 'de'),
    'pt-BR': language('Português (Brasil)', 'en', true),
    'pt-PT': language('Português (Portugal)'),
    ca: language('Català'),
    fr: language('Français', 'fr'),
    it: language('Italiano', 'it'),
    is: language('Íslenska'),
    nl: language('Nederlands'),
    no: language('Norsk'),
    'sv-SE': language('Svenska', 'en', true),
    hu: language('Magyar'),
    cs: language('Čeština'),
    pl: language('Polski', 'pl'),
    id: language('Bahasa Indonesia'),
    vi: language('Tiếng Việt', 'vi'),
    el: language('Ελληνικά', 'el'),
    uk: language('Українська'),
    ka: language('ქართული'),
    th: language('ภาษาไทย'),
    tr: language('Türkçe', 'tr'),
    'zh-CN': language('简体中文', 'zh-CN', true),
    'zh-TW': language('繁體中文', 'zh-TW'),
    ko: language('한국어'),
    ja: language('日本語', 'ja'),
  },
);

function language(displayName: string, guide = 'en', useAsRoot = false): EnabledLanguage {
  return { displayName, userGuideURL: site.userGuide.replace('LANGUAGE', guide), useAsRoot };
}

/** Each code, then its root, then the languages that stand for that root. */
export function expandLocaleOptionsThoroughly(codes: readonly unknown[]): string[] {
  return codes
    .filter((code): code is string => typeof code === 'string' && code !== '')
    .map(standardize)
    .flatMap((code) => [code, getRoot(code), ...languagesInPlaceOf(code)]);
}

/** Pages also write de_DE and zh-tw. */
function standardize(code: string): string {
  try {
    return Intl.getCanonicalLocales(code.replaceAll('_', '-'))[0];
  } catch {
    return code;
  }
}

/** The languages that stand in for a code that has none of its own. */
function languagesInPlaceOf(code: string): string[] {
  // Hong Kong and Macao write Chinese as Taiwan does.
  return /^zh-(Hant|HK|MO)\b/i.test(code) ? ['zh-TW'] : languagesForRoot(getRoot(code));
}

/** Browsers name Norwegian by its two written forms. */
const WRITTEN_FORMS: Record<string, string> = { nb: 'no', nn: 'no' };

export function languagesForRoot(root: string): string[] {
  if (Object.hasOwn(WRITTEN_FORMS, root)) return [WRITTEN_FORMS[root]];
  return Object.keys(ENABLED_LANGUAGES).filter(
    (code) => ENABLED_LANGUAGES[code].useAsRoot && getRoot(code) === root,
  );
}

/** The code without its region: pt for pt-BR. */
export function getRoot(code: string): string {
  return code.split('-')[0];
}

/** What a language menu lists. */
export function buildSupportedLanguagesMap(): Record<
  string,
  { code: string; display_name: string }
> {
  return Object.fromEntries(
    Object.entries(ENABLED_LANGUAGES).map(([code, { displayName }]) => [
      code,
      { code, display_name: displayName },
    ]),
  );
}

/** The code to use for a language that a host names. */
export function validateLanguage(code: string): string {
  if (code !== 'es-ES') return code;
  warn("{language: 'es-ES'} has been deprecated. Proceeding with {language: 'es'}");
  return 'es';
}
