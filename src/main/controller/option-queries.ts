/** What views ask of the options and colours of a calculator. */

import type { GrapherState, GraphState, ViewportState } from '#core/graphing-calc/json/state';
import { colors, shadeColor } from '#core/lib/color-helpers';
import { DragMode } from '#core/lib/dragmode';
import { LineStyle, Opacity, PointStyle } from '#core/types/styles';
import { Viewport } from '#graphing/viewport';
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import { ControllerFields } from './fields';

declare global {
  /** A page that embeds the calculator leaves here where its graph can be edited. */
  var iframeEmbedBrandingLink: string | undefined;
}

export abstract class OptionQueries extends ControllerFields {
  /** The default state may be a long text, and its viewport is asked for after every action. */
  private _readDefaultState?: GraphState | string;
  private _defaultGraph?: GrapherState;

  /** The value of an option. */
  private _get<Name extends keyof ConfigOptions>(name: Name): ConfigOptions[Name] {
    return this.graphSettings.config.getProperty(name);
  }

  private _isOn(name: keyof ConfigOptions): boolean {
    return Boolean(this._get(name));
  }

  // What the host allows and the user has chosen

  canUserAddExpressions = () => this._isOn('expressions');
  isListEnabled = () => this._get('expressions') !== false;
  isGrapherEnabled = () => this._get('graphpaper') !== false;
  areImagesEnabled = () => this._isOn('images');
  areNotesEnabled = () => this._isOn('notes');
  areSlidersEnabled = () => this._isOn('sliders');
  areLinksEnabled = () => this._isOn('links');
  areFoldersEnabled = () => this._isOn('folders');
  areSimulationsEnabled = () => this._isOn('clickableObjects');
  areDistributionsEnabled = () => this._get('distributions') === true;
  isDecimalToFractionEnabled = () => this._isOn('decimalToFraction');
  isTraceEnabled = () => this._isOn('trace');
  areFunctionsRestricted = () => this._isOn('restrictedFunctions');
  areGeometryFunctionsForceEnabled = () => this._isOn('forceEnableGeometryFunctions');
  isQwertyKeyboardEnabled = () => this._isOn('qwertyKeyboard');
  isZoomFitEnabled = () => this._isOn('zoomFit');
  isViewLocked = () => this._isOn('lockViewport');
  canEditOnWeb = () => this._isOn('editOnWeb');
  hasTransparentBackground = () => this._isOn('transparentBackground');
  shouldAudioTraceReverseExpressions = () => this._isOn('audioTraceReverseExpressions');
  canAdministerSecretFolders = () => this._get('administerSecretFolders');
  canUseAdvancedStyling = () => this._get('advancedStyling');
  getInvertedColors = () => this._isOn('invertedColors');
  isKeypadEnabled = () => this._isOn('keypad');
  /** Whether math fields refuse more than 100 characters. */
  getCapExpressionSize = () => this._isOn('capExpressionSize');
  getBrailleMode = () => this._get('brailleMode');
  getSixKeyInput = () => this._get('sixKeyInput');
  getBrailleControls = () => this._get('brailleControls');
  getGraphSettings = () => this.graphSettings;

  canAuthorClickableObjects = () => this.areSimulationsEnabled();

  /** No action: nothing is updated. */
  setBrailleControls(value: boolean) {
    this.graphSettings.config.setProperty('brailleControls', value);
  }

  isDegreeMode = () => this.graphSettings.degreeMode;
  getRandomSeed = () => this.graphSettings.randomSeed;
  /** Whether the host gave a state for the reset button. */
  hasDefaultState = () => Boolean(this.graphSettings.defaultState);

  /** What the paper shows when that state is loaded: where it has another shape, circles stay round. */
  getDefaultStateViewport(): ViewportState | undefined {
    const { defaultState } = this.graphSettings;
    if (this._readDefaultState !== defaultState) {
      this._readDefaultState = defaultState;
      this._defaultGraph = readGraph(defaultState);
    }
    const { viewport, squareAxes = true } = this._defaultGraph ?? {};
    const screen = this.grapher?.getProjection().screen;
    if (!viewport || !screen || !squareAxes) return viewport;
    return Viewport.fromObject(viewport).squareYAxis(screen);
  }

  /** The palette by colour name. */
  getColors = () => this._get('colors') ?? colors;
  getBackgroundColor = () => this.graphSettings.getBackgroundColor();
  getTextColor = () => this.graphSettings.getTextColor();
  hasBackgroundColor = () => this.getBackgroundColor() !== '#ffffff';
  /** A little darker than the paper. */
  getPillboxBackgroundColor = () => shadeColor(this.getBackgroundColor(), -0.07);
  getEditLink = () => globalThis.iframeEmbedBrandingLink;

  getBrandingMode(): 'static-edit-link' | 'edit-link' | '' {
    if (this.getEditLink()) return 'static-edit-link';
    return this.canEditOnWeb() ? 'edit-link' : '';
  }

  // The choices of the style menus

  getImageOpacities = () => ['0.2', '0.4', '0.6', '0.8', '1'];
  getUIDragModes = () => [DragMode.X, DragMode.Y, DragMode.XY];
  getPointStyles = () => Object.values(PointStyle);
  getLineStyles = () => Object.values(LineStyle);
  /** Of fills. */
  getOpacities = () => [0.2, Opacity.DEFAULT, 0.8];
}

/** A text that cannot be read has none; who resets the graph hears of its fault. */
function readGraph(state: GraphState | string | undefined): GrapherState | undefined {
  if (typeof state !== 'string') return state?.graph;
  try {
    return JSON.parse(state)?.graph;
  } catch {
    return undefined;
  }
}
