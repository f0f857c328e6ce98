/*
 * Decides which symbols a statement may define and which variables make which graph, for
 * calculators that draw in the plane and in space. Both policies spread the result of commonRules,
 * which is given a test for the axes and, in the plane, a wider one for coordinates; entries after
 * the spread add to it or override it. Variable lists are mostly judged by isPair, isCurveIn and
 * isSurfaceOver, for which order doesn't matter.
 */
import { GraphMode } from '#core/types/graphmode';
import builtinframe from './builtinframe';
import { type GraphingPolicy, isAnsSymbol, isTmpSymbol } from './policy';

type Symbols = readonly string[];

const isXOrY = (symbol: string) => symbol === 'x' || symbol === 'y';
const isXYOrR = (symbol: string) => isXOrY(symbol) || symbol === 'r';
const isXYOrZ = (symbol: string) => isXOrY(symbol) || symbol === 'z';
const never = () => false;

/** Whether the symbols are exactly these two, in either order. */
function isPair(symbols: Symbols, one: string, other: string): boolean {
  // The length refuses a third symbol, and the two lookups refuse a doubled one: x, x has the
  // length but lacks y.
  return symbols.length === 2 && symbols.includes(one) && symbols.includes(other);
}

/**
 * What graphs in the plane and in space have in common. No statement defines an axis or a further
 * coordinate, but the axes can be typed as sliders.
 */
function commonRules(isAxis: (symbol: string) => boolean, isCoordinate = isAxis) {
  const assignmentForbidden = (symbol: string) =>
    isCoordinate(symbol) || isTmpSymbol(symbol) || builtinframe.has(symbol);
  // Stricter than assignmentForbidden by the ans symbols: a definition may take ans_1, but it
  // can't be a slider.
  const canDefine = (symbol: string) => !isAnsSymbol(symbol) && !assignmentForbidden(symbol);
  return {
    assignmentForbidden,
    // Axes are let in past canDefine, which refuses them. So x = 3 can be a slider, while an
    // undefined x is not offered one below.
    isValidSlider: (symbol: string) => isAxis(symbol) || canDefine(symbol),
    sliderVariables: (symbols: Symbols) => symbols.filter(canDefine),
    graphingEnabled: () => true,
    ansEnabled: never,
    validParametricVariable: (symbol: string) => symbol === 't',
    validParametricVariables: (symbols: Symbols) => symbols.length === 1 && symbols[0] === 't',
    implicitIndependent: () => 'x',
    disabledFeatures: () => [],
  };
}

/**
 * theta is a coordinate but no axis, so it can be neither defined nor a slider. r is missing here
 * because it is an ordinary name unless theta stands beside it.
 */
const inPlane = commonRules(isXOrY, (symbol) => isXOrY(symbol) || symbol === 'theta');

export const PolicyGraphing: GraphingPolicy = {
  ...inPlane,
  dimensions: () => 2,
  // theta has to be looked for in the full list, since the common filter has already removed it
  // from its result.
  sliderVariables(symbols) {
    const isPolar = symbols.includes('theta');
    return inPlane.sliderVariables(symbols).filter((symbol) => !(isPolar && symbol === 'r'));
  },
  validRegressionParameter: (symbol) => !isXOrY(symbol),
  validLHS: (symbol) => symbol !== 'theta',
  unplottablePolarFunction: (symbol, dependencies) =>
    symbol === 'theta' && dependencies.includes('r'),
  validDoubleInequalitySymbol: isXOrY,
  // An empty list passes, as `every` holds for it.
  validDoubleInequalityVariables: (symbols) => symbols.length <= 2 && symbols.every(isXOrY),
  validExpressionVariables: (symbols) => symbols.length === 1 && symbols[0] === 'x',
  validSolvedVariable: isXYOrR,
  // Unlike an inequality, an implicit relation may be without variables; isCurveIn refuses the
  // empty list.
  validImplicitVariables: (symbols) => symbols.length === 0 || isCurveIn(symbols),
  graphableListVariables: (symbol, dependency = '') => isXYOrR(symbol) || isXOrY(dependency),
  validInequalityVariables: isCurveIn,
  // Refuses y_ followed by a digit, wherever it stands in the symbol: y_1 fails, y_a passes.
  validFirstColumnVariable: (symbol) =>
    !['y', 'r', 'theta'].includes(symbol) && !/y_\d/.test(symbol),
  complicatedPolarImplicit: (symbol, order) =>
    symbol === 'theta' || (symbol === 'r' && order !== 1),
  constantGraphMode(symbol) {
    if (symbol === 'x') return GraphMode.X;
    return symbol === 'r' ? GraphMode.POLAR : GraphMode.Y;
  },
  // Only the first dependency counts. Without one, the symbol alone decides, and r gives Y here,
  // though constantGraphMode answers POLAR for it.
  graphMode(symbol, [dependency]) {
    if (dependency === 'y' || symbol === 'x') return GraphMode.X;
    return symbol === 'r' && dependency === 'theta' ? GraphMode.POLAR : GraphMode.Y;
  },
  tableableAsConstant: (symbol) => !['x', 'r', 'theta'].includes(symbol),
  implicitDependency(symbols) {
    if (symbols.length !== 1) return 'y';
    if (symbols[0] === 'theta') return 'r';
    return symbols[0] === 'y' ? 'x' : 'y';
  },
  graphableAsConstant: isXYOrR,
};

/**
 * Must stay a function declaration: PolicyGraphing takes it as a value while the module loads,
 * before this place is reached.
 */
function isCurveIn(symbols: Symbols): boolean {
  if (symbols.length === 1) return isXYOrR(symbols[0]);
  return isPair(symbols, 'x', 'y') || isPair(symbols, 'r', 'theta');
}

/** Surfaces z = f(x, y), solids and parametric curves in space; nothing implicit, polar or fitted. */
export const PolicyGraphing3D: GraphingPolicy = {
  ...commonRules(isXYOrZ),
  dimensions: () => 3,
  validRegressionParameter: never,
  validLHS: () => true,
  unplottablePolarFunction: never,
  validDoubleInequalitySymbol: never,
  validDoubleInequalityVariables: never,
  validExpressionVariables: isSurfaceOver,
  validSolvedVariable: isXYOrZ,
  validImplicitVariables: never,
  graphableListVariables: (symbol, dependency = '') => isXOrY(symbol) || isXOrY(dependency),
  validInequalityVariables: never,
  validFirstColumnVariable: never,
  complicatedPolarImplicit: never,
  constantGraphMode: () => GraphMode.Z_3D,
  // Without dependencies even z gives NONE, so a constant z has to be asked of constantGraphMode.
  graphMode: (symbol, dependencies) =>
    symbol === 'z' && isSurfaceOver(dependencies) ? GraphMode.Z_3D : GraphMode.NONE,
  tableableAsConstant: (symbol) => symbol !== 'x' && symbol !== 'r',
  // Gives the axis that a pair leaves out, as y for x and z; whatever is no such pair gives z.
  implicitDependency(symbols) {
    if (isPair(symbols, 'x', 'z')) return 'y';
    return isPair(symbols, 'y', 'z') ? 'x' : 'z';
  },
  graphableAsConstant: (symbol) => symbol === 'z',
};

/**
 * One axis is enough, as in z = x²; an empty list is not. Hoisting matters here as for isCurveIn.
 */
function isSurfaceOver(symbols: Symbols): boolean {
  return isPair(symbols, 'x', 'y') || (symbols.length === 1 && isXOrY(symbols[0]));
}
