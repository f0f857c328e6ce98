/*
 * Drives the whole drawer in a real browser, with the real graphs and drawer controllers but a
 * fake server, calculator and shell controller. Before each test everything is built anew; open()
 * then hands over the saved graphs, opens the drawer and draws it. The tests act through clicks
 * and keys and read the page, along with two records: the state the main calculator holds and the
 * states given to preview calculators. Events from the controllers redraw the view, as the shell
 * would. Afterwards the page, the server and the address are put back for the next test.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { HeaderController } from '#calculator-shell/controller';
import type { GraphState } from '#core/graphing-calc/json/state';
import { s, unpack } from '#lib/i18n';
import { type LMRView, mountToNode, unmountFromNode } from '#lmrview';
import { type FakeAnswer, startFakeServer } from '#main/fake-server';
import type { SavedGraphJSON } from '#main/graph';
import { GraphsController } from '#main/graphs_controller';
import { MygraphsController } from '#main/mygraphs_controller';
import { monitor } from '#touchtracking';
import { MygraphsWrapper } from './wrapper';
import '#styles/main.css';

/**
 * Read once, before any test runs, so that afterEach can restore it whatever a test leaves in the
 * address bar.
 */
const address = location.href;
/**
 * The titles are message ids, which the drawer shows as "Lines: Slope Intercept Form" and "Polar:
 * Rose". These two rows add to each count of titles: 4 saved graphs make 6.
 */
const examplesJSON = [
  'graphing-calculator-label-example-graph-lines-slope-intercept-form',
  'graphing-calculator-label-example-graph-polar-rose',
].map((title, i) => ({ title, hash: `example${i}`, example: true, state: `"example ${i}"` }));

let host: HTMLElement;
let view: LMRView;
let server: ReturnType<typeof startFakeServer>;
/**
 * Answers by path. A promise holds an answer back until the test resolves it.
 */
let answers: Map<string, FakeAnswer | Promise<FakeAnswer>>;
let graphs: GraphsController;
let drawer: MygraphsController;
/**
 * What the main calculator holds, already parsed; only its setState changes it after the setup.
 */
let shown: unknown;
let previewed: unknown[];
let isLoggedIn: boolean;
/**
 * Shared by all tests, so their calls are cleared before each one.
 */
const dialogs = { openSaveDialog: vi.fn(), simpleSave: vi.fn() };

beforeEach(async () => {
  // Wide enough for previews, which need 650 pixels.
  await page.viewport(1000, 700);
  document.documentElement.classList.add('lmr-calculator-api-container');
  monitor(document.body);
  answers = new Map();
  // Looked up at each request, so a test can add an answer after the server has started.
  server = startFakeServer(({ path }) => answers.get(path));
  shown = 'mine';
  previewed = [];
  isLoggedIn = true;
  vi.clearAllMocks();
  const api = {
    getState: () => shown as GraphState,
    screenshot: () => 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=',
    hasUnsavedChanges: () => true,
    _calc: {
      // A saved state is JSON text, a fetched one may be an object. Parsing turns the text "state
      // 2", with its quotes, into the bare words, while the preview below records the raw text.
      setState: (state: unknown) => {
        shown = typeof state === 'string' ? JSON.parse(state) : state;
      },
      undoLoad: () => false,
      evaluator: { notifyWhenSynced: (callback: () => void) => setTimeout(callback) },
    },
  };
  graphs = new GraphsController({
    ...{ api, s, examplesJSON, product: 'graphing' },
    getWork: () => ({ shown }),
    getLanguage: () => 'en',
    getUserId: () => '7',
    randomSeed: 'a'.repeat(32),
  });
  drawer = new MygraphsController(graphs, api, s);
  const controller = {
    ...{ graphsController: graphs, mygraphsController: drawer, s, unpack, product: 'graphing' },
    ...dialogs,
    userController: { getFirstName: () => 'Mira' },
    isLoggedIn: () => isLoggedIn,
    isInMaintenanceMode: () => false,
    getPreviewParams: () => null,
    getOpenText: () => 'Open Graph',
    // Closing is the only action with an effect here, yet every action redraws, so the page is up
    // to date after it.
    dispatch: ({ type }: { type: string }) => {
      if (type === 'close-mygraphs') drawer.closeMygraphs();
      view.update();
    },
  } as unknown as HeaderController;
  host = document.body.appendChild(document.createElement('div'));
  view = mountToNode(MygraphsWrapper, host, {
    controller: () => controller,
    makeAPI: () => ({
      _calc: {
        // Throws before recording, so an unreadable state never shows up in previewed.
        setState(state) {
          if (state === 'broken') throw new Error('The state has no list of items.');
          previewed.push(state);
        },
      },
      resize() {},
      destroy() {},
    }),
  });
  // The controllers do not draw anything themselves: without this link, an answer from the server
  // would not reach the page.
  for (const source of [graphs, drawer]) source.observeEvent('triggerRender', () => view.update());
});
afterEach(() => {
  // The drawer is closed while the view is still mounted, since any triggerRender event must find
  // a view to update.
  drawer.closeMygraphs();
  unmountFromNode(host);
  host.remove();
  server.stop();
  document.documentElement.classList.remove('lmr-calculator-api-container');
  history.replaceState(null, '', address);
});

