/*
 * Plays through what browsers do with graphs: save, list, update, draft, share, remove and send
 * feedback. Each test starts a site with a folder of its own and talks to it through browsers that
 * keep their own sign-in, so two of them stand for two people. `save` fills in a valid request,
 * from which a test changes only what it is about. Where an answer does not tell enough, the tests
 * look into the database or the folder, or call `cleanUp` themselves instead of waiting for it.
 */
import { mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { exampleGraphs } from '#example_graphs';
import type { SavedGraphJSON } from '#main/graph';
import { server as settings } from '#settings';
import { type Browser, readError, startTestSite } from './test-site';

const picture =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNgYAAAAAMAASsJTYQAAAAASUVORK5CYII=';
const state = JSON.stringify({ version: 8, expressions: { list: [] } });

/**
 * A valid save of a graph that is shared by link and in no list. `fields` come last, so they
 * replace these values.
 */
const save = (browser: Browser, fields: Record<string, string>) =>
  browser.post('/api/v1/calculator/save', {
    thumb_data: picture,
    calc_state: state,
    my_graphs: 'false',
    is_update: 'false',
    ...fields,
  });
const list = async (browser: Browser) =>
  ((await browser.getJson('/api/v1/calculator/my_graphs')).myGraphs as SavedGraphJSON[]).map(
    ({ hash }) => hash,
  );
/**
 * Six characters tell the names apart, with the zeros that fill them up: `second` stays as it is,
 * `alone` becomes `alone0`.
 */
const listDrafts = async (browser: Browser) =>
  (
    (await browser.getJson('/api/v1/calculator/recovery_graphs')).recoveryGraphs as SavedGraphJSON[]
  ).map(({ hash }) => hash?.slice(0, 6));

/** A name for a graph (10 characters) or a draft (20). */
const graph = (name: string) => name.padEnd(10, '0');
const draft = (name: string) => name.padEnd(20, '0');

test('a saved graph can be listed, updated, opened, fetched and taken off the list', async () => {
  const { openBrowser } = startTestSite();
  const [browser, other] = [openBrowser(), openBrowser()];
  await browser.register('ada@example.org');
  const mine = { my_graphs: 'true', title: 'One' };
  const reply = await (await save(browser, { ...mine, graph_hash: graph('one') })).json();
  expect(reply).toMatchObject({ title: 'One', hash: graph('one'), parent_hash: null });
  expect(Date.now() - Date.parse(reply.created)).toBeLessThan(5000);
  // The other browser has not signed in: the address of the state is enough to read it.
  expect(await other.getJson(reply.stateUrl)).toEqual(JSON.parse(state));
  expect((await other.request(reply.thumbUrl)).headers.get('content-type')).toBe('image/png');

  // A parent alone replaces nothing. Without `is_update` this is a copy, and both stay in the
  // list, the newest first.
  await save(browser, { ...mine, graph_hash: graph('copy'), parent_hash: graph('one') });
  expect(await list(browser)).toEqual([graph('copy'), graph('one')]);
  const update = { ...mine, is_update: 'true', parent_hash: graph('one') };
  // With `is_update` the new graph takes the place of its parent `one`, under a hash of its own.
  await save(browser, { ...update, graph_hash: graph('two') });
  expect(await list(browser)).toEqual([graph('two'), graph('copy')]);

  const remove = (from: Browser) =>
    from.post('/api/v1/calculator/my_graphs/remove', { hash: graph('two') });
  // Eve signs in first, so that the refusal is about whose graph it is and not about a missing
  // sign-in.
  await other.register('eve@example.org');
  expect((await remove(other)).status).toBe(404);
  expect((await remove(browser)).status).toBe(200);
  expect(await list(browser)).toEqual([graph('copy')]);
  // Whoever has the link keeps the graph.
  expect(await other.getJson(`/calculator/${graph('two')}`)).toMatchObject({ title: 'One' });
});

test('a save that comes twice is one graph, and one that comes late stays replaced', async () => {
  const browser = startTestSite().openBrowser();
  await browser.register('ada@example.org');
  const send = (name: string, fields: Record<string, string> = {}) =>
    save(browser, { graph_hash: graph(name), my_graphs: 'true', ...fields });
  // Two equal requests run at the same time and a third follows once they are done. A repeated
  // save must succeed, because the browser may have missed the first answer.
  const twice = await Promise.all([send('one'), send('one')]);
  expect([...twice, await send('one')].map(({ status }) => status)).toEqual([200, 200, 200]);
  // The same hash with another state is no repetition, and the graph that is there must stay.
  expect((await send('one', { calc_state: '{"other":1}' })).status).toBe(400);

  const update = { parent_hash: graph('one'), is_update: 'true' };
  // Names `two` before it has come, as a save that got no answer. The hash of an example stands
  // beside it to show that this list cannot take away a graph that is not the user's.
  await send('three', { ...update, unanswered_hashes: `${graph('two')},${exampleGraphs[0].hash}` });
  // Arrives after its successor. It is stored and can be opened, but neither enters the list nor
  // pushes `three` out.
  const late = await (await send('two', update)).json();
  expect(await list(browser)).toEqual([graph('three')]);
  expect(await browser.getJson(late.stateUrl)).toEqual(JSON.parse(state));
  expect(await browser.getJson(`/calculator/${exampleGraphs[0].hash}`)).toMatchObject({
    example: true,
  });
});

test('a page of another user is refused what it asks for', async () => {
  const browser = startTestSite().openBrowser();
  await browser.register('ada@example.org');
  const { userId } = await browser.getJson('/account/user_info');
  // The same browser now belongs to Ben, while a page opened earlier would go on sending Ada's id.
  await browser.register('ben@example.org');
  // Has the fields of both calls, so that the id is the only reason left to refuse them.
  const fields = { graph_hash: graph('mine'), calc_state: state, name: 'Ada' };
  for (const [path, more] of [
    ['/api/v1/calculator/save', { my_graphs: 'true' }],
    ['/api/v1/calculator/save', { my_graphs: 'false' }],
    ['/account/change_name', {}],
  ] as const) {
    const answer = await browser.post(path, { ...fields, ...more }, { 'x-user-id': userId });
    expect(answer.status).toBe(412);
    expect(await readError(answer)).toMatch(/Somebody else/);
  }
  // The refused saves must not have ended up with Ben, whose session came with the requests.
  expect(await list(browser)).toEqual([]);
  const ownId = (await browser.getJson('/account/user_info')).userId;
  // The right id passes with the same fields, which shows that the refusals above were not due to
  // them.
  const own = await browser.post('/api/v1/calculator/save', fields, { 'x-user-id': ownId });
  expect(own.status).toBe(200);
});

test('visitors may share graphs, but have no list and no drafts', async () => {
  const browser = startTestSite().openBrowser();
  // The answer may get lost, and the browser asks again.
  for (const _ of [1, 2]) {
    expect((await save(browser, { graph_hash: graph('shared') })).status).toBe(200);
  }
  const listed = await save(browser, { graph_hash: graph('listed'), my_graphs: 'true' });
  const drafted = await save(browser, { graph_hash: draft('drafted'), recovery: 'true' });
  const lists = ['my_graphs', 'recovery_graphs'].map((it) =>
    browser.request(`/api/v1/calculator/${it}`),
  );
  const answers = [listed, drafted, ...(await Promise.all(lists))];
  // Signing in is asked for by all four: saving to the list, saving a draft, and reading either
  // list.
  expect(answers.map(({ status }) => status)).toEqual([401, 401, 401, 401]);
});

test('no save replaces a graph, whosever it is', async () => {
  const { openBrowser } = startTestSite();
  const browser = openBrowser();
  await save(browser, { graph_hash: graph('first') });
  const other = JSON.stringify({ version: 8, changed: true });
  // One graph has no owner, since a visitor saved it, and the other is an example. Neither may be
  // overwritten by whoever knows its hash.
  for (const hash of [graph('first'), exampleGraphs[0].hash!]) {
    const answer = await save(openBrowser(), { graph_hash: hash, calc_state: other });
    expect(answer.status).toBe(400);
  }
  const { state: kept } = await browser.getJson(`/calculator/${graph('first')}`);
  expect(kept).toEqual(JSON.parse(state));
});

// Each case spoils one field of a save that is otherwise valid. The picture that is none says it
// is a PNG, but its bytes are text, so the server must look at them and not only at the kind.
test.for([
  ['a path for a name', { graph_hash: '../../site' }],
  ['capitals in the name', { graph_hash: 'ABCDEFGHIJ' }],
  ['the name of a draft', { graph_hash: draft('graph') }],
  ['a picture that is none', { thumb_data: `data:image/png;base64,${btoa('<script>')}` }],
  ['a picture of another kind', { thumb_data: picture.replace('png', 'svg+xml') }],
  ['a list for a state', { calc_state: '[]' }],
  ['half a state', { calc_state: state.slice(0, -1) }],
  ['more than a state', { calc_state: `${state}\0,` }],
  ['a state too deep to be read', { calc_state: `{"list":${'['.repeat(1e4)}${']'.repeat(1e4)}}` }],
  ['a title of 141 characters', { title: 'x'.repeat(141) }],
] as const)('a graph with %s is refused', async ([, fields]) => {
  const browser = startTestSite().openBrowser();
  const answer = await save(browser, { graph_hash: graph('good'), ...fields });
  expect(answer.status).toBe(400);
  // The refusal must come with some words for the user, whatever the language.
  expect(await readError(answer)).toMatch(/\w/);
});

test('of each run of edits the latest draft stays until the graph is saved', async () => {
  const { openBrowser } = startTestSite();
  const [browser, other] = [openBrowser(), openBrowser()];
  await browser.register('ada@example.org');
  // `earlier` names what the draft goes on from. Left empty, it begins a new run.
  const saveDraft = (name: string, earlier = '') =>
    save(browser, { graph_hash: draft(name), recovery: 'true', recovery_parent_hash: earlier });

  await saveDraft('alone');
  await saveDraft('first');
  await saveDraft('second', draft('first'));
  // `second` has replaced `first`, while `alone` is a run of its own and stays. The newest comes
  // first.
  expect(await listDrafts(browser)).toEqual(['second', 'alone0']);
  // A shared snapshot does not save the work, but belongs to the run.
  await save(browser, { graph_hash: graph('shared'), recovery_parent_hash: draft('second') });
  expect(await listDrafts(browser)).toEqual(['second', 'alone0']);
  // Goes on from the shared graph and not from a draft. The server has to follow the run through
  // it to know that `second` is now replaced.
  await saveDraft('third', graph('shared'));
  expect(await listDrafts(browser)).toEqual(['third0', 'alone0']);
  // A page that is open still offers the draft of before.
  expect((await browser.request(`/calculator/${draft('second')}`)).status).toBe(200);

  const path = `/calculator/${draft('third')}`;
  // A draft answers others as if it did not exist, even when they have its address.
  expect((await other.request(path)).status).toBe(404);
  expect((await browser.request(path)).status).toBe(200);
  const saved = { graph_hash: graph('saved'), recovery_parent_hash: draft('third') };
  // Saving to the list ends the run, so `third` goes. The other run has not been saved and keeps
  // its draft.
  await save(browser, { ...saved, my_graphs: 'true' });
  expect(await listDrafts(browser)).toEqual(['alone0']);
  // Drafts are discarded through the same call as graphs of the list.
  await browser.post('/api/v1/calculator/my_graphs/remove', { hash: draft('alone') });
  expect(await listDrafts(browser)).toEqual([]);
});

test('who gets a link finds neither the drafts nor the versions before', async () => {
  const { openBrowser } = startTestSite();
  const [owner, finder] = [openBrowser(), openBrowser()];
  await owner.register('ada@example.org');
  await finder.register('eve@example.org');
  await save(owner, { graph_hash: graph('solution'), my_graphs: 'true' });
  const drafted = await save(owner, { graph_hash: draft('draft'), recovery: 'true' });
  const link = graph('exercise');
  const parents = {
    parent_hash: graph('solution'),
    recovery_parent_hash: draft('draft'),
  };
  await save(owner, { graph_hash: link, ...parents });
  // The owner still gets both parents, so they are stored and only withheld from others.
  expect(await owner.getJson(`/calculator/${link}`)).toMatchObject(parents);
  // The data and the page are built in different ways, and each could give the parents away.
  for (const accept of ['application/json', 'text/html']) {
    const headers = { accept };
    const answer = await (await finder.request(`/calculator/${link}`, { headers })).text();
    // Makes sure that the graph itself was sent: in an error the names below would be missing
    // anyway.
    expect(answer).toContain(link);
    expect(answer).not.toMatch(/solution|draft0/);
  }
  const { stateUrl, thumbUrl } = await drafted.json();
  // The files of a draft have addresses of their own and must be refused there, too, not only on
  // its page.
  for (const path of [stateUrl, thumbUrl]) {
    expect((await owner.request(path)).status).toBe(200);
    expect((await finder.request(path)).status).toBe(404);
  }
});

test('a save that the disk refuses leaves nothing behind', async () => {
  const { site, openBrowser } = startTestSite();
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const browser = openBrowser();
  const pictures = join(site.data, 'thumbnails');
  // Without its folder the picture cannot be written, so the save fails when part of it may
  // already be on the disk.
  rmSync(pictures, { recursive: true });
  expect((await save(browser, { graph_hash: graph('lost') })).status).toBe(500);
  expect(readdirSync(join(site.data, 'states'))).toEqual([]);
  mkdirSync(pictures);
  // The same hash works now, so the failed save has not taken it either.
  expect((await save(browser, { graph_hash: graph('lost') })).status).toBe(200);
  // Only the first save was to log an error. A second one would mean that the repeated save had
  // trouble, too.
  expect(errors).toHaveBeenCalledOnce();
  errors.mockRestore();
});

test('a file that cannot be removed stops neither the clean-up nor the server', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { site, openBrowser } = startTestSite();
  const countUsers = () => site.database.prepare('SELECT count(*) FROM users').pluck().get();
  for (const name of ['ada', 'bea']) {
    const browser = openBrowser();
    await browser.register(`${name}@example.org`);
    await save(browser, { graph_hash: graph(name), my_graphs: 'true' });
  }
  // A folder in the place of the file.
  const stuck = join(site.data, 'states', `${graph('ada')}.json`);
  rmSync(stuck);
  // A folder cannot be removed as a file is, so the clean-up fails at this graph each time.
  mkdirSync(stuck);
  // One millisecond after the start of 1970: both accounts are long due.
  site.database.prepare('UPDATE users SET erasureTime = 1').run();
  await site.cleanUp();
  // Bea is gone although Ada's file is stuck. Ada's account stays, so that the next clean-up still
  // knows what to remove.
  expect(countUsers()).toBe(1);
  rmSync(stuck, { recursive: true });
  await site.cleanUp();
  expect(countUsers()).toBe(0);
  errors.mockRestore();
});

