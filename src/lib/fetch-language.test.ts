/*
 * Runs the loading of languages against a fake XMLHttpRequest that collects requests until a test
 * answers them, so each test decides the order and outcome of replies. The current language and
 * the loaded catalogues outlast a test, which is why the tests load different languages and return
 * to English afterwards.
 */
import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { s as pack } from '#core/lib/worker-i18n';
import { currentLanguage, fetchLanguage, hasTranslation, s, unpack } from '#lib/i18n';

/** The requests under way; each waits for its `answer`. */
let requests: Request[];
class Request {
  url = '';
  status = 0;
  responseText = '';
  onload?: () => void;
  onerror?: () => void;
  open(_method: string, url: string) {
    this.url = url;
  }
  send() {
    requests.push(this);
  }
  /**
   * The fields are filled before `onload` runs, since the handler takes no argument and has to
   * read them from the request.
   */
  answer(status: number, reply: object) {
    Object.assign(this, { status, responseText: JSON.stringify(reply) });
    this.onload?.();
  }
}

beforeEach(() => {
  requests = [];
  vi.stubGlobal('XMLHttpRequest', Request);
  vi.stubGlobal('Lumaro', { supportedLanguages: [] });
});
afterEach(async () => {
  // Nobody answers a request here, so this ends only because English needs none. It runs while the
  // stubs are still in place.
  await fetchLanguage('en');
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});
const catalogue = (text: string) => `shared-button-save = ${text}`;

test('the language chosen last becomes current, whichever catalogue arrives last', async () => {
  const german = fetchLanguage('de');
  const french = fetchLanguage('fr');
  // French was asked for last but arrives first. The German reply after it must be stored without
  // becoming current.
  requests[1].answer(200, { fr: catalogue('Enregistrer') });
  requests[0].answer(200, { de: catalogue('Speichern') });
  await Promise.all([german, french]);
  expect([currentLanguage(), s('shared-button-save')]).toEqual(['fr', 'Enregistrer']);
  expect(s('shared-button-save', {}, 'de')).toBe('Speichern');
  expect(globalThis.Lumaro?.supportedLanguages).toEqual(['fr', 'de']);

  // The French catalogue lacks this key, so the text falls back to English, while `hasTranslation`
  // looks only at the language itself.
  expect(s('shared-button-cancel')).toBe('Cancel');
  expect(hasTranslation('shared-button-cancel')).toBe(false);

  await fetchLanguage('de');
  await fetchLanguage('xx-XX');
  // German is already loaded and `xx-XX` asks for nothing, so the count stays at the first two
  // requests.
  expect([requests.length, currentLanguage()]).toEqual([2, 'xx-XX']);
});

test.for([
  ['es', 'MX', 'AR'],
  ['nl', 'NL', 'BE'],
])('a region without a catalogue gets the one of its language: %s', async (given) => {
  const [language, region, other] = given;
  const read = () => s('shared-button-save', {}, `${language}-${region}`);
  expect(read()).toBe('Save');
  const first = fetchLanguage(`${language}-${region}`);
  expect(requests[0].url).toBe(`/api/v1/calculator/language/${language}.ftl`);
  requests[0].answer(200, { [language]: catalogue('Guardar') });
  await first;
  expect([s('shared-button-save'), read()]).toEqual(['Guardar', 'Guardar']);
  // The second region shares the catalogue of its root: after es-MX has loaded `es`, es-AR sends
  // no request.
  await fetchLanguage(`${language}-${other}`);
  expect(requests.length).toBe(1);
});

test('without a catalogue the page keeps its language', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const unknown = fetchLanguage('../secret');
  // The slash is escaped, so the code stays a single segment of the path.
  expect(requests[0].url).toBe('/api/v1/calculator/language/..%2Fsecret.ftl');
  requests[0].answer(404, {});
  await expect(unknown).rejects.toBeUndefined();
  expect(warn.mock.calls).toEqual([['../secret is not an available language.']]);

  const offline = fetchLanguage('it');
  requests[1].onerror?.();
  await expect(offline).rejects.toBeUndefined();
  expect([currentLanguage(), s('shared-button-save')]).toEqual(['en', 'Save']);
});

test('a language chooses its plural form by the number of a packed message', async () => {
  const arabic = fetchLanguage('ar');
  requests[0].answer(200, { ar: readFileSync('server/languages/ar.ftl', 'utf8') });
  await arabic;
  // Arabic has a form of its own for 2, which names no digit, and another for 6. The number must
  // survive packing as a number to select them. The marks around 6 are the isolation that
  // right-to-left languages get.
  const texts = [2, 6].map((number) =>
    unpack(pack('account-shell-label-created-days-ago', { number })),
  );
  expect(texts).toEqual(['منذ يومين', 'منذ \u20686\u2069 أيام']);
});
