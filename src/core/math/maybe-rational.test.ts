/*
 * Checks exact fractions against expected results: first how decimal texts are read, then
 * arithmetic, powers, roots and remainders, and last the way back to a double. An expected `{ n, d
 * }` means that the result stayed exact, a plain number that it became a double. `toEqual` tells
 * the two apart, and also 0 from -0.
 */
import { expect, test } from 'vitest';
import {
  add,
  asFloat,
  div,
  fromDecimalString,
  type MaybeRational,
  maybeRational,
  mod,
  mul,
  nthroot,
  pow,
  reciprocal,
  sqrt,
  sub,
  total,
} from './maybe-rational';

const none = Number.NaN;
const half = { n: 1, d: 2 };
const tenth = fromDecimalString('0.1');
const zero = { n: 0, d: 1 };
const whole = (n: number) => ({ n, d: 1 });
const ratio = (n: number, d: number) => ({ n, d });

// The text ending in 993 exceeds 2^53 - 1, so it becomes the nearest double. In
// 0.12345678901234560 the last zero is dropped, but 16 digits remain and the denominator 10^16 is
// over the limit too.
test.for<[string, MaybeRational]>([
  ['0.50', half],
  ['-0.25', ratio(-1, 4)],
  ['12.', whole(12)],
  ['.5', half],
  ['007', whole(7)],
  ['-0', whole(-0)],
  ['9007199254740991', whole(9007199254740991)],
  ['9007199254740993', 9007199254740992],
  ['0.12345678901234560', 0.1234567890123456],
  ['1e5', none],
  ['+1', none],
  ['', none],
  ['-.', none],
])('the text "%s" is read exactly if it can be', ([text, expected]) => {
  expect(fromDecimalString(text)).toEqual(expected);
});

// The operations run while this table is built, before any case starts. For (8/27)^(-2/3) the base
// is inverted to 27/8, its cube root is 3/2, and the square of that is 9/4.
test.for<[string, MaybeRational, MaybeRational]>([
  ['0.1 + 0.2', add(tenth, fromDecimalString('0.2')), ratio(3, 10)],
  ['1/3 - 1/2', sub(ratio(1, 3), half), ratio(-1, 6)],
  ['1/2 + 0.25 as a double', add(half, 0.25), 0.75],
  ['2/3 · 9/4', mul(ratio(2, 3), ratio(9, 4)), ratio(3, 2)],
  ['0 · -1/2', mul(zero, ratio(-1, 2)), whole(-0)],
  ['a product of large numbers that cancel', mul(ratio(2 ** 52, 3), ratio(3, 2 ** 52)), whole(1)],
  ['a product that is too large', mul(whole(2 ** 30), whole(2 ** 30)), 2 ** 60],
  ['3 / -6', maybeRational(3, -6), ratio(-1, 2)],
  ['0 / 0', div(zero, zero), none],
  ['1 / 0', reciprocal(zero), Number.POSITIVE_INFINITY],
  ['(4/9)^(1/2)', pow(ratio(4, 9), half), ratio(2, 3)],
  ['(8/27)^(-2/3)', pow(ratio(8, 27), ratio(-2, 3)), ratio(9, 4)],
  ['2^(1/2)', pow(whole(2), half), Math.SQRT2],
  ['2^60', pow(whole(2), whole(60)), 2 ** 60],
  ['(-4)^(1/2)', pow(whole(-4), half), none],
  ['0^-1', pow(zero, whole(-1)), Number.POSITIVE_INFINITY],
  ['the cube root of -8', nthroot(whole(-8), whole(3)), whole(-2)],
  ['√(9/16)', sqrt(ratio(9, 16)), ratio(3, 4)],
  ['√2', sqrt(whole(2)), Math.SQRT2],
  ['-7/2 mod 1', mod(ratio(-7, 2), whole(1)), half],
  ['7/2 mod -1', mod(ratio(7, 2), whole(-1)), ratio(-1, 2)],
  ['1 mod 0', mod(whole(1), zero), none],
  ['the sum of nothing', total([]), zero],
  ['1/3 + 1/6 in a list', total([ratio(1, 3), ratio(1, 6)]), half],
])('%s', ([, result, expected]) => {
  expect(result).toEqual(expected);
});

// Added as doubles, three times 0.1 gives 0.30000000000000004. The fractions add up to 3/10, which
// is rounded once, in the final division.
test('three tenths are the double nearest to 0.3', () => {
  expect(asFloat(total(Array(3).fill(tenth)))).toBe(0.3);
});
