/**
 * The settings of one calculator's graph, and the constants that the graph paper draws with.
 *
 * Other parts observe single properties. `config` holds the options of the calculator, which its
 * host chooses; they are not saved with the graph.
 */
import { color as readColor } from 'd3-color';
import {
  AxisArrowModes,
  DefaultGraphSettings,
  type GraphSettingsState,
} from '#core/graphing-calc/json/graph-settings';
import type { GraphState } from '#core/graphing-calc/json/state';
import { clamp } from '#core/lib/clamp';
import { normalizeColor } from '#core/lib/color-helpers';
import { LineWidth } from '#core/types/styles';
import type { ConfigOptions } from '#graphing-calc/json/config-options';
import { warn } from '#lib/console';
import { ObservableModel } from '#observable_model';

type StateProperty = keyof GraphSettingsState;

type DisplaySettings = { [K in keyof typeof displayValues]: (typeof displayValues)[K][number] };

interface Settings extends GraphSettingsState, DisplaySettings {
  /** The colour of axis numbers that stand at the edge because their axis is out of view. */
  labelHangingColor: string;
  /** Where the axes are square, the other axis follows this one. */
  lastChangedAxis: 'x' | 'y';
  /** Set while a highlighted curve is drawn. */
  highlight?: boolean;
  /** The state that the host's reset button brings back. */
  defaultState?: GraphState | string;
  /** The viewport is the default one. */
  zoomedDefault?: boolean;
  /** Set on the copy that a screenshot draws with. */
  takingScreenshot?: boolean;
  backgroundColor?: string;
  textColor?: string;
}

/**
 * What the graph paper draws with, normally and in projector mode; then the same two while a curve is
 * highlighted, where that matters. Lengths are pixels. Copies take the properties in this order.
 */
const displayValues = {
  labelSize: [14, 19],
  majorAxisOpacity: [0.4, 1],
  minorAxisOpacity: [0.12, 0.25],
  axisOpacity: [0.9, 0.9],
  axisLineWidth: [1.5, 2],
  axisLineOffset: [0.25, 0],
  /** The aimed distance between numbered grid lines. */
  pixelsPerLabel: [80, 120],
  curveOpacity: [0.7, 0.7, 1, 1],
  /** Replaces the colour of every curve. */
  globalCurveColor: [undefined, undefined] as (string | undefined)[],
  disableFill: [false, false],
  graphLineWidth: [LineWidth.DEFAULT, 5, 3.5, 7],
  pointLineWidth: [9, 15, 11, 17],
};

const displayNames = Object.keys(displayValues) as (keyof DisplaySettings)[];

/** The options whose change shows on the graph paper. */
const drawnOptions: (keyof ConfigOptions)[] = [
  'backgroundColor',
  'textColor',
  'invertedColors',
  'enableTabindex',
];

interface SettingsGrapher {
  redrawAllLayers(): void;
  viewportController: { enforceSquareAxes(): void };
}

const SettingsModel = ObservableModel as new () => ObservableModel<Settings> & Settings;

export class GraphSettings extends SettingsModel {
  /** The settings that are saved with the graph. */
  readonly stateProperties = Object.keys(DefaultGraphSettings) as StateProperty[];
  /** What a copy takes over. */
  readonly cloneProperties: readonly (keyof Settings)[] = [
    ...this.stateProperties,
    ...displayNames,
  ];
  /** The options of the calculator. */
  config = new ObservableModel<ConfigOptions>();

  constructor() {
    super();
    Object.assign(this, DefaultGraphSettings);
    this.labelHangingColor = 'rgba(110,110,110,1)';
    this.lastChangedAxis = 'x';
    for (const name of displayNames) this._followDisplayMode(name);
  }

  /** An independent copy, with no options but those given. */
  static fromObject(record: object, options: Partial<ConfigOptions> = {}): GraphSettings {
    const settings = new GraphSettings();
    settings.config.setProperties(options);
    for (const name of settings.cloneProperties) {
      if (Object.hasOwn(record, name)) settings.setProperty(name, (record as Settings)[name]);
    }
    return settings;
  }

  /** From now on the graph paper follows every change. */
  registerCallbacks(grapher: SettingsGrapher) {
    const redraw = () => grapher.redrawAllLayers();
    this.observe(`${this.stateProperties.join(' ')} backgroundColor textColor`, redraw);
    this.observe('squareAxes', () => grapher.viewportController.enforceSquareAxes());
    this.config.observe(drawnOptions.join(' '), redraw);
    this.config.observeAndSync('projectorMode', redraw);
  }

