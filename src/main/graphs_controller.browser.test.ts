/*
 * Runs a GraphsController against a fake server and a minimal calculator to check saving, sharing,
 * loading, deleting and recovery. Before each test the server, the user and the table of answers
 * are set up anew; makeController then resets what is shown and the recorded events, so it has to
 * come before anything is typed. A request is answered from the table if its path is there, and
 * otherwise by an echo of the save or by an empty answer. The clock is fake, so a test has to
 * advance it before it can expect replies or the end of a notice.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GraphState } from '#core/graphing-calc/json/state';
import { type FakeAnswer, type FakeRequest, startFakeServer } from '#main/fake-server';
import { Graph, type SavedGraphJSON } from '#main/graph';
import { GraphsController } from '#main/graphs_controller';

/**
 * Saves and loads change the address of the page, so the first one is kept and put back after each
 * test.
 */
const address = location.href;
let server: ReturnType<typeof startFakeServer>;
/** Answers in place of the usual ones. */
let answers: Map<string, (fields: Record<string, string>) => FakeAnswer | Promise<FakeAnswer>>;
/** What the calculator shows and was told. */
let shown: { text: string; isUnsaved: boolean; options: object };
let events: { name: string; payload: unknown }[];
let userId: string;

const savePath = '/api/v1/calculator/save';
const listPath = '/api/v1/calculator/my_graphs';

beforeEach(() => {
  // Time moves only when a test advances it, which makes limits such as three seconds exact and
  // quick to check.
  vi.useFakeTimers({ now: new Date('2026-03-01T10:00:00Z') });
  answers = new Map();
  userId = 'mira';
  server = startFakeServer((request) => {
    const fields = Object.fromEntries(request.fields);
    // Looked up when the request arrives, so a test can change the answer between two saves of the
    // same controller.
    const answer = answers.get(request.path);
    if (answer) return answer(fields);
    return request.path === savePath ? { body: storedVersion(fields) } : {};
  });
});
afterEach(() => {
  server.stop();
  vi.useRealTimers();
  history.replaceState(null, '', address);
});

/**
 * Replies as if the server had stored just what it was sent. The hash comes from the request, so
 * the page chooses it and the reply only confirms it.
 */
function storedVersion(fields: Record<string, string>): SavedGraphJSON {
  const { graph_hash, parent_hash, recovery_parent_hash, title } = fields;
  return { hash: graph_hash, parent_hash, recovery_parent_hash, title };
}

/**
 * Only the text matters to these tests; the cast lets so small an object pass for a state.
 */
const state = (text: string) => ({ text }) as unknown as GraphState;

function makeController(examplesJSON: SavedGraphJSON[] = []) {
  shown = { text: '', isUnsaved: false, options: {} };
  events = [];
  const controller = new GraphsController({
    api: {
      getState: () => state(shown.text),
      _calc: {
        // A graph holds its data as JSON text or as a record, so both are taken. Each load counts
        // as saved unless forceUnsavedChanges is passed, and a state without text shows as empty.
        setState(given, options = {}) {
          const record = typeof given === 'string' ? JSON.parse(given) : given;
          shown = { text: record?.text ?? '', isUnsaved: !!options.forceUnsavedChanges, options };
        },
        undoLoad: () => false,
      },
      screenshot: () => 'data:image/png;base64,AA==',
      hasUnsavedChanges: () => shown.isUnsaved,
    },
    getWork: () => ({ text: shown.text }),
    s: (key) => key,
    getLanguage: () => 'fr',
    // Read at each call, because tests change the user while the controller lives on.
    getUserId: () => userId,
    examplesJSON,
    randomSeed: 'a'.repeat(32),
    product: 'graphing',
  });
  // The controller announces that the work is saved, and the calculator has to act on it. Without
  // this handler, isUnsaved would stay true after a save.
  controller.observeEvent('clearUnsavedChanges', () => {
    shown.isUnsaved = false;
  });
  // Names and payloads are kept in the order in which they were sent, so tests can look for one
  // event or demand that there was none.
  for (const event of ['toast', 'clearUndoRedo', 'clearUnsavedChanges']) {
    controller.observeEvent(event, (name, payload) => events.push({ name, payload }));
  }
  return controller;
}

/**
 * Acts as an edit by the user: the text changes, the work becomes unsaved and the options of the
 * last load are forgotten.
 */
function type(text: string) {
  shown = { text, isUnsaved: true, options: {} };
}

