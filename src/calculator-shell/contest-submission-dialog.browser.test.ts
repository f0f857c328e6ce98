/*
 * Drives the art contest dialog through the page: each test mounts it with a hand-made controller,
 * taps its elements and reads the text, the requests and the logged events. The variables below
 * are set anew before each test and are read through functions, so a test can change the login,
 * the language or the server's answer before it opens the dialog. The saving of a graph is a
 * deferred that the test resolves itself, which holds the dialog on the saving screen for as long
 * as needed.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { s } from '#lib/i18n';
import { mountToNode, unmountFromNode } from '#lmrview';
import { type FakeAnswer, startFakeServer } from '#main/fake-server';
import { ContestSubmissionDialog } from './contest-submission-dialog';
import type { HeaderController } from './controller';

let host: HTMLElement;
let server: ReturnType<typeof startFakeServer>;
let answer: FakeAnswer;
let events: [string, object][];
let isLoggedIn: boolean;
let language: string;
let sharing: JQuery.Deferred<{ hash: string }>;

beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  // The function reads the answer when a request comes, so the answer may be assigned after this
  // line and replaced within a test.
  server = startFakeServer(() => answer);
  answer = { body: { success: true } };
  events = [];
  isLoggedIn = true;
  language = 'en';
  sharing = $.Deferred();
});
afterEach(() => {
  // The dialog is taken down while its nodes are still in the document.
  unmountFromNode(host);
  host.remove();
  server.stop();
});

/**
 * By default the graph has unsaved changes, so the main button saves a copy first. With
 * hasUnsavedChanges false, or an address in the state, it leads straight to the form.
 */
function open({ state = {}, hasUnsavedChanges = true } = {}) {
  const controller = {
    ...{ s, state, isLoggedIn: () => isLoggedIn, getOpenModal: () => 'contest-submission' },
    isGraphComplexEnoughForContest: () => true,
    getLanguage: () => language,
    languageController: { getLanguage: () => language },
    userController: { name: 'Ada', email: 'ada@example.org' },
    graphsController: {
      currentGraph: { hash: 'current' },
      hasUnsavedChanges: () => hasUnsavedChanges,
      shareGraph: () => sharing.promise(),
    },
    logJSON: (type: string, payload: object) => events.push([type, payload]),
  };
  mountToNode(ContestSubmissionDialog, host, {
    controller: () => controller as unknown as HeaderController,
  });
}
/**
 * Taps the first match that contains the text, and the empty default fits every element. Without a
 * match the test ends here with an error.
 */
const tap = (selector: string, text = '') => {
  const found = [...host.querySelectorAll(selector)].find((it) => it.textContent!.includes(text));
  found!.dispatchEvent(new CustomEvent('lmr-tap', { bubbles: true }));
};
const links = () => [...host.querySelectorAll('a')].map((link) => link.getAttribute('href'));

test('a changed graph is saved as a copy, and that copy is entered', async () => {
  open();
  tap('.lmr-contest-main-button');
  expect(host.textContent).toBe('Saving graph...');
  sharing.resolve({ hash: 'copy' });
  await vi.waitFor(() => expect(host.textContent).toContain('Your Country'));

  tap('.lmr-searchable-dropdown-option', 'Canada');
  tap('.lmr-age-group', '15');
  tap('.lmr-contest-main-button');
  // Country, age, name and email are there by now, so the missing consent alone holds the entry
  // back.
  expect(server.requests).toEqual([]);
  tap('.lmr-component-checkbox');
  tap('.lmr-contest-main-button');
  await vi.waitFor(() => expect(host.textContent).toContain('Success!'));
  expect(Object.fromEntries(server.requests[0].fields)).toEqual({
    ...{ name: 'Ada', email: 'ada@example.org', country: 'Canada', ageGroup: '15-16' },
    ...{ url: `${location.origin}/calculator/copy`, overwrite: 'true', lang: 'en' },
  });
  // The name goes to the server but must not turn up in any event.
  expect(JSON.stringify(events)).not.toContain('Ada');
  expect(events.map(([type]) => type.replace('art-contest::', ''))).toEqual([
    ...['open-modal', 'save-sending', 'save-success', 'select-country', 'select-age'],
    ...['toggle-consent', 'submit-sending', 'submit-success'],
  ]);
});

test('where the law asks for it, the entry goes through a teacher', () => {
  open({ state: { artContestURLFromShareMenu: 'https://a.example/calculator/shared' } });
  // The address from the share menu spares the saving, although open() reports unsaved changes, so
  // the form is there without waiting.
  tap('.lmr-contest-main-button');
  tap('.lmr-searchable-dropdown-option', 'France');
  expect(host.querySelector('.lmr-age-group')).toBeNull();
  const link = host.querySelector<HTMLInputElement>('.lmr-selectable-input-container input')!;
  expect(link.value).toMatch(/\?country=France&graph=https:\/\/a\.example\/calculator\/shared$/);
  tap('.lmr-chosen-country .lmr-btn');
  expect(host.querySelectorAll('.lmr-searchable-dropdown-option').length).toBe(246);
});

test('a refused entry says so', async () => {
  answer = { status: 500 };
  open({ hasUnsavedChanges: false });
  tap('.lmr-contest-main-button');
  tap('.lmr-searchable-dropdown-option', 'Canada');
  tap('.lmr-age-group', '13');
  tap('.lmr-component-checkbox');
  tap('.lmr-contest-main-button');
  await vi.waitFor(() => expect(host.textContent).toContain('Error submitting'));
  // An unchanged graph is entered under its own hash, not as a copy.
  expect(server.requests[0].fields).toContainEqual([
    'url',
    `${location.origin}/calculator/current`,
  ]);
});

test.for([
  ['pt-BR', '-portuguese/', 'portuguese'],
  ['zh-TW', '-chinese-traditional/', 'chinese-traditional'],
  ['zh-CN', '-chinese/', 'chinese'],
  ['en', 'launch/', 'default'],
])('visitors who are not logged in can read on, in %s', ([code, article, form]) => {
  isLoggedIn = false;
  language = code;
  open();
  // The language changes only the links here, so the text is the same in each row.
  expect(host.textContent).toContain('Log in or sign up');
  // Both addresses are compared by their endings, in the order in which the opening screen draws
  // them: article, then form.
  expect(links()).toEqual([
    expect.stringMatching(`${article}$`),
    expect.stringMatching(`/${form}$`),
  ]);
});
