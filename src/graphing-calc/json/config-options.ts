/**
 * The options of a graphing calculator, which its host chooses. Each lives as a property of the
 * `config` of the calculator's settings, where every other part reads it.
 */
import type { GraphState } from '#core/graphing-calc/json/state';
import { colors, isValidHexColor } from '#core/lib/color-helpers';
import deepCopy from '#core/lib/deepCopy';
import withoutUndefined from '#core/lib/without-undefined';
import { imageFileToDataURL } from '#expressions/image_file_to_data_url';
import { warn } from '#lib/console';
import { validateLanguage } from '#lib/enabled-languages';
import { isLanguageLoaded } from '#lib/i18n';
import type { BrailleMode } from '#lib/vesko-helpers';
import { FontSizes } from '#main/font_sizes';

/** Gets the state of a pasted graph, and answers with the one to load. */
type PasteGraphLinkCallback = (
  state: GraphState,
  done: (error: unknown, state?: GraphState) => void,
) => void;

/** Stores a picture that the user chose, and answers with its address. */
export type ImageUploadCallback = (
  file: File,
  done: (error: unknown, url?: string) => void,
) => void;

const { RED, BLUE, GREEN, ORANGE, PURPLE, BLACK } = colors;

/** Hosts can follow these in the settings of the calculator object. */
const publicOptions = {
  keypad: true,
  graphpaper: true,
  expressions: true,
  settingsMenu: true,
  zoomButtons: true,
  showResetButtonOnGraphpaper: false,
  expressionsTopbar: true,
  capExpressionSize: false,
  pointsOfInterest: true,
  trace: true,
  border: true,
  lockViewport: false,
  expressionsCollapsed: false,
  administerSecretFolders: false,
  advancedStyling: false,
  clickableObjects: false,
  images: true,
  imageUploadCallback: imageFileToDataURL as ImageUploadCallback,
  folders: true,
  notes: true,
  sliders: true,
  links: true,
  qwertyKeyboard: true,
  restrictedFunctions: false,
  forceEnableGeometryFunctions: false,
  pasteGraphLink: false,
  pasteTableData: true,
  degreeMode: false,
  clearIntoDegreeMode: false,
  autosize: true,
  plotSingleVariableImplicitEquations: true,
  plotImplicits: true,
  plotInequalities: true,
  colors: { RED, BLUE, GREEN, ORANGE, PURPLE, BLACK } as Record<string, string>,
  invertedColors: false,
  functionDefinition: true,
  projectorMode: false,
  decimalToFraction: true,
  fontSize: FontSizes.MEDIUM as number,
  language: 'en',
  backgroundColor: '#fff',
  textColor: '#000',
  distributions: true,
  brailleMode: 'none' as BrailleMode,
  sixKeyInput: false,
  brailleControls: true,
  zoomFit: true,
};

const hiddenOptions = {
  showHamburger: false,
  disableScrollFix: false,
  branding: true,
  /** After a new state, one sketch is drawn a frame. Read once, when the calculator is made. */
  redrawSlowly: false,
  onlyTraceSelected: false,
  disableMouseInteractions: false,
  nativeOnscreenKeypad: false,
  plaidMode: false,
  pasteGraphLinkCallback: undefined as PasteGraphLinkCallback | undefined,
  editOnWeb: false,
  crossOriginSaveTest: false,
  enableTabindex: true,
  audioTraceReverseExpressions: false,
  transparentBackground: false,
  pauseWhenOffscreen: false,
};

/** Options of old hosts, with those that replace them. */
const deprecated = {
  menus: ['settingsMenu', 'expressionsTopbar'],
  solutions: ['pointsOfInterest'],
  singleVariableSolutions: [],
} as const;

type DeprecatedOption = keyof typeof deprecated;

export type ConfigOptions = typeof publicOptions & typeof hiddenOptions;
/** What a host passes. An option that is undefined counts as not given. */
export type GivenOptions = Partial<ConfigOptions & Record<DeprecatedOption, boolean>>;

const defaults: ConfigOptions = { ...publicOptions, ...hiddenOptions };

export const publicConfigOptions = Object.keys(publicOptions) as (keyof typeof publicOptions)[];

export function isStoredOption(name: string): name is keyof ConfigOptions {
  return Object.hasOwn(defaults, name);
}

export function isConfigOption(name: string): name is keyof GivenOptions {
  return isStoredOption(name) || Object.hasOwn(deprecated, name);
}

/** What is none is said on the console. */
export function isBrailleMode(mode: unknown): mode is BrailleMode {
  const isKnown = ['nemeth', 'ueb', 'none'].includes(mode as string);
  if (!isKnown) warn(`Valid Braille modes are 'nemeth', 'none', and 'ueb'. You passed '${mode}'.`);
  return isKnown;
}

