export interface RationalSequence { nstart: number; nstep: number; lcm: number }
export declare function rationalArithmeticSequence(first: number, second: number): RationalSequence | undefined;
