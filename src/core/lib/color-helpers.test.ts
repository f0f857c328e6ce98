/*
 * Checks the colour helpers against literal results, including what they do with input that is not
 * a hex colour: most hand it back, while parseHex falls back to black.
 */
import { expect, test } from 'vitest';
import {
  getColorName,
  getDisplayColor,
  invertColor,
  mutateOpacity,
  normalizeColor,
  parseHex,
  shadeColor,
} from './color-helpers';
import isValidColor from './validate-color';

test('shading moves every channel toward black or white and leaves other texts alone', () => {
  // "#C84" widens to cc8844. At -0.5 its red 204 goes halfway to 0, giving 102 or 66 in hex; -2 is
  // held to full weight and gives black.
  expect([-2, -0.5, 0, 0.3, 1].map((amount) => shadeColor('#C84', amount))).toEqual([
    '#000000',
    '#664422',
    '#cc8844',
    '#dbac7c',
    '#ffffff',
  ]);
  expect(shadeColor('red', 0.5)).toBe('red');
});

test('hex colours are read in three and six digits, of either case', () => {
  expect(normalizeColor('#AbC')).toBe('#aabbcc');
  // Four digits are no accepted form, so even the case stays.
  expect(normalizeColor('#ABCD')).toBe('#ABCD');
  expect(invertColor('#0f3')).toBe('#ff00cc');
  expect(parseHex('#fff')).toEqual({ r: 255, g: 255, b: 255 });
  expect(parseHex('#12345')).toEqual({ r: 0, g: 0, b: 0 });
});

test('opacity is replaced in the first rgba text only', () => {
  // The rewritten colour also loses its blanks, as it is put together anew from the captured
  // channels.
  expect(mutateOpacity('rgba(1, 2,3, 0.5) rgba(1,2,3,1)', 0.25)).toBe(
    'rgba(1,2,3,0.25) rgba(1,2,3,1)',
  );
});

test('a computed colour wins over the colour of the item', () => {
  expect(getDisplayColor({ color: 'a' }, {})).toBe('a');
  expect(getDisplayColor({ color: 'a' }, { colorLatexValue: ['b', 'c'] })).toBe('b');
});

test('palette colours have names, in their exact spelling only', () => {
  const messages = { s: (key: string) => key };
  expect(getColorName(messages, '#c74440')).toBe('graphing-calculator-text-color-red');
  // Names are looked up by the lower-case text, without normalizing first.
  expect(getColorName(messages, '#C74440')).toBe('graphing-calculator-text-color-unknown');
});

test('colour texts are told from other texts without a page', () => {
  const texts = ['red', '#fff', 'rgb(1,2,3)', 'hsl(20,50%,50%)', 'reddish', '', undefined];
  expect(texts.map(isValidColor)).toEqual([true, true, true, true, false, false, false]);
});
