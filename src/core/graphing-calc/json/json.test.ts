/*
 * Checks saved items against their full records. Sparse records go through inflateDefaults and
 * back through stripDefaults, which must give the same fields again and add none. Further tests
 * look at gaps in table cells, at the slider limits that a statement hands to the engine, and at
 * which setting names count as public.
 */
import { expect, test } from 'vitest';
import * as Expression from './expression';
import { isGraphSetting } from './graph-settings';
import * as Image from './image';
import * as Simulation from './simulation';
import * as Table from './table';

const expression = (state: Partial<Expression.ExpressionState>) =>
  Expression.inflateDefaults({ type: 'expression', id: '1', ...state });

// Sub-records named as parts are stripped field by field, so a lone `min` stays alone.
// `polarDomain` is no such part: it is kept whole, with its empty `max`. `points: false` stays
// because its default is undefined.
test.for<Partial<Expression.ExpressionState>>([
  {},
  { slider: { min: '0' } },
  { clickableInfo: { enabled: true } },
  { cdf: { show: true, max: '2' }, vizProps: { alignedAxis: 'y' } },
  { points: false, lines: true, latex: 'y=x' },
  { polarDomain: { min: '0', max: '' } },
])('an expression is saved with just what differs from the defaults: %o', (state) => {
  const full = expression(state);
  expect(Expression.stripDefaults(full)).toEqual({ type: 'expression', id: '1', ...state });
  expect(expression(JSON.parse(JSON.stringify(Expression.stripDefaults(full))))).toEqual(full);
});

test('the other kinds keep only what differs too', () => {
  const table = { type: 'table', id: '1', columns: [{ id: '5' }] } as const;
  const image = {
    type: 'image',
    id: '1',
    image_url: 'a',
    clickableInfo: { hoveredImage: 'b' },
  } as const;
  // `enabled: false` has to be saved here, since the default of a simulation is true, unlike that
  // of expressions and images.
  const simulation = { type: 'simulation', id: '1', clickableInfo: { enabled: false } } as const;
  expect(Table.stripDefaults(Table.inflateDefaults({ ...table, columns: [{ id: '5' }] }))).toEqual(
    table,
  );
  expect(Table.stripDefaults(Table.inflateDefaults({ type: 'table', id: '1' }))).toEqual({
    type: 'table',
    id: '1',
  });
  expect(Image.stripDefaults(Image.inflateDefaults(image))).toEqual(image);
  expect(Simulation.stripDefaults(Simulation.inflateDefaults(simulation))).toEqual(simulation);
});

test('a cell that a script has left out is an empty one', () => {
  const values = ['1'];
  // Index 1 is never assigned, which leaves a hole in an array of length 3.
  values[2] = '3';
  const table = Table.inflateDefaults({ type: 'table', id: '1', columns: [{ id: '5', values }] });
  expect(table.columns[0].values).toStrictEqual(['1', '', '3']);
});

test('a statement takes binding slider limits apart from the ends of the track', () => {
  const statement = Expression.computeParsableState(
    expression({ labelSize: 'large', slider: { hardMin: true, min: '0', max: '5' } }),
  );
  // Only the lower limit binds, so '0' goes to `min` and '5' to `softMax`, and their counterparts
  // are empty.
  expect(statement.labelSize).toBe('1.35');
  expect(statement.slider).toMatchObject({ min: '0', max: '', softMin: '', softMax: '5' });
});

test('square axes and the viewport are no public settings', () => {
  // 'constructor' would be found on any object by inheritance; the lookup goes through a list of
  // names, so it is refused.
  expect(['showGrid', 'squareAxes', 'viewport', 'constructor'].map(isGraphSetting)).toEqual([
    true,
    false,
    false,
    false,
  ]);
});
