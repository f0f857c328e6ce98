/*
 * Feeds small lists of statements to a fresh Context and checks the three maps that it reports:
 * firm definitions, weak ones and dependencies. Statements are known by their ids, here their
 * positions counted from 1.
 */
import { expect, test } from 'vitest';
import type { ParsableTable } from '#core/graphing-calc/json/table';
import { Context } from './context';
import { type Row, statementsOf } from './context/test-calculator';

function symbolMap(rows: readonly Row[]) {
  const context = new Context();
  context.processChangeSet({ statements: statementsOf(rows) });
  const { exportMap, weakExportMap, dependencyMap } = context.getVXSymbolMap();
  return [{ ...exportMap }, { ...weakExportMap }, { ...dependencyMap }];
}

test('of two definitions the later one counts, and a function does not depend on its parameters', () => {
  expect(symbolMap(['a=1', 'f(x)=ax+b', 'a=2', '1+'])).toMatchObject([
    { a: '3', f: '2' },
    {},
    { 1: [], 2: ['a', 'b'], 3: [] },
  ]);
});

test('a regression gives its parameters weakly, and depends on what is behind its data', () => {
  const column = (id: string, latex: string) => ({ id, latex, values: ['1', '2'] });
  const table = {
    type: 'table',
    columns: [column('10', 'x_1'), column('11', 'kx_1')],
  } as unknown as ParsableTable;
  // The walk from x_1 reaches table 1 and through it k, so both are dependencies. Nothing defines
  // m and b, so the regression itself becomes their weak source.
  expect(symbolMap([table, 'k=3', 'kx_1\\sim mx_1+b'])).toMatchObject([
    { k: '2' },
    { x_1: '1', b: '3', m: '3', e_1: '3' },
    { 1: ['k'], 2: [], 3: ['x_1', 'k'] },
  ]);
});
