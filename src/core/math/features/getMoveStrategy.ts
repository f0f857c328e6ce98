/**
 * Feature: how a drag moves a point or an image. A coordinate that is written as a number is changed
 * in the text of the statement; one that follows a slider moves the slider.
 */
import {
  Assignment,
  Base,
  Constant,
  Expression,
  FreeVariable,
  Identifier,
  Image,
  OrderedPair,
} from '#parsenodes';
import type { EvaluationState, MoveStrategy, MoveStrategyEntry } from '../evaluation-state-record';
import { type CompiledFunction, dehydrateCompiledFunction } from '../functions';
import { ErrorNode } from '../parsenode/base';
import type { GraphingPolicy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import { coefficientValues } from './polynomialcoefficients';

/** The latest analysis of each statement, as far as it is read here. */
type Analyses = ReadonlyMap<string, { readonly evaluationState: EvaluationState }>;

declare module '#core/math/parsenode/base' {
  interface Base {
    /** One entry a coordinate; absent when nothing can be dragged. */
    getMoveStrategy(
      policy: GraphingPolicy,
      frame: SymbolFrame,
      concreteTree: Base,
      analyses: Analyses,
    ): MoveStrategy | undefined;
    /** Of the centre of an image: the statement that defines it. */
    referencedStatementId?: string;
  }
}

export function install(): void {
  Base.prototype.getMoveStrategy = () => undefined;
  Assignment.prototype.getMoveStrategy = function (...args) {
    const { _expression } = this;
    return _expression instanceof OrderedPair ? _expression.getMoveStrategy(...args) : undefined;
  };

  OrderedPair.prototype.getMoveStrategy = function (policy, frame, concreteTree, analyses) {
    const isFixedPoint =
      concreteTree instanceof OrderedPair && concreteTree.getDependencies().length === 0;
    if (!isFixedPoint) return undefined;
    const sliders = findSliders(this, analyses);
    const coordinates = this.args.map((arg) => probe(arg, policy, frame, sliders));
    const strategy = moveCoordinates(coordinates);
    return strategy.some(canMove) ? strategy : followSlider(coordinates, sliders);
  };

  Image.prototype.getMoveStrategy = function (policy, frame, concreteTree, analyses) {
    if (!isFixedImage((concreteTree as Image).parts)) return undefined;
    const { center, width, height } = this.parts;
    if (center instanceof Identifier) {
      center.referencedStatementId = findDefinition(center._symbol, analyses);
    }
    const sliders = findSliders(this, analyses);
    const position = center instanceof OrderedPair ? center.args : [undefined, undefined];
    // The position chooses its sliders before the size does.
    const [x, y, ...size] = moveCoordinates(
      [...position, width as Expression, height as Expression].map(
        (formula) => formula && probe(formula, policy, frame, sliders),
      ),
    );
    const strategy = [...size, x, y];
    return strategy.some(canMove) ? strategy : undefined;
  };
}

function canMove({ type }: MoveStrategyEntry): boolean {
  return type !== 'none';
}

function isFixedImage({ center, radianAngle, width, height, opacity }: Image['parts']): boolean {
  return (
    center instanceof OrderedPair &&
    [...center.args, radianAngle, width, height, opacity].every((node) => node.isConstant)
  );
}

function findDefinition(symbol: string, analyses: Analyses): string | undefined {
  for (const [id, { evaluationState }] of analyses) {
    if (evaluationState.assignment === symbol) return id;
  }
  return undefined;
}

interface Slider {
  id: string;
  state: EvaluationState;
}

/** The sliders that the node names, by their symbols. */
function findSliders(node: Base, analyses: Analyses): Map<string, Slider> {
  const sliders = new Map<string, Slider>();
  for (const [id, { evaluationState: state }] of analyses) {
    const { assignment, is_slidable } = state;
    if (is_slidable && assignment !== undefined && node.dependsOn(assignment)) {
      sliders.set(assignment, { id, state });
    }
  }
  return sliders;
}

/** A coordinate as a function of one slider, all other symbols having their values. */
interface Dependence {
  id: string;
  tree: Expression | ErrorNode;
  /** The order of the polynomial; infinite when it is none. */
  order: number;
}

interface Coordinate {
  node: Expression;
  bySlider: ReadonlyMap<string, Dependence>;
}

function probe(
  node: Expression,
  policy: GraphingPolicy,
  frame: SymbolFrame,
  sliders: ReadonlyMap<string, Slider>,
): Coordinate {
  const bySlider = new Map<string, Dependence>();
  for (const [symbol, { id }] of sliders) {
    const local = frame.bind([[symbol, new FreeVariable(symbol)]]);
    const tree = node.tryGetConcreteTree(policy, local);
    const order =
      tree instanceof ErrorNode ? Number.POSITIVE_INFINITY : tree.polynomialOrder(symbol);
    bySlider.set(symbol, { id, tree, order });
  }
  return { node, bySlider };
}

/** The entries of the coordinates. Each slider moves the first that it can, and no other. */
function moveCoordinates(coordinates: readonly (Coordinate | undefined)[]): MoveStrategy {
  const used = new Set<string>();
  const blocked = new Set<string>();
  return coordinates.map((coordinate): MoveStrategyEntry => {
    if (!coordinate) return { type: 'none', inputString: '' };
    const inputString = coordinate.node.getInputString();
    if (coordinate.node instanceof Constant) return { type: 'updateCoordinate', inputString };
    const match = matchLinearly(coordinate, used, blocked);
    if (!match) return { type: 'none', inputString };

    used.add(match.symbol);
    for (const [symbol, { order }] of coordinate.bySlider) if (order !== 0) blocked.add(symbol);
    const { id, coefficients } = match;
    return { type: 'updateSlider', inputString, id, coefficients };
  });
}

/** The last slider in the formula that the coordinate is linear in, and how it follows a drag. */
function matchLinearly(
  { node, bySlider }: Coordinate,
  used: ReadonlySet<string>,
  blocked: ReadonlySet<string>,
): { symbol: string; id: string; coefficients: [number, number] } | undefined {
  const symbols = node.getDependencies();
  if (symbols.some((symbol) => used.has(symbol))) return undefined;
  for (const symbol of [...symbols].reverse()) {
    const dependence = bySlider.get(symbol);
    if (dependence?.order !== 1 || blocked.has(symbol)) continue;
    const [offset, slope = 0] = coefficientValues(dependence.tree as Expression, symbol);
    if (Number.isFinite(offset) && Number.isFinite(slope) && slope !== 0) {
      return { symbol, id: dependence.id, coefficients: [0 - offset / slope, 1 / slope] };
    }
  }
  return undefined;
}

/** A point such as (cos a, sin a), which moves along a curve as its only slider does. */
function followSlider(
  coordinates: readonly Coordinate[],
  sliders: ReadonlyMap<string, Slider>,
): MoveStrategy | undefined {
  if (sliders.size !== 1) return undefined;
  const [[symbol, { id, state }]] = sliders;
  const trees = coordinates.map(({ bySlider }) => bySlider.get(symbol)?.tree);
  if (!trees.every((tree) => tree instanceof Expression)) return undefined;
  const [x, y] = coordinates.map(({ node }) => node.getInputString());
  const compiled = compilePoint(trees, symbol);
  if (!compiled) return undefined;
  return [
    {
      type: 'updateSliderNonlinear',
      inputString: x,
      id,
      initialValue: state.constant_value as number,
      min: state.slider_min_number,
      max: state.slider_max_number,
      compiled,
    },
    { type: 'none', inputString: y },
  ];
}

/** Undefined when there is no code for the coordinates: such a point just can't be dragged. */
function compilePoint(
  coordinates: readonly Expression[],
  symbol: string,
): CompiledFunction<[number, number]> | undefined {
  let compiled: CompiledFunction<[number, number]>;
  try {
    compiled = new OrderedPair(coordinates).getCompiledFunction([symbol]);
  } catch {
    return undefined;
  }
  dehydrateCompiledFunction(compiled);
  return compiled;
}
