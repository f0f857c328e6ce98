/** What the address of the page asks for. */
import { expect, test } from 'vitest';
import { openPage, setItems } from './browser';

test('the page names its language, also a chosen one, and the header has room for its words', async () => {
  const page = await openPage('/calculator?lang=de', { viewport: { width: 760, height: 600 } });
  const readLanguage = () => page.evaluate(() => document.documentElement.lang);
  expect(await readLanguage()).toBe('de');
  const getBox = async (selector: string) => (await page.locator(selector).first().boundingBox())!;
  const signUp = await getBox('.lmr-action-createaccount');
  // Compares the right edge of one button with the left edge of the other, as longer German words
  // could push them over each other in this narrow window.
  expect(signUp.x + signUp.width).toBeLessThan((await getBox('.lmr-action-share')).x);
  await page.click('.lmr-action-language');
  await page.getByText('Français').click();
  await expect.poll(readLanguage).toBe('fr');
  expect(await page.title()).toBe('Lumaro | Calculatrice graphique');
});

test('in Arabic, keys and parameters still stand in their order from left to right', async () => {
  const page = await openPage('/calculator?lang=ar');
  // The call has no arguments yet, which makes the suggestion for its parameters appear.
  await setItems(page, [{ latex: '\\operatorname{normaldist}\\left(\\right)' }]);
  // Walks through the text nodes in document order and notes the left edge of each. A part laid
  // out from right to left would give falling numbers.
  const readPlaces = (selector: string, text: string) =>
    page
      .locator(selector)
      .filter({ hasText: text, visible: true })
      .evaluate((element) => {
        const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
        const places: number[] = [];
        while (texts.nextNode()) {
          const range = document.createRange();
          range.selectNodeContents(texts.currentNode);
          places.push(range.getBoundingClientRect().left);
        }
        return places;
      });
  // Two names, each with its value.
  const parameters = await readPlaces('.lmr-parameter-suggestion-container', '= 1');
  expect(parameters).toHaveLength(4);
  await page.keyboard.press('Control+/');
  const keys = await readPlaces('.lmr-keyboard-shortcut', '^');
  for (const places of [parameters, keys]) {
    // The copy is needed because `sort` works in place and would otherwise change the array it is
    // compared with.
    expect(places).toEqual([...places].sort((a, b) => a - b));
  }
});

// Both flags stand in the address without a value. They belong to the state the page starts from,
// so the controller must not count them as unsaved changes.
test('flags set how the page starts, without leaving changes to save', async () => {
  const page = await openPage('/calculator?degreeMode&expressionsCollapsed');
  const state = await page.evaluate(() => ({
    degreeMode: globalThis.Calc!.settings.getProperty('degreeMode'),
    isListVisible: globalThis.Calc!.controller.isListVisible(),
    hasChanges: globalThis.Calc!.controller.hasUnsavedChanges(),
  }));
  expect(state).toEqual({ degreeMode: true, isListVisible: false, hasChanges: false });
});
