/*
 * Checks which icon name an expression gets from its evaluated state and its chosen styles. Each
 * row of the table holds the expected name, the state and, where needed, properties of the item.
 * The test builds a calculator with a single expression, passes the state to `answer` for that id
 * and only then reads the model, because the icon depends on both.
 */
import { expect, test } from 'vitest';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import { makeCalculator } from '#main/controller/test-calculator';
import { getIconType } from './icon-type';

const equation = { expression_type: 'X_OR_Y', operator: '=' } as const;
const point = { expression_type: 'SINGLE_POINT' } as const;
const movable = { type: 'updateCoordinate', inputString: '1' } as const;

// The rows with an empty state are told apart by their LaTeX alone. Rows without choices pin the
// defaults: a polygon is filled with a solid border unless told otherwise, while a parametric
// curve needs `fill: true` to be filled.
test.for<[icon: string, formula: EvaluationState, choices?: Partial<ExpressionModel>]>([
  ['graph-default', equation],
  ['graph-dashed', equation, { lineStyle: 'DASHED' }],
  ['shaded-inequality', { ...equation, operator: '<' }],
  ['shaded-inequality', { ...equation, operator: '>=' }],
  ['shaded-inequality', { ...equation, is_shade_between: true }],
  ['inequality', { ...equation, operator: '!=' }],
  ['point-open', point, { pointStyle: 'OPEN' }],
  ['movable-both', { ...point, move_strategy: [movable, movable] }, { dragMode: 'XY' }],
  ['table-points', { expression_type: 'POINT_LIST' }],
  ['table-points-and-lines', { expression_type: 'POINT_LIST' }, { lines: true }],
  ['polygon-default-filled', { expression_type: 'POLYGON' }],
  ['polygon-none-filled', { expression_type: 'POLYGON' }, { lines: false }],
  ['polygon-dotted', { expression_type: 'POLYGON' }, { fill: false, lineStyle: 'DOTTED' }],
  ['graph-dotted', { expression_type: 'PARAMETRIC' }, { lineStyle: 'DOTTED' }],
  [
    'parametric-dashed-filled',
    { expression_type: 'PARAMETRIC' },
    { fill: true, lineStyle: 'DASHED' },
  ],
  ['none', { expression_type: 'PARAMETRIC' }, { lines: false }],
  ['boxplot', {}, { latex: '\\operatorname{boxplot}\\left(L\\right)' }],
  ['dotplot-cross', {}, { latex: '\\operatorname{dotplot}\\left(L\\right)', pointStyle: 'CROSS' }],
  ['unfilled-distribution', {}, { latex: '\\operatorname{normaldist}\\left(0,1\\right)' }],
])('the icon %s stands for %j %j', ([icon, formula, choices]) => {
  // The choices are spread last, so they add to or replace the basic properties. The cast lets a
  // partial item through the type check.
  const { answer, get } = makeCalculator(
    [{ type: 'expression', id: '1', color: '#000', ...choices } as never],
    { distributions: true },
  );
  answer('1', formula);
  expect(getIconType(get('expression', '1'))).toBe(icon);
});
