import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { makeCalculator } from './test-calculator';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const row = (id: string, folderId = '', latex = 'x'): ItemState => ({
  type: 'expression',
  ...{ id, folderId, latex },
});
const folder = (id: string, collapsed = false): ItemState => ({ type: 'folder', id, collapsed });

type Calculator = ReturnType<typeof makeCalculator>;

/** The order of the items, members with the id of their folder before theirs. */
function describe({ controller }: Calculator, known: ItemState[]): string {
  return controller
    .getAllItemModels()
    .map((item) => {
      const name = known.some(({ id }) => id === item.id) ? item.id : 'new';
      return 'folderId' in item && item.folderId ? `${item.folderId}/${name}` : name;
    })
    .join(' ');
}

type NewItem = 'new-expression' | 'new-text' | 'new-folder' | 'new-simulation';

const twoFolders = [
  folder('f'),
  row('a', 'f'),
  row('b', 'f'),
  folder('g'),
  row('c', 'g'),
  row('d'),
];

test.for<[type: NewItem, items: ItemState[], selected: string, inView: string, outcome: string]>([
  ['new-text', [row('a', '', ''), row('b')], 'a', '', 'new b'],
  ['new-expression', [row('a', '', ''), row('b')], 'a', '', 'a new b'],
  ['new-text', [folder('f'), row('a', 'f', ''), row('b')], 'a', '', 'f f/new b'],
  ['new-expression', [folder('f'), row('a', 'f', ''), row('b')], 'a', '', 'f f/a f/new b'],
  ['new-folder', [row('a'), row('b')], 'a', '', 'a new b'],
  ['new-text', twoFolders, 'a', '', 'f f/a f/new f/b g g/c d'],
  ['new-text', twoFolders, 'f', '', 'f f/new f/a f/b g g/c d'],
  ['new-folder', twoFolders, 'a', 'f', 'f f/a f/b new g g/c d'],
  ['new-folder', twoFolders, 'f', 'c', 'f f/a f/b g g/c new d'],
  ['new-folder', twoFolders, 'a', 'd', 'f f/a f/b g g/c new d'],
  ['new-folder', twoFolders, 'a', '', 'f f/a f/b g g/c d new'],
  ['new-text', [folder('f', true), row('a', 'f'), row('b')], 'f', 'f', 'f f/a new b'],
  ['new-text', twoFolders, '', 'b', 'f f/a f/b new g g/c d'],
])(
  '%s in %j with "%s" selected and "%s" first in view gives %s',
  ([type, items, selected, inView, outcome]) => {
    const calculator = makeCalculator(items, { clickableObjects: true });
    const { controller } = calculator;
    controller.getFirstFullyVisibleItem = () => controller.getItemModel(inView);
    controller.dispatch({ type: 'set-selected-id', id: selected });
    controller.dispatch({ type });
    expect(describe(calculator, items)).toBe(outcome);
    const added = controller
      .getAllItemModels()
      .find(({ id }) => items.every((item) => item.id !== id));
    expect(controller.getFocusedItem()).toBe(added);
  },
);

test('sliders get ranges for their use, in the folder of their item', () => {
  const items = [folder('f'), { ...row('a', 'f', 'y=x'), pointSize: 's', color: '#000000' }];
  const calculator = makeCalculator(items as ItemState[]);
  const { controller } = calculator;
  const variables = ['s', 'c'];
  controller.dispatch({ type: 'create-sliders-for-item', id: 'a', variables });
  expect(describe(calculator, items as ItemState[])).toBe('f f/a f/new f/new');
  expect(controller.getAllItemModels().slice(2)).toMatchObject([
    { latex: 's=9', hidden: true, slider: { hardMin: true, min: '0', hardMax: true, max: '10' } },
    { latex: 'c=1', hidden: true, slider: { hardMin: false, hardMax: false } },
  ]);
  expect(controller.getFocusLocation()).toBeUndefined();
});

