/** What a curve is sampled for: the range that shows in the view, and how fine it has to be. */
import { GraphMode } from '#core/types/graphmode';
import type { SamplingView } from '../change-set';
import type { AccumulatorOptions } from '../curve-accumulator';
import type { Deadline } from '../deadline';
import { intersectDomains, knownDomain } from '../domaintypes';
import type { GraphInfo } from '../features/getgraphinfo';
import type { Callable } from '../poi';
import type { LineLook } from '../sketch-branch';
import { findPiPeriod } from './polar';

/** What the samplers know of a statement: what it is, and its options. */
export interface SamplingInfo extends GraphInfo {
  /** The range of an angle or parameter. */
  domain?: {
    min: number;
    max: number;
    step?: number;
    /** The user chose the range; otherwise one period of it is enough. */
    isExplicit?: boolean;
  };
  /** Handed on to the branch. */
  look?: LineLook;
}

/** Angles are in the unit of the calculator. */
export interface SamplingDomain extends AccumulatorOptions {
  min: number;
  max: number;
  /** The largest distance between regular samples. */
  step: number;
  /** With more points of interest than these none is wanted. */
  mostPOI?: number;
}

/** Where a function of x and y is sampled. */
export interface SamplingRegion {
  xmin: number;
  xmax: number;
  ymin: number;
  ymax: number;
  xtolerance: number;
  ytolerance: number;
  /** How many tolerances a pixel has; 4 unless given. */
  oversample?: number;
  /** When the samples have to be there. */
  deadline?: Deadline;
}

export const defaultOversample = 4;
/** A wider line shows in the view when its middle lies outside. */
const thickLine = 3;
const parametricSteps = 1000;
const stepsPerTurn = 1000;
const mostPolarSteps = 11999;

/** The view, with a margin for thick lines. Its samples may take a share of the time for all curves. */
export function computeRegion(
  { viewport, screen, oversample = defaultOversample, deadline: common }: SamplingView,
  { look: { lineWidth = 0 } = {} }: Pick<SamplingInfo, 'look'>,
  shareOfTime = 1 / 2,
): SamplingRegion {
  const margin = lineWidth > thickLine ? lineWidth : 0;
  const marginX = (margin * (viewport.xmax - viewport.xmin)) / screen.width;
  const marginY = (margin * (viewport.ymax - viewport.ymin)) / screen.height;
  const xmin = viewport.xmin - marginX;
  const xmax = viewport.xmax + marginX;
  const ymin = viewport.ymin - marginY;
  const ymax = viewport.ymax + marginY;
  const xtolerance = (xmax - xmin) / screen.width / oversample;
  const ytolerance = (ymax - ymin) / screen.height / oversample;
  const deadline = common.divide(shareOfTime);
  return { xmin, xmax, ymin, ymax, xtolerance, ytolerance, oversample, deadline };
}

/** False when nothing of the curve can show. The function only tells the period of a polar curve. */
export function computeDomain(
  view: SamplingView,
  info: SamplingInfo,
  fn: Callable,
): SamplingDomain | false {
  const region = computeRegion(view, info, 1 / 3);
  const { xmin, xmax, ymin, ymax, xtolerance, ytolerance, deadline } = region;
  const tolerance = Math.min(xtolerance, ytolerance);
  // Finer dots ask for truer lines, not for more samples: between those the lines are true enough.
  const fineness = (view.oversample ?? defaultOversample) / defaultOversample;
  switch (info.graphMode) {
    case GraphMode.Y:
      return restrict(
        { min: xmin, max: xmax, step: fineness * xtolerance, xtolerance, ytolerance, deadline },
        info,
      );
    case GraphMode.X: {
      const tolerances = { xtolerance: ytolerance, ytolerance: xtolerance, deadline };
      return restrict({ min: ymin, max: ymax, step: fineness * ytolerance, ...tolerances }, info);
    }
    case GraphMode.POLAR:
      return polarDomain(info, { tolerance, deadline }, view.trigAngleMultiplier || 1, fn);
    case GraphMode.PARAMETRIC:
    case GraphMode.PARAMETRIC_CURVE_3D: {
      const { min, max, step = 0 } = info.domain ?? { min: 0, max: 1, step: 0.01 };
      const tolerances = { xtolerance, ytolerance, ztolerance: tolerance, deadline };
      const domain = restrict({ min, max, step, ...tolerances }, info);
      if (domain && domain.step === 0) domain.step = (domain.max - domain.min) / parametricSteps;
      return domain;
    }
    default:
      return false;
  }
}

/** Leaves out where the statement is known to be undefined. */
function restrict(domain: SamplingDomain, { domainBound }: SamplingInfo): SamplingDomain | false {
  const range = knownDomain([domain.min, domain.max]);
  const defined = domainBound ? intersectDomains(range, domainBound) : range;
  if (defined.type === 'empty') return false;
  if (defined.type === 'unknown') return domain;
  const [min, max] = defined.bounds;
  return { ...domain, min, max };
}

function polarDomain(
  { domain, operator }: SamplingInfo,
  { tolerance, deadline }: AccumulatorOptions & { tolerance: number },
  unit: number,
  fn: Callable,
): SamplingDomain | false {
  if (!domain) throw new Error('Expected polar graph to have domain');
  const { min, isExplicit } = domain;
  let { max } = domain;
  if (!(min <= max)) return false;
  if (!isExplicit) {
    const period = findPiPeriod(fn, { min, max, tolerance, deadline }, unit, operator === '=');
    if (period !== null) max = min + period;
  }
  const step = Math.max((2 * Math.PI) / unit / stepsPerTurn, (max - min) / mostPolarSteps);
  return { min, max, step, tolerance, deadline };
}
