/*
 * Checks that loading the calculator module adds the public classes and constants to a global
 * object that the page made beforehand, without replacing that object.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

test('the global object is filled, and keeps what the page put there', async () => {
  const config = { degreeMode: true };
  const page: LumaroNamespace = { config, localeData: { fr: 'text = Texte' } };
  vi.stubGlobal('Lumaro', page);
  // The module reads the global while it is being evaluated, so it is imported here, after the
  // stub, and not at the top.
  const { LumaroAPI } = await import('./calculator');
  expect(page).toMatchObject({ config, version: 'v1.6', supportedLanguages: ['fr'] });
  expect(LumaroAPI.Calculator).toBe(LumaroAPI.GraphingCalculator);
  expect(LumaroAPI.Styles).toEqual({
    ...{ SOLID: 'SOLID', DASHED: 'DASHED', DOTTED: 'DOTTED' },
    ...{ OPEN: 'OPEN', CROSS: 'CROSS', POINT: 'POINT' },
  });
  // Languages that are loaded later are added to the page's list.
  expect(LumaroAPI.supportedLanguages).toBe(page.supportedLanguages);
});
