/*
 * Checks how states of any age are brought to the current form by migrateToLatest, and how
 * migrateToPersisted writes them for storage. The first tests feed in one old field or layout at a
 * time and look at the result. Later ones cover repairs of ids and folders, then damaged input,
 * where a bad value may cost its own item but not the others. The last stores a state and loads it
 * again, which must give back an equal one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { migrateToLatest, migrateToPersisted } from './migrate-state';

type Fields = Record<string, unknown>;

/** Migrates a state with these items and gives the items back. */
function items(version: number | undefined, list: Fields[], graph: Fields = {}): Fields[] {
  // With an undefined version the key is left out altogether, which stands for the oldest layout;
  // a version of null is another case, tested below.
  const state = { ...(version !== undefined && { version }), graph, expressions: { list } };
  return migrateToLatest(state).expressions.list as unknown as Fields[];
}
const expression = (fields: Fields) => ({ type: 'expression', id: '1', ...fields });

// Without this, a spy on console.warn would live on into the next test and its calls would be
// counted there too.
afterEach(() => vi.restoreAllMocks());

// Each row holds a title, the version, one old item and the fields to expect. Small numbers become
// LaTeX powers: 1e-7 gives 10^{-7} without a factor, 2.1e-7 keeps its 2.1. In the row with a=20
// the hard maximum of 10 is below the value, so that limit is dropped, while the minimum of 0
// holds and stays.
test.for<[string, number | undefined, Fields, Fields]>([
  ['a note by its text', undefined, { id: 1, text: 'a' }, { type: 'text', id: '1' }],
  ['a table by its headings', undefined, { id: 1, headings: [] }, { type: 'table' }],
  [
    'names of functions',
    undefined,
    { id: 1, latex: '\\mean(L)' },
    { latex: '\\operatorname{mean}(L)' },
  ],
  [
    'names cut short once',
    undefined,
    { id: 1, latex: '\\variance L' },
    { latex: '\\operatorname{variance} L' },
  ],
  ['hyperbolic names', 0, expression({ latex: '\\sech x' }), { latex: '\\operatorname{sech} x' }],
  ['old colours', 1, expression({ color: '#C0504D' }), { color: '#c74440' }],
  [
    'slider numbers',
    2,
    expression({ latex: 'a=1', sliderMin: 1e-7, sliderMax: 2.1e-7, sliderHardMin: true }),
    { slider: { min: '10^{-7}', max: '2.1\\cdot 10^{-7}', step: '', hardMin: true } },
  ],
  [
    'a dashed line',
    3,
    expression({ style: 'dashed' }),
    { lineStyle: 'DASHED', pointStyle: 'POINT' },
  ],
  ['an ungraphed curve', 4, expression({ graphed: false }), { hidden: true }],
  [
    'rows of a table',
    4,
    { type: 'table', id: '1', headings: [{ id: 2, showLine: true }], rows: [['1'], [0]] },
    { columns: [expect.objectContaining({ values: ['1', ''], lines: true, points: false })] },
  ],
  [
    'a limit that the value breaks',
    5,
    expression({
      latex: 'a=20',
      sliderHardMax: true,
      sliderMax: '10',
      sliderHardMin: true,
      sliderMin: '0',
    }),
    { slider: { hardMin: true, min: '0' } },
  ],
  ['a label', 5, expression({ label: 'Area' }), { label: 'Area', labelSize: 'medium' }],
  ['an image', 5, { type: 'image', id: '1', x: '2' }, { center: '\\left(2,0\\right)', angle: '0' }],
  [
    'a domain',
    6,
    expression({ domain: { min: '0', max: 'a' } }),
    { parametricDomain: { min: '0', max: 'a' } },
  ],
  [
    'style numbers and subscripts',
    7,
    expression({ lineStyle: 'SINGLE_PIXEL', fillOpacity: 0.5, residualVariable: 'e_1' }),
    { lineStyle: 'SOLID', lineWidth: '1', fillOpacity: '0.5', residualVariable: 'e_{1}' },
  ],
  [
    'a vertical label',
    8,
    expression({ verticalLabel: true, labelOrientation: 'above' }),
    { labelAngle: '\\frac{\\pi}{2}', labelOrientation: 'right' },
  ],
])('%s of version %s loads', ([, version, item, expected]) => {
  const [migrated] = items(version, [item]);
  expect(migrated).toMatchObject(expected);
  // toMatchObject overlooks extra fields, so the slider is compared exactly: a leftover `hardMax`
  // in the a=20 row would show only here. Rows that expect no slider compare it with itself.
  expect(migrated.slider).toEqual(expected.slider ?? migrated.slider);
});

