/** What views ask of the options and colours of a calculator. */

import { IOS_VERSION, IS_IPAD } from '#browser';
import type { GraphState, ViewportState } from '#core/graphing-calc/json/state';
import { colors, shadeColor } from '#core/lib/color-helpers';
import { DragMode } from '#core/lib/dragmode';
import { DEFAULT_FILL_OPACITY, LineStyle, PointStyle } from '#core/types/styles';
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import type { BrailleMode } from '#lib/vesko-helpers';
import type { GraphSettings } from '#main/graph_settings';
import { ControllerFields } from './fields';

declare global {
  /** A page that embeds the calculator leaves here where its graph can be edited. */
  var iframeEmbedBrandingLink: string | undefined;
}

export abstract class OptionQueries extends ControllerFields {
  /** The default state may be a long text, and its viewport is asked for after every action. */
  private _readDefaultState?: GraphState | string;
  private _defaultViewport?: ViewportState;

  /** The value of an option. */
  private _get<Name extends keyof ConfigOptions>(name: Name): ConfigOptions[Name] {
    return this.graphSettings.config.getProperty(name);
  }

  private _isOn(name: keyof ConfigOptions): boolean {
    return Boolean(this._get(name));
  }

  getGraphSettings(): GraphSettings {
    return this.graphSettings;
  }

  canUserAddExpressions(): boolean {
    return this._isOn('expressions');
  }

  isListEnabled(): boolean {
    return this._get('expressions') !== false;
  }

  isGrapherEnabled(): boolean {
    return this._get('graphpaper') !== false;
  }

  areNotesEnabled(): boolean {
    return this._isOn('notes');
  }

  areSlidersEnabled(): boolean {
    return this._isOn('sliders');
  }

  areLinksEnabled(): boolean {
    return this._isOn('links');
  }

  areFoldersEnabled(): boolean {
    return this._isOn('folders');
  }

  /** The first release of iOS 8 sends empty files. */
  areImagesEnabled(): boolean {
    const isFaulty = IS_IPAD && IOS_VERSION?.join('.') === '8.0.0';
    return this._isOn('images') && typeof FileReader !== 'undefined' && !isFaulty;
  }

  areSimulationsEnabled(): boolean {
    return this._isOn('clickableObjects');
  }

  canAuthorClickableObjects(): boolean {
    return this.areSimulationsEnabled();
  }

  areDistributionsEnabled(): boolean {
    return this._get('distributions') === true;
  }

  isDecimalToFractionEnabled(): boolean {
    return this._isOn('decimalToFraction');
  }

  isTraceEnabled(): boolean {
    return this._isOn('trace');
  }

  areFunctionsRestricted(): boolean {
    return this._isOn('restrictedFunctions');
  }

  areGeometryFunctionsForceEnabled(): boolean {
    return this._isOn('forceEnableGeometryFunctions');
  }

  isQwertyKeyboardEnabled(): boolean {
    return this._isOn('qwertyKeyboard');
  }

  isZoomFitEnabled(): boolean {
    return this._isOn('zoomFit');
  }

  canEditOnWeb(): boolean {
    return this._isOn('editOnWeb');
  }

  hasTransparentBackground(): boolean {
    return this._isOn('transparentBackground');
  }

  shouldAudioTraceReverseExpressions(): boolean {
    return this._isOn('audioTraceReverseExpressions');
  }

  canAdministerSecretFolders(): boolean {
    return this._get('administerSecretFolders');
  }

  canUseAdvancedStyling(): boolean {
    return this._get('advancedStyling');
  }

  getInvertedColors(): boolean {
    return this._isOn('invertedColors');
  }

  isKeypadEnabled(): boolean {
    return this._isOn('keypad');
  }

  /** Whether math fields refuse more than 100 characters. */
  getCapExpressionSize(): boolean {
    return this._isOn('capExpressionSize');
  }

  getBrailleMode(): BrailleMode {
    return this._get('brailleMode');
  }

  getSixKeyInput(): boolean {
    return this._get('sixKeyInput');
  }

  getBrailleControls(): boolean {
    return this._get('brailleControls');
  }

  /** No action: nothing is updated. */
  setBrailleControls(value: boolean) {
    this.graphSettings.config.setProperty('brailleControls', value);
  }

  isDegreeMode(): boolean {
    return this.graphSettings.degreeMode;
  }

  getRandomSeed(): string {
    return this.graphSettings.randomSeed;
  }

  /** Whether the host gave a state for the reset button. */
  hasDefaultState(): boolean {
    return Boolean(this.graphSettings.defaultState);
  }

  getDefaultStateViewport(): ViewportState | undefined {
    const { defaultState } = this.graphSettings;
    if (this._readDefaultState !== defaultState) {
      this._readDefaultState = defaultState;
      this._defaultViewport = readViewport(defaultState);
    }
    return this._defaultViewport;
  }

  /** The palette by colour name. */
  getColors(): Record<string, string> {
    return this._get('colors') ?? colors;
  }

  getBackgroundColor(): string {
    return this.graphSettings.getBackgroundColor();
  }

  getTextColor(): string {
    return this.graphSettings.getTextColor();
  }

  hasBackgroundColor(): boolean {
    return this.getBackgroundColor() !== '#ffffff';
  }

  /** A little darker than the paper. */
  getPillboxBackgroundColor(): string {
    return shadeColor(this.getBackgroundColor(), -0.07);
  }

  getEditLink(): string | undefined {
    return globalThis.iframeEmbedBrandingLink;
  }

  getBrandingMode(): 'static-edit-link' | 'edit-link' | '' {
    if (this.getEditLink()) return 'static-edit-link';
    return this.canEditOnWeb() ? 'edit-link' : '';
  }

  // The choices of the style menus

  getImageOpacities(): string[] {
    return ['0.2', '0.4', '0.6', '0.8', '1'];
  }

  getUIDragModes(): DragMode[] {
    return [DragMode.X, DragMode.Y, DragMode.XY];
  }

  getPointStyles(): PointStyle[] {
    return [PointStyle.POINT, PointStyle.OPEN, PointStyle.CROSS];
  }

  getLineStyles(): LineStyle[] {
    return [LineStyle.SOLID, LineStyle.DASHED, LineStyle.DOTTED];
  }

  /** Of fills. */
  getOpacities(): number[] {
    return [0.2, DEFAULT_FILL_OPACITY, 0.8];
  }
}

/** A text that cannot be read has none; who resets the graph hears of its fault. */
function readViewport(state: GraphState | string | undefined): ViewportState | undefined {
  if (typeof state !== 'string') return state?.graph?.viewport;
  try {
    return JSON.parse(state)?.graph?.viewport;
  } catch {
    return undefined;
  }
}
