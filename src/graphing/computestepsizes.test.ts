/*
 * Checks which steps the tables, both axes and the circles get, and which multiples of a step fall
 * in a range. The axis tests send a few changed settings through a real projection, so the
 * expected steps follow from pixel lengths and viewport together. Targets and borders a hair off a
 * step must still find it.
 */
import { expect, test } from 'vitest';
import {
  bestStep,
  cartesian,
  getStepValues,
  PI_FRAC_STEPS,
  PI_STEPS,
  polar,
  RATIONAL_STEPS,
} from './computestepsizes';
import { GraphSettings } from './graph-settings';
import { Projection } from './projection';
import { Screen } from './screen';
import { Viewport } from './viewport';

const { PI } = Math;

// For 3.53 the mantissas 1, 2 and 5 offer 10, 20 and 5; the smallest, 5, wins, and a fifth of it
// is the minor step.
test.for([
  ['numbers', 2, RATIONAL_STEPS, 2, 0.5],
  ['numbers', 3.53, RATIONAL_STEPS, 5, 1],
  ['numbers', 0.013, RATIONAL_STEPS, 0.02, 0.005],
  ['multiples of π', 2, PI_STEPS, PI, PI / 4],
  ['fractions of π', 0.5, PI_FRAC_STEPS, PI / 6, PI / 18],
] as const)(
  'among %s, the step for %f is the next larger one',
  ([, target, table, major, minor]) => {
    const step = bestStep(target, table);
    expect(step.major).toBeCloseTo(major, 12);
    expect(step.minor).toBeCloseTo(minor, 12);
  },
);

test('a target that is a step but for its rounding is that step', () => {
  for (let exponent = -30; exponent <= 30; exponent++) {
    const power = Number(`1e${exponent}`);
    for (const target of [power, power * (1 + 1e-15)]) {
      // Divided by the power, because closeness is measured absolutely: near 1e-30 a wrong step
      // would pass too.
      expect(bestStep(target, RATIONAL_STEPS).major / power).toBeCloseTo(1, 12);
    }
  }
});

/** The x axis from -10 to 10 on 800 pixels; the y axis with so many pixels a unit. */
function project(settings: Partial<GraphSettings> = {}, pixelsPerY = 40) {
  const all = Object.assign(new GraphSettings(), settings);
  // At 40 pixels a unit, y runs from -7.5 to 7.5 and has the scale of x, 800 / 20.
  const half = 300 / pixelsPerY;
  return new Projection(new Screen(800, 600), new Viewport(-10, 10, -half, half), all);
}

// Without numbers, 41 steps of 0.5 at 20 pixels need 820 of the 800 there are, so 2.5, five times
// the step, is taken for the target of 2.
test.for([
  ['numbers stand 80 pixels apart or more', {}, 2, 0.5],
  ['a projector needs more room', { pixelsPerLabel: 120 }, 5, 1],
  ['the user divides the steps', { xAxisMinorSubdivisions: 2 }, 2, 1],
  ['a step of π gives multiples of it', { xAxisStep: PI }, PI, PI / 4],
  ['a step that is far too small gives multiples of it', { xAxisStep: 0.003 }, 3, 0.75],
  ['a step without numbers needs little room', { xAxisStep: 1, xAxisNumbers: false }, 1, 0.25],
  ['but some it does need', { xAxisStep: 0.5, xAxisNumbers: false }, 2.5, 0.5],
] as const)('on the x axis, %s', ([, settings, major, minor]) => {
  const { majorStepX, minorStepX } = cartesian(project(settings));
  expect(majorStepX).toBeCloseTo(major, 12);
  expect(minorStepX).toBeCloseTo(minor, 12);
});

// At 30 pixels y aims at 80 / 600 * 20 = 2.67 and gets 5, which x takes over, as the scales differ
// by 1.33. At 16 they differ by 2.5, more than 2, and x keeps its own 2.
test.for([
  ['a little longer', 30, 5, 5],
  ['a little shorter', 60, 2, 2],
  ['much longer', 16, 2, 5],
] as const)('a unit that is %s on the x axis', ([, pixelsPerY, stepX, stepY]) => {
  expect(cartesian(project({}, pixelsPerY))).toMatchObject({
    majorStepX: stepX,
    majorStepY: stepY,
  });
});

test('circles follow the axis that needs the wider steps', () => {
  expect(polar(project({}, 16))).toEqual({ majorStepR: 5, minorStepR: 1 });
});

test('a step on the border counts, also when rounding has left it just outside', () => {
  // -9.999999999999 / 5 lies just above -2; without the slack of 1e-9 it would round up to -1.
  expect(getStepValues(-9.999999999999, 9.999999999999, 5)).toEqual([-10, -5, 0, 5, 10]);
});

test('steps that would be too many are none', () => {
  expect(getStepValues(-1, 1, 0.5)).toEqual([-1, -0.5, 0, 0.5, 1]);
  expect(getStepValues(0, 1_000_010, 2)).toEqual([]);
});