/**
 * Without an argument the user has no saved graphs, only the examples.
 */
function open(saved: SavedGraphJSON[] = []) {
  graphs.setSavedGraphsFromJSON(saved);
  drawer.openMygraphs();
  view.update();
}
const makeGraphs = (count: number): SavedGraphJSON[] =>
  Array.from({ length: count }, (_, i) => ({
    ...{ hash: `graph${i}`, title: i % 2 ? `Line ${i}` : `Curve ${i}`, state: `"state ${i}"` },
  }));
const find = (selector: string) => host.querySelector<HTMLElement>(selector);
const titles = () =>
  [...host.querySelectorAll('.saved-graph .lmr-graph-title')].map((el) => el.textContent);
const row = (title: string) =>
  [...host.querySelectorAll<HTMLElement>('.saved-graph')].find((el) =>
    el.textContent?.includes(title),
  )!;

// Each step doubles the count, unless less than another doubling remains. With 250, 200 remain
// after 50, so 100 are shown; then 150 remain, less than 200, so all are.
test.for([
  { saved: 120, shown: [50, 120], more: ['70 more...'] },
  { saved: 250, shown: [50, 100, 250], more: ['200 more...', '150 more...'] },
])('$saved graphs are shown in steps', ({ saved, shown, more }) => {
  open(makeGraphs(saved));
  for (const [i, count] of shown.entries()) {
    const control = find('.lmr-show-more-graphs');
    expect([titles().length - examplesJSON.length, control?.textContent]).toEqual([count, more[i]]);
    // At the last step there is no control: its text is undefined, like the missing entry of more,
    // and the trigger on an empty set does nothing.
    $(control ?? []).trigger('lmr-tap');
  }
});

test('the search looks in titles as they are shown, and hides what is no list', async () => {
  open(makeGraphs(4));
  await userEvent.click(find('.lmr-search-btn')!);
  await userEvent.keyboard('LINE');
  // Upper case matches too, and the example is found by its translated title, not by its message
  // id.
  expect(titles()).toEqual(['Line 1', 'Line 3', 'Lines: Slope Intercept Form']);
  expect([find('.new-blank-graph'), find('.graph-in-progress')]).toEqual([null, null]);
  // This is added to what was typed before, so the filter is now "LINEzzz".
  await userEvent.keyboard('zzz');
  expect([...host.querySelectorAll('.lmr-empty-list')].map((el) => el.textContent)).toEqual([
    'No saved graphs match your search.',
    'No examples match your search.',
  ]);
  await userEvent.click(find('.lmr-action-close-search')!);
  expect(titles().length).toBe(6);
  expect(find('.graph-in-progress')).not.toBeNull();
});

