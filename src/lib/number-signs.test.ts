/*
 * Checks that the browser's region decides the signs where its language matches the page's, and
 * that English pages ignore it.
 */
import { expect, test } from 'vitest';
import { getNumberSigns } from './number-signs';

test.for([
  ['de', ['de-DE', 'en'], ',', '.'],
  ['es', ['es-MX'], '.', ','],
  ['fr', ['en-US'], ',', '\u202f'],
  ['en', ['en-ZA'], '.', ','],
] as const)(
  'a page in %s of a browser in %o has the signs %j and %j',
  ([language, spoken, ...signs]) => {
    expect(Object.values(getNumberSigns(language, spoken))).toEqual(signs);
  },
);