test('the last room on the disk is for users with a confirmed address', async () => {
  const { openBrowser, getMailedPath } = startTestSite({ hasRoom: () => false });
  const browser = openBrowser();
  // The language is fixed because the tests below look for English words in the refusal.
  const trySave = () => save(browser, { graph_hash: graph('one'), lang: 'en' });
  expect(await readError(await trySave())).toMatch(/logged in/);
  // What goes away by mail needs none.
  const tell = async () =>
    (await browser.post('/api/v1/calculator/email_feedback', { message: 'Full', state: '{}' }))
      .status;
  expect(await tell()).toBe(503);
  // The setting is read through a getter, so a replaced getter works while the site is running.
  const mailServer = vi.spyOn(settings, 'mailServer', 'get').mockReturnValue('smtp://mail.example');
  expect(await tell()).toBe(200);
  mailServer.mockRestore();
  await browser.register('ada@example.org');
  // Signed in, but the address is not confirmed yet: the message has to name the next thing to do.
  expect(await readError(await trySave())).toMatch(/confirmed/);
  await browser.post(getMailedPath());
  expect((await trySave()).status).toBe(200);
});

test('whoever floods the feedback keeps only those quiet who have confirmed no address', async () => {
  const { openBrowser, getMailedPath, mails } = startTestSite();
  const tell = async (browser: Browser) =>
    (await browser.post('/api/v1/calculator/email_feedback', { message: 'Hi', state: '{}' }))
      .status;
  const teacher = openBrowser();
  await teacher.register('teacher@example.org');
  await teacher.post(getMailedPath());
  // Drops the mails so far. Each registration below adds its own, which is why the count goes by
  // the text.
  mails.length = 0;
  for (let i = 0; i < 11; i++) {
    const browser = openBrowser();
    await browser.register(`eve${i}@example.org`);
    for (let k = 0; k < 20; k++) await tell(browser);
  }
  // Eleven accounts try twenty times each. Of these 220 only 200 get through, so new accounts do
  // not add to what can be sent without end.
  expect(mails.filter(({ text }) => text.startsWith('Hi'))).toHaveLength(200);
  // The others have used up their share by now, yet the teacher gets ten through. The eleventh is
  // refused, for a confirmed address has a limit as well.
  for (let i = 0; i < 10; i++) expect(await tell(teacher)).toBe(200);
  expect(await tell(teacher)).toBe(429);
});

