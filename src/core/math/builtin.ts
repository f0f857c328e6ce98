/**
 * The numeric library of the math language: generated code calls its members by name.
 *
 * Numbers that are no number, infinite or out of a function's domain flow through as values;
 * nothing throws on them. Random numbers are a pure function of a seed text, so a statement shows
 * the same ones every time.
 */

import { md5 } from 'js-md5';
import * as binomial from './builtin/binomial';
import * as elementary from './builtin/elementary';
import * as errorFunction from './builtin/error-function';
import * as gamma from './builtin/gamma';
import * as normal from './builtin/normal';
import * as order from './builtin/order';
import * as points from './builtin/points';
import * as poisson from './builtin/poisson';
import * as statistics from './builtin/statistics';
import * as studentT from './builtin/student-t';
import * as trigonometry from './builtin/trigonometry';
import * as uniform from './builtin/uniform';
import * as hyperbolic from './mathshim';
import { quad } from './quadrature';
import { integralFrom } from './quadrature/running-integral';
import { toFraction } from './tofraction';

export type { Stats } from './builtin/order';
export type { TestResult } from './builtin/statistics';

export const BuiltIn = {
  /** The digest behind every draw. Putting another function here replaces the source of them all. */
  md5Spyable: (text: string): string => md5(text),
  ...binomial,
  ...elementary,
  ...errorFunction,
  ...gamma,
  ...hyperbolic,
  ...normal,
  ...order,
  ...points,
  ...poisson,
  ...statistics,
  ...studentT,
  ...trigonometry,
  ...uniform,
  random,
  shuffle,
  randomPerm,
  uniformSample,
  normalSample,
  tSample,
  binomSample,
  poissonSample,
  quad,
  integralFrom,
  toFraction,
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
  return binomial.invBinom(random(seed), binomial.trialCount(n), binomial.clampProbability(p));
}

function poissonSample(seed: string, rate: number): number {
  return rate > 0 ? poisson.invPoisson(random(seed), rate) : Number.NaN;
}
