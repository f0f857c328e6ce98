import type { Domain } from '#core/math/domaintypes';
export type VectorFunction = (...parameters: number[]) => number[];
export interface LeastSquaresResult { solution: number[]; MSE: number }
export interface NonLinearOptions { linearSubset?: readonly boolean[]; bounds?: readonly (Domain | undefined)[]; preferredInitialGuess?: readonly number[] }
export declare function evaluateMeanSquare(residuals: VectorFunction, parameters: readonly number[]): number;
export declare function optimizeLinear(residuals: VectorFunction, derivatives: readonly VectorFunction[]): LeastSquaresResult;
export declare function optimizeNonLinear(residuals: VectorFunction, derivatives: readonly VectorFunction[], options?: NonLinearOptions): LeastSquaresResult;
export declare function tryRoundingSmallParametersToZero(residuals: VectorFunction, result: LeastSquaresResult): LeastSquaresResult;
export declare function generateInitialGuesses(n: number): number[][];