test('graphs that never arrive keep out no others, nor do they push them out', async () => {
  const { openBrowser } = startTestSite();
  const send = async () => {
    const browser = openBrowser();
    await browser.register(`pupil${Math.random()}@example.org`);
    const { readable, writable } = new TransformStream();
    const answer = browser.call('/api/v1/calculator/save', {
      method: 'POST',
      headers: { 'content-length': String(10 * 1024 * 1024) },
      body: readable,
      duplex: 'half',
    } as RequestInit);
    const writer = writable.getWriter();
    await writer.write(Buffer.from('a'));
    return { answer, writer };
  };
  const slow = await send();
  // With the slow one, 51 bodies announce 510 megabytes. `Arrivals` counts what has come: a piece
  // of one byte as 401, so 20,451 for all of them.
  const open = await Promise.all(Array.from({ length: 50 }, send));
  const late = { graph_hash: graph('late'), calc_state: `{"note":"${'x'.repeat(1024 * 1024)}"}` };
  expect((await save(openBrowser(), late)).status).toBe(200);
  // Goes on behind the `a` that was sent first, which makes it a field `a=1` that does no harm to
  // the rest.
  await slow.writer.write(Buffer.from(`=1&graph_hash=${graph('slow')}&calc_state={}`));
  await slow.writer.close();
  expect((await slow.answer).status).toBe(200);
  // Ends the open bodies, so that no request outlasts the test. Their answers do not matter.
  for (const { writer } of open) await writer.close();
  await Promise.all(open.map(({ answer }) => answer));
});

