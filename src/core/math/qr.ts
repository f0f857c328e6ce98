export type Vector = number[];
export type Matrix = Vector[];
export interface Factorization { reflectors: Vector[]; r: Matrix; p: number[] }
export declare function qr(matrix: Matrix, options?: { mutateInput?: boolean }): Factorization;
export declare function qrSolve(factorization: Factorization, b: Vector, options?: { regularize?: boolean }): Vector;
export declare function qrSolve(factorization: Factorization, b: Matrix, options?: { regularize?: boolean }): Matrix;
export declare function conditionNumber(factorization: Factorization): number;
export declare function isNumericallyFullRank(factorization: Factorization): boolean;