/**
 * Form values are text, which is why the expectations say 'false' and '' and not false and
 * undefined.
 */
function fieldsOf({ fields }: FakeRequest) {
  return Object.fromEntries(fields);
}

const sentTo = (path: string) => server.requests.filter((request) => request.path === path);
/**
 * Long enough for a request and its answer, and far below the three seconds after which a notice
 * or a deletion is due.
 */
const settle = () => vi.advanceTimersByTimeAsync(40);
const hashes = (graphs: Graph[]) => graphs.map(({ hash }) => hash);
/** An answer that the test gives later. */
function delayAnswer(path: string) {
  // Filled in only when a request arrives, so the returned function must not be called before
  // that. A further request replaces it, and from then on the same function answers the newer one.
  let give!: (answer: FakeAnswer) => void;
  answers.set(path, () => new Promise((resolve) => (give = resolve)));
  return (answer: FakeAnswer) => give(answer);
}

test('each save is a new version in place of the one before, and a copy stands beside it', async () => {
  const controller = makeController();
  type('one');
  controller.save({ newTitle: 'Waves' });
  await settle();
  const first = controller.currentGraph.hash!;
  expect([shown.isUnsaved, controller.didSaveSucceed(), document.title]).toEqual([
    false,
    true,
    'Waves',
  ]);
  expect(location.pathname.endsWith(`/${first}`)).toBe(true);
  // Nothing was typed in between, and still the save gets a hash of its own, with the first
  // version as its parent.
  controller.save();
  await settle();
  const second = controller.currentGraph.hash!;
  controller.save({ saveCopy: true });
  await settle();
  const third = controller.currentGraph.hash!;

  expect(sentTo(savePath).map(fieldsOf)).toMatchObject([
    { graph_hash: first, parent_hash: '', recovery_parent_hash: '', is_update: 'false' },
    { graph_hash: second, parent_hash: first, recovery_parent_hash: first, is_update: 'true' },
    { graph_hash: third, parent_hash: second, is_update: 'false', title: 'Waves', lang: 'fr' },
  ]);
  expect(fieldsOf(sentTo(savePath)[0])).toMatchObject({
    my_graphs: 'true',
    calc_state: '{"text":"one"}',
    recovery: '',
  });
  // The second version took the place of the first, but the copy did not replace the second. The
  // newest stands first.
  expect(hashes(controller.getSavedGraphs())).toEqual([third, second]);
  await vi.advanceTimersByTimeAsync(3000);
  expect(controller.didSaveSucceed()).toBe(false);
});

/** Lets the test answer the saves in an order of its own, with what was stored if with nothing else. */
function holdSaves() {
  // Kept in order of arrival, so index 2 answers the third save. Unlike delayAnswer, this leaves
  // every open request answerable.
  const held: ((answer: FakeAnswer) => void)[] = [];
  answers.set(savePath, () => new Promise((resolve) => void held.push(resolve)));
  return async (index: number, answer?: FakeAnswer) => {
    const sent = fieldsOf(sentTo(savePath)[index]);
    held[index](answer ?? { body: storedVersion(sent) });
    await settle();
  };
}

// The numbers are positions of saves: [3, 2, 1, 0] answers the last one first.
test.for([[[0, 1, 2, 3]], [[3, 2, 1, 0]], [[1, 3, 0, 2]]])(
  'saves go out at once, and answers in the order %s leave the same list',
  async ([order]) => {
    const controller = makeController();
    controller.setSavedGraphsFromJSON([{ hash: 'old', title: 'Old', state: '{"text":"old"}' }]);
    // The graph on show now has a stored version, so the first save below is an update of 'old'.
    controller.loadGraph(controller.getSavedGraphs()[0]);
    const answer = holdSaves();
    for (const [text, options] of [
      ['one', {}],
      ['two', { newTitle: 'Copy', saveCopy: true }],
      ['three', {}],
      ['four', { newTitle: 'Renamed' }],
    ] as const) {
      type(text);
      controller.save(options);
      await settle();
    }
    const sent = sentTo(savePath).map(fieldsOf);
    const [one, two, three, four] = sent.map(({ graph_hash }) => graph_hash);
    // The copy starts a new graph, and the two saves after it build on versions that the server
    // has not confirmed. They therefore go out as no update and name what is still open: the
    // fourth lists the hashes of the second and the third.
    expect(sent).toMatchObject([
      { calc_state: '{"text":"one"}', title: 'Old', is_update: 'true', parent_hash: 'old' },
      { calc_state: '{"text":"two"}', title: 'Copy', is_update: 'false', unanswered_hashes: '' },
      { title: 'Copy', is_update: 'false', unanswered_hashes: two },
      { title: 'Renamed', is_update: 'false', unanswered_hashes: `${two},${three}` },
    ]);
    for (const index of order) await answer(index);
    // The first save replaces 'old', and the fourth replaces the second and third, so two of the
    // five versions remain. Sorting leaves their position out of the comparison.
    expect(hashes(controller.getSavedGraphs()).sort()).toEqual([one, four].sort());
    expect([controller.currentGraph.hash, document.title, shown.isUnsaved]).toEqual([
      four,
      'Renamed',
      false,
    ]);
    expect([controller.didSaveSucceed(), controller.hasUnconfirmedSaves()]).toEqual([true, false]);
  },
);