test('a folder typed into a row of another one takes over the rows below it, until it is taken back', () => {
  const hidden = { type: 'folder', id: 'f', hidden: true } as const;
  const items = [hidden, ...['a', 'b', 'c', 'd'].map((id) => row(id, 'f')), row('e')];
  const calculator = makeCalculator(items);
  calculator.controller.dispatch({ type: 'set-item-latex', id: 'b', latex: 'folder' });
  const { id } = calculator.controller.getAllItemModels()[2];
  expect(describe(calculator, items)).toBe(`f f/a new ${id}/c ${id}/d e`);
  expect(calculator.get('folder', id).hidden).toBe(true);
  calculator.controller.dispatch({ type: 'on-special-key-pressed', key: 'Backspace' });
  expect(describe(calculator, items)).toBe('f f/a f/c f/d e');
});

test('what is typed over a slider made at a prompt is shown, but a hidden graph stays hidden', () => {
  const { controller, answer, get } = makeCalculator([
    { type: 'expression', id: '1', latex: 'a=1', hidden: true },
    { type: 'expression', id: '2', latex: 'y=1', hidden: true },
  ]);
  answer('1', { is_slider: true, assignment: 'a' });
  answer('2', { is_slider: true, assignment: 'y', is_graphable: true });
  for (const id of ['1', '2']) controller.dispatch({ type: 'set-item-latex', id, latex: 'x' });
  expect([get('expression', '1').hidden, get('expression', '2').hidden]).toEqual([false, true]);
});

test('a notice closes in time, one that replaced it in its own', () => {
  const { controller } = makeCalculator();
  const show = (message: string, hideAfter?: number) =>
    controller.dispatch({ type: 'toast/show', toast: { message, hideAfter } });
  show('first');
  vi.advanceTimersByTime(5000);
  show('second');
  vi.advanceTimersByTime(5000);
  expect(controller.getToastData().message).toBe('second');
  vi.advanceTimersByTime(1000);
  expect(controller.getToastData()).toEqual({});
  show('stays', 0);
  vi.advanceTimersByTime(1e6);
  expect(controller.getToastData().message).toBe('stays');
  controller.dispatch({ type: 'toast/show', toast: { message: 'Gone.', undoCallback() {} } });
  expect(controller.getToastData().message).toBe('Gone. Press CTRL+Z to undo.');
});

function openForUploads() {
  const image = { type: 'image', id: '1', image_url: '' } as const;
  const calculator = makeCalculator([image], { imageUploadCallback: vi.fn() });
  const { controller } = calculator;
  const toFile = (name: string) =>
    new File([], name, { type: name.endsWith('png') ? 'image/png' : 'text/plain' });
  const choose = (names: string[], id?: string) => {
    const files = names.map(toFile);
    controller.dispatch(id ? { type: 'change-image', id, files } : { type: 'new-images', files });
    return controller.getToastData().message;
  };
  /** The picture that was sent first has arrived. */
  const finish = () => {
    const [token] = controller.__pendingImageUploads;
    const picture = { url: 'data:,', width: '10', height: '5', name: 'a' };
    controller.dispatch({ type: 'image-upload-success', token, ...picture });
  };
  return { ...calculator, choose, finish };
}

test('uploads are announced until the last one is done', () => {
  const { controller, choose, finish } = openForUploads();
  expect(choose([])).toBe('You did not select a file');
  expect(choose(['a.png', 'b.png'], '1')).toBe('You can only choose one file as a replacement');
  expect(controller.isUploadingImages()).toBe(false);

  expect(choose(['a.png', 'b.png'])).toBe('Uploading images...');
  vi.advanceTimersByTime(60_000);
  finish();
  expect(controller.getToastData().message).toBe('Uploading images...');
  finish();
  expect([controller.getToastData(), controller.getItemCount()]).toEqual([{}, 3]);

  choose(['a.png']);
  controller.dispatch({ type: 'toast/close' });
  expect(controller.isUploadingImages()).toBe(false);
});

