// biome-ignore-all lint/suspicious/noTemplateCurlyInString: labels are written like that.
import { afterEach, expect, test, vi } from 'vitest';
import type { ParsableState } from '#core/graphing-calc/json/state';
import { COLUMN_DEFAULTS } from '#core/graphing-calc/json/table';
import type { Table } from '#parsenodes';
import type { ChangeSet, ChangeSetResult } from './change-set';
import { Context } from './context';
import { evaluate, failureOf, type Row, statementsOf } from './context/test-calculator';

// A spy on the console or the clock would otherwise outlive a test that fails before restoring it.
afterEach(() => {
  vi.restoreAllMocks();
});

/** A calculator with these rows whose page knows all results. */
function settled(rows: readonly Row[], settings: ChangeSet = {}): Context {
  const context = new Context();
  // All rows go in as one change set, so that a later answer is measured against results already
  // published.
  context.processChangeSet({ ...settings, statements: statementsOf(rows) });
  return context;
}

function edit(context: Context, row: Row, id: string): ChangeSetResult {
  // The row takes the id given to this helper, whatever it had before. As a computed key, even
  // "__proto__" becomes an own property and so reaches the context.
  const [state] = Object.values(statementsOf([row]));
  return context.processChangeSet({ statements: { [id]: { ...state, id } as ParsableState } });
}

const view = {
  viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
  screen: { width: 80, height: 80 },
};

test('only what a change reaches is analysed again', () => {
  const context = settled([
    'a=1',
    'b=a+1',
    'f(x)=bx',
    'f(2)',
    { latex: 'y=x', lineWidth: 'b' },
    { latex: '(t,t)', parametricDomain: { min: '0', max: 'a' } },
    {
      latex: '(5,5)',
      clickableInfo: { enabled: true, rules: [{ id: '1', assignment: 'c', expression: 'a' }] },
    },
    'c=5',
    'c+1',
    'y=x^2',
  ]);
  const analyzedAfter = (row: Row, id: string) => {
    // The context changes its map in place, so the comparison needs a copy. An analysis that was
    // kept is the same object as before; one made again is not, even if its result is equal.
    const before = new Map(context.analysis);
    edit(context, row, id);
    const again = [...context.analysis].filter(([other, it]) => before.get(other) !== it);
    return again.map(([other]) => other).sort();
  };
  // The change goes from a through b to f and f(2). It also reaches rows that use a or b outside
  // their formula: in a line width, a parametric domain and a click rule. Rows 8 to 10 use
  // neither.
  expect(analyzedAfter('a=2', '1')).toEqual(['1', '2', '3', '4', '5', '6', '7']);
  // With a=2, b is 3 and f(2) is 3 · 2 = 6.
  expect(context.getEvaluationState('4')!.zero_values).toEqual([{ val: 6 }]);
  // A definition in another style is the same definition.
  expect(analyzedAfter({ latex: 'f(x)=bx', lineWidth: 'c' }, '3')).toEqual(['3']);
  // Row 3 is here only because its line width became c just before. Row 7 assigns to c, and row 9
  // adds to it.
  expect(analyzedAfter('c=6', '8')).toEqual(['3', '7', '8', '9']);
});

test('what is published is what changed, with NaN and the infinities told apart', () => {
  const context = settled(['a=1', 'a/0', '0a']);
  const published = (latex: string) => Object.keys(edit(context, latex, '1').statusChanges);
  published('a=2');
  // From 2 to 3, a/0 stays infinite and 0a stays 0, so only the edited row is sent.
  expect(published('a=3')).toEqual(['1']);
  // At 0, a/0 turns from infinity to NaN, and at -1 from NaN to minus infinity. A comparison that
  // took these for equal would leave row 2 out.
  expect(published('a=0')).toEqual(['1', '2']);
  expect(published('a=-1')).toEqual(['1', '2']);
});

test('a statement that comes again is published anew: its item may be a new one', () => {
  const context = settled(['1+1', 'm=3']);
  const statements = statementsOf(['1+1', 'm=3']);
  // Several turns show that nothing remembered from an earlier round keeps a returning statement
  // from being sent.
  for (let turn = 0; turn < 3; turn++) {
    context.processChangeSet({ statements: { 1: null, 2: null } });
    const { statusChanges } = context.processChangeSet({ statements });
    expect(Object.keys(statusChanges)).toEqual(['1', '2']);
  }
  // Where both happened at once, only the new version is sent.
  expect(Object.keys(context.processChangeSet({ statements }).statusChanges)).toEqual(['1', '2']);
});

