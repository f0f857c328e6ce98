/*
 * Resolves whole tables, and one image, from LaTeX and checks the values and errors they end up
 * with. A table is built from headers and cells, then resolved in the frame of some accompanying
 * statements. Its nodes are turned into plain numbers or error messages, so that whole columns can
 * be compared at once. The cases centre on when a column name means the number of the row and when
 * the whole list, and on failures staying in the cell, row or part where they arise.
 */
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
  // The longest list of cells sets the row count for the whole table, so computed columns can be
  // given no cells. At least one column is needed, as the maximum of nothing is -Infinity.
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
  // The cell `a` takes its value 2 from the statement, hence the 4 in the middle.
  expect(squares.values.map(show)).toEqual([1, 4, 9]);
  expect(constants.values.map(show)).toEqual([5, 5, 5]);
  // L has two elements for three rows; the column ends after them and is not padded.
  expect(lists.values.map(show)).toEqual([7, 8]);
  // The header stays a function of the first column, which can be drawn.
  expect(squares.header.getDependencies()).toEqual(['x_1']);
});

// Lists outside the table are read in step with the rows: for `(x_1-L)^k` the differences are -4,
// -2 and 2, giving -4+16=12, -2+4=2 and 2+4=6. Reducers of one argument see the column: 1+25+49=75
// in all rows.
test.for<[header: string, values: number[]]>([
  // A number will do: that of the row.
  ['d(x_1)', [4, 0, 0]],
  ['\\total(\\{L=x_1:1,0\\})', [0, 2, 1]],
  ['\\max(x_1,y_1)', [10, 5, 15]],
  ['0.1x_1+L', [5.1, 7.5, 5.7]],
  ['\\sum_{k=1}^{2}(x_1-L)^k', [12, 2, 6]],
  // It has to be a list: the whole column.
  ['\\mean(y_1)', [10, 10, 10]],
  ['\\total(x_1^2)', [75, 75, 75]],
  ['n(x_1)', [1 / 13, 5 / 13, 7 / 13]],
  ['\\operatorname{sort}(y_1)', [5, 10, 15]],
  ['y_1.\\max', [15, 15, 15]],
  ['\\total(y_1[x_1>1])', [20, 20, 20]],
  // Both.
  ['100y_1/y_1[1]', [100, 50, 150]],
  ['d(x_1)/\\max(d(x_1))', [1, 0, 0]],
  ['\\sum_{k=1}^{3}\\{x_1[k]<x_1:1,0\\}', [0, 1, 2]],
  // Only the numbers of the row tell how long the list is.
  ['S(x_1)', [1, 15, 28]],
  ['\\total(y_1[1...\\min(x_1,3)])', [10, 30, 30]],
  ['\\length(L[L>x_1])', [3, 1, 0]],
  ['S(x_1)/\\max(S(x_1))', [1 / 28, 15 / 28, 1]],
])(
  'the column %s is computed row by row, from whole columns where it needs lists',
  ([header, values]) => {
    const columns = resolveTable(
      [
        ['x_1', ['1', '5', '7']],
        ['y_1', ['10', '5', '15']],
        [header, []],
      ],
      'L=[5,7,5]',
      'd(a)=\\min(\\abs(a-L))',
      'n(a)=a/\\total(a)',
      'S(a)=\\total([1...a])',
    ).columns;
    const found = columns[2].values.map(show) as number[];
    // Quotients such as 1/13 are rounded, so the comparison allows a tiny difference.
    expect(found).toEqual(values.map((value) => expect.closeTo(value, 12)));
  },
);

test('a row that fails leaves the others of its column alone', () => {
  // The first header works for 1, where 1 to 10 add up to 55, and fails for 6. The second is the
  // reverse: it fails for 1 but gives 2+4+6=12 for 6, so a failure with the number 1 must not
  // condemn the whole column.
  const headers = ['\\total([1...10^{x_1}])', '\\total([2,4...x_1])'];
  const table = resolveTable([['x_1', ['1', '6']], ...headers.map((it): [string, []] => [it, []])]);
  const values = table.columns.slice(1).map((column) => column.values.map(show));
  expect(values).toEqual([
    [55, Number.NaN],
    [Number.NaN, 12],
  ]);
});

test('a table without data shows what is wrong in a header, and only that', () => {
  const [, ...columns] = resolveTable([
    ['x_1', []],
    ['\\total([1...x_1])', []],
    ['\\total([1...bx_1])', []],
    ['\\total(\\abs([1...x_1]-b))', []],
    ['x_1+(1,2)', []],
  ]).columns;
  // There are no rows here, so the errors come from the header itself. `[1...x_1]` is fine once
  // x_1 has a number, whereas an undefined b remains a problem with any number.
  const failures = columns.map((column) => (column.isError ? show(column as never) : 'none'));
  expect(failures).toEqual([
    'none',
    errors.variableRange(['b']).getError(),
    errors.tooManyVariables(['b']).getError(),
    errors.addTypeError([ValueType.Number, ValueType.Point].map(prettyPrint)).getError(),
  ]);
});

test('the curve of a column goes through its points', () => {
  const [, ...columns] = resolveTable([
    ['x_1', ['1', '5']],
    ['x_1-\\mean(x_1)', []],
    ['\\operatorname{uniformdist}(0,5).\\operatorname{cdf}(x_1)', []],
  ]).columns;
  const curves = columns.map(({ header }) => (header as Expression).getCompiledFunction(['x_1']));
  // 4 is not among the data. The mean stays that of the column, 3, while the other x_1 varies:
  // 4-3=1. The second curve gives 4/5.
  expect(curves.map(({ fn }) => fn(4))).toEqual([1, 0.8]);
});

test('a cell that fails leaves the others alone', () => {
  // M looks like a plain name and turns out to be a list when resolved, so it is refused just like
  // `[1,2]`.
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
  // The six refused cells count as undefined in the column computed from them, and the first row
  // still gives 2.
  expect(doubled.values.map(show)).toEqual([2, ...Array(6).fill(Number.NaN)]);
});

test('in a cell the columns before it are lists', () => {
  const cells = ['\\total(Lx_1)', '(x_1+L)[2]', '\\max(x_1)'];
  const columns = resolveTable(
    [
      ['x_1', ['1', '5', '7']],
      ['y_1', cells],
    ],
    'L=[3,4,5]',
  ).columns;
  // Unlike in a header, x_1 is the full list in each cell: 3*1+4*5+5*7=58, then the second element
  // of [4,9,12], then the maximum 7.
  expect(columns[1].values.map(show)).toEqual([58, 9, 7]);
});

test('a header that is no number stands as an error', () => {
  const [column] = resolveTable([['P', []]], 'P=(1,2)').columns;
  // The error is stored as the header, so the table itself still resolves.
  expect(show(column.header)).toEqual(
    errors.tableHeaderTypeError([prettyPrint(ValueType.Point)]).getError(),
  );
});

test('the formulas of an image fail one by one', () => {
  const [center, width, one] = ['[(1,2),(3,4)]', '(1,2)', '1'].map(
    (text) => parse(text) as Expression,
  );
  // The width is a point where a number is needed. The error has to stay in that part, with the
  // list of centers and the height resolved as usual.
  const image = new Image({ center, width, height: one, radianAngle: one, opacity: one });
  const resolved = image.getConcreteTree(PolicyGraphing, resolveStatements([]).frame) as Image;
  expect(resolved.parts.width.isError).toBe(true);
  expect(resolved.parts.center.isError).toBe(false);
  expect(resolved.parts.height.asValue()).toBe(1);
});
