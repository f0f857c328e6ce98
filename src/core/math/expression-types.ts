/** What a statement draws, and which of points, lines and fill it shows unless told otherwise. */

export const ExpressionType = {
  X_OR_Y: 'X_OR_Y',
  SINGLE_POINT: 'SINGLE_POINT',
  POINT_LIST: 'POINT_LIST',
  PARAMETRIC: 'PARAMETRIC',
  POLAR: 'POLAR',
  IMPLICIT: 'IMPLICIT',
  POLYGON: 'POLYGON',
  HISTOGRAM: 'HISTOGRAM',
  DOTPLOT: 'DOTPLOT',
  BOXPLOT: 'BOXPLOT',
  TTEST: 'TTEST',
  STATS: 'STATS',
  CUBE: 'CUBE',
  SPHERE: 'SPHERE',
} as const;
export type ExpressionType = keyof typeof ExpressionType;

export interface ExpressionDisplay {
  points: boolean;
  lines: boolean;
  fill: boolean;
}

const display = (points: boolean, lines: boolean, fill: boolean) => ({ points, lines, fill });

export const EXPRESSION_PROP_DEFAULTS: Record<ExpressionType, ExpressionDisplay> = {
  X_OR_Y: display(false, true, false),
  SINGLE_POINT: display(true, false, false),
  POINT_LIST: display(true, false, false),
  PARAMETRIC: display(false, true, false),
  POLAR: display(false, true, false),
  IMPLICIT: display(false, true, false),
  POLYGON: display(false, true, true),
  HISTOGRAM: display(false, true, true),
  DOTPLOT: display(true, false, false),
  BOXPLOT: display(false, true, false),
  TTEST: display(false, false, false),
  STATS: display(false, false, false),
  CUBE: display(false, false, true),
  SPHERE: display(false, false, true),
};

const clickable: ReadonlySet<ExpressionType | undefined> = new Set([
  'X_OR_Y',
  'SINGLE_POINT',
  'POINT_LIST',
  'PARAMETRIC',
  'POLAR',
  'IMPLICIT',
  'POLYGON',
]);

/** Whether a statement of this type can react to clicks on its graph. */
export function isClickableExpressionType(type: ExpressionType | undefined): boolean {
  return clickable.has(type);
}

/** What is really drawn: the choices of the user, as far as the type knows them. */
export function getReconciledExpressionProps(
  type: ExpressionType | undefined,
  choices: Partial<ExpressionDisplay>,
): ExpressionDisplay {
  if (type === undefined) return display(false, false, false);
  if (type === 'SINGLE_POINT') return display(true, false, false);
  const defaults = EXPRESSION_PROP_DEFAULTS[type];
  const lines = choices.lines ?? defaults.lines;
  return type === 'POINT_LIST' || type === 'DOTPLOT'
    ? display(choices.points ?? defaults.points, lines, false)
    : display(false, lines, choices.fill ?? defaults.fill);
}