test('a set without changes gives its number back, and nothing else', () => {
  const context = new Context();
  const statements = statementsOf(['a=1', 'y=ax']);
  const first = context.processChangeSet({
    isCompleteState: true,
    syncId: 1,
    statements,
    viewState: view,
  });
  expect(first).toMatchObject({ syncId: 1, isCompleteState: true });
  // The clone is equal to the known view but another object. If views were compared by identity,
  // every statement would be graphed again here.
  const answer = context.processChangeSet({ syncId: 2, viewState: structuredClone(view) });
  expect(answer.syncId).toBe(2);
  for (const changes of [answer.statusChanges, answer.graphChanges, answer.intersectionChanges]) {
    expect(Object.keys(changes)).toEqual([]);
  }
});

test('a symbol that is defined twice is told everywhere until one definition goes', () => {
  const context = settled(['a=1', 'a=2', 'a+1']);
  const keys = () =>
    [...context.analysis.values()].map(
      ({ evaluationState: { error } }) => error && Object(error).key,
    );
  const conflict = 'shared-calculator-error-multiply-defined';
  // The third row defines nothing, but it uses a and so fails with the same conflict.
  expect(keys()).toEqual([conflict, conflict, conflict]);
  context.processChangeSet({ statements: { 2: null } });
  expect(keys()).toEqual([undefined, undefined]);
});

/**
 * The table id is fixed, so a table that uses these columns must have the id 1.
 */
const column = (id: string, latex: string, ...values: string[]) => ({
  ...COLUMN_DEFAULTS,
  ...{ id, latex, values, tableId: '1' },
});

test('an expression that defines the name of a table column has the right to it', () => {
  const table: Row = {
    type: 'table',
    id: '1',
    columns: [column('x', 'x_1', '7'), column('y', 'y_1', '8')],
  };
  const [{ column_data }, , sum] = evaluate([table, 'y_1=2', 'x_1+y_1']);
  // The row y_1=2 takes over the column: it counts as dependent and shows 2 instead of its own 8.
  expect(column_data![1]).toMatchObject({ dependent: true, values: [2] });
  // The sum takes the column's data from x_1 and the row's value for y_1: 7 + 2 = 9, in a list
  // because x_1 is one.
  expect(sum.zero_values).toEqual([{ val: [9] }]);
});

// A fit finds c and d: as sliders, they would take its parameters and then the column.
test.for(['y_1=ax_1+b', 'y_1=2x_1', 'y_1=mx+k', 'y_1(x)=ax', 'y_1=10c+d'])(
  '%s is an error of its row, and the table keeps its column',
  (row) => {
    const columns = [column('x', 'x_1', '1', '2'), column('y', 'y_1', '7', '8')];
    const table: Row = { type: 'table', id: '1', columns };
    // Both orders are tried, since the outcome must not depend on whether the table or the failing
    // row comes first.
    for (const rows of [
      [table, row],
      [row, table],
    ]) {
      // Who tries again leaves several.
      const states = evaluate([...rows, 'y_1\\sim cx_1+d', 'y_1[2]', 'y_1=kx_1']);
      expect(states[rows.indexOf(row)]).toMatchObject({ error: expect.anything(), variables: [] });
      expect(states[rows.indexOf(table)].column_data![1].values).toEqual([7, 8]);
      // Through (1, 7) and (2, 8) the slope is 1. The fit can find it only if y_1 still stands for
      // the column's data.
      expect(states[2].regression!.parameters.c).toBeCloseTo(1, 9);
      expect(states[3].zero_values).toEqual([{ val: 8 }]);
    }
  },
);

// Each case lists the rows, then the values wanted in columns v, h and T. In the first, h is
// defined twice, so 5 and 6 stay, and T=h leaves 7 and 8 alone. In the last, h=4 fills its column
// with 4, and T follows it.
test.for([
  [
    ['h=2v', 'T=h', 'h=3v'],
    [1, 2],
    [5, 6],
    [7, 8],
  ],
  [['v=2', 'h=kv', 'v=3'], [], [5, 6], [7, 8]],
  [
    ['h=2v', 'T=h', 'h=4'],
    [1, 2],
    [4, 4],
    [4, 4],
  ],
])('of the rows %s, those that fail cost no data', ([rows, ...columns]) => {
  const table: Row = {
    ...{ type: 'table', id: '1' },
    columns: [column('a', 'v', '1', '2'), column('b', 'h', '5', '6'), column('c', 'T', '7', '8')],
  };
  const [{ column_data }] = evaluate([table, ...(rows as string[])]);
  expect(column_data!.map(({ values }) => values)).toEqual(columns);
});

