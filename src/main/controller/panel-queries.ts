/** What views ask of the panels, the focus, the keypad and the graph paper of a calculator. */
import type { ViewState } from '#core/math/change-set';
import * as Focus from '#graphing-calc/models/focus';
import type GraphingController from '#main/controller';
import type { KeypadLayout } from './actions';
import { ItemQueries } from './item-queries';
import * as Layout from './layout';
import type { MajorLayout } from './records';

const letterLayouts: readonly KeypadLayout[] = [
  'letters',
  'capitalLetters',
  'noQwertyLetters',
  'noQwertyCapitalLetters',
];

/** The time that the list takes to slide out of view, in milliseconds. */
export const HIDING_TIME = 500;

export abstract class PanelQueries extends ItemQueries {
  // Sizes and places

  getLayoutMeasurements = () => this.layoutMeasurements;

  doesDOMHaveSize(): boolean {
    const { width, height } = this.layoutMeasurements;
    return width > 0 && height > 0;
  }

  isNarrow = () => this.layoutMeasurements.width < 450;

  computeMajorLayout(this: GraphingController): MajorLayout {
    return Layout.computeMajorLayout(this);
  }

  expressionsAreFullWidth = () => this.isNarrow() || !this.isGrapherEnabled();

  /** In pixels. */
  getExpListWidth(this: GraphingController): number {
    return this.rootElt ? Layout.getExpListWidth(this) : 0;
  }

  getExpListWidthString(this: GraphingController): string {
    if (this.expressionsAreFullWidth()) return '100%';
    return this.rootElt ? `${this.getExpListWidth()}px` : '0';
  }

  // Panels

  isListVisible = () => this.layoutModel.expressionsVisible;

  /** Also for the time in which the list slides out of view. */
  shouldRenderList(): boolean {
    const { expressionsHiddenTime } = this.layoutModel;
    if (this.isListVisible()) return true;
    return expressionsHiddenTime !== undefined && Date.now() - expressionsHiddenTime <= HIDING_TIME;
  }

  isInEditListMode = () => this.layoutModel.inEditListMode;
  isGraphSettingsOpen = () => this.layoutModel.graphSettingsOpen;
  isAddExpressionOpen = () => this.layoutModel.addExpressionOpen;
  isFileDraggedOver = () => this.layoutModel.isFileDraggedOver;
  getSettingsViewModel = () => this.settingsViewModel;
  getExpressionSearchOpen = () => this.expressionSearchOpen;
  /** The text that the list is searched for, empty when none. */
  getExpressionSearchStr = () => this.expressionSearchStr ?? '';
  getToastData = () => this.toastData;
  hasVisibleAndUndoableToast = () => this.toastData.undoCallback !== undefined;
  getCanShowKeyboardShortcuts = () => this.canShowKeyboardShortcuts;

  /** No action: nothing is updated. */
  setCanShowKeyboardShortcuts(value: boolean) {
    this.canShowKeyboardShortcuts = value;
  }

  // The focus

  getFocusLocation = () => this.focusLocation;

  getFocusedItem(this: GraphingController) {
    return Focus.getFocusedItem(this);
  }

  isFocusLocationFocused(this: GraphingController, location?: Focus.FocusLocation): boolean {
    return Focus.isFocusLocationFocused(this, location);
  }

  isCurrentFocusLocationValid(this: GraphingController): boolean {
    return Focus.isCurrentFocusLocationValid(this);
  }

  isExpressionListFocused(this: GraphingController): boolean {
    return Focus.isExpressionListFocused(this);
  }

  /** Gives the focus back to the icon that opened the menu. */
  focusOpenMenuIcon(this: GraphingController) {
    const menu = this.getOpenItemMenu();
    if (menu) this.dispatch({ type: 'set-focus-location', location: Focus.getMenuIcon(menu) });
  }

  /** The keyboard goes on there when what had the focus is gone. */
  focusSelectedOrFirstItem(this: GraphingController) {
    const item = this.getSelectedItem() ?? this.getItemModelByIndex(0);
    if (item) this.dispatch({ type: 'move-focus-to-item', id: item.id });
  }

  /** No action: the page's own focus moves. */
  focusGraphPaper() {
    this.find$('.lmr-graph-outer').trigger('focus');
  }

  // The keypad

  /** Whether the focused control takes math from the keypad on the screen. */
  needsFakeKeypad(this: GraphingController): boolean {
    if (this.inAudioTraceMode() && this.isKeypadEnabled()) return true;
    // Braille is typed on a keyboard.
    const isTypingBraille =
      this.getBrailleMode() !== 'none' &&
      document.activeElement?.classList.contains('lmr-braille-input');
    return !isTypingBraille && Focus.takesMath(this);
  }

  /** While the user types into a narrow calculator, the keypad is there if it leaves room for the list. */
  canMinimizeKeypad(this: GraphingController): boolean {
    return !this.isNarrow() || this.inAudioTraceMode() || Layout.isTooLowForKeypad(this);
  }

  isKeypadOpen(this: GraphingController): boolean {
    const isMinimized = this.layoutModel.keypadMinimized && this.canMinimizeKeypad();
    const isWanted = this.isKeypadHeld || this.needsFakeKeypad();
    return this.isKeypadEnabled() && !isMinimized && isWanted;
  }

  hasRoomForListBar(this: GraphingController): boolean {
    return Layout.hasRoomForListBar(this);
  }

  isListLow(this: GraphingController): boolean {
    return Layout.isListLow(this);
  }

  getKeypadHeight(this: GraphingController): number {
    return this.computeMajorLayout().keypad.height;
  }

  getKeypadLayout = () => this.layoutModel.keypadLayout;

  isLetterKeypadOpen(this: GraphingController): boolean {
    return letterLayouts.includes(this.getKeypadLayout()) && this.isKeypadOpen();
  }

  isKeypadFunctionsPopoverOpen = () => this.layoutModel.keypadFunctionsOpen;
  getKeypadFunctionsTab = () => this.layoutModel.keypadFunctionsTab;

  // The graph paper and the audio trace

  getGrapher = () => this.grapher;

  /** What the engine samples for; absent without a graph paper. */
  getViewState(): ViewState | undefined {
    if (!this.grapher) return undefined;
    const { viewport, screen } = this.grapher.getProjection();
    // On finer screens lines are truer, but a single dot is harder to tell there.
    const oversample = 2 + 2 * Math.max(1, this.grapher.dotsPerPixel);
    return { viewport: viewport.toObject(), screen, oversample };
  }

  /** Whose intersections with other curves are wanted. */
  getIntersectId = () => this.__lastSelectedId;
  getAudioGraph = () => (this.grapher?.type === '2d' ? this.grapher.audioGraph : undefined);
  inAudioTraceMode = () => this.getAudioGraph()?.audioTraceActive ?? false;
  canAudioTrace = () => this.getAudioGraph()?.canAudioTraceCurrentExp() ?? false;
  isAudioTracing = () => this.getAudioGraph()?.getIsTracing() ?? false;

  /** Rules were applied that the engine has not yet answered; further ones would use old values. */
  areClickableObjectsTemporarilyDisabled(): boolean {
    const { didDispatchTripLockout, lockoutCounter } = this.clickableObjectQueueInfo;
    return didDispatchTripLockout || lockoutCounter > 0;
  }
}
