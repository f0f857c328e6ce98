/*
 * Checks how the query string and the page's own settings become the configuration. As '#config'
 * reads both once, while it is imported, load() drops the cached module, fakes the globals and
 * only then imports it afresh. The tests read the result through get() and all().
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

/** The configuration of a page with this query string. */
async function load(search: string, given: Record<string, unknown> = {}) {
  vi.resetModules();
  vi.stubGlobal('location', { search, hostname: 'localhost' });
  vi.stubGlobal('Lumaro', { config: given });
  return import('#config');
}

test.for<[string, Record<string, unknown>]>([
  ['', { keypad: true, degreeMode: false, decimalToFraction: true, braille: undefined }],
  ['?nokeypad&degreeMode=0', { keypad: false, degreeMode: true }],
  ['?4fnKeypad', { decimalToFraction: false }],
  ['?4fnKeypad&decimalToFraction', { decimalToFraction: true }],
  ['?nodecimalToFraction', { decimalToFraction: false }],
  ['?lang=%&backgroundColor=fafafa', { language: '%', backgroundColor: '#fafafa' }],
  ['?additionalFunctions=exponent,sqrt', { additionalFunctions: ['exponent', 'sqrt'] }],
  ['?x=%41=b&constructor', { constructor: undefined }],
])('the query "%s" gives %o', async ([search, expected]) => {
  const { get } = await load(search);
  for (const [key, value] of Object.entries(expected)) expect(get(key)).toEqual(value);
});

test('what the page gives wins over the query, and each reader gets a record of its own', async () => {
  const { all } = await load('?lang=de&additionalFunctions=a', { lang: 'fr', testing: false });
  const first = all() as { additionalFunctions: string[] };
  // testing is true though the page gives false, because the presence of the key counts and not
  // its value; the same key turns on no_navigation_warning.
  expect(first).toMatchObject({ language: 'fr', testing: true, no_navigation_warning: true });
  first.additionalFunctions.push('b');
  expect(all().additionalFunctions).toEqual(['a']);
});