test('a column uses what rows make of the others, and a cycle costs no other column its data', () => {
  // Columns a and b subtract a mean that a row computes from another column of the same table. The
  // table thus depends on rows that depend on the table, without a cycle between single columns.
  const table = (last: string): Row => ({
    ...{ type: 'table', id: '1' },
    columns: [
      column('x', 'x_1', '1', '2', '6'),
      column('a', 'x_1-a'),
      column('y', 'y_1', '4', '5', last),
      column('b', 'y_1-b'),
    ],
  });
  const rows = [
    table('9'),
    'a=\\operatorname{mean}(x_1)',
    'b=\\operatorname{mean}(y_1)',
    'y_1\\sim mx_1',
  ];
  const context = settled(rows);
  const values = () =>
    context.getEvaluationState('1')!.column_data!.map((it) => it.error ?? it.values);
  const columns = [
    [1, 2, 6],
    [-2, -1, 3],
  ];
  // The means are 3 and 6, which are taken from 1, 2, 6 and from 4, 5, 9.
  expect(values()).toEqual([...columns, [4, 5, 9], [-2, -1, 3]]);
  // A line through the origin has the slope Σxy / Σx² = (4 + 10 + 54) / (1 + 4 + 36).
  expect(context.getEvaluationState('4')!.regression?.parameters.m).toBeCloseTo(68 / 41, 9);
  edit(context, table('12'), '1');
  // With 12 as last value the mean of y_1 is 7. The columns that depend on x_1 keep their values.
  expect(values()).toEqual([...columns, [4, 5, 12], [-3, -2, 5]]);
  // Now y_1 contains b, which is the mean of y_1. Only that column and the one computed from b
  // fail.
  edit(context, table('b'), '1');
  const failure = { key: 'shared-calculator-error-dependency-cycle' };
  expect(values()).toMatchObject([...columns, failure, failure]);
});

test('columns headed x and y are data for a fit, as long as there are any', () => {
  const table = (...values: string[]): Row => ({
    ...{ type: 'table', id: '1' },
    columns: [column('a', 'x', '1', '2', '3'), column('b', 'y', ...values)],
  });
  // In the last row x is the variable of an integral, not the column. The integral up to u is
  // au²/2, which gives 2 and 8 at u = 1 and 2 when a is 4.
  const rows = [table('3', '5', '7'), 'y\\sim mx+b', 'y=mx+b', '[2,8]\\sim\\int_{0}^{[1,2]}axdx'];
  const context = settled(rows);
  const slope = () => context.getEvaluationState('2')!.regression?.parameters.m;
  // Elsewhere, x is as free as ever.
  expect(context.getEvaluationState('4')!.regression?.parameters.a).toBeCloseTo(4, 9);
  expect(slope()).toBeCloseTo(2, 9);
  edit(context, table('5', '10', '15'), '1');
  expect(slope()).toBeCloseTo(5, 9);
  context.processChangeSet({ statements: { 1: null } });
  // Without the table, x and y have no data, so the same row no longer gives a fit.
  expect(slope()).toBeUndefined();
});

test.for(['y_1=3x+2', 'y_1(x)=3x+2'])(
  '%s may have the name of a column, whose data stay',
  (row) => {
    const columns = [column('x', 'x_1', '1', '2'), column('y', 'y_1', '7', '8')];
    const [data, curve] = evaluate([{ type: 'table', id: '1', columns }, row]);
    // Here the row is a curve in the free variable x. The column is not computed from it and keeps
    // what was typed.
    expect(data.column_data![1]).toMatchObject({ dependent: false, values: [7, 8] });
    expect([curve.is_graphable, failureOf(curve)]).toEqual([true, undefined]);
  },
);