test('a save without an answer goes out again with the next one', async () => {
  const controller = makeController();
  const answer = holdSaves();
  const getHash = (index: number) => fieldsOf(sentTo(savePath)[index]).graph_hash;
  type('one');
  controller.save();
  await settle();
  // Without a connection nobody knows whether the save was stored, so it has failed for the user
  // and yet stays unconfirmed.
  await answer(0, { status: 0 });
  expect([controller.didSaveFail(), controller.hasUnconfirmedSaves()]).toEqual([true, true]);
  // The same again, which the server may have.
  controller.save();
  await settle();
  // The hash is the same as before, so a server that did get the first request sees a repeat and
  // not another version.
  expect(getHash(1)).toBe(getHash(0));
  await answer(1, { status: 502, body: '<html>' });

  controller.loadGraph(new Graph({ title: 'Other', graphData: '{"text":"two"}' }));
  controller.save();
  await settle();
  // The open save goes first, as request 2 under its old hash, although another graph is on show
  // by now. The save of that graph follows as request 3.
  expect([getHash(2), fieldsOf(sentTo(savePath)[3]).title]).toEqual([getHash(0), 'Other']);
  await answer(2);
  // Only the older save is answered so far; the one for the graph on show is still under way.
  expect(controller.isSaving()).toBe(true);
  await answer(3);
  expect(controller.didSaveSucceed()).toBe(true);
  expect(hashes(controller.getSavedGraphs())).toEqual([getHash(3), getHash(0)]);
  expect([controller.currentGraph.hash, controller.hasUnconfirmedSaves()]).toEqual([
    getHash(3),
    false,
  ]);

  // What the server refuses for good is not sent for ever.
  type('too big');
  controller.save();
  await settle();
  // This status is a final refusal, unlike 0 and 502 above: the user sees the failure, but nothing
  // is left to send again.
  await answer(4, { status: 413 });
  expect([controller.didSaveFail(), controller.hasUnconfirmedSaves()]).toEqual([true, false]);
});

test('what one user has saved waits for them, and the next one gets no graph unasked', async () => {
  const controller = makeController();
  const answer = holdSaves();
  // The id changes first, so that clear and sendSaves already find the new user when they ask for
  // it.
  const logIn = (id: string) => {
    userId = id;
    controller.clear();
    controller.sendSaves();
    return settle();
  };
  type('work');
  controller.save({ newTitle: 'Waves' });
  await settle();
  // The refused save is not given up: it goes out once more when mira is back.
  await answer(0, { status: 412 });
  await logIn('ben');
  // The count stays at 1, because the login of ben must not send what mira saved.
  expect([controller.isOfAnotherUser(), sentTo(savePath).length]).toEqual([true, 1]);
  // This is how Ben is told, but nobody else.
  expect(controller.didSaveFail()).toBe(true);
  await logIn('eva');
  expect(controller.didSaveFail()).toBe(false);
  await logIn('ben');
  // By saving it himself, ben takes the graph over. It goes out as a new graph, not as an update
  // of the version that mira tried to save.
  controller.save({ newTitle: 'Taken' });
  await settle();
  await answer(1);
  expect(fieldsOf(sentTo(savePath)[1])).toMatchObject({ title: 'Taken', is_update: 'false' });
  expect(controller.isOfAnotherUser()).toBe(false);

  await logIn('mira');
  await answer(2);
  // The save of mira is repeated field for field, and its answer does not touch the graph on show,
  // which still has the title that ben gave it.
  expect(fieldsOf(sentTo(savePath)[2])).toEqual(fieldsOf(sentTo(savePath)[0]));
  expect([controller.isOfAnotherUser(), controller.currentGraph.title]).toEqual([true, 'Taken']);
  expect(controller.hasUnconfirmedSaves()).toBe(false);
});

