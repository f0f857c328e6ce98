/** Settles what a host may change of the options while its calculator runs. */
import { isValidHexColor } from '#core/lib/color-helpers';
import { warn } from '#lib/console';
import { validateLanguage } from '#lib/enabled-languages';
import {
  type ConfigOptions,
  type GivenOptions,
  invalidBackgroundColor,
  invalidTextColor,
  isDisablingItems,
  readGiven,
} from './config-options';

interface Conflict {
  isThere(given: GivenOptions, current: Readonly<ConfigOptions>): unknown;
  correction: GivenOptions;
  warning: string;
}

/** In the order in which they are looked for. */
const conflicts: Conflict[] = [
  {
    isThere: (given) => given.graphpaper === false && given.expressionsCollapsed,
    correction: { expressionsCollapsed: false },
    warning:
      'Cannot set graphpaper: false with expressionsCollapsed: true. Proceeding with expressionsCollapsed: false.',
  },
  {
    isThere: (given, current) => given.graphpaper === false && current.expressionsCollapsed,
    correction: { expressionsCollapsed: false },
    warning:
      'Disabling the graphpaper with the expressions list collapsed is not supported.Setting expressionsCollapsed: false.',
  },
  {
    isThere: (given) => given.graphpaper === false && given.zoomButtons,
    correction: { zoomButtons: false },
    warning:
      'Cannot set graphpaper: false with zoomButtons: true. Proceeding with zoomButtons: false.',
  },
  {
    isThere: (given) => given.graphpaper === false && given.showResetButtonOnGraphpaper,
    correction: { showResetButtonOnGraphpaper: false },
    warning:
      'Cannot set graphpaper: false with showResetButtonOnGraphpaper: true. Proceeding with showResetButtonOnGraphpaper: false.',
  },
  {
    isThere: (given, current) => given.graphpaper === false && current.zoomButtons,
    correction: { zoomButtons: false },
    warning:
      'Disabling the graphpaper with the zoomButtons visible is not supported. Setting zoomButtons: false.',
  },
  {
    isThere: (given, current) => given.graphpaper === false && current.showResetButtonOnGraphpaper,
    correction: { showResetButtonOnGraphpaper: false },
    warning:
      'Disabling the graphpaper with the reset button visible is not supported. Setting showResetButtonOnGraphpaper: false.',
  },
  {
    isThere: (given, current) =>
      current.graphpaper === false &&
      given.graphpaper !== false &&
      (given.expressionsCollapsed || given.zoomButtons || given.showResetButtonOnGraphpaper),
    correction: { graphpaper: true },
    warning: 'Must have visible graphpaper to proceed. Setting graphpaper: true.',
  },
  {
    isThere: (given) => given.lockViewport && given.zoomButtons,
    correction: { zoomButtons: false },
    warning:
      'Cannot set zoomButtons: true and lockViewport: true. Proceeding with zoomButtons: false.',
  },
  {
    isThere: (given, current) => current.lockViewport && !given.lockViewport && given.zoomButtons,
    correction: { lockViewport: false },
    warning:
      'Cannot set zoomButtons: true while the viewport is locked. Setting lockViewport: false.',
  },
  {
    isThere: (given, current) => current.zoomButtons && given.lockViewport,
    correction: { zoomButtons: false },
    warning:
      'Cannot lock the viewport without hiding the zoom buttons. Setting zoomButtons: false.',
  },
  {
    isThere: (given, current) =>
      isDisablingItems(given) && (given.pasteGraphLink || current.pasteGraphLink),
    correction: { pasteGraphLink: false },
    warning:
      'Cannot disable creating note, folder, or image expressions without disabling graph link pasting. Setting pasteGraphLink: false.',
  },
  {
    isThere: (given, current) =>
      !isDisablingItems(given) &&
      given.pasteGraphLink &&
      isDisablingItems({ ...current, ...given }),
    correction: { notes: true, folders: true, images: true },
    warning:
      'Cannot enable graph link pasting while the creation of notes, folders, or images is disable. Setting notes: true, folders: true, images: true.',
  },
];

/** The changes to make. Each correction of the given ones is said on the console. */
export function validateOptionChanges(
  options: GivenOptions,
  current: Readonly<ConfigOptions>,
): GivenOptions {
  const given = readGiven(options);
  const result = { ...given };
  if ('backgroundColor' in given && !isValidHexColor(given.backgroundColor)) {
    warn(invalidBackgroundColor);
    delete result.backgroundColor;
  }
  if ('textColor' in given && !isValidHexColor(given.textColor)) {
    warn(invalidTextColor);
    delete result.textColor;
  }
  replaceDeprecated(given, result);
  for (const { isThere, correction, warning } of conflicts) {
    if (!isThere(given, current)) continue;
    warn(warning);
    Object.assign(result, correction);
  }
  if (result.language) result.language = validateLanguage(result.language);
  return result;
}

function replaceDeprecated(given: GivenOptions, result: GivenOptions) {
  if ('menus' in given) {
    warn('Deprecated option: menus. Setting settingsMenu and expressionsTopbar instead.');
    result.settingsMenu = given.settingsMenu ?? Boolean(given.menus);
    result.expressionsTopbar = given.expressionsTopbar ?? Boolean(given.menus);
  }
  if ('solutions' in given) {
    warn('Deprecated option: solutions. Setting pointsOfInterest instead.');
    result.pointsOfInterest = given.pointsOfInterest ?? Boolean(given.solutions);
  }
  if ('singleVariableSolutions' in given) {
    warn('Deprecated option: singleVariableSolutions has been removed.');
  }
}