  /** Takes the settings that a host sent; what is wrong with them is said on the console. */
  setGraphSettings(record: object) {
    this.setProperties(this._validateSettings(record));
  }

  _validateSettings(record: object): Partial<GraphSettingsState> {
    const entries = Object.entries(record);
    const isKnown = ([name]: [string, unknown]) => Object.hasOwn(validators, name);
    const unknown = entries.filter((entry) => !isKnown(entry));
    for (const [name] of unknown) warn(`Invalid graph setting "${name}".`);
    if (unknown.length > 0) {
      warn(`Available graph settings are: \n${this.stateProperties.join('\n')}`);
    }
    const valid = entries.filter(isKnown).map(([name, value]) => {
      return [name, validators[name as StateProperty](value, name)];
    });
    return Object.fromEntries(valid);
  }

  // Where colours are inverted, these are inverted with all the others, so that they still fit.

  getBackgroundColor(): string {
    return normalizeColor<string>(this.config.getProperty('backgroundColor') || '#fff');
  }

  getTextColor(): string {
    return normalizeColor<string>(this.config.getProperty('textColor') || '#000');
  }

  /** Of axis numbers at the edge. */
  getHangingColor(): string {
    return this.config.getProperty('textColor') ? this.getLineColor(0.6) : this.labelHangingColor;
  }

  /** The colour of texts, so strong. */
  getLineColor(opacity: number): string {
    const color = readColor(this.getTextColor())?.copy({ opacity });
    return color?.formatRgb() ?? `rgba(0, 0, 0, ${opacity})`;
  }

  private _followDisplayMode<K extends keyof DisplaySettings>(name: K) {
    const values = displayValues[name];
    const update = () => {
      const mode = this.config.getProperty('projectorMode') ? 1 : 0;
      const highlighted = values.length > 2 && this.highlight ? 2 : 0;
      this.setProperty(name, values[mode + highlighted] as Settings[K]);
    };
    this.config.observe('projectorMode', update);
    if (values.length > 2) this.observe('highlight', update);
    update();
  }
}

type Validator = (value: unknown, name: string) => unknown;

const asBoolean: Validator = (value, name) => {
  const result = value !== 'false' && Boolean(value);
  if (result !== value) {
    warn(
      `${name} must be a Boolean. You provided ${value} (${typeof value}), ` +
        `which we changed to ${result} (${typeof result}).`,
    );
  }
  return result;
};

const asNumber: Validator = (value, name) => {
  if (Number.isFinite(Number(value))) return Number.parseFloat(String(value)) || 0;
  warn(`${name} must be a number. You provided ${value}, which we changed to 0.`);
  return 0;
};

const asSubdivisions: Validator = (value) => {
  const result = Math.round(clamp(Number(value), 0, 5)) || 0;
  if (result !== value) {
    warn(
      'minorSubdivisions must be an integer between 0 and 5. ' +
        `You provided ${value}, which we changed to ${result}.`,
    );
  }
  return result;
};

const asArrowMode: Validator = (value) => {
  const modes: unknown[] = Object.values(AxisArrowModes);
  if (modes.includes(value)) return value;
  warn(`unknown AxisArrowMode. Allowed values are: \n${modes.join('\n')}`);
  return AxisArrowModes.NONE;
};

const asLabel: Validator = (value, name) => {
  if (typeof value === 'string') return value;
  warn(`${name} must be a string. you provided a ${typeof value}.`);
  return '';
};

const asSeed: Validator = (value) => {
  if (typeof value === 'string') return value;
  warn(`randomSeed must be a string. you provided a ${typeof value}.`);
  return String(value);
};

const unchanged: Validator = (value) => value;

const validators: Record<StateProperty, Validator> = {
  showGrid: asBoolean,
  showXAxis: asBoolean,
  showYAxis: asBoolean,
  xAxisStep: asNumber,
  yAxisStep: asNumber,
  xAxisMinorSubdivisions: asSubdivisions,
  yAxisMinorSubdivisions: asSubdivisions,
  xAxisArrowMode: asArrowMode,
  yAxisArrowMode: asArrowMode,
  xAxisLabel: asLabel,
  yAxisLabel: asLabel,
  xAxisNumbers: asBoolean,
  yAxisNumbers: asBoolean,
  polarMode: unchanged,
  polarNumbers: asBoolean,
  degreeMode: asBoolean,
  randomSeed: asSeed,
  restrictGridToFirstQuadrant: unchanged,
  squareAxes: unchanged,
};
