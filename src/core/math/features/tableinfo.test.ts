/*
 * Resolves statements and checks the table that each would become, or false where there is none.
 * The raw tree is asked and gets its concrete tree as an argument, since the column text comes
 * from the first and the value type and dependencies from the second.
 */
import { expect, test } from 'vitest';
import { DragMode } from '#core/lib/dragmode';
import { MovablePoint, type OrderedPair } from '#parsenodes';
import type { TableInfo } from '../evaluation-state-record';
import { PolicyGraphing } from '../policyGraphing';
import { resolveStatements } from '../test-statements';

function tableInfoOf(statement: string): TableInfo | false {
  const { raw, concrete } = resolveStatements([statement]);
  return raw[0].tableInfo(PolicyGraphing, concrete[0]);
}

// Rows with only a statement expect that no table is made.
test.for<[statement: string, independent?: string, dependent?: string, byReference?: boolean]>([
  ['y=2x', 'x', '2x', false],
  ['y=3', 'x', '3', false],
  ['x^2', 'x', 'x^2', false],
  ['x', 'x', 'x', false],
  ['f(x)=x^2', 'x', 'f(x)', true],
  ['a=2x', 'x', 'a', true],
  // A column of values of R would make a list of C.
  ['C=2\\pi R', 'R', '2\\pi R', false],
  ['y_{1}=2x', 'x', 'y_{1}', true],
  ['x=3'],
  ['r=\\theta'],
  ['g(x,y)=xy'],
  ['x+a'],
  ['[1,2,3]'],
  ['P=(1,2)'],
  ['y=[1,2]x'],
  ['f(t)=(t,2)'],
  ['\\operatorname{normaldist}(0,1)'],
  ['D=\\operatorname{normaldist}(0,1)'],
  ['y=x^2+y'],
])('%s becomes the columns %s and %s', ([statement, independent, dependent, byReference]) => {
  // Without an independent variable this is false itself, which is just what `tableInfo` returns
  // for no table.
  const info = independent !== undefined && {
    independent_variable: independent,
    dependent_column: dependent,
    by_reference: byReference,
  };
  expect(tableInfoOf(statement)).toEqual(info);
});

test('points become rows, unless sliders move them', () => {
  expect(tableInfoOf('(1,2)')).toMatchObject({ dependent_column: 'y', values: [[1, 2]] });
  expect(tableInfoOf('[(1,2),(3,4)]')).toMatchObject({
    values: [
      [1, 2],
      [3, 4],
    ],
  });

  // The second statement is only a name, yet it makes rows, because the concrete tree decides
  // whether there are points.
  const named = resolveStatements(['Q=[(1,2),(3,4)]', 'Q']);
  expect(named.raw[1].tableInfo(PolicyGraphing, named.concrete[1])).toMatchObject({
    independent_variable: 'x',
  });

  const { raw, concrete } = resolveStatements(['a=1', '(a,2)']);
  // The movable point is built by hand around the resolved coordinates. Its strategy of updating
  // the slider `a` is what rules out a table, as the coordinates alone would make a row.
  const follower = new MovablePoint(
    (concrete[1] as OrderedPair).args,
    [
      { type: 'updateSlider', inputString: 'a', id: '1', coefficients: [0, 1] },
      { type: 'updateCoordinate', inputString: '2' },
    ],
    DragMode.XY,
  );
  expect(raw[1].tableInfo(PolicyGraphing, follower)).toBe(false);
});
