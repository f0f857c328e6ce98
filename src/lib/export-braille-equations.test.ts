/*
 * Compares whole printouts of the graphing and the basic list, so that order, numbering, frames
 * and blank lines are fixed along with the Braille. The graphing list comes from item states whose
 * results are handed in by id before it is written. The basic one needs only a model of three
 * methods and a lookup of results.
 */
import { expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { makeCalculator } from '#main/controller/test-calculator';
import { getBrailleEquationsBasic, getBrailleEquationsGraphing } from './export-braille-equations';

const expression = (id: string, latex: string, more: object = {}) =>
  ({ type: 'expression', id, latex, ...more }) as ItemState;
const rule = '-'.repeat(20);

test('the list is written with its results, and with frames around folders and tables', () => {
  const { controller, answer } = makeCalculator([
    expression('1', 'y=2'),
    expression('2', 'y=3', { hidden: true }),
    { type: 'text', id: '3', text: 'Two\nlines' },
    { type: 'folder', id: '4', title: 'A b' },
    expression('5', '\\frac{1}{2}', { folderId: '4' }),
    { type: 'folder', id: '6', title: 'C', collapsed: true },
    expression('7', '\\left[1,2\\right]'),
    expression('8', 'y_{1}\\sim mx_{1}'),
    {
      type: 'table',
      id: '9',
      columns: [
        { id: '10', latex: 'x_{1}', values: ['1', '', '2'] },
        { id: '11', latex: '2x_{1}', values: ['', '', ''] },
      ],
    },
    { type: 'simulation', id: '12' },
    expression('13', 'm=1', { hidden: true }),
    { type: 'folder', id: '14', title: 'Answers', secret: true },
    expression('15', 'm=3', { folderId: '14' }),
  ] as ItemState[]);
  // Hidden and graphable, this item gets no line but keeps its place in the count. Item 13, hidden
  // without such an answer, is written.
  answer('2', { is_graphable: true });
  // The sum lies just below 0.5, and the printout must still say `#0.5`.
  answer('5', { zero_values: [{ val: 0.1 + 0.4 - 1e-16 }], is_evaluable: true });
  answer('7', { zero_values: [{ val: [1, 2] }], is_evaluable: true });
  answer('8', {
    is_regression: true,
    regression: {
      ...{ parameters: { m: 3 }, statistics: { rsquared: 0.5 }, residualVariable: '' },
      ...{ shouldSuggestLogMode: false, isLinear: true, parameterWarning: false },
    },
  });
  // The middle row is blank, and `write` drops a row whose first cell is empty. The second column
  // has only empty cells of its own, so its 2 and 4 come from here.
  const computed = { dependent: true, discrete: true, values: [2, Number.NaN, 4] };
  const typed = { dependent: false, discrete: true, values: [1, Number.NaN, 2] };
  answer('9', { column_data: [typed, computed] } as object);
  // Numbers are places in the list, not ids: `m=1` has id 13 but stands eleventh, as 10 and 11 are
  // columns. The secret folder and its content leave nothing.
  expect(getBrailleEquationsGraphing(controller, 'nemeth').split('\n')).toEqual([
    ...[',EXPRESSION ,LIST', '', ''],
    '#1_4  Y .K #2',
    ',TWO LINES',
    ...[rule, ',START ,FOLDER ,A B', rule],
    '#5_4  ?1/2# .K #0.5',
    ...[rule, ',END ,FOLDER', rule],
    ...[rule, ',COLLAPSED ,FOLDER ,C', rule],
    '#7_4  @(1, #2@) #2 ELEMENT LIST',
    '#8_4  Y1@:MX1',
    'R^2 .K #0.5',
    'M .K #3',
    ...[rule, ',START ,TABLE', rule],
    ...['X1\t#2X1\t', '#1\t#2\t', '#2\t#4\t'],
    ...[rule, ',END ,TABLE', rule],
    ',SIMULATION',
    '#11_4  M .K #1',
  ]);
  expect(getBrailleEquationsGraphing(controller, 'none')).toBe('');
});

test('the lines of a basic calculator carry their number and value', () => {
  const lines = new Map([
    ['7', ['1+1', '=2']],
    ['3', ['x', '']],
  ]);
  const model = {
    getExpressionOrder: () => [...lines.keys()],
    getExpressionIndex: (id: string) => [...lines.keys()].indexOf(id),
    getExpressionLatex: (id: string) => lines.get(id)![0],
  };
  expect(getBrailleEquationsBasic(model, 'ueb', (id) => lines.get(id)![1])).toBe(
    ',EXPRESSION ,LIST\n\n\n#A4  #A"6#A"7#B\n#B4  X',
  );
});
