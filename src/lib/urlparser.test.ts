/*
 * Checks reading, setting and removing parameters in the text of an address, and the language that
 * retainLang adds to links. Tables pair an address with its expected result.
 */
import { expect, test } from 'vitest';
import { retainLang } from '#lib/retain-lang';
import {
  deleteParameter,
  getParameter,
  hasParameter,
  pushParameter,
  setParameter,
} from '#lib/urlparser';
import { site } from '#settings';

// A plus becomes a space before decoding, so %26 safely yields &. An empty value does not match
// the pattern, a lone % fails to decode, and faq has no separator before its q.
test.for([
  ['?q=a+b%26c', 'a b&c'],
  ['/page?x=1&q=one&q=two#q=three', 'one'],
  ['?q=', undefined],
  ['?q=%', undefined],
  ['?faq=1', undefined],
] as const)('the parameter q of %s is %s', ([url, value]) => {
  expect(getParameter(url, 'q')).toBe(value);
});

test.for([
  ['?a=1#top', '?a=1&lang=de%20AT#top'],
  ['?lang=fr&a=1', '?lang=de%20AT&a=1'],
  ['/page', '/page?lang=de%20AT'],
  ['', '?lang=de%20AT'],
  ['/page?lang', '/page?lang'],
] as const)('setting lang on "%s" gives %s', ([url, result]) => {
  // The bare flag counts as present, so it is not added again, and replacing finds no "=" to act
  // on.
  expect(setParameter(url, 'lang', 'de AT')).toBe(result);
});

test('a flag is there without a value, and a removed parameter leaves a query string', () => {
  expect([hasParameter('?a&flag', 'flag'), hasParameter('?a&flags', 'flag')]).toEqual([
    true,
    false,
  ]);
  // Removal leaves "&a=1", whose leading & must become ?.
  expect(deleteParameter('?lang=de&a=1', 'lang')).toBe('?a=1');
  expect(() => pushParameter('', 'a b', '')).toThrow(/URL-safe/);
});

test('only links within the site get the language', () => {
  const own = `https://www.${site.domain}/terms`;
  // Undefined marks a link that must come back unchanged.
  const links = {
    '/calculator?a=1#x': '/calculator?a=1&lang=de#x',
    [own]: `${own}?lang=de`,
    '/calculator?lang=fr': undefined,
    'https://elsewhere.org/calculator': undefined,
    [`https://${site.serviceHosts.split(' ')[0]}/article`]: undefined,
    [`https://not${site.domain}/`]: undefined,
    '': undefined,
  };
  for (const [link, changed] of Object.entries(links)) {
    expect(retainLang(link, 'de')).toBe(changed ?? link);
  }
  expect(retainLang('/calculator', '')).toBe('/calculator');
});
