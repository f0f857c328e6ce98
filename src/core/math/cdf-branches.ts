/** Divides the graph of a distribution at the bounds of its cumulative probability. */
import { LineStyle, PointStyle } from '#core/types/styles';
import { allReals, intersectDomains, knownDomain } from './domaintypes';
import { computeGraphData, type GraphRequest, type SampledBranch } from './plotter';

export interface CDFRequest extends GraphRequest {
  /** Infinite bounds are allowed. */
  bounds: [min: number, max: number];
}

export interface CDFBranches {
  /** The part inside the bounds. */
  cdfTopBranch?: SampledBranch;
  /** Everything, with what lies inside told from the rest; absent where there is no range to draw. */
  topBranches: (SampledBranch | undefined)[];
}

export function makeCDFTopBranches({ bounds, ...request }: CDFRequest): CDFBranches {
  return request.discrete ? divideDiscrete(request, bounds) : divideCurve(request, bounds);
}

/** The whole curve, and beside it the part whose area is shaded. */
function divideCurve(request: GraphRequest, [min, max]: [number, number]): CDFBranches {
  const cdfTopBranch = cdfSubrangeBranch(request, min, max, LineStyle.SOLID);
  return { cdfTopBranch, topBranches: [computeGraphData(request)] };
}

/** Full points inside the bounds, and open ones outside. */
function divideDiscrete(
  { maxOverride: largest = Number.POSITIVE_INFINITY, ...request }: GraphRequest,
  bounds: [number, number],
): CDFBranches {
  const first = Math.ceil(bounds[0]);
  const last = Math.min(Math.floor(bounds[1]), largest);
  const inside = (min: number, max: number) =>
    cdfSubrangeBranch(request, min, max, PointStyle.POINT);
  const outside = (min: number, max: number) =>
    cdfSubrangeBranch(request, min, max, PointStyle.OPEN);
  const smallest = Number.NEGATIVE_INFINITY;
  if (first > last) return { topBranches: [outside(smallest, largest)] };

  const cdfTopBranch = inside(first, last);
  const below = first > smallest ? [outside(smallest, first - 1)] : [];
  const above = last < largest ? [outside(last + 1, largest)] : [];
  if (below.length === 0 || above.length === 0) {
    return { cdfTopBranch, topBranches: [...below, cdfTopBranch, ...above] };
  }
  return { cdfTopBranch, topBranches: [cdfTopBranch, join(below[0], above[0])] };
}

function join(below: SampledBranch | undefined, above: SampledBranch | undefined) {
  const segments = [...(below?.segments ?? []), ...(above?.segments ?? [])];
  return below && above && { ...below, segments };
}

function cdfSubrangeBranch(
  request: GraphRequest,
  min: number,
  max: number,
  style: string,
): SampledBranch | undefined {
  const { domainBound = allReals(), look } = request.graphInfo;
  const part = intersectDomains(domainBound, knownDomain([min, max]));
  if (part.type !== 'known') return undefined;
  return computeGraphData({
    ...request,
    graphInfo: { ...request.graphInfo, look: { ...look, style }, domainBound: part },
  });
}
