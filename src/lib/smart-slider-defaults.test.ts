/*
 * Checks which slider bounds computeDefaults proposes for a variable, judged by the place where
 * the variable stands. A table pairs fields, keyed by location, with the expected sliders written
 * as short strings; a last test covers the unit of angles.
 */
import { expect, test } from 'vitest';
import { computeDefaults } from './smart-slider-defaults';

// Only a bare variable counts, alone or as an argument of a colour: 2a_{1} and 2c get nothing. In
// the row with labelSize, b first gets 0 to 255 from rgb, then the later field overwrites it with
// 0 to 5.
test.for<[fields: Record<string, string>, bounds: Record<string, string>]>([
  [{ pointSize: 'a_{1}' }, { a_1: '9 in 0 10' }],
  [{ lineWidth: 'a_{1}' }, { a_1: '2.5 in 0 10' }],
  [{ fillOpacity: 'a_{1}' }, { a_1: '0.4 in 0 1' }],
  [{ labelAngle: 'a_{1}' }, { a_1: '0 in 0 2\\pi' }],
  [{ imageWidth: 'a_{1}' }, { a_1: '10 in -10 10' }],
  [{ latex: 'a_{1}', sliderMin: 'a_{1}' }, {}],
  [{ pointSize: '2a_{1}' }, {}],
  [
    { latex: 'C=\\operatorname{rgb}\\left(a_{1},b,2c\\right)' },
    { a_1: '0 in 0 255 by 1', b: '0 in 0 255 by 1' },
  ],
  [
    { latex: '\\operatorname{hsv}\\left(a_{1},b,c\\right)' },
    { a_1: '0 in 0 360 by 1', b: '0.5 in 0 1', c: '0.5 in 0 1' },
  ],
  [{ latex: '\\operatorname{rgb}\\left(b,b,b\\right)', labelSize: 'b' }, { b: '1 in 0 5' }],
  [{ latex: '\\left(' }, {}],
])('in %j, new sliders are %j', ([texts, expected]) => {
  const fields = Object.entries(texts).map(([location, latex]) => ({ location, latex }));
  const found = computeDefaults(fields, ['a_1', 'b', 'c'], { degreeMode: false });
  // A missing step is left out of the string, so a row without "by" also asserts that no step is
  // set.
  const written = [...found].map(([variable, { value, min, max, step }]) => [
    variable,
    `${value} in ${min} ${max}${step ? ` by ${step}` : ''}`,
  ]);
  expect(Object.fromEntries(written)).toEqual(expected);
});

test('angles follow the unit of the calculator', () => {
  const fields = [{ latex: 'a', location: 'imageAngle' }];
  expect(computeDefaults(fields, ['a'], { degreeMode: true }).get('a')?.max).toBe('360');
});
