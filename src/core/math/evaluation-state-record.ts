/**
 * What the engine tells about one statement: plain data that crosses threads.
 *
 * A field that does not apply is absent. Successive states are compared by their serialised form.
 */
import type { DragMode } from '#core/lib/dragmode';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { ExpressionType } from './expression-types';
import type { CompiledFunction, Value } from './functions';

/** How a drag moves one coordinate of a point or image. */
export type MoveStrategyEntry =
  | { type: 'none' | 'updateCoordinate'; inputString: string }
  /** Moves a slider to coefficients[0] + coefficients[1] × the dragged coordinate. */
  | {
      type: 'updateSlider';
      inputString: string;
      id: string;
      coefficients: [number, number];
    }
  /** The whole point follows one slider; its callable is rebuilt on the page. */
  | {
      type: 'updateSliderNonlinear';
      inputString: string;
      id: string;
      initialValue: number;
      min?: number;
      max?: number;
      /** The point for each value of the slider. */
      compiled: CompiledFunction<[number, number]>;
    };
/** One entry a coordinate: x, y of a point; width, height, x, y of an image. */
export type MoveStrategy = MoveStrategyEntry[];

/** How a statement becomes a table. */
export interface TableInfo {
  independent_variable: string;
  dependent_column: string;
  /** Whether the second column names the definition instead of repeating it. */
  by_reference: boolean;
  values?: [number, number][];
}

/** The values and validity of the formulas beside a statement or table column. */
export interface StyleEvaluation {
  line_width_valid?: boolean;
  line_opacity_valid?: boolean;
  point_opacity_valid?: boolean;
  point_size_valid?: boolean;
  fill_opacity_valid?: boolean;
  label_size_valid?: boolean;
  label_angle_valid?: boolean;
  label_angle_value?: number | number[];
  color_latex_valid?: boolean;
  color_latex_value?: string | string[];
}

export interface ColumnData extends StyleEvaluation {
  dependent: boolean;
  discrete: boolean;
  /** The column repeats one value in every row that there is. */
  constant?: boolean;
  /** A cell's number, its failure, or the empty text. */
  values: (number | PackedMessage | '')[];
  error?: PackedMessage;
}

/** What a click does by one rule: the symbol and the assignment as LaTeX, or the error. */
export interface ClickableRuleEvaluation {
  identifier?: string;
  latex?: string;
  error?: PackedMessage;
}

export interface RegressionStatistics {
  RMSE?: number;
  Rsquared?: number;
  r?: number;
  rsquared?: number;
}

export interface RegressionEvaluation {
  /** Fitted values by the LaTeX form of the parameter's name. */
  parameters: Record<string, number>;
  residualVariable: string;
  /** The table that could take a column of residuals. */
  residualSuggestionId?: string;
  shouldSuggestLogMode: boolean;
  isLinear: boolean;
  statistics: RegressionStatistics;
  parameterWarning: boolean;
}

export interface ImageDimensions {
  x: number[];
  y: number[];
  radianAngle: number[];
  width: number[];
  height: number[];
  opacity: number[];
}

export interface EvaluationState extends StyleEvaluation {
  operator?: string;
  /** Symbols for which sliders are offered. */
  variables?: string[];
  error?: PackedMessage | string;
  is_single_identifier?: boolean;
  rgb_value?: string | string[];
  move_strategy?: MoveStrategy;
  default_drag_mode?: DragMode;
  is_inequality?: boolean;
  assignment?: string;
  is_graphable?: boolean;
  expression_type?: ExpressionType;
  is_shade_between?: boolean;
  is_tableable?: boolean;
  table_info?: TableInfo;
  is_concrete_list?: boolean;
  constant_value?: number | boolean;
  is_evaluable?: boolean;
  zero_values?: { val: Value }[];
  is_regression?: boolean;
  regression?: RegressionEvaluation;
  is_discrete_distribution?: boolean;
  ttest_results?: { lessThan: number; greaterThan: number; notEqual: number };
  stats_results?: { min: number; q1: number; median: number; q3: number; max: number };
  depends_on_random_seed?: boolean;

  slider_min_number?: number;
  slider_max_number?: number;
  slider_step_number?: number;
  slider_min_valid?: boolean;
  slider_max_valid?: boolean;
  slider_step_valid?: boolean;
  is_slider?: boolean;
  raw_slider_latex?: string;
  is_slidable?: boolean;
  is_animatable?: boolean;

  domain_min_number?: number;
  domain_max_number?: number;
  domain_min_valid?: boolean;
  domain_max_valid?: boolean;
  viz_values?: { axisOffset: number; breadth: number };
  viz_valids?: { axisOffset: boolean; breadth: boolean };
  cdf_min_valid?: boolean;
  cdf_max_valid?: boolean;
  cdf_min_default?: number;
  cdf_max_default?: number;
  cdf_evaluation?: number;
  clickableinfo_data?: Record<string, ClickableRuleEvaluation>;

  /** Tables: one record a column. */
  column_data?: ColumnData[];

  /** Images. */
  errorMap?: Partial<Record<'center' | 'angle' | 'width' | 'height' | 'opacity', true>>;
  dimensions?: Partial<ImageDimensions>;
  center_reference_id?: string;
  center_reference_symbol?: string;
  center_is_point_literal?: boolean;

  /** Simulations. */
  fps?: number;
  fps_error?: PackedMessage;
}
