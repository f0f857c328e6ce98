import { expect, test } from 'vitest';
import { closestColor, difference, isLightColor, str2rgb } from './color-distance';

test.for([
  ['rgba(10, 20, 30, 0.5)', { R: 10, G: 20, B: 30 }],
  ['rgb(12.5,0,0)', { R: 13, G: 0, B: 0 }],
  ['#ABC', { R: 170, G: 187, B: 204 }],
  ['RebeccaPurple', { R: 102, G: 51, B: 153 }],
] as const)('%s is read as a colour', ([text, color]) => {
  expect(str2rgb(text)).toEqual(color);
});

test.for(['', '#12', '#12345g', 'rgb(1,2)', 'rgb(300,0,0)', 'transparent', 'constructor'])(
  '"%s" is no colour, but a question about its lightness has an answer',
  (text) => {
    expect(() => str2rgb(text)).toThrow(`Invalid color string: ${text}`);
    expect(isLightColor(text)).toBe(false);
  },
);

test('the distance of two colours is the one of the formula and not symmetric', () => {
  // Worked out with mpmath from the definition of CIE94.
  expect(difference('#c74440', '#2d70b3')).toBeCloseTo(54.157745969214, 9);
  expect(difference('#2d70b3', '#c74440')).toBeCloseTo(84.910050291606, 9);
  expect(difference('#fff', '#ffffff')).toBe(0);
});

test('the nearest colour of a list is the earlier one of two equal ones', () => {
  expect(closestColor('#c64541', ['#2d70b3', '#C74440', '#c74440'])).toBe('#C74440');
  expect(closestColor('#0000ff', ['#c74440', '#2d70b3', '#6042a6', '#000000'])).toBe('#000000');
  expect(closestColor('red', [])).toBeUndefined();
});

test('only colours close to white are light', () => {
  expect(['#fafafa', '#ffffe0', '#000', '#fa7e19', ['#fff']].map(isLightColor)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});