test('a body without a length is refused before it is read', async () => {
  // Never ends: a server that read the body before it refused would not get to an answer.
  const endless = new ReadableStream({
    pull: (controller) => controller.enqueue(new Uint8Array(1000)),
  });
  const answer = await startTestSite()
    .openBrowser()
    .call('/api/v1/calculator/save', {
      method: 'POST',
      headers: { 'transfer-encoding': 'chunked' },
      body: endless,
      duplex: 'half',
    } as RequestInit);
  expect(answer.status).toBe(411);
});

test('others are served while thousands of old drafts go, many in one write', async () => {
  const { site, openBrowser } = startTestSite();
  // Adds 3000 replaced drafts without owner or files, created in 1970 and so long past their time.
  // The values follow the order of the columns in the table.
  site.database.exec(`WITH RECURSIVE numbers (n) AS (
      VALUES (1) UNION ALL SELECT n + 1 FROM numbers LIMIT 3000
    )
    INSERT INTO graphs SELECT printf('%020d', n), NULL, 'replaced', '', NULL, NULL, 0 FROM numbers`);
  // The database counts its writes in the head of its file.
  const countWrites = () => readFileSync(join(site.data, 'site.sqlite')).readUInt32BE(24);
  const before = countWrites();
  let isDone = false;
  const cleaning = site.cleanUp().then(() => (isDone = true));
  let served = 0;
  while (!isDone) {
    expect((await openBrowser().request('/terms')).status).toBe(200);
    // Lets the clean-up go on between two requests.
    await nextTurn();
    served += 1;
  }
  await cleaning;
  // A clean-up in one go would leave hardly a turn for requests, and one write for each draft
  // would make thousands. Fewer than 50 writes for 3000 drafts means more than 60 in each on
  // average.
  expect(served).toBeGreaterThan(20);
  expect(countWrites() - before).toBeLessThan(50);
  expect(site.database.prepare('SELECT count(*) FROM graphs').pluck().get()).toBe(0);
});

