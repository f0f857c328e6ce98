import { GraphMode } from '#core/types/graphmode';
import builtinframe from './builtinframe';
import { type GraphingPolicy, isAnsSymbol, isTmpSymbol } from './policy';

/** Whether the symbols are exactly these two, in either order. */
function isPair(symbols: readonly string[], one: string, other: string): boolean {
  const [a, b] = symbols;
  return symbols.length === 2 && ((a === one && b === other) || (a === other && b === one));
}

/** What graphs in the plane and in space have in common. */
class AnyGraphing {
  graphingEnabled(): boolean {
    return true;
  }

  ansEnabled(): boolean {
    return false;
  }

  validParametricVariable(symbol: string): boolean {
    return symbol === 't';
  }

  validParametricVariables(symbols: readonly string[]): boolean {
    return symbols.length === 1 && this.validParametricVariable(symbols[0]);
  }

  implicitIndependent(): string {
    return 'x';
  }

  disabledFeatures(): readonly string[] {
    return [];
  }
}

class Policy2D extends AnyGraphing implements GraphingPolicy {
  dimensions(): 2 {
    return 2;
  }

  assignmentForbidden(symbol: string): boolean {
    return (
      symbol === 'x' ||
      symbol === 'y' ||
      symbol === 'theta' ||
      isTmpSymbol(symbol) ||
      builtinframe.has(symbol)
    );
  }

  isValidSlider(symbol: string): boolean {
    if (symbol === 'x' || symbol === 'y') return true;
    return !isAnsSymbol(symbol) && !this.assignmentForbidden(symbol);
  }

  sliderVariables(symbols: readonly string[]): string[] {
    const isPolar = symbols.includes('theta');
    return symbols.filter(
      (symbol) =>
        !(isPolar && symbol === 'r') && !isAnsSymbol(symbol) && !this.assignmentForbidden(symbol),
    );
  }

  validRegressionParameter(symbol: string): boolean {
    return symbol !== 'x' && symbol !== 'y';
  }

  validLHS(symbol: string): boolean {
    return symbol !== 'theta';
  }

  unplottablePolarFunction(symbol: string, dependencies: readonly string[]): boolean {
    return symbol === 'theta' && dependencies.includes('r');
  }

  validDoubleInequalitySymbol(symbol: string): boolean {
    return symbol === 'x' || symbol === 'y';
  }

  validDoubleInequalityVariables(symbols: readonly string[]): boolean {
    return symbols.length <= 2 && symbols.every((symbol) => symbol === 'x' || symbol === 'y');
  }

  validExpressionVariables(symbols: readonly string[]): boolean {
    return symbols.length === 1 && symbols[0] === 'x';
  }

  validSolvedVariable(symbol: string): boolean {
    return symbol === 'x' || symbol === 'y' || symbol === 'r';
  }

  validImplicitVariables(symbols: readonly string[]): boolean {
    return symbols.length === 0 || this.validInequalityVariables(symbols);
  }

  graphableListVariables(symbol: string, dependency?: string): boolean {
    return this.validSolvedVariable(symbol) || dependency === 'x' || dependency === 'y';
  }

  validInequalityVariables(symbols: readonly string[]): boolean {
    if (symbols.length === 1) return this.validSolvedVariable(symbols[0]);
    return isPair(symbols, 'x', 'y') || isPair(symbols, 'r', 'theta');
  }

  validFirstColumnVariable(symbol: string): boolean {
    return symbol !== 'y' && symbol !== 'r' && symbol !== 'theta' && !/y_\d/.test(symbol);
  }

  complicatedPolarImplicit(symbol: string, order: number): boolean {
    return symbol === 'theta' || (symbol === 'r' && order !== 1);
  }

  constantGraphMode(symbol: string): GraphMode {
    if (symbol === 'x') return GraphMode.X;
    return symbol === 'r' ? GraphMode.POLAR : GraphMode.Y;
  }

  graphMode(symbol: string, dependencies: readonly string[]): GraphMode {
    if (dependencies[0] === 'y' || symbol === 'x') return GraphMode.X;
    return symbol === 'r' && dependencies[0] === 'theta' ? GraphMode.POLAR : GraphMode.Y;
  }

  tableableAsConstant(symbol: string): boolean {
    return symbol !== 'x' && symbol !== 'r' && symbol !== 'theta';
  }

  implicitDependency(symbols: readonly string[]): string {
    if (symbols.length !== 1) return 'y';
    if (symbols[0] === 'theta') return 'r';
    return symbols[0] === 'y' ? 'x' : 'y';
  }

  graphableAsConstant(symbol: string): boolean {
    return this.validSolvedVariable(symbol);
  }
}

/** Surfaces z = f(x, y), solids and parametric curves in space; nothing implicit, polar or fitted. */
class Policy3D extends AnyGraphing implements GraphingPolicy {
  dimensions(): 3 {
    return 3;
  }

  assignmentForbidden(symbol: string): boolean {
    return this.validSolvedVariable(symbol) || isTmpSymbol(symbol) || builtinframe.has(symbol);
  }

  isValidSlider(symbol: string): boolean {
    if (this.validSolvedVariable(symbol)) return true;
    return !isAnsSymbol(symbol) && !this.assignmentForbidden(symbol);
  }

  sliderVariables(symbols: readonly string[]): string[] {
    return symbols.filter((symbol) => !isAnsSymbol(symbol) && !this.assignmentForbidden(symbol));
  }

  validRegressionParameter(): boolean {
    return false;
  }

  validLHS(): boolean {
    return true;
  }

  unplottablePolarFunction(): boolean {
    return false;
  }

  validDoubleInequalitySymbol(): boolean {
    return false;
  }

  validDoubleInequalityVariables(): boolean {
    return false;
  }

  validExpressionVariables(symbols: readonly string[]): boolean {
    return ['x', 'y', 'xy', 'yx'].includes(symbols.join(''));
  }

  validSolvedVariable(symbol: string): boolean {
    return symbol === 'x' || symbol === 'y' || symbol === 'z';
  }

  validImplicitVariables(): boolean {
    return false;
  }

  graphableListVariables(symbol: string, dependency?: string): boolean {
    return symbol === 'x' || symbol === 'y' || dependency === 'x' || dependency === 'y';
  }

  validInequalityVariables(): boolean {
    return false;
  }

  validFirstColumnVariable(): boolean {
    return false;
  }

  complicatedPolarImplicit(): boolean {
    return false;
  }

  constantGraphMode(): GraphMode {
    return GraphMode.Z_3D;
  }

  graphMode(symbol: string, dependencies: readonly string[]): GraphMode {
    const isSurface = symbol === 'z' && this.validExpressionVariables(dependencies);
    return isSurface ? GraphMode.Z_3D : GraphMode.NONE;
  }

  tableableAsConstant(symbol: string): boolean {
    return symbol !== 'x' && symbol !== 'r';
  }

  implicitDependency(symbols: readonly string[]): string {
    if (symbols.length !== 2) return 'z';
    const pair = [...symbols].sort().join('');
    if (pair === 'xz') return 'y';
    return pair === 'yz' ? 'x' : 'z';
  }

  graphableAsConstant(symbol: string): boolean {
    return symbol === 'z';
  }
}

export const PolicyGraphing = new Policy2D();
export const PolicyGraphing3D = new Policy3D();