test('a fit is proposed in letters that are free now', () => {
  const columns = [column('x', 'x_1', '1', '2'), column('y', 'y_1', '7', '8')];
  const context = settled([{ type: 'table', id: '1', columns }, 'y_1=kx_1']);
  const told = () => failureOf(context.getEvaluationState('2')!);
  expect(told()).toBe('wrong-arity-supplement y_1~mx_1+b');
  edit(context, 'b=2', '3');
  // The new row takes the letter b, so the message of row 2 must be made again although its own
  // formula does not contain b.
  expect(told()).toBe('wrong-arity-supplement y_1~mx_1+a');
});

test('a fit without data is told the columns that there are now', () => {
  const table = (name: string): Row => ({
    ...{ type: 'table', id: '1' },
    columns: [column('t', 't', '1', '2'), column('h', name, '7', '8')],
  });
  const context = settled([table('h'), 'y_1\\sim mx_1+b']);
  const told = () => failureOf(context.getEvaluationState('2')!);
  expect(told()).toBe('wrong-arity-supplement h~mt+b');
  // The fit names neither h nor s, yet its message does. A changed heading therefore has to reach
  // it even though no symbol of its formula changed.
  edit(context, table('s'), '1');
  expect(told()).toBe('wrong-arity-supplement s~mt+b');
});

test('a column calls a function that has the name of another', () => {
  const columns = [column('t', 't', '1', '2'), column('s', 's', '7', '8'), column('f', 's(t)')];
  const [{ column_data }] = evaluate([{ type: 'table', id: '1', columns }, 's(x)=3x']);
  // The last column applies s(x)=3x to 1 and 2. Had s meant the column, a product with t would
  // have given 7 and 16.
  expect(column_data!.map(({ values }) => values)).toEqual([
    [1, 2],
    [7, 8],
    [3, 6],
  ]);
});

test('a fit is made again for its own data only, and reaches only what uses it', () => {
  const data = [column('x', 'x_1', '1', '2', '3'), column('y', 'y_1', '2', '4', '7')];
  // Column z is not used by the fit. It can change directly or through s, so the table is analysed
  // again while the fit's data stay the same.
  const table = (z: string): Row => ({
    type: 'table',
    id: '1',
    columns: [...data, column('z', 'z_1', z, 's', '0')],
  });
  const fit = 'y_1\\sim f(x_1)';
  const rows = ['f(x)=ax+b', fit, 'y=f(x)', 'a+1', 'e_1[1]', 's=1', 's+1', 'y=x'];
  const context = settled([table('5'), ...rows]);
  const changedBy = (row: Row, id: string) => {
    const before = new Map(context.analysis);
    edit(context, row, id);
    // A new fit makes a new concrete tree. The same object before and after shows that the old fit
    // was used again.
    const tree = (known: typeof before) => known.get('3')?.concreteTree;
    return {
      isRefitted: tree(before) !== tree(context.analysis),
      ids: [...context.analysis.keys()].filter(
        (other) => before.get(other) !== context.analysis.get(other),
      ),
    };
  };
  expect(changedBy('s=2', '7')).toMatchObject({ isRefitted: false });
  expect(changedBy(table('6'), '1')).toMatchObject({ isRefitted: false });
  // A color changes the row but not its formula. Row 3 gets a new analysis around the old fit, and
  // nothing that uses its parameters is touched.
  expect(changedBy({ latex: fit, color: '#2d70b3' }, '3')).toEqual({
    isRefitted: false,
    ids: ['3'],
  });
  expect(changedBy('y=2x', '9')).toEqual({ isRefitted: false, ids: ['9'] });
  // The table helper spreads this array at the time of the call, so the next table has 9 in place
  // of 7.
  data[1] = column('y', 'y_1', '2', '4', '9');
  const { isRefitted, ids } = changedBy(table('6'), '1');
  // New data for y_1 reach the fit and what uses its parameters or residuals: f, its graph, a+1
  // and e_1[1]. The rows about s and the separate curve are left alone.
  expect([isRefitted, ids.sort()]).toEqual([true, ['1', '2', '3', '4', '5', '6']]);
  // Once the fit is gone, nothing defines a, and row 5 offers it as a variable again.
  expect(
    context.processChangeSet({ statements: { 3: null } }).statusChanges['5'].variables,
  ).toEqual(['a']);
});