/**
 * Those that have a value. A callback must be a function, or null for the default. A colour or a braille mode that
 * is none is left out.
 */
export function readGiven(options: GivenOptions): GivenOptions {
  const present = Object.entries(withoutUndefined(options)).filter(
    ([name, value]) => name !== 'brailleMode' || isBrailleMode(value),
  );
  const given = present.map(([name, value]) => {
    if (!name.endsWith('Callback') || typeof value === 'function') return [name, value];
    if (value !== null) warn(`Invalid ${name}. Expected a function.`);
    return [name, defaults[name as keyof ConfigOptions]];
  });
  return dropInvalidColors(Object.fromEntries(given));
}

const colorWarnings = {
  backgroundColor:
    'Invalid backgroundColor. Background color must be a 3- or 6-character hex color (e.g. #cde or #ffaaaa)',
  textColor:
    'Invalid textColor. Text color must be a 3- or 6-character hex color (e.g. #000 or #001111)',
};

export function dropInvalidColors<
  Options extends { [Name in keyof typeof colorWarnings]?: string },
>(options: Options): Options {
  const valid = { ...options };
  for (const name of ['backgroundColor', 'textColor'] as const) {
    if (!Object.hasOwn(valid, name) || isValidHexColor(valid[name])) continue;
    warn(colorWarnings[name]);
    delete valid[name];
  }
  return valid;
}

/** All options for a new calculator. What is wrong with the given ones is said on the console. */
export function validateConfigOptions(options: GivenOptions): ConfigOptions {
  const given = readGiven(options);
  const known = Object.entries(given).filter(([name]) => isStoredOption(name));
  const result: ConfigOptions = { ...deepCopy(defaults), ...Object.fromEntries(known) };
  if (!('zoomButtons' in given) && (!result.graphpaper || result.lockViewport)) {
    result.zoomButtons = false;
  }
  if (!('images' in given) && !result.graphpaper) result.images = false;
  replaceDeprecated(given, result, deprecationWarnings);
  resolveConflicts(result);
  if (result.language) result.language = readLanguage(result.language);
  return result;
}

/** Until its texts are there, a language shows English ones. */
export function readLanguage(given: string): string {
  const code = validateLanguage(given);
  if (globalThis.Lumaro && !isLanguageLoaded(code)) {
    warn(
      `Translation for '${code}' isn't currently available. Load it by fetchLanguage('${code}').`,
    );
  }
  return code;
}

const deprecationWarnings = {
  menus:
    "As of API version 0.4, the 'menus' option is deprecated and has been split into 'settingsMenu' (boolean) and 'expressionsTopbar' (boolean).",
  solutions:
    "As of API v1.0, the 'solutions' option is deprecated and has been replaced with 'pointsOfInterest' (boolean).",
  singleVariableSolutions:
    "As of API v1.0, the 'singleVariableSolutions' has been removed. The calculator no longer displays solutions to single variable equations.",
};

/** An option that is given itself wins over the old one. */
export function replaceDeprecated(
  given: GivenOptions,
  result: GivenOptions,
  warnings: Record<DeprecatedOption, string>,
) {
  for (const old of Object.keys(deprecated) as DeprecatedOption[]) {
    if (!(old in given)) continue;
    warn(warnings[old]);
    for (const name of deprecated[old]) if (!(name in given)) result[name] = Boolean(given[old]);
  }
}

function resolveConflicts(options: ConfigOptions) {
  if (!options.graphpaper) {
    const onPaper = ['expressionsCollapsed', 'zoomButtons', 'showResetButtonOnGraphpaper'] as const;
    for (const name of onPaper) {
      if (options[name]) turnOff(options, name, `graphpaper: false and ${name}: true`);
    }
  }
  if (options.lockViewport && options.zoomButtons) {
    turnOff(options, 'zoomButtons', 'lockViewport: true and zoomButtons: true');
  }
  if (isDisablingItems(options) && options.pasteGraphLink === true) {
    options.pasteGraphLink = false;
    warn(
      'Lumaro API initialized with bad options. pasteGraphLink: true is incompatible with disabling the creation of note, folder, or image expressions. Proceeding with pasteGraphLink: false.',
    );
  }
}

function turnOff(
  options: ConfigOptions,
  name: 'expressionsCollapsed' | 'zoomButtons' | 'showResetButtonOnGraphpaper',
  conflict: string,
) {
  options[name] = false;
  warn(
    `Lumaro API initialized with bad options. ${conflict} are incompatible. Proceeding with ${name}: false.`,
  );
}

/** A pasted graph may hold any of these. */
export function isDisablingItems({ notes, folders, images }: GivenOptions): boolean {
  return notes === false || folders === false || images === false;
}
