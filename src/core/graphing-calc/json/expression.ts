/**
 * The saved record of an expression, and the statement that it hands to the evaluation engine.
 *
 * Every number that the user types is kept as LaTeX text. Fields equal to their default are left
 * out of the saved form.
 */
import { extractPropertiesLike } from '#core/lib/copy-properties';
import { DragMode } from '#core/lib/dragmode';
import { LabelOrientation } from '#core/types/label-orientations';
import { LabelSize, maybeMigrateLabelSizeEnumToLatex } from '#core/types/label-sizes';
import { SliderLoopMode } from '#core/types/slider-loop-modes';
import { LineStyle, Opacity, PointStyle } from '#core/types/styles';
import type { TextPlace } from '../translation/common';
import { savedRecord } from './saved-record';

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

export const SLIDER_DEFAULTS = {
  /** Whether `min` binds the value, or is only the lower end of the track. */
  hardMin: false,
  hardMax: false,
  animationPeriod: DEFAULT_SLIDER_PERIOD,
  loopMode: SliderLoopMode.LOOP_FORWARD_REVERSE as SliderLoopMode,
  playDirection: 1 as 1 | -1,
  isPlaying: false,
  min: '-10',
  max: '10',
  /** The empty text lets the value move continuously. */
  step: '',
};
export type SliderState = typeof SLIDER_DEFAULTS;

/** The shown part of a distribution. */
export const CDF_DEFAULTS = { show: false, min: '', max: '' };

/** Options of box plots, dot plots and histograms. */
export const VIZ_DEFAULTS = {
  breadth: '',
  axisOffset: '',
  alignedAxis: 'x' as 'x' | 'y',
  showBoxplotOutliers: true,
  binAlignment: 'center' as 'center' | 'left',
  dotplotXMode: 'exact' as 'exact' | 'bin',
  histogramMode: '' as '' | 'relative' | 'density',
};
export type VizProps = typeof VIZ_DEFAULTS;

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

export const CLICKABLEINFO_DEFAULTS: ClickableInfo = {
  enabled: false,
  description: '',
  rules: [{ id: '1', expression: '', assignment: '' }],
};

/** The fields that the engine evaluates. Models replace their sub-records, so identity means unchanged. */
export const DEFAULTS_DYNAMIC = {
  polarDomain: { min: '', max: '' },
  parametricDomain: { min: '', max: '' },
  cdf: CDF_DEFAULTS,
  colorLatex: '',
  fillOpacity: String(Opacity.DEFAULT),
  lineOpacity: '',
  pointOpacity: '',
  pointSize: '',
  lineWidth: '',
  labelAngle: '',
  vizProps: VIZ_DEFAULTS,
  clickableInfo: CLICKABLEINFO_DEFAULTS,
};
type DynamicProperties = typeof DEFAULTS_DYNAMIC;

/** All that the engine is told as it is. */
const DEFAULTS_TOLD = {
  color: '',
  latex: '',
  showLabel: false,
  label: '',
  /** Absent: as the type of the expression has it. So are `lines` and `fill`. */
  points: undefined as boolean | undefined,
  lines: undefined as boolean | undefined,
  fill: undefined as boolean | undefined,
  lineStyle: LineStyle.SOLID as LineStyle,
  pointStyle: PointStyle.POINT as PointStyle,
  dragMode: DragMode.AUTO as DragMode,
  labelSize: LabelSize.MEDIUM as string,
  labelOrientation: LabelOrientation.DEFAULT as LabelOrientation,
  suppressTextOutline: false,
  interactiveLabel: false,
  editableLabelMode: EditableLabelMode.None as EditableLabelMode,
  residualVariable: '',
  /** The values of the last fit, by the LaTeX form of the name; null for one that was no number. */
  regressionParameters: {} as Record<string, number | null>,
  isLogModeRegression: false,
  ...DEFAULTS_DYNAMIC,
};

/** Every field that is saved. */
export const FULL_DEFAULTS = {
  folderId: '',
  ...DEFAULTS_TOLD,
  hidden: false,
  secret: false,
  displayEvaluationAsFraction: false,
  slider: SLIDER_DEFAULTS,
};
export const { DEFAULTS, inflateDefaults, stripDefaults } = savedRecord(
  'expression',
  FULL_DEFAULTS,
  ['slider', 'cdf', 'vizProps', 'clickableInfo'],
);

/** The full record, every default filled in. */
export type FullExpressionState = ReturnType<typeof inflateDefaults>;

/** The saved form: defaults may be missing, also inside the sub-records. */
export type ExpressionState = Parameters<typeof inflateDefaults>[0] & {
  /** A copy of `parametricDomain` for older readers; never read. */
  domain?: Bounds;
};

/** The statement that an expression hands to the engine. */
export type ParsableExpression = ReturnType<typeof computeParsableState>;

export const texts: TextPlace[] = [
  ['label', 'interpolated-string', 'expression-list-expression-label'],
  ['clickableInfo.description', 'string', 'expression-list-expression-clickable-description'],
];

export function extractDynamicProperties(record: DynamicProperties): DynamicProperties {
  return extractPropertiesLike(record, DEFAULTS_DYNAMIC);
}

/** Whether no evaluated field was replaced since the other record was made. */
export function areDynamicPropertiesStrictEqual(
  a: DynamicProperties,
  b: DynamicProperties,
): boolean {
  return dynamicKeys.every((key) => a[key] === b[key]);
}
const dynamicKeys = Object.keys(DEFAULTS_DYNAMIC) as (keyof DynamicProperties)[];

export function computeParsableState(record: FullExpressionState) {
  const { slider, labelSize } = record;
  return {
    type: 'statement' as const,
    id: record.id,
    ...extractPropertiesLike(record, DEFAULTS_TOLD),
    labelSize: maybeMigrateLabelSizeEnumToLatex(labelSize) ?? labelSize,
    shouldGraph: !record.hidden,
    slider: {
      /** Binding limits, or empty texts. */
      min: slider.hardMin ? slider.min : '',
      max: slider.hardMax ? slider.max : '',
      /** The ends of the track where no limit binds. */
      softMin: slider.hardMin ? '' : slider.min,
      softMax: slider.hardMax ? '' : slider.max,
      step: slider.step,
      isPlayingOnce: slider.isPlaying && slider.loopMode === SliderLoopMode.PLAY_ONCE,
    },
  };
}
