export interface Rational { readonly n: number; readonly d: number }
export type MaybeRational = Rational | number;
export declare function isRational(value: unknown): value is Rational;
export declare function asFloat(value: MaybeRational): number;
export declare function maybeRational(n: number, d: number): MaybeRational;
export declare function fromDecimalString(text: string): MaybeRational;
export declare function neg(x: MaybeRational): MaybeRational;
export declare function abs(x: MaybeRational): MaybeRational;
export declare function reciprocal(x: MaybeRational): MaybeRational;
export declare function add(a: MaybeRational, b: MaybeRational): MaybeRational;
export declare function sub(a: MaybeRational, b: MaybeRational): MaybeRational;
export declare function mul(a: MaybeRational, b: MaybeRational): MaybeRational;
export declare function div(a: MaybeRational, b: MaybeRational): MaybeRational;
export declare function pow(base: MaybeRational, exponent: MaybeRational): MaybeRational;
export declare function sqrt(x: MaybeRational): MaybeRational;
export declare function nthroot(x: MaybeRational, index: MaybeRational): MaybeRational;
export declare function mod(a: MaybeRational, b: MaybeRational): MaybeRational;
export declare function total(list: readonly MaybeRational[]): MaybeRational;
