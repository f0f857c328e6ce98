/*
 * Runs the save dialog and the share menu in a real browser against a stub of the header's
 * controller. The stub records dispatched actions instead of carrying them out, so the tests check
 * what is asked for and what is on the page. Its answers come from a shared object that each test
 * may alter, before or between mounts. Everything is built anew for each test, including the empty
 * state in which the dialog remembers its choice.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { s } from '#lib/i18n';
import { mountToNode, unmountFromNode } from '#lmrview';
import { Graph } from '#main/graph';
import type { HeaderAction, HeaderController } from './controller';
import { SaveDialog } from './save-dialog';
import { ShareMenu } from './share-menu';

let host: HTMLElement;
let actions: HeaderAction[];
/**
 * The stub reads this at each call and not once, so a test can still replace the title or even
 * shareGraph after the controller is built.
 */
let graphs: { title?: string; wasSaved: boolean; shareGraph: () => JQuery.Promise<Graph, void> };
let controller: HeaderController;

beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  actions = [];
  graphs = {
    wasSaved: false,
    // Already resolved when it is returned, so the test of the share menu can read the link
    // without waiting.
    shareGraph: () =>
      $.Deferred<Graph, void>()
        .resolve(new Graph({ hash: 'copy' }))
        .promise(),
  };
  controller = {
    ...{ s, product: 'graphing', state: {} },
    getProduct: () => 'graphing',
    getOpenModal: () => 'save',
    shouldDisablePrintAndExport: () => false,
    isArtContestEnabled: () => false,
    dispatch: (action: HeaderAction) => actions.push(action),
    graphsController: {
      getCurrentGraphTitle: () => graphs.title,
      getUntitledString: () => 'Untitled Graph',
      wasCurrentGraphEverSaved: () => graphs.wasSaved,
      isOfAnotherUser: () => false,
      shareGraph: () => graphs.shareGraph(),
    },
  } as unknown as HeaderController;
});
afterEach(() => {
  vi.restoreAllMocks();
  unmountFromNode(host);
  host.remove();
});

const mount = (view: typeof SaveDialog | typeof ShareMenu) =>
  mountToNode(view as typeof SaveDialog, host, { controller: () => controller });
const find = <E extends HTMLElement>(selector: string) => host.querySelector<E>(selector)!;
const tap = (selector: string) => $(find(selector)).trigger('lmr-tap');

// Each row gives a name, the title before, the keys typed ahead of Enter and the title sent.
// Typing needs no click, as the dialog focuses and selects its title field. With 'Old', saveAs is
// true although no checkbox is shown, because the remembered choice starts as true; without a
// title it is false.
test.for<[string, string | undefined, string, string | undefined]>([
  ['nothing typed leaves a graph untitled', undefined, '', undefined],
  ['a title replaces the old one, which is selected', 'Old', 'New', 'New'],
  ['a title that was wiped out gets a new one', 'Old', '{Backspace}', 'Untitled Graph'],
  ['blanks are no title', undefined, '  ', 'Untitled Graph'],
])('save dialog: %s', async ([, title, keys, sent]) => {
  graphs.title = title;
  mount(SaveDialog);
  await userEvent.keyboard(`${keys}{Enter}`);
  expect(actions).toEqual([
    { type: 'save-graph', device: 'mouse', payload: { title: sent, saveAs: title !== undefined } },
  ]);
});

test('the choice to save a copy is there for saved graphs and outlives the dialog', () => {
  graphs.wasSaved = true;
  mount(SaveDialog);
  // The title that a new graph lacked is no reason for a copy.
  expect(find<HTMLInputElement>('[type=checkbox]').checked).toBe(false);
  // The state stays with the controller while the dialog goes. It still says true here, since the
  // untitled graph left it alone, and so the box is checked once there is a title. The click then
  // stores false for the next mount.
  unmountFromNode(host);
  graphs.title = 'Mine';
  mount(SaveDialog);
  expect(find<HTMLInputElement>('[type=checkbox]').checked).toBe(true);
  find<HTMLInputElement>('[type=checkbox]').click();
  unmountFromNode(host);
  mount(SaveDialog);
  expect(find<HTMLInputElement>('[type=checkbox]').checked).toBe(false);
  unmountFromNode(host);
  // The box depends on whether the graph was ever saved, not on its title, which is still 'Mine'
  // here.
  graphs.wasSaved = false;
  mount(SaveDialog);
  expect(find('[type=checkbox]')).toBeNull();
});

test('the share menu shows a link and a code that cannot be changed', async () => {
  mount(ShareMenu);
  const link = find<HTMLInputElement>('.lmr-permalink');
  const address = link.value;
  expect(address).toMatch(/^http.*\/copy$/);
  expect(getSelection()!.toString()).toBe(address);
  await userEvent.type(link, 'x');
  expect(link.value).toBe(address);
  tap('.lmr-embed-link');
  const code = find<HTMLTextAreaElement>('textarea');
  expect(code.value).toBe(
    `<iframe src="${address}?embed" width="500px" height="500px" style="border: 1px solid #ccc" frameborder=0></iframe>`,
  );
  // Whoever comes back to it copies the whole code.
  link.focus();
  code.focus();
  expect(getSelection()!.toString()).toBe(code.value);
});

test('a copy that the browser refuses is not called a success', () => {
  mount(ShareMenu);
  const copy = vi.spyOn(document, 'execCommand').mockReturnValue(false);
  const getIcon = () => find('.lmr-copy-button i').getAttribute('aria-label');
  tap('.lmr-copy-button');
  expect(getIcon()).toBe('Unable to copy link');
  copy.mockReturnValue(true);
  tap('.lmr-copy-button');
  expect(getIcon()).toBe('Link copied');
});

test('a share that fails, even at once, offers to try again with a new menu', () => {
  graphs.shareGraph = () => $.Deferred<Graph, void>().reject().promise();
  mount(ShareMenu);
  expect(find('.lmr-popover-content').textContent).toBe(
    'Sorry, there was an error generating a link to your graph. Check your internet connection. Retry now or Cancel.',
  );
  tap('.lmr-action-retry');
  // The order matters: 'none' closes the failed menu before 'share' asks for another one. An
  // action without a payload would show up as false.
  expect(actions.map((action) => 'payload' in action && action.payload)).toEqual(['none', 'share']);
});