test('the notice of a refused file outlives the upload of the others, which go on', () => {
  const { controller, choose, finish } = openForUploads();
  const refused = 'The file "b.txt" is not an image';
  expect(choose(['a.png', 'b.txt', 'c.png'])?.replace(/[\u2068\u2069]/g, '')).toBe(refused);
  finish();
  vi.advanceTimersByTime(6000);
  expect(controller.getToastData()).toEqual({});
  expect(controller.isUploadingImages()).toBe(true);
  finish();
  expect(controller.getItemCount()).toBe(3);
});

test('an image that becomes draggable follows a new point at its centre', () => {
  const image = { type: 'image', id: '1', image_url: '', center: '(2,3)' } as const;
  const { controller, get } = makeCalculator([image, row('2', '', 'x_1=4')]);
  controller.dispatch({ type: 'convert-image-to-draggable', id: '1' });
  expect(controller.getItemModelByIndex(1)).toMatchObject({
    ...{ latex: 'C_{2}=(2,3)', dragMode: 'XY', hidden: true },
  });
  expect(get('image', '1')).toMatchObject({ center: 'C_{2}', draggable: true, foreground: true });
});

test("the host changes an expression's properties and refuses unknown ones", () => {
  const { controller, get } = makeCalculator([row('1'), { type: 'text', id: '2' }]);
  const set = (id: string, properties: object) =>
    controller.dispatch({ type: 'set-expression-properties-from-api', id, properties });
  set('1', {
    ...{ id: '1', type: 'expression', latex: 'a=3', lines: 0, hidden: true },
    slider: { min: '1', max: '', step: '2' },
    polarDomain: { min: 0, max: 1e-7 },
  });
  expect(get('expression', '1')).toMatchObject({
    ...{ latex: 'a=3', lines: false, hidden: true },
    slider: { hardMin: true, min: '1', hardMax: false, max: '10', step: '2' },
    polarDomain: { min: '0', max: '10^{-7}' },
  });
  set('2', { latex: 'a=3', secret: true });
  expect(get('text', '2')).toMatchObject({ secret: true });
  expect(get('text', '2')).not.toHaveProperty('latex');
  expect(() => set('1', { toString: 1 })).toThrow('trying to call setProperty for: toString');
});

test('new columns from the host keep what they leave open, and the results shown', () => {
  const values = ['1', '2'];
  const columns = [
    { id: '3', latex: 'x', values, color: '#123456' },
    { id: '4', latex: 'x^2', values: ['', ''] },
  ];
  const { controller, get, answer } = makeCalculator([
    folder('1'),
    { type: 'table', id: '2', folderId: '1', secret: true, columns },
  ]);
  const column_data = [
    { values: [1, 2], dependent: false },
    { values: [1, 4], dependent: true },
  ] as never;
  answer('2', { column_data });
  const properties = { id: '2', type: 'table', columns: [{ values }, {}] };
  controller.dispatch({ type: 'set-expression-properties-from-api', id: '2', properties });
  const table = get('table', '2');
  expect(table).toMatchObject({ folderId: '1', secret: true });
  expect(table.columnModels[0]).toMatchObject({ id: '3', latex: 'x', color: '#123456' });
  expect(table.columnModels[1].computedValues).toEqual(['1', '4']);
});

test('columns keep away from the ids that a host chooses for its items', () => {
  const { controller, get } = makeCalculator();
  const columns = [{ latex: 'x_1', values: ['1'] }];
  for (const id of ['1', '2', '3', '4']) {
    const state = (id < '3' ? { type: 'table', id, columns } : row(id)) as ItemState;
    controller.dispatch({ type: 'add-item-to-end-from-api', state });
  }
  const tables = [get('table', '1'), get('table', '2')];
  const ids = tables.flatMap((table) => table.cachedViewState!.columns.map(({ id }) => id));
  expect(new Set([...ids, '1', '2', '3', '4']).size).toBe(ids.length + 4);
});
