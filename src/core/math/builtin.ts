/**
 * The numeric library of the math language: generated code calls its members by name.
 *
 * Numbers that are no number, infinite or out of a function's domain flow through as values;
 * nothing throws on them. Random numbers are a pure function of a seed text, so a statement shows
 * the same ones every time.
 */

import { md5 } from 'js-md5';
import { binomcdf, binompdf, clampProbability, invBinom, trialCount } from './builtin/binomial';
import {
  common_log,
  gcd,
  lcm,
  listGCD,
  listLCM,
  log,
  log_base,
  mod,
  nCr,
  nPr,
  nthroot,
  pow,
  round,
} from './builtin/elementary';
import { erf, erfcx } from './builtin/error-function';
import {
  bernoulliTable,
  cotDerivative,
  factorial,
  gamma,
  lnGamma,
  polyGamma,
} from './builtin/gamma';
import { invNorm, normalcdf, normalpdf } from './builtin/normal';
import {
  argMax,
  argMin,
  listMax,
  listMin,
  lowerQuantileIndex,
  lowerQuartileIndex,
  median,
  quantile,
  quartile,
  quartileIndex,
  rank,
  sortPerm,
  spearman,
  stats,
  upperQuantileIndex,
  upperQuartileIndex,
} from './builtin/order';
import {
  addPoints,
  distance,
  dividePoint,
  hsv,
  midpoint,
  multiplyPoint,
  negatePoint,
  rgb,
  subtractPoints,
} from './builtin/points';
import { invPoisson, poissoncdf, poissonpdf } from './builtin/poisson';
import {
  corr,
  cov,
  covp,
  itscore,
  ittest,
  length,
  mad,
  mean,
  stdev,
  stdevp,
  total,
  tscore,
  ttest,
  variance,
  varp,
} from './builtin/statistics';
import { invT, tcdf, tpdf } from './builtin/student-t';
import {
  acot,
  acoth,
  acsc,
  acsch,
  asec,
  asech,
  cos,
  cot,
  coth,
  csc,
  csch,
  sec,
  sech,
  sin,
  tan,
} from './builtin/trigonometry';
import { invUniform, uniformcdf, uniformpdf } from './builtin/uniform';
import {
  acosh,
  asinh,
  atanh,
  cosh,
  expm1,
  log1p,
  sign,
  sinh,
  sqrtxsqm1,
  sqrtxsqp1,
  tanh,
} from './mathshim';
import { quad } from './quadrature';
import { integralFrom } from './quadrature/running-integral';
import { toFraction } from './tofraction';

export type { Stats } from './builtin/order';
export type { TestResult } from './builtin/statistics';

export const BuiltIn = {
  /** The digest behind every draw. Putting another function here replaces the source of them all. */
  md5Spyable: (text: string): string => md5(text),
  cosh,
  sinh,
  tanh,
  acosh,
  asinh,
  atanh,
  expm1,
  log1p,
  sqrtxsqp1,
  sqrtxsqm1,
  sign,
  toFraction,
  mod,
  round,
  lcm,
  gcd,
  listGCD,
  listLCM,
  nCr,
  nPr,
  factorial,
  gamma,
  lnGamma,
  bernoulliTable,
  cotDerivative,
  polyGamma,
  log,
  log_base,
  common_log,
  pow,
  nthroot,
  sin,
  cos,
  tan,
  sec,
  csc,
  cot,
  acot,
  acsc,
  asec,
  sech,
  csch,
  coth,
  asech,
  acsch,
  acoth,
  mean,
  total,
  tpdf,
  tcdf,
  normalcdf,
  normalpdf,
  random,
  shuffle,
  randomPerm,
  uniformSample,
  normalSample,
  tSample,
  binomSample,
  poissonSample,
  binomcdf,
  binompdf,
  poissonpdf,
  poissoncdf,
  uniformpdf,
  uniformcdf,
  erf,
  erfcx,
  invNorm,
  invPoisson,
  invBinom,
  invT,
  invUniform,
  tscore,
  itscore,
  ttest,
  ittest,
  stats,
  length,
  listMin,
  listMax,
  quantile,
  quartile,
  sortPerm,
  quartileIndex,
  upperQuantileIndex,
  lowerQuantileIndex,
  upperQuartileIndex,
  lowerQuartileIndex,
  median,
  argMin,
  argMax,
  varp,
  variance,
  mad,
  covp,
  cov,
  corr,
  rank,
  spearman,
  stdev,
  stdevp,
  quad,
  integralFrom,
  distance,
  midpoint,
  addPoints,
  subtractPoints,
  negatePoint,
  multiplyPoint,
  dividePoint,
  rgb,
  hsv,
};

/** A number from 0 up to 1: 53 bits of the seed's digest. */
function random(seed: string): number {
  const digest = BuiltIn.md5Spyable(seed);
  const high = Number.parseInt(digest.slice(0, 8), 16) % 2 ** 21;
  const low = Number.parseInt(digest.slice(8, 16), 16);
  return (high * 2 ** 32 + low) / 2 ** 53;
}

/** The seed of the i-th draw where one result takes several. */
function subSeed(seed: string, i: number): string {
  return `${seed}::sc${i}`;
}

/** Permutes the list in place. */
function shuffle(seed: string, list: unknown[]): void {
  for (let i = list.length - 1; i > 0; i--) {
    const j = Math.floor(random(subSeed(seed, i)) * (i + 1));
    [list[i], list[j]] = [list[j], list[i]];
  }
}

/** The positions from 0 to n - 1 in random order. */
function randomPerm(seed: string, n: number): number[] {
  const positions = Array.from({ length: n }, (_, i) => i);
  shuffle(seed, positions);
  return positions;
}

function uniformSample(seed: string, low: number, high: number): number {
  return random(seed) * (high - low) + low;
}

/** By the polar method: points of the square until one falls into the unit circle. */
function normalSample(seed: string, mean: number, deviation: number): number {
  for (let i = 0; ; i += 2) {
    const u = uniformSample(subSeed(seed, i), -1, 1);
    const v = uniformSample(subSeed(seed, i + 1), -1, 1);
    const square = u * u + v * v;
    if (square > 0 && square < 1) {
      return mean + deviation * u * Math.sqrt((-2 * Math.log(square)) / square);
    }
  }
}

/** The polar method again; its radius has lost the sign, which takes a draw of its own. */
function tSample(seed: string, dof: number): number {
  if (dof <= 0) return Number.NaN;
  for (let i = 0; ; i += 2) {
    const u = uniformSample(subSeed(seed, i), -1, 1);
    const v = uniformSample(subSeed(seed, i + 1), -1, 1);
    const square = u * u + v * v;
    if (square > 0 && square <= 1) {
      const sign = random(subSeed(seed, i + 2)) < 0.5 ? -1 : 1;
      return sign * Math.sqrt(((u * u) / square) * dof * (square ** (-2 / dof) - 1));
    }
  }
}

function binomSample(seed: string, n: number, p: number): number {
  return invBinom(random(seed), trialCount(n), clampProbability(p));
}

function poissonSample(seed: string, rate: number): number {
  return rate > 0 ? invPoisson(random(seed), rate) : Number.NaN;
}
