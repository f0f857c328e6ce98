/*
 * Covers the options of a calculator from two sides: the full set made for a new one, and the
 * changes accepted by one that already runs. Each test gets a fresh spy on the console, and the
 * warnings are compared as an ordered list, so the order of the checks is part of what is tested.
 * The last test also puts a global in place for a while, because the check for loaded languages
 * depends on it.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { imageFileToDataURL } from '#expressions/image_file_to_data_url';
import {
  type ConfigOptions,
  type GivenOptions,
  publicConfigOptions,
  validateConfigOptions,
} from './config-options';
import { validateOptionChanges } from './option-changes';

let warn: MockInstance;
beforeEach(() => {
  warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());
/**
 * Reads the spy when called, so it belongs after the code under test.
 */
const warnings = () => warn.mock.calls.map(([text]) => text);

/**
 * Opens the warnings about options in conflict when a calculator is made; conflicts in later
 * changes have texts of their own.
 */
const bad = 'Lumaro API initialized with bad options. ';
const badColor =
  'Invalid textColor. Text color must be a 3- or 6-character hex color (e.g. #000 or #001111)';
const spanish = "{language: 'es-ES'} has been deprecated. Proceeding with {language: 'es'}";

test('without options a calculator has its defaults, in copies of its own', () => {
  // An undefined option counts as not given, so the default of true must survive.
  const options = validateConfigOptions({ expressions: undefined });
  // The 47 public options and the 15 hidden ones. Whoever adds an option has to raise the count.
  expect(Object.keys(options)).toHaveLength(62);
  expect(publicConfigOptions).toHaveLength(47);
  expect(options).toMatchObject({ expressions: true, fontSize: 16, backgroundColor: '#fff' });
  // A shared colors object would let one calculator's changes show up in another.
  expect(options.colors).not.toBe(validateConfigOptions({}).colors);
  expect(warnings()).toEqual([]);
});

// With graphpaper off, zoomButtons goes off silently if the host did not name it, and with a
// warning if it did. In the third case the graphpaper conflict has already turned zoomButtons off,
// so lockViewport adds no second warning. A given settingsMenu: true wins over menus: false, which
// then reaches only expressionsTopbar. A callback of null silently means the default, while 5 is
// reported.
test.for<[given: GivenOptions, expected: Partial<ConfigOptions>, expectedWarnings: string[]]>([
  [{ graphpaper: false }, { zoomButtons: false, images: false }, []],
  [{ lockViewport: true }, { zoomButtons: false }, []],
  [
    { graphpaper: false, lockViewport: true, zoomButtons: true, expressionsCollapsed: true },
    { zoomButtons: false, expressionsCollapsed: false },
    [
      `${bad}graphpaper: false and expressionsCollapsed: true are incompatible. Proceeding with expressionsCollapsed: false.`,
      `${bad}graphpaper: false and zoomButtons: true are incompatible. Proceeding with zoomButtons: false.`,
    ],
  ],
  [
    { lockViewport: true, zoomButtons: true },
    { zoomButtons: false },
    [
      `${bad}lockViewport: true and zoomButtons: true are incompatible. Proceeding with zoomButtons: false.`,
    ],
  ],
  [
    { menus: false, settingsMenu: true, solutions: false, textColor: 'red' },
    {
      ...{ settingsMenu: true, expressionsTopbar: false },
      ...{ pointsOfInterest: false, textColor: '#000' },
    },
    [
      badColor,
      "As of API version 0.4, the 'menus' option is deprecated and has been split into 'settingsMenu' (boolean) and 'expressionsTopbar' (boolean).",
      "As of API v1.0, the 'solutions' option is deprecated and has been replaced with 'pointsOfInterest' (boolean).",
    ],
  ],
  [
    { notes: false, pasteGraphLink: true, language: 'es-ES', backgroundColor: '#ABC' },
    { pasteGraphLink: false, language: 'es', backgroundColor: '#ABC' },
    [
      `${bad}pasteGraphLink: true is incompatible with disabling the creation of note, folder, or image expressions. Proceeding with pasteGraphLink: false.`,
      spanish,
    ],
  ],
  [
    { imageUploadCallback: 5 as never, pasteGraphLinkCallback: null as never },
    { imageUploadCallback: imageFileToDataURL, pasteGraphLinkCallback: undefined },
    ['Invalid imageUploadCallback. Expected a function.'],
  ],
])('a calculator made with %j', ([given, expected, expectedWarnings]) => {
  const options = validateConfigOptions(given);
  expect(options).toMatchObject(expected);
  // Still 62 when menus or solutions are given, since deprecated names are not stored in the
  // result.
  expect(Object.keys(options)).toHaveLength(62);
  expect(warnings()).toEqual(expectedWarnings);
});

