/*
 * Checks how a graph record words its age, builds its page address and passes to and from the
 * server's JSON, and then the bundled list of examples. The age tests freeze the clock first,
 * since the wording depends on the present time. The example tests read the shipped texts
 * themselves, so editing those can break them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import exampleText from '#example_graphs';
import englishText from '#l10n/all-en-strings.ftl';
import { Graph, getPageURL, type SavedGraphJSON } from '#main/graph';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

// Runs after a failed test too, so a frozen date can't leak into the next one.
afterEach(() => vi.useRealTimers());

// Ages are rounded down: 59.9 minutes give 59, and 6.9 days give 6. A creation time in the future
// counts as seconds ago.
test.for([
  [-HOUR, 'seconds-ago', undefined],
  [59_999, 'seconds-ago', undefined],
  [90_000, 'one-minute-ago', undefined],
  [59.9 * MINUTE, 'minutes-ago', 59],
  [119 * MINUTE, 'one-hour-ago', undefined],
  [2 * HOUR, 'hours-ago', 2],
  [47 * HOUR, 'yesterday', undefined],
  [6.9 * DAY, 'days-ago', 6],
  [13 * DAY, 'last-week', undefined],
  [14 * DAY, 'weeks-ago', 2],
] as const)('a graph made %d milliseconds ago was made %s', ([age, name, number]) => {
  // With a running clock, the age of 59,999 could reach a full minute before it is read.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 5, 15) });
  const { key, vars } = new Graph({ created: new Date(Date.now() - age) }).displayDate();
  expect([key, vars?.number]).toEqual([`account-shell-label-created-${name}`, number]);
});

test('a graph of five weeks ago has a date, and one without any is new', () => {
  // Both dates are in local time, so the day stays 11 in every time zone. Months count from 0: 11
  // December to 15 January is 35 days.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 0, 15) });
  expect(new Graph({ created: new Date(2025, 11, 11) }).displayDate()).toEqual({
    key: 'account-shell-label-created-on-date',
    vars: { month: { key: 'account-shell-label-month-dec' }, day: '11', year: '2025' },
  });
  const { key } = Graph.fromAjax({}).displayDate();
  expect(key).toBe('account-shell-label-created-seconds-ago');
});

// The first part of the path is kept, the query is dropped, and a page from a file needs a server
// to get a full address.
test.for([
  [
    'https://calculator.example.org/calculator/abc',
    '',
    'https://calculator.example.org/calculator/x',
  ],
  ['https://example.org/', '', 'https://example.org/calculator/x'],
  ['http://localhost:8080/beta?lang=de', '', 'http://localhost:8080/beta/x'],
  ['file:///app/index.html', '', '/calculator'],
  ['file:///app/index.html', 'https://example.org', 'https://example.org/calculator/x'],
])('on the page %s with the server "%s" a graph lives at %s', ([page, server, url]) => {
  expect(getPageURL(new URL(page), server, 'x')).toBe(url);
});

test('a graph from the server keeps what the server says, and goes back without the marks', () => {
  const json: SavedGraphJSON = {
    title: 'A',
    hash: 'abc',
    parent_hash: null,
    access: 'link',
    created: 'Tue, 22 Dec 2026 12:00:00 GMT',
    example: true,
    draft: true,
    easterEgg: 'pride',
  };
  const graph = Graph.fromAjax(json);
  expect(graph).toMatchObject({ access: 'link', easterEgg: 'pride', parentHash: undefined });
  expect(graph.getCollectionKey()).toBe('example-abc');
  expect(Graph.fromAjax({ hash: 'abc', access: '' })).toMatchObject({
    access: 'all',
    draft: false,
  });
  const { created, ...back } = Graph.toAjax(graph);
  expect(Date.parse(created!)).toBe(Date.parse(json.created!));
  // One check per mark: a joint list would pass with just one of them gone.
  expect(Object.keys(back)).not.toEqual(expect.arrayContaining(['example']));
  expect(Object.keys(back)).not.toEqual(expect.arrayContaining(['easterEgg']));
});

test('the drawer gets 36 examples, and ten more that only a word opens', () => {
  const examples: SavedGraphJSON[] = JSON.parse(exampleText);
  const words = examples.map(({ easterEgg }) => easterEgg);
  expect(words.map((word) => word === undefined)).toEqual(
    Array.from({ length: 46 }, (_, index) => index < 36),
  );
  expect(words.filter((word) => word === 'pride')).toHaveLength(2);
  expect(new Set(examples.map(({ hash }) => hash)).size).toBe(46);
  // The line break and the equals sign make the title match a whole key, not a part of one.
  const untitled = examples.filter(({ title }) => !englishText.includes(`\n${title} = `));
  expect(untitled).toEqual([]);
});
