/*
 * Checks at two levels how a slider's value follows from its target, limits and step. The first
 * tests hand plain numbers to the helpers. The later ones go through `resolve`, which parses typed
 * LaTeX, builds a slider and resolves it in a fresh frame, so no symbol carries over between
 * cases. It returns the value together with the slider's info, with errors reduced to message
 * keys.
 */
import { expect, test } from 'vitest';
import { type Assignment, Constant, type Error as ErrorNode, Slider } from '#parsenodes';
import { parse } from '#parser';
import type { Expression } from './parsenode/expression';
import { PolicyGraphing } from './policyGraphing';
import {
  computeSoftMax,
  constrainSliderValueLikeEvaluator,
  determineWhichLimitsAreCompatibleWithValue,
  type SliderConstraints,
} from './sliders';
import { SymbolFrame } from './symbolframe';

/**
 * The largest double below 1.
 */
const justBelow1 = 1 - 2 ** -53;

// The grid starts at the minimum, or at 0 without one: from 0.5 in steps of 1, 2.9 goes to 2.5. A
// maximum need not lie on it: 9.9 in steps of 4 gives 8, not 10. Where the limits cross, as 5 and
// 2 do, the minimum wins.
test.for<[SliderConstraints, number]>([
  [{ target: 3.7, hardMin: 0, hardMax: 10, step: 1 }, 4],
  [{ target: 3.7, step: 0.5 }, 3.5],
  [{ target: 2.9, hardMin: 0.5, step: 1 }, 2.5],
  [{ target: -2, hardMin: 0 }, 0],
  [{ target: 12, hardMax: 10 }, 10],
  [{ target: 9.9, hardMax: 10, step: 4 }, 8],
  [{ target: 0, hardMin: 5, hardMax: 2 }, 5],
  [{ target: 3, hardMax: 10, forceSliderToMax: true }, 10],
  [{ target: 3, forceSliderToMax: true }, 3],
  [{ target: 0.1 + 0.2, hardMin: 0, step: 0.1 }, 0.3],
  [{ target: 0.1 + 0.2, hardMin: 0, hardMax: 1 }, 0.1 + 0.2],
  [{ target: justBelow1, hardMax: 1 }, 1],
  [{ target: 1.41, hardMin: -Math.SQRT2, hardMax: Math.SQRT2, step: Math.SQRT2 / 10 }, Math.SQRT2],
])('the slider %j stands at %d', ([constraints, value]) => {
  // `toBe` allows no tolerance, so 0.1 + 0.2 on a grid of tenths must give exactly 0.3.
  expect(constrainSliderValueLikeEvaluator(constraints)).toBe(value);
});

test('a typed value breaks the limits that it does not respect', () => {
  const compatible = determineWhichLimitsAreCompatibleWithValue;
  // 5 is within the limits but falls between the grid points 4 and 6.
  expect(compatible({ target: 5, hardMin: 0, hardMax: 10, step: 2 })).toEqual({
    min: true,
    max: true,
    step: false,
  });
  // Without the maximum, 12 is on the grid.
  expect(compatible({ target: 12, hardMin: 0, hardMax: 10, step: 4 })).toEqual({
    min: true,
    max: false,
    step: true,
  });
});

test('the track ends at 10, or at the first point of the grid that holds the value', () => {
  expect(computeSoftMax({ storedMax: 8, sliderValue: 3 })).toBe(10);
  expect(computeSoftMax({ storedMax: Number.NaN, sliderValue: 13 })).toBe(13);
  // Counted from 1 the grid runs 1, 5, 9, 13, and 13 is its first point not below 10; counted from
  // 0 it is 12.
  expect(computeSoftMax({ sliderValue: 3, step: 4, hardMin: 1 })).toBe(13);
  expect(computeSoftMax({ sliderValue: 3, step: 4, hardMin: 0 })).toBe(12);
});

/** Resolves a=… with the limits as typed. */
function resolve(
  assignment: string,
  limits: { min?: string; max?: string; step?: string; softMax?: string; playsOnce?: boolean },
) {
  const node = (latex: string | undefined) =>
    latex === undefined ? undefined : (parse(latex) as Expression);
  const slider = new Slider(parse(assignment) as Assignment, {
    sliderMin: node(limits.min),
    sliderMax: node(limits.max),
    sliderStep: node(limits.step),
    sliderSoftMax: node(limits.softMax),
    sliderIsPlayingOnce: limits.playsOnce,
  });
  const frame = new SymbolFrame();
  frame.set('initialEvaluation', new Constant(1));
  const tree = slider.tryGetConcreteTree(PolicyGraphing, frame);
  const { errMsg, ...info } = tree.sliderInfo!;
  return { tree, value: tree.asValue(), error: messageOf(errMsg), ...info };
}

function messageOf(error: ErrorNode | undefined): string | undefined {
  // An error gives either a plain string or an object with a key; no error gives undefined.
  const message = error?.getError();
  return typeof message === 'object' ? message.key : message;
}

test('a slider takes its value from the engine, with a negative step as a positive one', () => {
  expect(resolve('a=3.7', { step: '-1', min: '[0]' })).toMatchObject({
    value: 4,
    values: { min: 0, step: 1 },
    valids: { min: true, max: true, step: true },
    error: undefined,
  });
  // 0.24 moves to the grid point 0.25, which is held as the exact fraction 1/4.
  expect((resolve('a=0.24', { step: '0.05' }).tree as Constant)._constantValue).toEqual({
    n: 1,
    d: 4,
  });
  expect(resolve('a=1', { max: '5', playsOnce: true }).value).toBe(5);
  // Without a hard maximum, playing once ends at the soft one.
  expect(resolve('a=1', { softMax: '20', playsOnce: true }).value).toBe(20);
});

test('bad limits are told and bind nothing', () => {
  const min = 'shared-calculator-error-slider-min-invalid';
  expect(resolve('a=3', { min: '2b+c', max: '9' })).toMatchObject({
    value: 3,
    errors: { min: true },
    valids: { min: false, max: true },
    missingVars: ['b', 'c'],
    error: min,
  });
  expect(resolve('a=3', { min: '1/0' }).error).toBe(min);
  expect(resolve('a=3', { min: '[]' }).error).toBe(min);
  expect(resolve('a=3', { step: '0' })).toMatchObject({ values: {}, valids: { step: true } });
  expect(resolve('a=3', { min: '5', max: '2' })).toMatchObject({
    valids: { min: false, max: false },
    error: 'shared-calculator-error-slider-max-less-than-min',
  });
  // A limit that names the slider's own symbol makes the tree itself an error node, so the message
  // is read from there and the one in the slider's info stays undefined.
  const cycle = resolve('a=3', { min: 'a', max: 'b' });
  expect(messageOf(cycle.tree as ErrorNode)).toBe(
    'shared-calculator-error-slider-limit-references-export',
  );
  expect(cycle).toMatchObject({ missingVars: ['b'], error: undefined });
});