test('a state that cannot be read gives way to a blank graph, and the user is told', () => {
  const controller = makeController();
  type('work');
  const { _calc: calculator } = controller.api;
  const { setState } = calculator;
  vi.spyOn(console, 'error').mockReturnValue();
  // Only the broken data throws. Everything else goes to the setState from before, which the blank
  // graph needs in order to load.
  calculator.setState = (given, options) => {
    if (given === 'broken') throw new Error('The state has no list of items.');
    setState(given, options);
  };
  expect(controller.loadGraph(new Graph({ hash: 'bad', graphData: 'broken' }))).toBe(false);
  // The hash of the unreadable graph must not stay behind, or the blank graph would pass for a
  // version of it.
  expect([shown.text, controller.currentGraph.hash]).toEqual(['', undefined]);
  const [{ payload }] = events.filter(({ name }) => name === 'toast');
  expect(payload).toMatchObject({ message: 'account-shell-error-mygraphs-error-loading' });
  vi.restoreAllMocks();
});

// Each row pairs a way to fail with the text that the user must see. An empty list of errors falls
// back to a general text, and an answer without a hash is a failure even though no error status
// came with it.
test.for<[string, FakeAnswer, string]>([
  ['the words of the server', { status: 400, body: { errors: [{ message: 'Full.' }] } }, 'Full.'],
  ['no words', { status: 500, body: { errors: [] } }, 'account-shell-error-unexpected-error'],
  ['no connection', { status: 0 }, 'Connection failed. Check your internet connection?'],
  ['an answer without a version', { body: {} }, 'Unexpected server error.'],
])('a save that fails with %s says so and changes nothing', async ([, answer, message]) => {
  const controller = makeController();
  type('work');
  answers.set(savePath, () => answer);
  controller.save({ newTitle: 'Mine' });
  // Checked before the clock moves: the page can show at once that a save is running.
  expect(controller.isSaving()).toBe(true);
  await settle();
  expect([controller.isSaving(), controller.didSaveFail(), shown.isUnsaved]).toEqual([
    false,
    true,
    true,
  ]);
  expect(controller.getSaveFailureMessage()).toContain(message);
  // Nothing was stored, so there is no hash, but the title entered for the save is kept for the
  // next attempt.
  expect([controller.currentGraph.hash, controller.getCurrentGraphTitle()]).toEqual([
    undefined,
    'Mine',
  ]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(controller.didSaveFail()).toBe(false);
});

test('a picture that cannot be drawn ends in the failure notice', async () => {
  const controller = makeController();
  // The picture is taken before anything is sent, so this stops a save, a share and a recovery
  // draft alike.
  controller.api.screenshot = () => {
    throw new Error('no canvas');
  };
  controller.save();
  expect([controller.isSaving(), controller.didSaveFail()]).toEqual([false, true]);
  const failed = vi.fn();
  controller.shareGraph().fail(failed);
  controller.saveRecoveryGraph().fail(failed);
  // Both callbacks have run without any advance of the clock, and no request went out.
  expect([failed.mock.calls.length, server.requests]).toEqual([2, []]);
});

test('a version that did not arrive leaves none of the drafts before it in the list', async () => {
  const controller = makeController();
  controller.saveRecoveryGraph();
  await settle();
  // From here until the table is cleared, whatever goes to the save path finds no connection.
  answers.set(savePath, () => ({ status: 0 }));
  controller.saveRecoveryGraph();
  await settle();
  type('one');
  controller.save();
  await settle();
  answers.clear();
  type('one and more');
  controller.save();
  await settle();
  const sent = sentTo(savePath).map(fieldsOf);
  // The newest request has to point back to the hash of the very first one on this path and skip
  // those in between.
  expect(sent.at(-1)!.recovery_parent_hash).toBe(sent[0].graph_hash);
});

test('what is typed during a save stays unsaved', async () => {
  const controller = makeController();
  type('one');
  const answer = delayAnswer(savePath);
  controller.save();
  await settle();
  type('one and more');
  answer({ body: storedVersion(fieldsOf(sentTo(savePath)[0])) });
  await settle();
  // The save of 'one' succeeded, but the text has moved on since then. Clearing the mark would
  // make the later words look saved.
  expect([controller.didSaveSucceed(), shown.isUnsaved]).toEqual([true, true]);
});

test('a save that ends after another graph was opened does not bring the old one back', async () => {
  const controller = makeController();
  type('one');
  const answer = delayAnswer(savePath);
  controller.save({ newTitle: 'Old' });
  await settle();
  controller.loadGraph(new Graph({ hash: 'other', title: 'New', graphData: '{"text":"two"}' }));
  const sent = fieldsOf(sentTo(savePath)[0]);
  answer({ body: storedVersion(sent) });
  await settle();
  expect([controller.currentGraph.hash, document.title]).toEqual(['other', 'New']);
  // The late answer still brings the old graph into the list; only the graph on show, its title
  // and the address are no longer its concern.
  expect(hashes(controller.getSavedGraphs())).toEqual([sent.graph_hash]);
});

test('a recovered draft counts as unsaved until it is saved, and then leaves its list', async () => {
  const controller = makeController();
  controller.setRecoveryGraphsFromJSON([{ hash: 'draft', state: '{"text":"lost"}' }]);
  const [draft] = controller.getRecoveryGraphs();
  controller.loadGraph(draft);
  // A load usually counts as saved, so the draft must come with forceUnsavedChanges. Its hash
  // stays out of the address because getURL leaves it off while recovery is set.
  expect([shown.text, shown.isUnsaved, location.pathname.includes('draft')]).toEqual([
    'lost',
    true,
    false,
  ]);
  controller.save();
  await settle();
  expect([controller.getRecoveryGraphs(), shown.isUnsaved]).toEqual([[], false]);
  expect(location.pathname.endsWith(controller.currentGraph.hash!)).toBe(true);
});

test('the undo of a new graph brings back the work, its address and that it was unsaved', () => {
  const controller = makeController();
  controller.loadGraph(new Graph({ hash: 'mine', title: 'Mine', graphData: '{"text":"saved"}' }));
  type('changed');
  // Emptied so that the search below finds the toast of this step and not an earlier one.
  events = [];
  controller.clearGraphByUserAction();
  expect([shown.text, shown.isUnsaved, controller.currentGraph.hash]).toEqual([
    '',
    false,
    undefined,
  ]);
  const toast = events.find(({ name }) => name === 'toast')?.payload as {
    message: string;
    opts: { undoCallback(): void };
  };
  expect(toast.message).toBe('account-shell-text-new-graph-created');
  events = [];
  toast.opts.undoCallback();
  expect([shown.text, shown.isUnsaved, controller.currentGraph.hash]).toEqual([
    'changed',
    true,
    'mine',
  ]);
  expect(shown.options).toMatchObject({ allowUndo: true });
  // The undo must send none of the recorded events. A clearUnsavedChanges among them would wipe
  // out the mark that was just restored.
  expect([events, location.pathname.endsWith('/mine')]).toEqual([[], true]);
});

test('sharing stores a copy and leaves the graph as it is', async () => {
  const controller = makeController();
  type('work');
  const shared = vi.fn();
  controller.shareGraph().done(shared);
  await settle();
  expect(fieldsOf(sentTo(savePath)[0])).toMatchObject({ my_graphs: 'false', is_update: 'false' });
  const [graph] = shared.mock.calls[0];
  expect(graph.getURL().endsWith(`/${graph.hash}`)).toBe(true);
  // The stored copy does not count as a save of the work: the graph keeps no hash, stays unsaved
  // and does not enter the list.
  expect([controller.currentGraph.hash, shown.isUnsaved, controller.getSavedGraphs()]).toEqual([
    undefined,
    true,
    [],
  ]);
});

test('graphs of a user who left never come back', async () => {
  const controller = makeController();
  const answerList = delayAnswer(listPath);
  const answerSave = delayAnswer(savePath);
  controller.refreshGraphs();
  controller.save();
  await settle();
  // The user changes while the list and the save are both still open, so both answers arrive for
  // someone who is gone.
  userId = 'ben';
  controller.clear();
  answerList({ body: { myGraphs: [{ hash: 'private' }] } });
  answerSave({ body: storedVersion(fieldsOf(sentTo(savePath)[0])) });
  await settle();
  expect(controller.getSavedGraphs()).toEqual([]);
  // A list that was thrown away is no sync either, so the new user still counts as never synced.
  expect(controller.millisecondsSinceSync()).toBe(Infinity);
});

test('a list that is older than a save is asked for again', async () => {
  const controller = makeController();
  const answerList = delayAnswer(listPath);
  controller.refreshGraphs();
  await settle();
  controller.save();
  await settle();
  const saved = controller.currentGraph.hash!;
  // This list was requested before the save and cannot know of it. Taking it over would drop the
  // graph that was just saved.
  answerList({ body: { myGraphs: [] } });
  await settle();
  expect(hashes(controller.getSavedGraphs())).toEqual([saved]);
  // The controller has asked again by now, so the same function answers the second request.
  answerList({ body: { myGraphs: [{ hash: saved }, { hash: 'older' }] } });
  await settle();
  expect([hashes(controller.getSavedGraphs()), controller.isSyncing()]).toEqual([
    [saved, 'older'],
    false,
  ]);
});

test('a deletion can be cancelled for three seconds, and a failed one leaves the graph', async () => {
  const controller = makeController();
  const removePath = '/api/v1/calculator/my_graphs/remove';
  controller.setSavedGraphsFromJSON([{ hash: 'a' }, { hash: 'b' }]);
  const [a, b] = controller.getSavedGraphs();
  controller.requestDeleteGraph(a);
  // Just short of the three seconds, so the deletion is announced but not sent yet.
  await vi.advanceTimersByTimeAsync(2900);
  expect([controller.isDeletingGraph(a), controller.canCancelDelete(a)]).toEqual([true, true]);
  controller.cancelDeleteGraph(a);
  await vi.advanceTimersByTimeAsync(3000);
  expect([controller.isDeletingGraph(a), sentTo(removePath)]).toEqual([false, []]);

  // The answer depends on the hash, so one run covers both a deletion that fails and one that
  // succeeds.
  answers.set(removePath, ({ hash }) => ({ status: hash === 'a' ? 500 : 200 }));
  controller.requestDeleteGraph(a);
  controller.requestDeleteGraph(b);
  await vi.advanceTimersByTimeAsync(3100);
  expect(sentTo(removePath).map((request) => fieldsOf(request).hash)).toEqual(['a', 'b']);
  expect([hashes(controller.getSavedGraphs()), controller.didDeleteGraphFail(a)]).toEqual([
    ['a'],
    true,
  ]);
});

test('the first twenty states are fetched in order, and one that is looked at before the rest', async () => {
  const list = Array.from({ length: 30 }, (_, i) => ({ hash: `g${i}`, stateUrl: `/states/g${i}` }));
  const controller = makeController();
  controller.setSavedGraphsFromJSON(list);
  const fetched = () => server.requests.map(({ path }) => path.replace('/states/', ''));
  // Time for some of the fetches but not for all twenty. How many there were is read from the
  // server, not assumed.
  await vi.advanceTimersByTimeAsync(120);
  const before = fetched();
  // Position 25 lies beyond the first twenty, so only this call makes its state load at all.
  controller.loadDataForGraph(controller.getSavedGraphs()[25]);
  await vi.advanceTimersByTimeAsync(5000);
  const expected = list.slice(0, 20).map(({ hash }) => hash);
  // The wanted graph comes right after what was already fetched: with three done, it is the
  // fourth, ahead of g3, and 21 are fetched in all.
  expected.splice(before.length, 0, 'g25');
  expect(before.length).toBeGreaterThan(0);
  expect(fetched()).toEqual(expected);

  const [first] = controller.getSavedGraphs();
  controller.setSavedGraphsFromJSON(list);
  // The same list again must keep the objects it already has, not build equal ones, so that
  // references to a graph stay valid.
  expect(controller.getSavedGraphs()[0]).toBe(first);
});

test('the search for lost work shows for at least two seconds', async () => {
  const controller = makeController();
  controller.fetchRecoveryGraphs();
  // The request went out long ago, so it is the minimum time that keeps the flag up. The 20 ms
  // below lead from 1990 to 2010, just past the two seconds.
  await vi.advanceTimersByTimeAsync(1990);
  expect([
    sentTo('/api/v1/calculator/recovery_graphs').length,
    controller.isLoadingRecoveryGraphs,
  ]).toEqual([1, true]);
  await vi.advanceTimersByTimeAsync(20);
  expect(controller.isLoadingRecoveryGraphs).toBe(false);
});