test('visitors of one network address have a limit together, and users one each', async () => {
  const { openBrowser } = startTestSite();
  const [visitor, ada, ben] = [openBrowser(), openBrowser(), openBrowser()];
  await ada.register('ada@example.org');
  await ben.register('ben@example.org');
  // The server goes by what the request says that it brings.
  const headers = { 'content-length': String(10 * 1024 * 1024) };
  for (const [name, browser] of Object.entries({ visitor, ada, ben })) {
    const saveBig = async (i: number) => {
      // A new hash each time, so that no save counts as the repetition of an earlier one.
      const fields = { graph_hash: graph(`${name}${i}`), calc_state: state };
      return (await browser.post('/api/v1/calculator/save', fields, headers)).status;
    };
    for (let i = 0; i < 6; i++) expect(await saveBig(i)).toBe(200);
    // Six announced bodies make 60 megabytes, and the seventh is too much. The next browser in the
    // loop starts afresh, although the one before has just used up its limit.
    expect(await saveBig(6)).toBe(429);
  }
});

test('a graph posted from another site opens at its own address and belongs to nobody', async () => {
  const { site, openBrowser } = startTestSite();
  const browser = openBrowser();
  await browser.register('ada@example.org');
  const fields = { calc_state: state, thumb_data: picture, my_graphs: 'true' };
  const headers = { origin: 'https://elsewhere.example' };
  const answer = await browser.post('/api/v1/calculator/cross_origin_save', fields, headers);
  // After a 303 the browser fetches the new address with GET, so reloading the page does not post
  // the graph again.
  expect(answer.status).toBe(303);
  const path = answer.headers.get('location')!;
  expect(path).toMatch(/^\/calculator\/[a-z0-9]{10}$/);
  expect(await browser.getJson(path)).toMatchObject({ state: JSON.parse(state) });
  // The post asked for a place in the list, and Ada is signed in here. Another site must not be
  // able to put graphs into her list.
  expect(await list(browser)).toEqual([]);
  expect(site.database.prepare('SELECT ownerId FROM graphs').pluck().all()).toEqual([null]);
});