test('a slider has only those columns computed again that use it', () => {
  const headings = ['\\total([1...x_1])', 'ax_1'];
  // Spreading the string gives the first column the values 1, 2 and 3. The other two are computed
  // from their headings and get none.
  const columns = ['x_1', ...headings].map((latex, i) =>
    column(`c${i}`, latex, ...(i ? [] : '123')),
  );
  const context = settled([{ type: 'table', id: '1', columns }, 'a=1']);
  const computed = () => (context.analysis.get('1')!.concreteTree as Table).columns;
  const before = computed();
  edit(context, 'a=2', '2');
  // Kept columns are the same objects inside a new table. Only the last heading, ax_1, uses the
  // slider.
  expect(computed().map((it, index) => it === before[index])).toEqual([true, true, false]);
});

test('residuals take no name that a row has, whichever came first', () => {
  const rows = ['x_1=[1,2,3]', 'y_1=[2,4,7]', 'y_1\\sim mx_1+b'];
  const nameIn = (context: Context, id: string) =>
    context.getEvaluationState(id)!.regression!.residualVariable;
  expect(nameIn(settled(['e_1=5', ...rows]), '4')).toBe('e_{2}');
  const context = settled(rows);
  expect(nameIn(context, '3')).toBe('e_{1}');
  // The fit held e_1 first. It has to give the name up and move to e_2, so that the new row
  // becomes a slider and not a second definition.
  edit(context, 'e_1=5', '4');
  expect(nameIn(context, '3')).toBe('e_{2}');
  expect(context.getEvaluationState('4')).toMatchObject({ is_slider: true });
});

test('random numbers follow from the seed, the item and the place, and change with the seed', () => {
  const context = settled(
    [{ id: '7', latex: '\\operatorname{random}()' }, 'R=\\operatorname{random}(3)', 'R[1]', '5'],
    { globalRandomSeed: 'abc' },
  );
  // The first 53 bits of the digest of "abc::id7::vc0".
  const state = context.getEvaluationState('7')!;
  expect(state).toMatchObject({
    depends_on_random_seed: true,
    zero_values: [{ val: 0.7408623992550133 }],
  });
  const { statusChanges } = context.processChangeSet({ globalRandomSeed: 'abd' });
  // The constant 5 in row 4 does not depend on the seed and is not sent. R[1] draws nothing itself
  // but follows R.
  expect(Object.keys(statusChanges).sort()).toEqual(['2', '3', '7']);
});

test('no seed or id becomes code, and no id or name is special', () => {
  // Pasted unescaped into generated source, this text would end a string literal and run an
  // assignment. It serves as both seed and id below, and the global must stay unset.
  const hostile = '");globalThis.hit=1;//\u2028';
  const latex = 'y=\\sum_{n=1}^{3}x\\operatorname{random}()';
  const [curve] = evaluate([{ id: hostile, latex }], { globalRandomSeed: hostile });
  expect(curve).toMatchObject({ is_graphable: true });
  expect(globalThis).not.toHaveProperty('hit');

  // Plain objects inherit a property called "constructor", so a lookup by name must not find that
  // one.
  const context = settled(['\\operatorname{constructor}(3)', 'a+1']);
  const { statusChanges } = edit(context, 'a=1', '__proto__');
  // Assigned to an ordinary object, the key "__proto__" would set its prototype and the entry
  // would be lost. The answer's records have no prototype, so it is listed like other ids.
  expect(Object.keys(statusChanges).sort()).toEqual(['2', '__proto__']);
  // Built from entries, the key is an own property. In an object literal, "__proto__": null would
  // set the prototype and remove no statement.
  const { graphChanges } = context.processChangeSet({
    statements: Object.fromEntries([['__proto__', null]]),
  });
  expect(Object.keys(graphChanges)).toEqual(['__proto__']);
});

test('what breaks in one statement costs only that statement', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const context = settled(['a=1', 'b=a+1', 'b', 'a+5']);
  // This replaces the method on one statement object. Editing row 1 does not read row 2 again, so
  // the broken method is still there when a change of a reaches it.
  context.statements.get('2')!.analyze = () => {
    throw new TypeError('broken');
  };
  const { statusChanges } = edit(context, 'a=2', '1');
  expect(log).toHaveBeenCalledOnce();
  expect(statusChanges['2'].error).toMatchObject({ key: 'shared-calculator-error-parse-error' });
  // Row 4 also depends on a and is still analysed: 2 + 5 = 7.
  expect(statusChanges['4'].zero_values).toEqual([{ val: 7 }]);
});

test('a polar curve beside another gets its sliders', () => {
  const [, second] = evaluate(['r=\\theta', 'r=k\\theta']);
  // Two polar curves do not count as two definitions of r. Row 2 would otherwise report a conflict
  // instead of the missing k.
  expect(second.variables).toEqual(['k']);
});

