/** What the address of the page asks for. */
import { expect, test } from 'vitest';
import { openPage } from './browser';

test('the page names its language, also a chosen one, and the header has room for its words', async () => {
  const page = await openPage('/calculator?lang=de', { viewport: { width: 760, height: 600 } });
  const readLanguage = () => page.evaluate(() => document.documentElement.lang);
  expect(await readLanguage()).toBe('de');
  const getBox = async (selector: string) => (await page.locator(selector).first().boundingBox())!;
  const signUp = await getBox('.lmr-action-createaccount');
  expect(signUp.x + signUp.width).toBeLessThan((await getBox('.lmr-action-share')).x);
  await page.click('.lmr-action-language');
  await page.getByText('Français').click();
  await expect.poll(readLanguage).toBe('fr');
  await page.close();
});

test('flags set how the page starts, without leaving changes to save', async () => {
  const page = await openPage('/calculator?degreeMode&expressionsCollapsed');
  const state = await page.evaluate(() => ({
    degreeMode: globalThis.Calc!.settings.getProperty('degreeMode'),
    isListVisible: globalThis.Calc!.controller.isListVisible(),
    hasChanges: globalThis.Calc!.controller.hasUnsavedChanges(),
  }));
  expect(state).toEqual({ degreeMode: true, isListVisible: false, hasChanges: false });
  await page.close();
});
