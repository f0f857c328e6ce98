/**
 * The saved record of an expression, and the statement that it hands to the evaluation engine.
 *
 * Every number that the user types is kept as LaTeX text. Fields equal to their default are left
 * out of the saved form.
 */
import { extractPropertiesLike } from '#core/lib/copy-properties';
import {
  stripDefaults as strip,
  stripDefaultsAndMaybeReturnUndefined,
} from '#core/lib/default-spec';
import { DragMode } from '#core/lib/dragmode';
import { readSaved } from '#core/lib/read-saved';
import { LabelOrientation } from '#core/types/label-orientations';
import { LabelSize, maybeMigrateLabelSizeEnumToLatex } from '#core/types/label-sizes';
import { SliderLoopMode } from '#core/types/slider-loop-modes';
import { DEFAULT_FILL_OPACITY, LineStyle, PointStyle } from '#core/types/styles';
import type { TextPlace } from '../translation/common';

/** How the label of a point can be edited on the graph paper. */
export const EditableLabelMode = { None: 'NONE', Math: 'MATH', Text: 'TEXT' } as const;
export type EditableLabelMode = (typeof EditableLabelMode)[keyof typeof EditableLabelMode];

/** Duration in milliseconds of one sweep of a playing slider. */
export const DEFAULT_SLIDER_PERIOD = 4000;

/** The ends of an interval, as LaTeX; an empty text stands for the engine's own bound. */
export interface Bounds {
  min: string;
  max: string;
}

export interface SliderState extends Bounds {
  /** Whether `min` binds the value, or is only the lower end of the track. */
  hardMin: boolean;
  hardMax: boolean;
  animationPeriod: number;
  loopMode: SliderLoopMode;
  playDirection: 1 | -1;
  isPlaying: boolean;
  /** The empty text lets the value move continuously. */
  step: string;
}

/** The shown part of a distribution. */
export interface CdfState extends Bounds {
  show: boolean;
}

/** Options of box plots, dot plots and histograms. */
export interface VizProps {
  breadth: string;
  axisOffset: string;
  alignedAxis: 'x' | 'y';
  showBoxplotOutliers: boolean;
  binAlignment: 'center' | 'left';
  dotplotXMode: 'exact' | 'bin';
  histogramMode: '' | 'relative' | 'density';
}

/** On a click, the variable named by `assignment` takes the value of `expression`. */
export interface ClickableRule {
  id: string;
  expression: string;
  assignment: string;
}

export interface ClickableInfo {
  enabled: boolean;
  description: string;
  rules: ClickableRule[];
}

/** The fields that the engine evaluates. Models replace their sub-records, so identity means unchanged. */
export interface DynamicExpressionProps {
  polarDomain: Bounds;
  parametricDomain: Bounds;
  cdf: CdfState;
  colorLatex: string;
  fillOpacity: string;
  lineOpacity: string;
  pointOpacity: string;
  pointSize: string;
  lineWidth: string;
  labelAngle: string;
  vizProps: VizProps;
  clickableInfo: ClickableInfo;
}

/** What an expression record holds whether or not it is saved. */
export interface ExpressionProps extends DynamicExpressionProps {
  folderId: string;
  color: string;
  latex: string;
  showLabel: boolean;
  label: string;
  hidden: boolean;
  secret: boolean;
  /** Absent: as the type of the expression has it. So are `lines` and `fill`. */
  points?: boolean;
  lines?: boolean;
  fill?: boolean;
  lineStyle: LineStyle;
  pointStyle: PointStyle;
  dragMode: DragMode;
  labelSize: string;
  labelOrientation: LabelOrientation;
  suppressTextOutline: boolean;
  interactiveLabel: boolean;
  editableLabelMode: EditableLabelMode;
  residualVariable: string;
  /** The values of the last fit, by the LaTeX form of the name; null for one that was no number. */
  regressionParameters: Record<string, number | null>;
  isLogModeRegression: boolean;
  displayEvaluationAsFraction: boolean;
}

/** The full record, every default filled in. */
export interface FullExpressionState extends ExpressionProps {
  type: 'expression';
  id: string;
  slider: SliderState;
}

type Saved<T> = { [K in keyof T]?: T[K] extends readonly unknown[] ? T[K] : Partial<T[K]> };

/** The saved form: defaults may be missing, also inside the sub-records. */
export interface ExpressionState
  extends Partial<Omit<ExpressionProps, 'cdf' | 'vizProps' | 'clickableInfo'>>,
    Saved<Pick<FullExpressionState, 'slider' | 'cdf' | 'vizProps' | 'clickableInfo'>> {
  type: 'expression';
  id: string;
  /** A copy of `parametricDomain` for older readers; never read. */
  domain?: Bounds;
}

/** The statement that an expression hands to the engine. */
export interface ParsableExpression
  extends DynamicExpressionProps,
    Pick<
      ExpressionProps,
      | 'latex'
      | 'label'
      | 'color'
      | 'fill'
      | 'points'
      | 'lines'
      | 'pointStyle'
      | 'lineStyle'
      | 'dragMode'
      | 'labelSize'
      | 'labelOrientation'
      | 'suppressTextOutline'
      | 'interactiveLabel'
      | 'editableLabelMode'
      | 'residualVariable'
      | 'regressionParameters'
      | 'isLogModeRegression'
      | 'showLabel'
    > {
  type: 'statement';
  id: string;
  shouldGraph: boolean;
  slider: {
    /** Binding limits, or empty texts. */
    min: string;
    max: string;
    /** The ends of the track where no limit binds. */
    softMin: string;
    softMax: string;
    step: string;
    isPlayingOnce: boolean;
  };
  /** The position in the list, set by the model. */
  index?: number;
}