test('a graph is previewed beside its row, opened, and the notice can undo that', async () => {
  open(makeGraphs(4));
  const toast = vi.fn();
  drawer.observeEvent('toast', (_name, payload) => toast(payload));
  await userEvent.click(row('Curve 2'));
  expect(previewed).toEqual(['"state 2"']);
  const { top, height } = row('Curve 2').getBoundingClientRect();
  const arrow = find('.active-arrow')!.getBoundingClientRect();
  // With precision 0 the middles may differ by less than half a pixel, which leaves room for
  // rounding in the layout.
  expect(arrow.top + arrow.height / 2).toBeCloseTo(top + height / 2, 0);

  await userEvent.click(find('.lmr-open-graph-btn')!);
  expect([shown, drawer.isMygraphsOpen(), find('.graph-preview')]).toEqual([
    'state 2',
    false,
    null,
  ]);
  const [{ message, opts }] = toast.mock.calls[0];
  expect(message).toBe("Opened 'Curve 2'");
  // undoLoad answers false in this setup, so the callback has to bring the old work back through
  // setState.
  opts.undoCallback();
  expect(shown).toBe('mine');
});

test('a graph that cannot be read says so in its preview, and the next one is shown', async () => {
  const [broken, next] = makeGraphs(2);
  // The broken graph also has a stateUrl, so that trying again has something to request. That
  // answer is unreadable as well.
  open([{ ...broken, state: 'broken', stateUrl: '/state' }, next]);
  answers.set('/state', { body: 'broken again' });
  await userEvent.click(row('Curve 0'));
  expect(find('.graph-preview')!.textContent).toContain('Error loading graph');
  expect(find('.lmr-preview-calculator')!.classList.contains('lmr-visible')).toBe(false);
  await userEvent.click(find('.lmr-action-try-again')!);
  await expect.poll(() => server.requests.map(({ path }) => path)).toContain('/state');
  await userEvent.click(row('Line 1'));
  // The failure must not stick to the preview: the next graph's state reaches the calculator.
  expect(previewed.at(-1)).toBe(next.state);
});

test('the arrow keys walk through the list and end at the new blank graph', async () => {
  open(makeGraphs(52));
  const previewTitle = () => find('.graph-preview h4')?.textContent;
  find('.new-blank-graph')!.focus();
  await userEvent.keyboard('{ArrowDown}');
  expect(previewTitle()).toBe('Curve 0');
  // From Curve 0, 50 steps lead to Curve 50, the first graph beyond the initial 50. That reveals
  // the rest, so there are 52 saved graphs and 2 examples.
  await userEvent.keyboard('{ArrowDown}'.repeat(50));
  expect([previewTitle(), titles().length]).toEqual(['Curve 50', 54]);
  const selected = find('.saved-graph.lmr-selected')!;
  const { top, bottom } = selected.getBoundingClientRect();
  expect([top > 0, bottom < window.innerHeight]).toEqual([true, true]);
  expect(selected.contains(document.activeElement)).toBe(true);
  // 50 steps lead back to Curve 0, and the last one leaves the graphs for the new blank graph.
  await userEvent.keyboard('{ArrowUp}'.repeat(51));
  expect([previewTitle(), document.activeElement]).toEqual([undefined, find('.new-blank-graph')]);
});

test('a preview stays while its row hardly moves, and goes when the list scrolls on', async () => {
  open(makeGraphs(40));
  await userEvent.click(row('Curve 4'));
  const scrollBy = async (top: number) => {
    find('.lmr-scrollable')!.scrollBy({ top });
    // Longer than the 200 ms pause between scroll checks, so a check has run before the preview is
    // looked for.
    await new Promise((resolve) => setTimeout(resolve, 260));
    return find('.graph-preview') !== null;
  };
  // The row may move 10 pixels. It goes 8 away, comes back, then moves 30, which is too far.
  expect([await scrollBy(8), await scrollBy(-8), await scrollBy(30)]).toEqual([true, true, false]);
});

