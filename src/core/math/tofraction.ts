export interface Fraction { n: number; d: number }
export declare function toFraction(x: number, maxDenominator?: number): Fraction;
