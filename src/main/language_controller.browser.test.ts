/*
 * Runs LanguageController against a fake server whose catalogues arrive after chosen delays, and
 * checks that neither a late nor a failed answer changes the language.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GraphingCalculator } from '#api/graphing';
import { type FakeAnswer, startFakeServer } from '#main/fake-server';
import LanguageController from './language_controller';

const startAddress = location.href;
const greeting = 'account-shell-button-log-in';
const answers = new Map<string, Promise<FakeAnswer>>();
let server: ReturnType<typeof startFakeServer>;
beforeEach(() => {
  globalThis.Lumaro ??= {};
  server = startFakeServer(({ path }) => answers.get(path));
  history.replaceState(null, '', '?a=1#end');
});
afterEach(() => {
  server.stop();
  // The controller rewrites the address of the test page, so it is put back.
  history.replaceState(null, '', startAddress);
});

/** The catalogue of the language arrives after so many milliseconds. */
function answerAfter(code: string, delay: number, answer: FakeAnswer = {}) {
  // A given answer is spread over this body, so { status: 404 } turns the reply into a failure.
  const body = { [code]: `${greeting} = ${code}!` };
  answers.set(
    `/api/v1/calculator/language/${code}.ftl`,
    new Promise((resolve) => setTimeout(() => resolve({ body, ...answer }), delay)),
  );
}

test('the page turns to the language chosen last, whichever arrives last', async () => {
  const updateSettings = vi.fn();
  const controller = new LanguageController({ updateSettings } as unknown as GraphingCalculator);
  // French arrives first and is set. German follows about 50 ms later, finds that it is no longer
  // the chosen one and is dropped, hence the single call of updateSettings.
  answerAfter('de', 60);
  answerAfter('fr', 10);
  await Promise.all(['de', 'fr'].map((code) => controller.fetchAndSetLanguage(code)));
  expect(controller.s(greeting)).toBe('fr!');
  expect(updateSettings.mock.calls).toEqual([[{ language: 'fr' }]]);
  expect(location.search + location.hash).toBe('?a=1&lang=fr#end');

  answerAfter('it', 0, { status: 404 });
  await controller.fetchAndSetLanguage('it');
  expect(controller.getLanguage()).toBe('fr');
  expect(location.search).toBe('?a=1&lang=fr');
});
