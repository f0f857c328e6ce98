/**
 * The side formulas of a statement: what the user types into its options. Each is parsed with the
 * statement, and evaluated after it for the graph.
 */
import { LineWidth, PointOpacity, PointSize } from '#core/types/styles';
import type { FunctionSpec } from '../distribution-spec';
import type { StyleEvaluation } from '../evaluation-state-record';
import type { Base } from '../parsenode/base';

/** A list has one value an element of the statement. */
export type StyleValue = number | number[];

type StyleField =
  | 'lineWidth'
  | 'lineOpacity'
  | 'pointOpacity'
  | 'pointSize'
  | 'fillOpacity'
  | 'labelSize'
  | 'labelAngle';
type StyleFormulas = { [Field in StyleField]?: Base };
/** NaN where the formula failed; angles are in radians. */
type ComputedStyles = { [Field in StyleField as `computed${Capitalize<Field>}`]?: StyleValue };

export interface ParsedClickableRule {
  ruleId: string;
  assignment?: Base;
  expression?: Base;
}

declare module '#core/math/parsenode/base' {
  interface Base {
    /** Of a statement: the label of each of its points, with the values filled in. */
    computedLabels?: string[];
  }
  interface MetaData extends StyleFormulas, ComputedStyles {
    /** The formulas whose symbols count as the statement's own when one of them changes. */
    extraDepNodes?: Base[];
    /** What the advice on the statement depends on besides. */
    lettersOfAdvice?: string;

    colorLatex?: Base;
    polarDomainMin?: Base;
    polarDomainMax?: Base;
    parametricDomainMin?: Base;
    parametricDomainMax?: Base;
    vizAxisOffset?: Base;
    vizBreadth?: Base;
    /** The distribution whose cumulative range is shown. */
    distributionSpec?: FunctionSpec;
    cdfMin?: Base;
    cdfMax?: Base;
    clickableRules?: ParsedClickableRule[];

    // What the others came to; `colorLatexValue` belongs here too.
    evaluatedDomainMin?: number;
    evaluatedDomainMax?: number;
    /** Whether the user gave a bound of a polar curve. */
    isExplicitDomain?: boolean;
    evaluatedAxisOffset?: number;
    evaluatedBreadth?: number;
    evaluatedCDFMin?: number;
    evaluatedCDFMax?: number;
  }
}

/** From the unit and direction of the option to radians, as graphs and images need them. */
export function angleInRadians(latex: string): string {
  return `-\\trigAngleMultiplier*(${latex})`;
}

interface StyleFormula {
  /** The field of the item's record, and of the metadata for the parsed formula. */
  field: StyleField;
  /** Of the seeds of random calls. */
  tag: string;
  computed: keyof ComputedStyles;
  validity: Extract<keyof StyleEvaluation, `${string}_valid`>;
  /** The value without a formula; NaN leaves the choice to the graph paper. */
  default: number;
  rewrite?: (latex: string) => string;
}

export const styleFormulas: readonly StyleFormula[] = [
  {
    field: 'lineWidth',
    tag: 'lw',
    computed: 'computedLineWidth',
    validity: 'line_width_valid',
    default: LineWidth.DEFAULT,
  },
  {
    field: 'lineOpacity',
    tag: 'lo',
    computed: 'computedLineOpacity',
    validity: 'line_opacity_valid',
    default: Number.NaN,
  },
  {
    field: 'pointOpacity',
    tag: 'po',
    computed: 'computedPointOpacity',
    validity: 'point_opacity_valid',
    default: PointOpacity.DEFAULT,
  },
  {
    field: 'pointSize',
    tag: 'ps',
    computed: 'computedPointSize',
    validity: 'point_size_valid',
    default: PointSize.DEFAULT,
  },
  {
    field: 'fillOpacity',
    tag: 'fo',
    computed: 'computedFillOpacity',
    validity: 'fill_opacity_valid',
    default: Number.NaN,
  },
  {
    field: 'labelSize',
    tag: 'ls',
    computed: 'computedLabelSize',
    validity: 'label_size_valid',
    default: 1,
  },
  {
    field: 'labelAngle',
    tag: 'la',
    computed: 'computedLabelAngle',
    validity: 'label_angle_valid',
    default: 0,
    rewrite: angleInRadians,
  },
];
