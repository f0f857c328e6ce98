/** Solved inequalities: their borders as curves, and the regions between two borders. */
import { type Expression, List } from '#parsenodes';
import { type ComparatorOperator, get, table } from '../../comparators';
import { elementsOf } from '../../compiled-elements';
import { computeGraphData, polygonsFromSegments, type SampledBranch } from '../../plotter';
import type { SketchBranch } from '../../sketch-branch';
import { fill, requestBranch } from './curves';
import { countBranches, type Drawing, pick, showsLines } from './options';

/**
 * Which side each of the four borders of an element shades: all below the first and all above the last.
 * The region between the two in the middle is a fill of its own.
 */
const directions = [-1, 0, 0, 1];

export function graphInequality(
  drawing: Drawing,
  solutions: Expression,
  operator: ComparatorOperator,
): SketchBranch[] {
  const { statement, policy, branchesPerElement } = drawing;
  const count = countBranches(
    statement,
    ['computedLineWidth', 'computedLineOpacity', 'computedFillOpacity', 'colorLatexValue'],
    branchesPerElement,
  );
  const curves = elementsOf(policy, solutions)
    .slice(0, count)
    .map((solution, index): SampledBranch => {
      const curve = computeGraphData(requestBranch(drawing, solution, index));
      const { computedFillOpacity } = statement.metaData ?? {};
      return {
        ...withLineSetting(drawing, curve),
        fillOpacity: pick(computedFillOpacity, index, branchesPerElement),
        operator: get(table[operator].inclusive, directions[index % directions.length]),
      };
    });
  const branches: SketchBranch[] = [];
  for (let index = 0; index < curves.length; index += directions.length) {
    const borders = curves.slice(index, index + directions.length);
    branches.push(...borders, fillBetween(drawing, borders[1], borders[2], index));
  }
  return branches;
}

/** The two curves of a band and what lies between them, for each element. */
export function graphDoubleInequality(
  drawing: Drawing,
  bounds: readonly Expression[],
  operators: readonly ComparatorOperator[],
): SketchBranch[] {
  const { statement, policy } = drawing;
  const count = countBranches(statement, [
    'colorLatexValue',
    'computedFillOpacity',
    ...(showsLines(statement) ? (['computedLineWidth', 'computedLineOpacity'] as const) : []),
  ]);
  const branches: SketchBranch[] = [];
  List.eachArgs(policy, bounds, (pair, index = 0) => {
    if (index >= count) return;
    const [lower, upper] = pair.map((bound, side) => ({
      ...withLineSetting(drawing, computeGraphData(requestBranch(drawing, bound, index))),
      operator: get(table[operators[side]].inclusive, 0),
    }));
    const { lineOpacity } = lower;
    branches.push(lower, upper, { ...fillBetween(drawing, lower, upper, index), lineOpacity });
  });
  return branches;
}

function withLineSetting({ statement }: Drawing, curve: SampledBranch): SampledBranch {
  return showsLines(statement) ? curve : { ...curve, lineWidth: 0 };
}

function fillBetween(
  drawing: Drawing,
  lower: SampledBranch,
  upper: SampledBranch,
  index: number,
): SketchBranch {
  const { graphMode } = lower;
  const outlines = polygonsFromSegments(lower.segments ?? [], upper.segments ?? [], graphMode);
  return fill(drawing, outlines, index);
}
