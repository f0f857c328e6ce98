/*
 * Checks how message texts are found, filled and passed on to a fallback language, mostly through
 * the functions of the i18n module and at the end on chains built from sources given in the test.
 * What goes to the console as a warning lands in one shared array, which starts empty for each
 * test, so a test can compare the exact warnings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { s as pack } from '#core/lib/worker-i18n';
import { expandLocaleOptionsThoroughly } from '#lib/enabled-languages';
import { FluentBundleSequence } from '#lib/fluent-bundle-sequence';
import { createDictionaryLookupFunction, hasTranslation, raw, s, unpack } from '#lib/i18n';

let warnings: string[];
beforeEach(() => {
  warnings = [];
  vi.spyOn(console, 'warn').mockImplementation((text) => void warnings.push(text));
});
afterEach(() => {
  vi.restoreAllMocks();
});

test('what is missing warns and never throws', () => {
  expect(s('no-such-message', {}, 'en')).toBe('');
  expect(warnings).toEqual([
    "Couldn't find message for key no-such-message for locales en",
    'Could not format string no-such-message',
  ]);
  warnings = [];
  // `s` drops null and undefined values before it formats, so this one counts as not given: its
  // name stays in the text and the formatter reports an error.
  expect(s('shared-calculator-narration-expression-index', { index: undefined }, 'en')).toBe(
    'Expression {$index}',
  );
  expect(warnings).toEqual([expect.stringMatching(/^Error formatting .* for locale en: .*index/)]);
});

// Numbers must come out as `String` writes them; formatted by locale, the first would get
// separators, as in 1,234,567.891.
test.for([
  [1234567.891, '1234567.891'],
  [1e21, '1e+21'],
  [1e-7, '1e-7'],
  [-0.5, '-0.5'],
] as const)('the number %s stands in a text as %s', ([number, text]) => {
  const key = 'shared-calculator-narration-expression-index';
  expect(s(key, { index: number }, 'de')).toBe(`Expression ${text}`);
  expect(unpack(number)).toBe(text);
});

test('a packed message is filled from the inside, in one language', () => {
  const inner = pack('shared-calculator-label-value-type-number');
  const packed = pack('shared-calculator-error-sum-argument-type-error', { symbol: inner });
  expect(unpack(packed, 'en')).toBe('Cannot take the sum of a number.');
  // The inner message is unpacked in the same language first, so its letters are already hidden
  // when it is put in.
  expect(unpack(packed, 'xx-XX')).toBe('♦♦♦♦♦♦ ♦♦♦♦ ♦♦♦ ♦♦♦ ♦♦ ♦ ♦♦♦♦♦♦.');
  expect([unpack(undefined), unpack('as it is')]).toEqual(['', 'as it is']);
});

test('the pseudo-language hides the letters of the messages and not what is put in', () => {
  const key = 'shared-calculator-narration-expression-index';
  expect(s(key, { index: 'b2' }, 'xx-XX')).toBe('♦♦♦♦♦♦♦♦♦♦ b2');
});

test('a lookup follows the language of the moment', () => {
  let language = 'en';
  const lookup = createDictionaryLookupFunction(() => language);
  const texts = [lookup('shared-button-save')];
  language = 'xx-XX';
  expect([...texts, lookup('shared-button-save')]).toEqual(['Save', '♦♦♦♦']);
});

// The text itself would still come out in English for "is", as each chain ends with the English
// catalogue.
test('only English answers for a language without a catalogue', () => {
  const has = (language: string) => hasTranslation('shared-button-save', language);
  expect([has('en'), has('is')]).toEqual([true, false]);
});

test('placeholders of a plain text are filled as they stand', () => {
  // As a plain replacement string, `$&` would put "__x__" back in.
  expect(raw('a __x__ b __y__ __x__', { x: '$&' })).toBe('a $& b __y__ $&');
});

test.for([
  ['pt-PT', ['pt-PT', 'pt', 'pt-BR']],
  ['es-MX', ['es-MX', 'es', 'es']],
  ['zh-SG', ['zh-SG', 'zh', 'zh-CN']],
  ['zh-HK', ['zh-HK', 'zh', 'zh-TW']],
  ['en-GB', ['en-GB', 'en']],
  ['nb-NO', ['nb-NO', 'nb', 'no']],
  ['zh_hant_hk', ['zh-Hant-HK', 'zh', 'zh-TW']],
] as const)('%s falls back over %o', ([code, expansion]) => {
  // Entries that are no language code add nothing, and repeated codes stay, as es-MX shows.
  expect(expandLocaleOptionsThoroughly([undefined, '', code, true])).toEqual(expansion);
});

test('only right-to-left catalogues wrap what is put in into direction marks', () => {
  const sources = [
    { lang: 'ar', source: 'count = { $n } رسوم' },
    { lang: 'de', source: 'count = { $n } Graphen\nopen = Öffne { $title } jetzt' },
  ];
  const chain = FluentBundleSequence.fromSources(sources, (warning) => warnings.push(warning));
  // U+2068 and U+2069 isolate the number from the direction of the text around it.
  expect(chain.format('count', { n: 3 })).toBe('\u20683\u2069 رسوم');
  expect(chain.format('open', { title: 'A' })).toBe('Öffne A jetzt');
  expect([chain.hasTranslation('open', 'ar'), chain.hasTranslation('open', 'de')]).toEqual([
    false,
    true,
  ]);
});

test('dates and times follow the language', () => {
  // Months count from 0, so 2 is March; the parts are local time, whatever the time zone.
  const date = new Date(2024, 2, 5, 15, 45);
  const inLanguage = (lang: string) =>
    FluentBundleSequence.fromSources([{ lang, source: '' }], (warning) => warnings.push(warning));
  const english = inLanguage('en');
  expect(english.formatDate(date, { showYear: true })).toBe('Mar 5, 2024');
  // Depending on its locale data, the runtime puts a plain or a narrow no-break space before "pm";
  // `\s` takes both.
  expect(english.formatTime(date)).toMatch(/^3:45\spm$/);
  expect(inLanguage('de').formatDate(date, { showYear: false })).toBe('5. März');
  expect(warnings).toEqual([]);
});
