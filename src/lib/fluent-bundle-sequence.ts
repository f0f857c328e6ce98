/**
 * The message catalogues of one language in the order in which they are asked: the language
 * itself, its relatives, English.
 */
import { FluentBundle, FluentNumber, FluentResource, type TextTransform } from '@fluent/bundle';

export type MessageVars = Record<string, unknown>;
/** Gives the text of a message. */
export type MessageLookup = (key: string, vars?: MessageVars) => string;

export interface CatalogueSource {
  lang: string;
  /** The catalogue's text. */
  source: string;
}

/** Root codes of the languages written from right to left. */
export const RTL_LANGUAGES = [
  'ae',
  'ar',
  'arc',
  'bcc',
  'bqi',
  'ckb',
  'dv',
  'fa',
  'glk',
  'he',
  'ku',
  'mzn',
  'nqo',
  'pnb',
  'ps',
  'sd',
  'ug',
  'ur',
  'yi',
];

/** A catalogue may have its own version of these. */
const internalMessages = new FluentResource(`
l10n-internal-date-day-month-year = { DATETIME($d, month: "short", day: "numeric", year: "numeric") }
l10n-internal-date-day-month = { DATETIME($d, month: "short", day: "numeric") }
l10n-internal-time = { DATETIME($d, hour: "numeric", minute: "numeric") }
`);

/** Stands in every language as a decimal text, with a point and no grouping. */
class PlainNumber extends FluentNumber {
  override toString(): string {
    return String(this.value);
  }
}

export class FluentBundleSequence {
  constructor(
    readonly bundles: readonly FluentBundle[],
    readonly onError: (warning: string) => void,
  ) {}

  static fromSources(
    sources: readonly CatalogueSource[],
    onError: (warning: string) => void,
    options: { transform?: TextTransform } = {},
  ): FluentBundleSequence {
    const bundles = sources.map(({ lang, source }) => {
      // The marks keep a variable from upsetting the order of a right-to-left text. Elsewhere they
      // would only spoil what is compared, copied or spoken.
      const useIsolating = RTL_LANGUAGES.includes(lang.split('-')[0]);
      const bundle = new FluentBundle(lang, { ...options, useIsolating });
      bundle.addResource(new FluentResource(source));
      bundle.addResource(internalMessages);
      return bundle;
    });
    return new FluentBundleSequence(bundles, onError);
  }

  /** Never throws: what is missing or wrong becomes a warning. */
  format(key: string, vars: MessageVars): string | undefined {
    const bundle = this.bundles.find((it) => it.hasMessage(key));
    if (!bundle) {
      this.onError(`Couldn't find message for key ${key} for locales ${this.getLocales()}`);
      return undefined;
    }
    const pattern = bundle.getMessage(key)?.value;
    if (!pattern) return undefined;
    const errors: Error[] = [];
    const args = this.coerceNumericVariables(vars) as Parameters<FluentBundle['formatPattern']>[1];
    const text = bundle.formatPattern(pattern, args, errors);
    for (const error of errors) {
      this.onError(`Error formatting ${key} for locale ${bundle.locales}: ${error}`);
    }
    return text;
  }

  formatDate(date: Date, { showYear }: { showYear: boolean }): string {
    const key = showYear ? 'l10n-internal-date-day-month-year' : 'l10n-internal-date-day-month';
    return this.format(key, { d: date }) ?? '';
  }

  formatTime(date: Date): string {
    const time = this.format('l10n-internal-time', { d: date }) ?? '';
    return this.getLocales()[0] === 'en' ? time.toLowerCase() : time;
  }

  /** Whether the catalogue of exactly this language holds the message. */
  hasTranslation(key: string, language: string): boolean {
    return this.bundles.find((it) => it.locales.includes(language))?.hasMessage(key) ?? false;
  }

  /** Numbers by which a message can choose its plural form. */
  coerceNumericVariables(vars: MessageVars): MessageVars {
    return Object.fromEntries(
      Object.entries(vars).map(([name, value]) => [
        name,
        typeof value === 'number' ? new PlainNumber(value) : value,
      ]),
    );
  }

  getLocales(): string[] {
    return this.bundles.flatMap((bundle) => bundle.locales);
  }
}
