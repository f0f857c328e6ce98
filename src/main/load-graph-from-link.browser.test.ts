/*
 * Runs `loadGraphFromLink` on a real calculator, with a blob in the role of the server. `load`
 * builds the calculator, starts the import and hands back the means to watch it. The request is
 * answered later, so a test has to await `waitForOutcome` before it looks at the items or the
 * notice. Failures must leave the old items in place, and a success must be undoable.
 */
import { expect, test, vi } from 'vitest';
import { makeCalculator } from './controller/test-calculator';
import { loadGraphFromLink, type StateFilter } from './load-graph-from-link';

const useAsItIs: StateFilter = (state, done) => done(undefined, state);
const expression = (id: string, latex: string) => ({ type: 'expression', id, latex }) as const;

/** Loads what a server answers, and waits for the notice that tells of the outcome. */
async function load(
  reply: unknown,
  {
    mode = 'set-state' as 'set-state' | 'inject',
    filter = useAsItIs,
    items = [expression('1', 'old')] as never[] | object[],
  } = {},
) {
  const calculator = makeCalculator(items as never[]);
  const { controller } = calculator;
  // Every reply is encoded as JSON, so even the text `nothing` arrives as a successful answer, one
  // whose `state` is undefined.
  const url = URL.createObjectURL(new Blob([JSON.stringify(reply)]));
  // Injected items go into whatever is selected, so the folder with the id 1 must be selected
  // before the import starts.
  if (mode === 'inject') controller.dispatch({ type: 'set-selected-id', id: '1' });
  loadGraphFromLink(controller, url, mode, filter);
  // The cover is already up when the call returns, before any reply.
  expect(controller.getToastData()).toMatchObject({ toastStyle: 'cover', hideAfter: 0 });
  const waitForOutcome = () =>
    vi.waitFor(() => expect(controller.getToastData().toastStyle).not.toBe('cover'));
  const latexes = () =>
    controller.getAllItemModels().map((item) => ('latex' in item ? item.latex : item.type));
  return { ...calculator, latexes, waitForOutcome };
}

const graph = (list: object[]) => ({
  title: 'Waves',
  state: { version: 8, graph: {}, expressions: { list } },
});

test('a linked graph replaces the present one, and undo brings that back as it was', async () => {
  const { controller, latexes, waitForOutcome } = await load(graph([expression('7', 'new')]));
  await waitForOutcome();
  expect([latexes(), controller.hasUnsavedChanges()]).toEqual([['new'], true]);
  expect(controller.getToastData().message).toMatch(/^Graph imported!/);
  controller.toastUndo();
  expect([latexes(), controller.hasUnsavedChanges()]).toEqual([['old'], false]);
});

test.for<[what: string, reply: unknown, filter?: StateFilter]>([
  ['no graph', { title: 'x' }],
  ['a page instead of data', 'nothing'],
  ['a state without items', { state: { version: 8 } }],
  ['a host that refuses', graph([expression('7', 'new')]), (_, done) => done('no')],
  [
    'a host that fails',
    graph([expression('7', 'new')]),
    () => {
      throw new Error('broken');
    },
  ],
])('%s leaves the graph alone and says so', async ([, reply, filter]) => {
  // Rows without a filter pass undefined here, for which the default `useAsItIs` steps in.
  const { controller, latexes, waitForOutcome } = await load(reply, { filter });
  await waitForOutcome();
  expect(latexes()).toEqual(['old']);
  expect(controller.getToastData()).toMatchObject({
    message: 'Error importing graph. Check the URL?',
    toastStyle: 'error',
  });
});

test('whoever closes the notice wants nothing of the link any more', async () => {
  const { controller, latexes } = await load(graph([expression('7', 'new')]));
  // Closing runs `onHide`, which marks the import as cancelled while the request is still under
  // way.
  controller.dispatch({ type: 'toast/close' });
  // A cancelled import shows no further notice that could be awaited, hence the fixed time.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([latexes(), controller.getToastData()]).toEqual([['old'], {}]);
});

test('the items of a linked graph go into an empty folder, under ids of their own', async () => {
  const folder = { type: 'folder', id: '1' };
  const other = expression('2', 'old');
  // The table shares its id with `other`, as the new expression does with the folder.
  const table = { type: 'table', id: '2', columns: [{ id: '3', latex: 'x_1', values: ['1'] }] };
  const list = [expression('1', 'new'), table];
  const options = { mode: 'inject' as const, items: [folder, other] };
  const { controller, latexes, waitForOutcome } = await load(graph(list), options);
  await waitForOutcome();
  expect(latexes()).toEqual(['folder', 'new', 'table', 'old']);
  expect(controller.getItemModel('1')).toMatchObject({ type: 'folder', title: 'Waves' });
  expect(controller.getNumberOfItemsInFolder('1')).toBe(2);
  const ids = controller
    .getAllItemModels()
    .flatMap((item) => [
      item.id,
      ...(item.type === 'table' ? item.columnModels : []).map((column) => column.id),
    ]);
  // The set drops duplicates, so the sizes agree only if no row or column shares an id with
  // another.
  expect(new Set(ids).size).toBe(ids.length);

  const nested = await load(graph([folder]), options);
  await nested.waitForOutcome();
  expect(nested.latexes()).toEqual(['folder', 'old']);
  expect(nested.controller.getToastData().message).toMatch(/^Only graphs without folders/);
});