test('axis settings of the first layouts keep their meaning', () => {
  const state = {
    graph: { xAxisArrows: 'both', labelXMode: 'pi', showAxes: false },
    expressions: { list: [] },
  };
  expect(migrateToLatest(state).graph).toMatchObject({
    xAxisArrowMode: 'BOTH',
    yAxisArrowMode: 'NONE',
    xAxisStep: Math.PI,
    showYAxis: false,
  });
});

test('members of a folder are named by it, in one run, and double ids are renumbered', () => {
  const list = [
    { type: 'folder', id: '1', memberIds: { 2: true, 4: true } },
    ...['2', '3', '4', '3', '3'].map((id) => expression({ id })),
    { type: 'table', id: '6', columns: [{ id: '7' }] },
  ];
  const migrated = items(5, list);
  // The largest id in use is 7, that of the column, so the second and third '3' become 8 and 9,
  // while the first keeps its id.
  expect(migrated.map(({ id }) => id)).toEqual(['1', '2', '3', '4', '8', '9', '6']);
  // Item 4 is listed as a member too, but item 3 stands between it and the rest of the folder, so
  // it ends up outside.
  expect(migrated.map(({ folderId }) => folderId)).toEqual([undefined, '1', '', '', '', '', '']);
});

test('a state is repaired: ids are unique across items and columns, runs of members unbroken', () => {
  // The last item has the number 5 as its id, which clashes with the column '5' once it is text,
  // so it gets 6. Its loop mode 'toString' is a name that every plain object inherits; it must not
  // pass for a known mode, and the default takes its place.
  const [, first, , late, table, double] = items(9, [
    { type: 'folder', id: '1' },
    expression({ id: '2', folderId: '1' }),
    { type: 'text', id: '3', folderId: '' },
    expression({ id: '4', folderId: '1' }),
    { type: 'table', id: '__proto__', columns: [{ id: '5' }] },
    expression({ id: 5, slider: { min: 3, loopMode: 'toString' } }),
  ]);
  expect([first.folderId, late.folderId]).toEqual(['1', '']);
  expect(table.id).toBe('__proto__');
  expect(double).toMatchObject({ id: '6', slider: { min: '3', loopMode: 'LOOP_FORWARD_REVERSE' } });
});

test.for([5, 9])(
  'in version %i missing, strange and enormous ids leave room for new ones',
  (version) => {
    const id = String(Number.MAX_SAFE_INTEGER);
    const list = [{ id }, { id }, { id }, {}, { id: { toString: 1 } }].map((fields) => ({
      type: 'expression',
      ...fields,
    }));
    // The first item keeps the enormous id; the two doubles, the missing id and the unreadable one
    // are numbered from 1. Counting on from the largest safe integer would soon give numbers that
    // are no longer exact. getLargestId likewise passes over values from 2 ** 52 on.
    expect(items(version, list).map((item) => item.id)).toEqual([id, '1', '2', '3', '4']);
  },
);

test.for([10, 2.5, -1, '7', null])(
  'a state of version %s is read as it is, with a warning',
  (version) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const state = { version, graph: {}, expressions: { list: [expression({ latex: 'x' })] } };
    // Nothing is converted, and even the odd version stays in the result.
    expect(migrateToLatest(state)).toEqual(state);
    expect(warn).toHaveBeenCalledOnce();
  },
);