test('ten megabytes are taken, more is refused in a form that the page can show', async () => {
  const browser = startTestSite().openBrowser();
  const saveBig = (size: number) =>
    save(browser, {
      graph_hash: graph('big'),
      calc_state: JSON.stringify({ note: 'x'.repeat(size) }),
    });
  // The text alone has ten megabytes, and the other fields bring it above the limit.
  const tooBig = await saveBig(10 * 1024 * 1024);
  expect(tooBig.status).toBe(413);
  expect(await readError(tooBig)).toMatch(/too big/);
  // A thousand bytes less leave room for the picture and the other fields. The hash is still free
  // after the refusal.
  expect((await saveBig(10 * 1024 * 1024 - 1000)).status).toBe(200);
});

test('the graphs of an erased account are gone, and their addresses stay taken', async () => {
  const { site, openBrowser } = startTestSite();
  const browser = openBrowser();
  await browser.register('ada@example.org');
  const fields = { graph_hash: graph('mine'), my_graphs: 'true', title: 'Diary' };
  const { stateUrl } = await (await save(browser, fields)).json();
  site.database.prepare('UPDATE users SET erasureTime = 1').run();
  await site.cleanUp();
  // The file of the state and the page of the graph have to go both.
  for (const path of [stateUrl, `/calculator/${graph('mine')}`]) {
    expect((await browser.request(path)).status).toBe(404);
  }
  // The row stays as `erased` and keeps the hash, so nobody can put another graph behind links
  // that are still around.
  expect((await save(openBrowser(), { graph_hash: graph('mine') })).status).toBe(400);
});

test('feedback is mailed to the support with the graph and the address of its sender', async () => {
  const { openBrowser, mails } = startTestSite();
  const send = (message: string, email: string) =>
    openBrowser().post('/api/v1/calculator/email_feedback', {
      message,
      state,
      'anonymous-email': email,
    });
  expect((await send('Hello', 'ada@example.org')).status).toBe(200);
  expect(mails).toMatchObject([{ replyTo: 'ada@example.org', attachment: { text: state } }]);
  expect((await send(' \n', '')).status).toBe(400);
  // A line break in the address could add a line to the head of the mail, here one with further
  // recipients.
  expect((await send('Hello', 'ada@example.org\r\nBcc: all@example.org')).status).toBe(400);
  // Still the one from above: neither of the refused messages was sent.
  expect(mails).toHaveLength(1);
});