test('curves in polar coordinates are drawn even where r has a value', () => {
  // Where r stands alone on the left, the row is a polar curve. In y=rx and r+1 it is the value 2.
  const types = evaluate(['r=2', 'r=\\theta', 'y=rx', 'r+1']).map((state) => state.expression_type);
  expect(types).toEqual(['POLAR', 'POLAR', undefined, undefined]);
  expect(evaluate(['r=2', 'r+1'])[1].zero_values).toEqual([{ val: 3 }]);
});

test('a slider that plays once shows its end while its state is loaded, and then begins', () => {
  const slider = { isPlaying: true, loopMode: 'PLAY_ONCE', hardMax: true, max: '8' } as const;
  const statements = statementsOf([{ latex: 'a=1', slider }, 'a+1', 'b=2']);
  const valuesIn = (context: Context, changeSet: ChangeSet) =>
    Object.entries(context.processChangeSet(changeSet).statusChanges).map(
      ([id, { constant_value }]) => [id, constant_value],
    );
  const loaded = new Context();
  // A complete state that is no undo sets the flag for a first evaluation, and the slider then
  // shows its maximum, 8, instead of 1.
  expect(valuesIn(loaded, { isCompleteState: true, statements })[0]).toEqual(['1', 8]);
  // All else is evaluated once.
  expect(valuesIn(loaded, {})).toEqual([
    ['1', 1],
    ['2', 2],
  ]);
  // Neither an undo nor a plain set of statements counts as loading, so the slider starts at 1 at
  // once.
  const undone = { isCompleteState: true, isUndoRedoState: true, statements };
  for (const changeSet of [undone, { statements }]) {
    expect(valuesIn(new Context(), changeSet)[0]).toEqual(['1', 1]);
  }
});

test('settings change what all statements mean', () => {
  const context = settled(['\\sin(90)', 'y>x']);
  expect(context.processChangeSet({ degreeMode: true }).statusChanges['1'].constant_value).toBe(1);
  const { statusChanges } = context.processChangeSet({ plotInequalities: false });
  const key = 'shared-calculator-error-inequalities-disabled';
  expect(statusChanges['2'].error).toMatchObject({ key });
  // A feature set to the value it already has must not invalidate anything, so the answer is
  // empty.
  const { statusChanges: none } = context.processChangeSet({ plotInequalities: false });
  expect(none).toEqual({});

  // Another calculator of the same thread keeps its own settings.
  const other = settled(['y>x']);
  // Both contexts write to one shared configuration, and the other calculator has just switched
  // inequalities on there. The error shows that a context puts its own settings back before it
  // works.
  expect(edit(context, 'y>2x', '2').statusChanges['2'].error).toMatchObject({ key });
  expect(edit(other, 'y>2x', '1').statusChanges['1'].error).toBeUndefined();
});

test('each graph that goes away is told', () => {
  const table = (...columns: ReturnType<typeof column>[]): Row => ({
    type: 'table',
    id: '1',
    columns,
  });
  const columns = [column('x', 'x_1', '1'), column('y', 'y_1', '2'), column('z', 'z_1', '3')];
  const context = settled([table(...columns), 'y=x', '5'], { viewState: view });
  // An id that is present with the value undefined tells the page to drop a graph. An absent id
  // means no change, so the keys have to be looked at.
  const removed = ({ graphChanges }: ChangeSetResult) =>
    Object.keys(graphChanges).filter((id) => graphChanges[id] === undefined);
  expect(removed(edit(context, table(...columns.slice(0, 2)), '1'))).toContain('z');
  expect(removed(edit(context, { latex: 'y=x', hidden: true }, '2'))).toEqual(['2']);
  // A table goes by the ids of its columns, and each of them has to be told.
  expect(removed(context.processChangeSet({ statements: { 1: null } }))).toEqual(['x', 'y']);
  // With xmin equal to xmax the view has no width. Nothing can be drawn in it, and no graph is
  // reported as gone either.
  const flat = { ...view, viewport: { ...view.viewport, xmax: -10 } };
  expect(Object.keys(context.processChangeSet({ viewState: flat }).graphChanges)).toEqual([]);
});