export const SLIDER_DEFAULTS: SliderState = {
  hardMin: false,
  hardMax: false,
  animationPeriod: DEFAULT_SLIDER_PERIOD,
  loopMode: SliderLoopMode.LOOP_FORWARD_REVERSE,
  playDirection: 1,
  isPlaying: false,
  min: '-10',
  max: '10',
  step: '',
};

export const CDF_DEFAULTS: CdfState = { show: false, min: '', max: '' };

export const VIZ_DEFAULTS: VizProps = {
  breadth: '',
  axisOffset: '',
  alignedAxis: 'x',
  showBoxplotOutliers: true,
  binAlignment: 'center',
  dotplotXMode: 'exact',
  histogramMode: '',
};

export const CLICKABLEINFO_DEFAULTS: ClickableInfo = {
  enabled: false,
  description: '',
  rules: [{ id: '1', expression: '', assignment: '' }],
};

export const DEFAULTS_DYNAMIC: DynamicExpressionProps = {
  polarDomain: { min: '', max: '' },
  parametricDomain: { min: '', max: '' },
  cdf: CDF_DEFAULTS,
  colorLatex: '',
  fillOpacity: String(DEFAULT_FILL_OPACITY),
  lineOpacity: '',
  pointOpacity: '',
  pointSize: '',
  lineWidth: '',
  labelAngle: '',
  vizProps: VIZ_DEFAULTS,
  clickableInfo: CLICKABLEINFO_DEFAULTS,
};

export const DEFAULTS: ExpressionProps & { slider: Partial<SliderState> } = {
  folderId: '',
  color: '',
  latex: '',
  showLabel: false,
  label: '',
  hidden: false,
  secret: false,
  points: undefined,
  lines: undefined,
  lineStyle: LineStyle.SOLID,
  pointStyle: PointStyle.POINT,
  fill: undefined,
  dragMode: DragMode.AUTO,
  labelSize: LabelSize.MEDIUM,
  labelOrientation: LabelOrientation.DEFAULT,
  suppressTextOutline: false,
  interactiveLabel: false,
  editableLabelMode: EditableLabelMode.None,
  residualVariable: '',
  regressionParameters: {},
  isLogModeRegression: false,
  displayEvaluationAsFraction: false,
  slider: {},
  ...DEFAULTS_DYNAMIC,
};

/** Every field that is saved, those of the sub-records included. */
export const FULL_DEFAULTS = { ...DEFAULTS, slider: SLIDER_DEFAULTS };

export const texts: TextPlace[] = [
  ['label', 'interpolated-string', 'expression-list-expression-label'],
  ['clickableInfo.description', 'string', 'expression-list-expression-clickable-description'],
];

/** The full record; it shares the default sub-records, so copy it deeply before a change. */
export function inflateDefaults(state: ExpressionState): FullExpressionState {
  return { ...state, ...readSaved(state, FULL_DEFAULTS) };
}

/** The saved form: only what differs from the defaults, field by field in the sub-records too. */
export function stripDefaults(record: FullExpressionState & { domain?: Bounds }): ExpressionState {
  const { cdf, vizProps, clickableInfo, ...rest } = strip(DEFAULTS, {
    ...record,
    slider: strip(SLIDER_DEFAULTS, record.slider),
  });
  const parts = {
    cdf: stripDefaultsAndMaybeReturnUndefined(CDF_DEFAULTS, cdf),
    vizProps: stripDefaultsAndMaybeReturnUndefined(VIZ_DEFAULTS, vizProps),
    clickableInfo: stripDefaultsAndMaybeReturnUndefined(CLICKABLEINFO_DEFAULTS, clickableInfo),
  };
  return { ...rest, ...strip({}, parts) } as ExpressionState;
}

export function extractDynamicProperties(record: DynamicExpressionProps): DynamicExpressionProps {
  return extractPropertiesLike(record, DEFAULTS_DYNAMIC);
}

/** Whether no evaluated field was replaced since the other record was made. */
export function areDynamicPropertiesStrictEqual(
  a: DynamicExpressionProps,
  b: DynamicExpressionProps,
): boolean {
  return dynamicKeys.every((key) => a[key] === b[key]);
}
const dynamicKeys = Object.keys(DEFAULTS_DYNAMIC) as (keyof DynamicExpressionProps)[];

export function computeParsableState(record: FullExpressionState): ParsableExpression {
  const { slider } = record;
  return {
    type: 'statement',
    id: record.id,
    latex: record.latex,
    label: record.label,
    color: record.color,
    fill: record.fill,
    points: record.points,
    lines: record.lines,
    pointStyle: record.pointStyle,
    lineStyle: record.lineStyle,
    dragMode: record.dragMode,
    labelSize: maybeMigrateLabelSizeEnumToLatex(record.labelSize) ?? record.labelSize,
    labelOrientation: record.labelOrientation,
    suppressTextOutline: record.suppressTextOutline,
    interactiveLabel: record.interactiveLabel,
    editableLabelMode: record.editableLabelMode,
    residualVariable: record.residualVariable,
    regressionParameters: record.regressionParameters,
    isLogModeRegression: record.isLogModeRegression,
    showLabel: record.showLabel,
    shouldGraph: !record.hidden,
    slider: {
      min: slider.hardMin ? slider.min : '',
      max: slider.hardMax ? slider.max : '',
      softMin: slider.hardMin ? '' : slider.min,
      softMax: slider.hardMax ? '' : slider.max,
      step: slider.step,
      isPlayingOnce: slider.isPlaying && slider.loopMode === SliderLoopMode.PLAY_ONCE,
    },
    ...extractDynamicProperties(record),
  };
}
