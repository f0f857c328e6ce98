import type { Fraction } from './tofraction';
type F1 = (x: number) => number;
type F2 = (a: number, b: number) => number;
type F3 = (a: number, b: number, c: number) => number;
type F4 = (a: number, b: number, c: number, d: number) => number;
type List = readonly number[];
type OfList = (list: List) => number;
type OfLists = (a: List, b: List) => number;
type OfListAnd = (list: List, p: number) => number;
type Point = readonly number[];
type ToPoint<A extends unknown[]> = (...values: A) => [number, number];
export interface TestResult { lessThan: number; greaterThan: number; notEqual: number }
export interface Stats { min: number; q1: number; median: number; q3: number; max: number }
export declare const BuiltIn: {
  md5Spyable: (text: string) => string;
  cosh: F1; sinh: F1; tanh: F1; acosh: F1; asinh: F1; atanh: F1; expm1: F1; log1p: F1; sqrtxsqp1: F1; sqrtxsqm1: F1; sign: F1;
  toFraction: (x: number, maxDenominator?: number) => Fraction;
  mod: F2; round: (x: number, digits?: number) => number; lcm: F2; gcd: F2; listGCD: OfList; listLCM: OfList; nCr: F2; nPr: F2;
  factorial: F1; gamma: F1; lnGamma: F1; bernoulliTable: readonly number[]; cotDerivative: F2; polyGamma: F2;
  log: F1; log_base: F2; common_log: F1; pow: F2; nthroot: F2;
  sin: F1; cos: F1; tan: F1; sec: F1; csc: F1; cot: F1; acot: F1; acsc: F1; asec: F1;
  sech: F1; csch: F1; coth: F1; asech: F1; acsch: F1; acoth: F1;
  mean: OfList; total: OfList; tpdf: F2; tcdf: F3; normalcdf: F4; normalpdf: F3;
  random: (seed: string) => number; shuffle: (seed: string, list: unknown[]) => void; randomPerm: (seed: string, n: number) => number[];
  uniformSample: (seed: string, a: number, b: number) => number; normalSample: (seed: string, mean: number, deviation: number) => number;
  tSample: (seed: string, dof: number) => number; binomSample: (seed: string, n: number, p: number) => number; poissonSample: (seed: string, rate: number) => number;
  binomcdf: F4; binompdf: F3; poissonpdf: F2; poissoncdf: F3; uniformpdf: F3; uniformcdf: F4; erf: F1; erfcx: F1;
  invNorm: F1; invPoisson: F2; invBinom: F3; invT: F2; invUniform: F3;
  tscore: OfListAnd; itscore: OfLists; ttest: (list: List, mean?: number) => TestResult; ittest: (a: List, b: List) => TestResult; stats: (list: List) => Stats;
  length: OfList; listMin: OfList; listMax: OfList; quantile: OfListAnd; quartile: OfListAnd; sortPerm: (list: List) => number[];
  quartileIndex: OfListAnd; upperQuantileIndex: OfListAnd; lowerQuantileIndex: OfListAnd; upperQuartileIndex: OfListAnd; lowerQuartileIndex: OfListAnd;
  median: OfList; argMin: OfList; argMax: OfList; varp: OfList; variance: OfList; mad: OfList; covp: OfLists; cov: OfLists; corr: OfLists;
  rank: (list: List) => number[]; spearman: OfLists; stdev: OfList; stdevp: OfList;
  quad: (f: F1, a: number, b: number) => number;
  distance: (p: Point, q: Point) => number; midpoint: ToPoint<[Point, Point]>; addPoints: ToPoint<[Point, Point]>; subtractPoints: ToPoint<[Point, Point]>;
  negatePoint: ToPoint<[Point]>; multiplyPoint: ToPoint<[Point, number]>; dividePoint: ToPoint<[Point, number]>;
  rgb: (r: number, g: number, b: number) => [number, number, number]; hsv: (h: number, s: number, v: number) => [number, number, number];
};