test('where others meet the selected curve is told again when one of them changes or goes', () => {
  // With the clock standing still, finding intersections seems to take no time, so they are never
  // put off to a later answer.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0);
  const context = settled(['y=x', 'y=1', 'y=x+5'], { viewState: view });
  const met = ({ intersectionChanges }: ChangeSetResult) =>
    intersectionChanges['1'].map(({ x, intersects }) => [x.map(Math.round), intersects]);
  // Only y=1 meets y=x, at x = 1. The third row is parallel to it.
  expect(met(context.processChangeSet({ intersectId: '1' }))).toEqual([[[1], ['2']]]);
  expect(met(edit(context, 'y=-3', '2'))).toEqual([[[-3], ['2']]]);
  // No curve that is left meets the target, but its entry is still sent, now without points.
  // Otherwise the old point at -3 would stay.
  expect(met(context.processChangeSet({ statements: { 2: null } }))).toEqual([[[], []]]);
  expect(met(edit(context, { latex: 'y=x', hidden: true }, '1'))).toEqual([]);
  clock.mockRestore();
});

test('a curve does not wait for intersections that took long before', () => {
  let now = 0;
  // Every reading is 10 ms later than the last, so any measured search seems longer than the 8 ms
  // that curves wait for.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 10));
  const context = settled(['y=x', 'y=1'], { viewState: view, intersectId: '1' });
  // The edit sends its curve and only notes that intersections are owed. The empty change set that
  // follows has no new curves and delivers them.
  const answers = [edit(context, 'y=2', '2'), context.processChangeSet({})];
  clock.mockRestore();
  expect(answers[0].graphChanges).toHaveProperty('2');
  expect(answers.map((answer) => Object.keys(answer.intersectionChanges))).toEqual([[], ['1']]);
  expect(answers[0].owesIntersections).toBe(true);
});

test('labels show values, a list its own for each point', () => {
  const context = settled(['a=[1,2]', { latex: '[(1,1),(2,2)]', label: '${a}!', showLabel: true }]);
  const labels = () => context.statements.get('2')!.computedLabels;
  expect(labels()).toEqual(['1!', '2!']);
  // The points do not use a, only their label does. Labels are therefore worked out after every
  // change set and not just for statements that were analysed again.
  edit(context, 'a=[3,4]', '1');
  expect(labels()).toEqual(['3!', '4!']);
});

test('after any edits a calculator says what a new one with the same rows says', () => {
  // These rows clash on purpose: they hold double definitions, cycles, names with two meanings and
  // a formula that is not finished.
  const rows = [
    ...['a=1', 'a=b+1', 'b=3', 'b=a', 'c=a+b', 'f(x)=ax+c', 'f(2)', 'y=f(x)', 'P=(a,2)', 'P.x'],
    ...[
      'L=[a,b,c]',
      'L[1]',
      'r=2',
      'r=a\\theta',
      'y=rx',
      '(\\cos a,\\sin a)',
      'x_1=4',
      'b+',
      'c=1',
    ],
    // The letters of the integral are those of others, too.
    ...['A=\\int_0^1ada', 'g(a)=[A,a]', 'g(2)', 'g(b)=Ab'],
  ];
  let random = 1;
  const below = (limit: number) => {
    // A fixed start gives the same edits on each run, so that a failure can be repeated. The
    // products stay below 2^53 and are exact.
    random = (random * 48271) % 2147483647;
    return random % limit;
  };
  const context = new Context();
  const current = new Map<string, ParsableState>();
  for (let step = 0; step < 300; step++) {
    // With 12 ids for 300 steps, rows are often replaced or removed while others still use them.
    const id = String(below(12));
    const row = { id, latex: rows[below(rows.length)], lineWidth: ['', 'a', 'c'][below(3)] };
    // About one step in four removes a row, which may not even exist at that moment.
    const state = below(4) === 0 ? null : Object.values(statementsOf([row]))[0];
    if (state) current.set(id, state);
    else current.delete(id);
    context.processChangeSet({ statements: { [id]: state } });
    // Comparing at every fifth step leaves several edits in between, whose leftovers could add up.
    if (step % 5 > 0) continue;
    const anew = new Context();
    // The order of rows can matter. The map keeps a replaced row in its place and puts a returning
    // one last, as the long-lived context does with its statements.
    anew.processChangeSet({ statements: Object.fromEntries(current) });
    for (const [each, { evaluationState }] of anew.analysis) {
      expect(context.getEvaluationState(each), `${each} after step ${step}`).toEqual(
        evaluationState,
      );
    }
  }
});
