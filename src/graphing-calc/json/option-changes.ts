/** Settles what a host may change of the options while its calculator runs. */
import { warn } from '#lib/console';
import {
  type ConfigOptions,
  type GivenOptions,
  isDisablingItems,
  readGiven,
  readLanguage,
  replaceDeprecated,
} from './config-options';

/**
 * One combination of options that cannot hold together. validateOptionChanges calls isThere with
 * what the host gives and with the options in force; on a truthy answer it prints the warning and
 * copies the correction over the changes.
 */
interface Conflict {
  /**
   * The answer counts only as truthy or falsy, since the tests return the last value of an &&
   * chain, which may be undefined.
   */
  isThere(given: GivenOptions, current: Readonly<ConfigOptions>): unknown;
  correction: GivenOptions;
  warning: string;
}

type OnPaper = 'expressionsCollapsed' | 'zoomButtons' | 'showResetButtonOnGraphpaper';

/** What a host asks for on the graph paper that it takes away. */
const askedWithoutPaper = (name: OnPaper): Conflict => ({
  // Both must come in the same call. An option that is merely in force is left to
  // leftWithoutPaper.
  isThere: (given) => given.graphpaper === false && given[name],
  correction: { [name]: false },
  warning: `Cannot set graphpaper: false with ${name}: true. Proceeding with ${name}: false.`,
});

/** What is on the graph paper that the host takes away. */
const leftWithoutPaper = (name: OnPaper, warning: string): Conflict => ({
  // This reads the option in force, so it also finds one that the host does not mention when it
  // sets graphpaper: false.
  isThere: (given, current) => given.graphpaper === false && current[name],
  correction: { [name]: false },
  warning,
});

/** In the order in which they are looked for. */
const conflicts: Conflict[] = [
  askedWithoutPaper('expressionsCollapsed'),
  leftWithoutPaper(
    'expressionsCollapsed',
    'Disabling the graphpaper with the expressions list collapsed is not supported.Setting expressionsCollapsed: false.',
  ),
  askedWithoutPaper('zoomButtons'),
  askedWithoutPaper('showResetButtonOnGraphpaper'),
  leftWithoutPaper(
    'zoomButtons',
    'Disabling the graphpaper with the zoomButtons visible is not supported. Setting zoomButtons: false.',
  ),
  leftWithoutPaper(
    'showResetButtonOnGraphpaper',
    'Disabling the graphpaper with the reset button visible is not supported. Setting showResetButtonOnGraphpaper: false.',
  ),
  {
    // The reverse case: the paper is already off and the host asks for something on it without
    // giving graphpaper: false again. The request wins and the paper comes back.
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
    // A missing lockViewport counts as false here, so { zoomButtons: true } alone unlocks a locked
    // viewport. With lockViewport: true in the same call the entry above applies instead.
    isThere: (given, current) => current.lockViewport && !given.lockViewport && given.zoomButtons,
    correction: { lockViewport: false },
    warning:
      'Cannot set zoomButtons: true while the viewport is locked. Setting lockViewport: false.',
  },
  {
    // The newer wish wins: a lock that is asked for now removes the buttons that are in force.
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
    // Judges the options as they would be after the change, the given ones laid over the current
    // ones. With notes off, { pasteGraphLink: true } turns all three kinds on. If the host itself
    // disables items in this call, the entry above decides.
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
  // Corrections go into this copy, because the conflicts are judged by what was given.
  const result = { ...given };
  replaceDeprecated(given, result, deprecationWarnings);
  for (const { isThere, correction, warning } of conflicts) {
    // As corrections do not reach given, one does not hide a later conflict: zoomButtons both
    // asked for and in force with graphpaper: false warns twice, with the same correction.
    if (!isThere(given, current)) continue;
    warn(warning);
    Object.assign(result, correction);
  }
  // A change that names no language must not gain one here.
  if (result.language) result.language = readLanguage(result.language);
  return result;
}

/**
 * The warnings by the name of the old option. They are read only when validateOptionChanges runs,
 * so they can stand below it.
 */
const deprecationWarnings = {
  menus: 'Deprecated option: menus. Setting settingsMenu and expressionsTopbar instead.',
  solutions: 'Deprecated option: solutions. Setting pointsOfInterest instead.',
  singleVariableSolutions: 'Deprecated option: singleVariableSolutions has been removed.',
};
