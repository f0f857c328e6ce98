/**
 * The lines that a solved equation or inequality has besides its branches: xy = 0 is solved for y, as y = 0,
 * but where x is 0 any y will do.
 */
import { GraphMode } from '#core/types/graphmode';
import { Add, Constant, type Expression, Multiply, type SolvedEquation } from '#parsenodes';
import builtinframe from '../../builtinframe';
import type { SamplingView } from '../../change-set';
import { type ComparatorOperator, get, table } from '../../comparators';
import { compileElement } from '../../compiled-elements';
import type { SolvedElement } from '../../parsenode/solutions';
import { computeDomain, computeGraphData, sampleXY } from '../../plotter';
import type { Callable } from '../../poi';
import { defaultPolicy } from '../../policy';
import type { SketchBranch } from '../../sketch-branch';
import type { GraphInfo } from '../getgraphinfo';
import { requestBranch } from './curves';
import { countBranches, type Drawing, showsLines } from './options';

/** At a zero a coefficient is smaller than this share of its values a sample further on. */
const zeroShare = 1e-9;

interface CrossLine {
  /** A function of the solved variable. */
  line: Expression;
  graphMode: GraphMode;
  /** The number of the element that has it. */
  index: number;
}

export function graphCrossLines(drawing: Drawing, equation: SolvedEquation): SketchBranch[] {
  const { statement, view, info } = drawing;
  const operator = get(table[info.operator as ComparatorOperator].inclusive, 0);
  const count = countBranches(statement, [
    'computedLineWidth',
    'computedLineOpacity',
    'colorLatexValue',
  ]);
  const lines = findCrossLines(view, info, equation).filter(({ index }) => index < count);
  return lines.map(({ line, graphMode, index }): SketchBranch => {
    const across: Drawing = { ...drawing, info: { ...info, graphMode }, branchesPerElement: 1 };
    const branch = { ...computeGraphData(requestBranch(across, line, index)), operator };
    return showsLines(statement) ? branch : { ...branch, lineWidth: 0 };
  });
}

export function findCrossLines(
  view: SamplingView,
  info: GraphInfo,
  { _symbol: symbol, elements }: SolvedEquation,
): CrossLine[] {
  if (symbol !== 'x' && symbol !== 'y') return [];
  const [other, graphMode] = symbol === 'y' ? ['x', GraphMode.X] : ['y', GraphMode.Y];
  return elements.flatMap(({ difference, coefficients }, index) =>
    findCommonZeros(view, info, coefficients).map((place) => {
      return { line: makeLine(difference, other, new Constant(place)), graphMode, index };
    }),
  );
}

/** The place as a function of the solved variable, undefined where the equation is. */
function makeLine(difference: Expression, symbol: string, place: Constant): Expression {
  const along = difference.substitute(new Map([[symbol, place]]));
  const nothing = new Multiply([new Constant(0), along]);
  return new Add([place, nothing]).getConcreteTree(defaultPolicy, builtinframe);
}

/** Where in the view all coefficients are 0. */
function findCommonZeros(
  view: SamplingView,
  info: GraphInfo,
  coefficients: SolvedElement['coefficients'],
): number[] {
  // A constant one never vanishes: so it is in most equations.
  if (coefficients.some((coefficient) => coefficient.getDependencies().length !== 1)) return [];
  const functions = coefficients.map((coefficient): Callable => compileElement(coefficient).fn);
  const domain = functions.length > 0 && computeDomain(view, info, functions[0]);
  if (!domain) return [];
  const { zeros, extrema } = sampleXY(functions[0], domain).poi;
  const vanishes = (fn: Callable, t: number) => {
    const nearby = [t - domain.step, t + domain.step].map((place) => Math.abs(fn(place)));
    // A function may end where it is 0.
    return Math.abs(fn(t)) <= zeroShare * Math.max(...nearby.filter(Number.isFinite));
  };
  return [...zeros.x, ...extrema.x].filter((t) => functions.every((fn) => vanishes(fn, t)));
}
