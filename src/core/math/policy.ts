import type { GraphMode } from '#core/types/graphmode';

/**
 * The rules of one calculator kind. The math language asks a policy wherever the kinds differ and
 * never which calculator it serves. Policies hold no state; each answer follows from the question.
 */
export interface Policy {
  /** Whether no statement may define the symbol. */
  assignmentForbidden(symbol: string): boolean;
  /** Whether an assignment of a plain number to the symbol becomes a slider. */
  isValidSlider(symbol: string): boolean;
  /** Those of the undefined symbols for which the user is offered a slider, in the given order. */
  sliderVariables(symbols: readonly string[]): string[];
  graphingEnabled(): boolean;
  /** Whether `ans` stands for the answer of the line before. */
  ansEnabled(): boolean;
  /** The names of the node classes that the parser must refuse. The list is shared: don't change it. */
  disabledFeatures(): readonly string[];
  /** How many coordinates a point has; only the graphing kinds fix it. */
  dimensions?(): 2 | 3;
}

/** What only the analysis of graphing calculators asks: which variables make which kind of graph. */
export interface GraphingPolicy extends Policy {
  dimensions(): 2 | 3;
  validRegressionParameter(symbol: string): boolean;
  /** Whether the symbol may stand alone on the left of an equation that defines or plots it. */
  validLHS(symbol: string): boolean;
  unplottablePolarFunction(symbol: string, dependencies: readonly string[]): boolean;
  /** Whether the symbol may stand in the middle of a double inequality. */
  validDoubleInequalitySymbol(symbol: string): boolean;
  validDoubleInequalityVariables(symbols: readonly string[]): boolean;
  /** Whether a bare expression of these variables has a graph. */
  validExpressionVariables(symbols: readonly string[]): boolean;
  /** Whether an equation may be solved for the symbol. */
  validSolvedVariable(symbol: string): boolean;
  validImplicitVariables(symbols: readonly string[]): boolean;
  /** Whether symbol = (a list depending on `dependency`) is drawn as one curve an element. */
  graphableListVariables(symbol: string, dependency?: string): boolean;
  validParametricVariable(symbol: string): boolean;
  validParametricVariables(symbols: readonly string[]): boolean;
  validInequalityVariables(symbols: readonly string[]): boolean;
  /** Whether the symbol may head the first column of a table. */
  validFirstColumnVariable(symbol: string): boolean;
  /** Whether a polar equation that can only be solved for this symbol, at this order, is given up. */
  complicatedPolarImplicit(symbol: string, order: number): boolean;
  /** The graph mode of symbol = constant. */
  constantGraphMode(symbol: string): GraphMode;
  /** The graph mode of symbol = (an expression of the dependencies). */
  graphMode(symbol: string, dependencies: readonly string[]): GraphMode;
  tableableAsConstant(symbol: string): boolean;
  implicitIndependent(symbol?: string): string;
  /** The variable that an expression of these symbols gives when it stands without a left side. */
  implicitDependency(symbols: readonly string[]): string;
  graphableAsConstant(symbol: string): boolean;
}

/** A temporary of generated code; no user symbol may begin like one. */
export function isTmpSymbol(symbol: string): boolean {
  return symbol.startsWith('tmp');
}

/** The answer of a line of a basic calculator. */
export function isAnsSymbol(symbol: string): boolean {
  return symbol.startsWith('ans');
}

const disabledFeatures = [
  'Sum',
  'Product',
  'Integral',
  'List',
  'Derivative',
  'Piecewise',
  'Exponent',
  'PercentOf',
];

/**
 * The rules for constant sub-expressions that belong to no statement. Calculators without a graph differ
 * from them in little.
 */
export const defaultPolicy: Policy = {
  assignmentForbidden: () => true,
  isValidSlider: () => false,
  sliderVariables: () => [],
  graphingEnabled: () => false,
  ansEnabled: () => false,
  disabledFeatures: () => disabledFeatures,
};