test('without room for a preview a graph opens behind a cover, unless that is cancelled', async () => {
  // Below the 650 pixels a preview needs.
  await page.viewport(600, 700);
  open([{ hash: 'far', title: 'Far', stateUrl: '/far' }]);
  let answer!: (state: FakeAnswer) => void;
  answers.set('/far', new Promise((resolve) => (answer = resolve)));
  await userEvent.click(row('Far'));
  expect(find('.lmr-loading-cover')?.textContent).toContain('Loading...');
  await userEvent.click(find('.cancel-while-loading')!);
  answer({ body: { far: 1 } });
  // Cancelling does not stop the request: its state is still stored with the graph.
  await vi.waitFor(() => expect(graphs.getSavedGraphs()[0].graphData).toEqual({ far: 1 }));
  // Longer than the 250 ms before an opening starts, so a cancelled one that went on regardless
  // would show by now.
  await new Promise((resolve) => setTimeout(resolve, 350));
  expect([shown, find('.lmr-loading-cover')]).toEqual(['mine', null]);

  await userEvent.click(row('Far'));
  await vi.waitFor(() => expect(drawer.isMygraphsOpen()).toBe(false));
  expect([shown, find('.lmr-loading-cover')]).toEqual([{ far: 1 }, null]);
});

test('a deletion is taken back by a tap on its notice, which opens nothing', async () => {
  open(makeGraphs(2));
  await userEvent.click(row('Line 1').querySelector('.lmr-action-removegraph')!);
  expect([find('.lmr-graph-notice')?.textContent, find('.graph-preview')]).toEqual([
    'Deleting...Cancel',
    null,
  ]);
  // This is the first span, "Deleting...", not the word Cancel: a tap anywhere on the notice
  // counts.
  await userEvent.click(find('.lmr-graph-notice span')!);
  expect([titles().length, find('.graph-preview')]).toEqual([4, null]);
});

test('the Save button saves, and the rest of its row opens the dialog', async () => {
  open();
  await userEvent.click(find('.graph-in-progress .lmr-btn')!);
  expect([dialogs.simpleSave, dialogs.openSaveDialog].map((it) => it.mock.calls.length)).toEqual([
    1, 0,
  ]);
  // The counts add up over both clicks, so the unchanged 1 shows that the row did not save as
  // well.
  await userEvent.click(find('.graph-in-progress .lmr-graph-title')!);
  expect([dialogs.simpleSave, dialogs.openSaveDialog].map((it) => it.mock.calls.length)).toEqual([
    1, 1,
  ]);
});

test('lost work is looked for on request', async () => {
  const recovered = { hash: 'draft', title: 'Lost', state: '"lost"' };
  answers.set('/api/v1/calculator/recovery_graphs', { body: { recoveryGraphs: [recovered] } });
  open();
  await userEvent.click(find('.lmr-action-attempt-recovery')!);
  await expect.poll(titles).toContain('Lost');
  // The offer to look for lost work goes once the recovered graph is listed.
  expect(find('.lmr-lost-work')).toBeNull();
  await userEvent.click(row('Lost'));
  await userEvent.click(find('.lmr-open-graph-btn')!);
  expect([shown, graphs.isCurrentGraphARecoveryGraph()]).toEqual(['lost', true]);
});

test('who has no saved graphs is told so once the list has come', async () => {
  let answer!: (answer: FakeAnswer) => void;
  answers.set('/api/v1/calculator/my_graphs', new Promise((resolve) => (answer = resolve)));
  open();
  graphs.refreshGraphs();
  // While the request is pending an empty list proves nothing, so no message may appear yet.
  expect(find('.lmr-empty-list')).toBeNull();
  answer({ body: { myGraphs: [] } });
  await expect.poll(() => find('.lmr-empty-list')?.textContent).toBe('No saved graphs yet.');
});

test('a visitor is invited to sign up and sees the examples only', () => {
  // Set before the drawer is drawn, since the controller reads it at each call.
  isLoggedIn = false;
  open();
  expect(titles()).toEqual(['Lines: Slope Intercept Form', 'Polar: Rose']);
  // textContent joins the pieces without the gaps that the layout puts between them.
  expect(find('.lmr-account-reminder')?.textContent).toBe('Sign UporLog Into save your graphs!');
  expect([find('.graph-in-progress'), find('.lmr-user-bar')]).toEqual([null, null]);
});