// The third entry holds the accepted options plus whatever had to change with them, not the full
// set. Conflicts within the given options are settled before those with the former ones. Against
// former options the new wish wins: zoomButtons: true brings the graphpaper back and unlocks the
// viewport. Unlike in a new calculator, menus stays in the result beside its replacements.
test.for<
  [given: GivenOptions, former: GivenOptions, changes: GivenOptions, expectedWarnings: string[]]
>([
  [{ trace: false, links: undefined }, {}, { trace: false }, []],
  [{ textColor: 'blue', backgroundColor: '#123' }, {}, { backgroundColor: '#123' }, [badColor]],
  [
    { brailleMode: 'UEB' as never },
    {},
    {},
    ["Valid Braille modes are 'nemeth', 'none', and 'ueb'. You passed 'UEB'."],
  ],
  [
    { menus: false, settingsMenu: true, language: 'es-ES' },
    {},
    { menus: false, settingsMenu: true, expressionsTopbar: false, language: 'es' },
    ['Deprecated option: menus. Setting settingsMenu and expressionsTopbar instead.', spanish],
  ],
  [
    { graphpaper: false, expressionsCollapsed: true },
    { expressionsCollapsed: true, zoomButtons: true },
    { graphpaper: false, expressionsCollapsed: false, zoomButtons: false },
    [
      'Cannot set graphpaper: false with expressionsCollapsed: true. Proceeding with expressionsCollapsed: false.',
      'Disabling the graphpaper with the expressions list collapsed is not supported.Setting expressionsCollapsed: false.',
      'Disabling the graphpaper with the zoomButtons visible is not supported. Setting zoomButtons: false.',
    ],
  ],
  [
    { zoomButtons: true },
    { graphpaper: false, lockViewport: true },
    { zoomButtons: true, graphpaper: true, lockViewport: false },
    [
      'Must have visible graphpaper to proceed. Setting graphpaper: true.',
      'Cannot set zoomButtons: true while the viewport is locked. Setting lockViewport: false.',
    ],
  ],
  [
    { graphpaper: false, zoomButtons: true, lockViewport: true },
    { graphpaper: false, lockViewport: true },
    { graphpaper: false, zoomButtons: false, lockViewport: true },
    [
      'Cannot set graphpaper: false with zoomButtons: true. Proceeding with zoomButtons: false.',
      'Cannot set zoomButtons: true and lockViewport: true. Proceeding with zoomButtons: false.',
    ],
  ],
  [
    { lockViewport: true },
    { zoomButtons: true },
    { lockViewport: true, zoomButtons: false },
    ['Cannot lock the viewport without hiding the zoom buttons. Setting zoomButtons: false.'],
  ],
  [
    { notes: false },
    { pasteGraphLink: true },
    { notes: false, pasteGraphLink: false },
    [
      'Cannot disable creating note, folder, or image expressions without disabling graph link pasting. Setting pasteGraphLink: false.',
    ],
  ],
  [
    { pasteGraphLink: true },
    { images: false },
    { pasteGraphLink: true, notes: true, folders: true, images: true },
    [
      'Cannot enable graph link pasting while the creation of notes, folders, or images is disable. Setting notes: true, folders: true, images: true.',
    ],
  ],
])('%j given to a calculator with %j', ([given, former, changes, expectedWarnings]) => {
  // The defaults show the zoom buttons, which would clash with a former state that has the
  // viewport locked or the graphpaper off. They start hidden here, and a case that needs them sets
  // them in its former options, which are spread last.
  const current = { ...validateConfigOptions({}), zoomButtons: false, ...former };
  expect(validateOptionChanges(given, current as ConfigOptions)).toEqual(changes);
  expect(warnings()).toEqual(expectedWarnings);
});

test('a language whose texts are not loaded yet is said on the console', () => {
  // The check for loaded texts runs only while this global exists, so the other tests are not
  // troubled by it.
  vi.stubGlobal('Lumaro', { supportedLanguages: ['fr', 'pt-BR'] });
  // Four languages are tried, and only 'de' may bring a warning.
  for (const language of ['fr', 'pt', 'en-GB', 'de']) validateConfigOptions({ language });
  // Comes before the assertion, so that a failure does not leave the global behind; restoring
  // mocks does not remove stubbed globals.
  vi.unstubAllGlobals();
  expect(warnings()).toEqual([expect.stringContaining("'de' isn't currently available")]);
});
