/*
 * Runs rows of formulas through the calculator and compares the outcome with reference records
 * read from JSON: values, error messages with the sliders offered, and regressions. Each record
 * becomes one test. The value and error tests look at the last row only, so the rows before it are
 * preparation whose own results go unchecked. The regression tests build their data rows from
 * lists and also check the rows that follow the fit.
 */
import { expect, test } from 'vitest';
import { identifierToLatex } from '#core/lib/label';
import { numberToDecimalString } from '#core/lib/number-to-latex';
import errors from '../../../../tests/reference/errors.json';
import values from '../../../../tests/reference/expression-values.json';
import regressions from '../../../../tests/reference/regressions.json';
import type { ChangeSet } from '../change-set';
import type { EvaluationState } from '../evaluation-state-record';
import { evaluate, type Row } from './test-calculator';

/** Numbers as JSON can hold them. */
type Wanted = number | string | Wanted[];

/**
 * Where there are zero values, the first of them stands for the row, even if there is a constant
 * value as well.
 */
function shownValue({ zero_values, constant_value }: EvaluationState): unknown {
  return zero_values ? zero_values[0].val : constant_value;
}

function expectValue(value: unknown, wanted: Wanted, tolerance: number): void {
  if (Array.isArray(wanted)) {
    expect(value).toHaveLength(wanted.length);
    for (const [index, part] of wanted.entries()) {
      expectValue((value as unknown[])[index], part, tolerance);
    }
  } else if (typeof wanted === 'string' || wanted === 0) {
    // Texts stand for numbers that JSON lacks, such as NaN, which toBe matches with itself. A
    // wanted 0 must be met exactly, since the relative error below would divide by it.
    expect(value).toBe(Number(wanted));
  } else {
    expect(Math.abs(Number(value) / wanted - 1)).toBeLessThanOrEqual(tolerance);
  }
}

interface ValueCase {
  latex: string[];
  expected: Wanted;
  degrees?: boolean;
  tolerance?: number;
}
test.for((values as ValueCase[]).map((example) => [example.latex.join(', '), example] as const))(
  '%s shows its reference value',
  ([, { latex, expected, degrees = false, tolerance = 1e-12 }]) => {
    const state = evaluate(latex, { degreeMode: degrees }).at(-1)!;
    expectValue(shownValue(state), expected, tolerance);
  },
);

/** Of messages without variables the references inside others hold only the key. */
function simplify(message: unknown, isNested = false): unknown {
  if (typeof message !== 'object' || message === null) return message;
  const { key, vars } = message as { key: string; vars?: Record<string, unknown> };
  // A nested message with only the key b becomes the text b, while the outermost one keeps its key
  // and vars, with empty vars if it has none.
  if (isNested && !vars) return key;
  const entries = Object.entries(vars ?? {}).map(([name, value]) => [name, simplify(value, true)]);
  return { key, vars: Object.fromEntries(entries) };
}

interface ErrorCase {
  latex: Row[];
  settings?: ChangeSet;
  error: unknown;
  variables: string[];
}
test.for(
  (errors as ErrorCase[]).map((example) => [JSON.stringify(example.latex), example] as const),
)('%s tells what is wrong and offers sliders', ([, { latex, settings, error, variables }]) => {
  const state = evaluate(latex, settings).at(-1)!;
  expect(simplify(state.error)).toEqual(error);
  expect(state.variables).toEqual(variables);
});

interface Fit {
  name: string;
  lists: Record<string, number[]>;
  fit: string;
  tolerance: number;
  solutions: Record<string, number>[];
  statistics?: Record<string, number>;
  after?: [latex: string, value: number][];
}
test.for((regressions as unknown as Fit[]).map((example) => [example.name, example] as const))(
  'regression: %s',
  ([, { lists, fit, tolerance, solutions, statistics = {}, after = [] }]) => {
    const data = Object.entries(lists).map(
      ([name, list]) => `${identifierToLatex(name)}=[${list.map(numberToDecimalString)}]`,
    );
    const states = evaluate([...data, fit, ...after.map(([latex]) => latex)]);
    const { regression } = states[data.length];
    // A parameter that the fit lacks gives NaN, which is never within the tolerance, so the
    // solution does not count.
    const isSolution = (solution: Record<string, number>) =>
      Object.entries(solution).every(
        ([name, value]) => Math.abs(regression!.parameters[name] / value - 1) <= tolerance,
      );
    // The fit may land on any of the solutions listed, but on one only: a tolerance so wide that
    // two of them match fails as well.
    expect(solutions.filter(isSolution)).toHaveLength(1);
    for (const [name, value] of Object.entries(statistics)) {
      expect(regression!.statistics).toHaveProperty(name, expect.closeTo(value, 7));
    }
    // The parameters and the residuals serve the other rows.
    for (const [index, [, value]] of after.entries()) {
      // The states follow the order of the rows: with two lists the fit is at index 2 and the
      // first row after it at 3.
      expect(shownValue(states[data.length + 1 + index])).toBeCloseTo(value, 7);
    }
  },
);
