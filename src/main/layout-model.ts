/** Which panels are open when a calculator starts, and the shift key of the letter keypads. */
import { IS_TOUCH_DEVICE } from '#browser';
import type { ObservableModel } from '#observable_model';
import type { KeypadLayout } from './controller/actions';
import type { LayoutModel } from './controller/records';

/**
 * The config decides one entry only: an `expressions` property that is not set counts as false.
 */
export function defaultLayoutModel(config: ObservableModel): LayoutModel {
  return {
    keypadMinimized: !IS_TOUCH_DEVICE,
    keypadLayout: 'mainNumbers',
    keypadFunctionsTab: 'trig',
    keypadFunctionsOpen: false,
    graphSettingsOpen: false,
    addExpressionOpen: false,
    expressionsVisible: Boolean(config.getProperty('expressions')),
    inEditListMode: false,
    isFileDraggedOver: false,
  };
}

const shifted: Partial<Record<KeypadLayout, KeypadLayout>> = {
  letters: 'capitalLetters',
  noQwertyLetters: 'noQwertyCapitalLetters',
  noQwertyCapitalLetters: 'noQwertyLetters',
};

export function getShiftedLayoutForCurrentLayout(layout: KeypadLayout): KeypadLayout {
  // The table has no entry for `capitalLetters`, so the fallback is what leads from there back to
  // `letters` and makes the key a toggle. A layout without letters, such as `mainNumbers`, ends up
  // at `letters` as well.
  return shifted[layout] ?? 'letters';
}
