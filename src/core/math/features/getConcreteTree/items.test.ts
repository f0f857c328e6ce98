import { expect, test } from 'vitest';
import { type Expression, Image, Table, TableColumn } from '#parsenodes';
import { parse } from '#parser';
import * as errors from '../../errormsg';
import type { ErrorNode } from '../../parsenode/base';
import type { Cell } from '../../parsenode/table';
import { PolicyGraphing } from '../../policyGraphing';
import { resolveStatements } from '../../test-statements';
import { prettyPrint, ValueType } from '../../types';

/** A table with these headers and, below each, these cells. */
function resolveTable(
  columns: [header: string, cells: string[]][],
  ...statements: string[]
): Table {
  const length = Math.max(...columns.map(([, cells]) => cells.length));
  const read = (latex: string) => parse(latex) as Cell;
  const table = new Table(
    columns.map(([header, cells]) => new TableColumn(read(header), length, cells.map(read))),
  );
  return table.getConcreteTree(PolicyGraphing, resolveStatements(statements).frame) as Table;
}

function show(cell: Cell): unknown {
  return cell.isError ? (cell as ErrorNode).getError() : (cell as Expression).asValue();
}

test('columns are computed from the data of the columns before them', () => {
  const [data, squares, constants, lists] = resolveTable(
    [
      ['x_1', ['1', 'a', '3']],
      ['x_1^2', []],
      ['5', []],
      ['L', []],
    ],
    'a=2',
    'L=[7,8]',
  ).columns;
  expect(data.isIndependent).toBe(true);
  expect(squares.isIndependent).toBe(false);
  expect(squares.values.map(show)).toEqual([1, 4, 9]);
  expect(constants.values.map(show)).toEqual([5, 5, 5]);
  expect(lists.values.map(show)).toEqual([7, 8]);
  // The header stays a function of the first column, which can be drawn.
  expect(squares.header.getDependencies()).toEqual(['x_1']);
});

test('a header that reduces a list for each row is computed by row', () => {
  const [, ...columns] = resolveTable(
    [
      ['x_1', ['1', '5', '7']],
      ['d(x_1)', []],
      ['\\total(\\{L=x_1:1,0\\})', []],
      ['x_1/\\total(x_1)', []],
    ],
    'L=[5,7,5]',
    'd(a)=\\min(\\abs(a-L))+a',
  ).columns;
  expect(columns.map(({ values }) => values.map(show))).toEqual([
    [5, 5, 7],
    [0, 2, 1],
    [1 / 13, 5 / 13, 7 / 13],
  ]);
});

test('a cell that fails leaves the others alone', () => {
  const cells = ['1', 'x=2', '[1,2]', '(1,2)', 'b<3', 'f(x)=x', 'M'];
  const [column, doubled] = resolveTable(
    [
      ['x_1', cells],
      ['2x_1', []],
    ],
    'M=[1,2]',
  ).columns;
  const refuse = (kind: string) =>
    errors
      .invalidTableEntry({ key: `shared-calculator-error-table-${kind}-supplement` })
      .getError();
  expect(column.values.map(show)).toEqual([
    1,
    refuse('equation'),
    refuse('list'),
    errors.tableEntryTypeError([prettyPrint(ValueType.Point)]).getError(),
    refuse('inequality'),
    refuse('function-definition'),
    refuse('list'),
  ]);
  expect(doubled.values.map(show)).toEqual([2, ...Array(6).fill(Number.NaN)]);
});

test('a header that is no number stands as an error', () => {
  const [column] = resolveTable([['P', []]], 'P=(1,2)').columns;
  expect(show(column.header)).toEqual(
    errors.tableHeaderTypeError([prettyPrint(ValueType.Point)]).getError(),
  );
});

test('the formulas of an image fail one by one', () => {
  const [center, width, one] = ['[(1,2),(3,4)]', '(1,2)', '1'].map(
    (text) => parse(text) as Expression,
  );
  const image = new Image({ center, width, height: one, radianAngle: one, opacity: one });
  const resolved = image.getConcreteTree(PolicyGraphing, resolveStatements([]).frame) as Image;
  expect(resolved.parts.width.isError).toBe(true);
  expect(resolved.parts.center.isError).toBe(false);
  expect(resolved.parts.height.asValue()).toBe(1);
});
