/** Questions about one item of the list, by which the guided tours find out what the user has done. */
import { classifyBranchConic } from '#core/math/conics';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { SketchBranch } from '#core/math/sketch-branch';
import type { GraphSketch } from '#graphing/graphsketch';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import * as List from '#graphing-calc/models/list';
import { parse } from '#parser';

/** The sketch is that of the item, unless it is hidden. */
export type Predicate = (item: ItemModel, sketch?: GraphSketch) => boolean;

// What kind of item it is

export const EXP: Predicate = (item) => item.type === 'expression';

export const TABLE: Predicate = (item) => item.type === 'table';

export const FOCUSED_EXP: Predicate = (item) =>
  item.type === 'expression' && List.isItemSelected(item);

export const FOCUSED_OR_EMPTY_EXP: Predicate = (item) => FOCUSED_EXP(item) || isEmptyExp(item);

// What is written in it

export const DEPENDS_ON =
  (symbol: string): Predicate =>
  (item) => {
    const latex = getLatex(item);
    return latex !== '' && parse(latex).getDependencies().includes(symbol);
  };

export const DEFINES =
  (symbol: string): Predicate =>
  (item) => {
    const latex = getLatex(item);
    return latex !== '' && parse(latex).getExports().includes(symbol);
  };

/** At least so many of its symbols have no definition. */
export const HAS_N_DEPENDENCIES =
  (count: number): Predicate =>
  (item) =>
    item.type === 'expression' && (item.formula.variables?.length ?? 0) >= count;

export const RESTRICTED: Predicate = (item) => /\\left\\{.+\\right\\}/s.test(getLatex(item));

// What the engine says of it

export const HAS_ERROR: Predicate = (item) =>
  'error' in item && item.error !== undefined && !isEmptyExp(item);

export const GRAPHABLE_EXP: Predicate = (item) => getFormula(item)?.is_graphable === true;

export const TABLEABLE_EXP: Predicate = (item) =>
  GRAPHABLE_EXP(item) && getFormula(item)?.is_tableable === true;

export const EVALUATION: Predicate = (item) =>
  getFormula(item)?.is_evaluable === true && hasFiniteValue(item);

export const HAS_DEPENDENT_Y: Predicate = (item) => getFormula(item)?.assignment === 'y';

export const REGRESSION: Predicate = (item) => getFormula(item)?.regression !== undefined;

// Its graph

export const COMPLEX_EXP: Predicate = (item, sketch) =>
  item.type === 'expression' &&
  GRAPHABLE_EXP(item) &&
  sketch?.branches[0] !== undefined &&
  classify(sketch.branches[0]) !== 'line';

export const NONCONSTANT_LINE: Predicate = (item, sketch) =>
  sketch?.branches[0] !== undefined &&
  classify(sketch.branches[0]) === 'line' &&
  !hasFiniteValue(item);

export const RESTRICTED_LINE: Predicate = (item, sketch) =>
  NONCONSTANT_LINE(item, sketch) && RESTRICTED(item);

export const EXP_NOT_RESTRICTED_LINE: Predicate = (item, sketch) =>
  EXP(item) && !RESTRICTED_LINE(item, sketch);

export const PARABOLA: Predicate = (_item, sketch) =>
  sketch?.branches.some((branch) => classify(branch) === 'parabola') ?? false;

/** Any parabola but y = x². */
export const SHIFTED_PARABOLA: Predicate = (item, sketch) => {
  const f = sketch?.branches[0]?.compiled?.fn;
  return f !== undefined && PARABOLA(item, sketch) && (f(0) !== 0 || f(1) !== 1);
};

// Sliders

export const SLIDER: Predicate = (item) =>
  item.type === 'expression' && item.sliderExists && !GRAPHABLE_EXP(item);

export const ANIMATING_SLIDER: Predicate = (item) =>
  item.type === 'expression' && item.sliderExists && item.slider.isPlaying;

/** Not at the value that new sliders have. */
export const SLID_SLIDER: Predicate = (item) =>
  item.type === 'expression' && SLIDER(item) && Expression.getSliderValue(item) !== 1;

// Columns of a table, after the first. The blank one at its end is of neither kind.

export const HAS_DATA_COLUMN: Predicate = (item) =>
  item.type === 'table' && item.columnModels.slice(1).some((column) => column.discrete === true);

export const HAS_FUNCTION_COLUMN: Predicate = (item) =>
  item.type === 'table' &&
  item.columnModels.slice(1).some(({ discrete, latex }) => discrete === false && latex !== '');

export function getLatex(item: ItemModel): string {
  return item.type === 'expression' ? item.latex : '';
}

function isEmptyExp(item: ItemModel): boolean {
  return item.type === 'expression' && Expression.isEmpty(item);
}

function getFormula(item: ItemModel): EvaluationState | undefined {
  return 'formula' in item ? item.formula : undefined;
}

function hasFiniteValue(item: ItemModel): boolean {
  return Number.isFinite(getFormula(item)?.constant_value);
}

/** Pairs, of which the branches of points consist, are no conic. */
function classify({ segments = [] }: SketchBranch) {
  return classifyBranchConic(segments as number[][]);
}