test.for([4, 9])(
  'version %i loads without the items, columns and settings that are none',
  (version) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const list = [
      null,
      5,
      expression({}),
      { type: 'table', id: '2', columns: [null, { id: '3' }] },
      { type: 'table', id: '4', columns: 'none' },
    ] as Fields[];
    const graph = { xAxisLabel: {}, degreeMode: 1, viewport: { xmin: '0', xmax: 5 } };
    const migrated = migrateToLatest({ version, graph, expressions: { list } });
    expect(migrated.expressions.list).toMatchObject([
      { type: 'expression' },
      { id: '2', columns: [{ id: '3' }] },
      { id: '4' },
    ]);
    // The number 1 is read as true without a warning, but the text '0' is no number for a bound,
    // so `xmin` falls back to -10 while `xmax` keeps its 5.
    expect(migrated.graph).toEqual({
      ...{ xAxisLabel: '', degreeMode: true },
      viewport: { xmin: -10, xmax: 5 },
    });
    expect(warn.mock.calls.map(([text]) => text)).toEqual([
      'Leaving out 2 items or table columns that are no records.',
      'Leaving out 1 items or table columns that are no records.',
      'Leaving out table columns that are no list.',
      'Leaving out an unreadable "xAxisLabel".',
      'Leaving out an unreadable "xmin".',
    ]);
  },
);

test.for([undefined, 2, 5, 7, 9])(
  'in version %s a value that no text can be made of costs no other item',
  (version) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // String(odd) throws a TypeError, because its toString is no function and the inherited
    // valueOf returns the object itself. Such a value can come out of plain JSON.
    const odd = { toString: 1 };
    const slider = {
      sliderMin: '0',
      sliderHardMin: true,
      sliderInterval: '1',
      slider: { min: '0' },
    };
    // Old and new slider fields stand side by side, so that one item has something to read in each
    // of the versions.
    const item = expression({ ...slider, latex: 'a=1', residualVariable: 'e', lineStyle: 'SOLID' });
    const image = { type: 'image', id: '2', x: '1', opacity: 1 };
    const table = { type: 'table', id: '3', rows: [['1']], columns: [{ id: '4', values: ['1'] }] };
    const last = expression({ id: '5', latex: 'b' });
    const load = (damaged: object) =>
      migrateToLatest({ version, graph: {}, expressions: { list: [damaged, last] } });
    for (const whole of [item, image, table]) {
      for (const field of Object.keys(whole)) {
        // Every field is damaged in turn, `type` and `id` included. The damaged item may be
        // dropped or kept, so the intact one is looked up from the end.
        expect(load({ ...whole, [field]: odd }).expressions.list.at(-1)).toMatchObject(last);
      }
    }
    // Here the damaged item itself has to survive as well, since only a part inside it is
    // unreadable.
    expect(load({ ...item, slider: { loopMode: odd } }).expressions.list).toHaveLength(2);
    expect(load({ ...table, rows: [[odd]] }).expressions.list).toHaveLength(2);
    expect(load(odd).expressions.list.at(-1)).toMatchObject(last);
  },
);

test('a state without a list, or of an unknown kind of item in old times, is refused', () => {
  expect(() => migrateToLatest({ version: 9, graph: {} })).toThrow('no list of items');
  expect(() => items(5, [{ type: 'simulation', id: '1' }])).toThrow('Unexpected expression type');
});

test('storing a state and loading it again loses nothing', () => {
  const list = [
    expression({ labelOrientation: 'above_left', labelAngle: '\\frac{\\pi}{2}' }),
    expression({ id: '2', pointSize: '20', vizProps: { binAlignment: 'left' } }),
    expression({ id: '3', labelOrientation: 'below_right', labelAngle: '1' }),
  ];
  const state = { version: 9, randomSeed: 'a', graph: {}, expressions: { list } };
  const stored = migrateToPersisted(state);
  // The stored form has fields for older readers: 'above_left' is written as 'left' with the exact
  // value beside it, and the angle of a quarter turn as `verticalLabel`.
  expect(stored.expressions.list).toMatchObject([
    { labelOrientation: 'left', extendedLabelOrientation: 'above_left', verticalLabel: true },
    { vizProps: { dotplotSize: 'large' } },
    { labelOrientation: 'below', labelAngle: '1' },
  ]);
  // Exact equality means that those additional fields must be gone again after loading, and that
  // 'above_left' is restored from its exact copy.
  expect(migrateToLatest(JSON.parse(JSON.stringify(stored)))).toEqual(state);
});
