/** Samples the compiled function of a statement into what the graph paper draws for a view. */
import { GraphMode } from '#core/types/graphmode';
import type { SamplingView, ViewState } from './change-set';
import { type ComparatorOperator, table } from './comparators';
import { errorOf, setError } from './exactness';
import type { LinearCoefficients } from './features/getgraphinfo';
import { type CompiledFunction, variableName } from './functions';
import { sampleImplicit } from './implicit-plotter';
import { findSolutions } from './implicit-plotter/solutions';
import { withDeadline } from './loops';
import { sampleIntegers } from './plotter/discrete';
import {
  computeDomain,
  computeRegion,
  type SamplingDomain,
  type SamplingInfo,
} from './plotter/domain';
import { sampleLinear, sampleXY } from './plotter/explicit';
import { type Borders, leaveOutGaps } from './plotter/gaps';
import { sampleParametric } from './plotter/parametric';
import { samplePolar } from './plotter/polar';
import { cacheKey, meshSurface } from './plotter/surface';
import type { Curve } from './poi';
import { type CurvePOI, emptyPOI } from './poi-finding-accumulator';
import type { PointList, Polyline, SketchBranch } from './sketch-branch';
import { workerconfig } from './workerconfig';

export { computeDomain, type SamplingDomain, type SamplingInfo } from './plotter/domain';
export { sampleLinear, sampleXY } from './plotter/explicit';
export { polygonsFromSegments } from './plotter/fill-polygons';
export { sampleParametricRecursive, subsampleParametricRecursive } from './plotter/parametric';
export { findPiPeriod, samplePolar } from './plotter/polar';

export interface GraphRequest {
  viewState: SamplingView;
  graphInfo: SamplingInfo;
  /** Gives a number, or for parametric curves a point. */
  compiled: Required<CompiledFunction>;
  /** Places the extrema of an explicit curve exactly. */
  derivative?: Required<CompiledFunction>;
  /** Tell where an explicit curve, or an equation in one variable, may have gaps. */
  borders?: Borders;
  /** The function has values only at whole numbers, up to this one if it is given. */
  discrete?: boolean;
  maxOverride?: number;
}

/** The branch, and beside it what the graph features make a branch of its own. */
export interface SampledBranch extends SketchBranch {
  /** For a discrete function single points. */
  segments?: Polyline[];
  /** Around the region where a function of x and y is positive. */
  fillSegments?: Polyline[];
}

interface Samples
  extends Pick<SampledBranch, 'segments' | 'resolved' | 'fillSegments' | 'sampledDomain'> {
  poi?: CurvePOI;
  /** Of a curve in space. */
  domain?: SamplingDomain;
}

/** A curve with more zeros, extrema and intercepts than this shows none. */
const mostPOI = 250;

/** Whether the view has a size, on the paper and in graph units. */
export function validateViewState(viewState: ViewState | undefined): viewState is ViewState {
  if (!viewState) return false;
  const { xmin, xmax, ymin, ymax } = viewState.viewport;
  const { width, height } = viewState.screen;
  const sizes = [xmax - xmin, ymax - ymin, width, height];
  return sizes.every((size) => Number.isFinite(size) && size > 0);
}

export function computeGraphData(request: GraphRequest): SampledBranch {
  const { compiled } = request;
  const { graphMode, operator, look } = request.graphInfo;
  if (graphMode === GraphMode.Z_3D) {
    const meshData = meshSurface(compiled.fn, compiled.source);
    return { ...look, graphMode, meshData, style: 'dummy', poi: emptyPOI(), compiled };
  }
  // Samplers look at the clock between samples; this ends a single one.
  const deadline = request.viewState.deadline.divide(1);
  const { poi, domain, ...samples } = withDeadline(deadline, () => sample(request));
  if (graphMode === GraphMode.PARAMETRIC_CURVE_3D) {
    const key = cacheKey(compiled.source, { ...domain, deadline: undefined });
    return { ...look, graphMode, segments: samples.segments, cacheKey: key, style: 'dummy' };
  }
  return {
    ...look,
    graphMode,
    operator,
    poi: poi ? publishPOI(poi, graphMode) : emptyPOI(),
    compiled,
    ...samples,
  };
}

function sample(request: GraphRequest): Samples {
  const { viewState, graphInfo, compiled, derivative, borders, discrete, maxOverride } = request;
  const { fn } = compiled;
  if (graphInfo.graphMode === GraphMode.IMPLICIT) {
    const lines = graphInfo.operator === '=' ? sampleLines(request) : undefined;
    if (lines) return lines;
    const comparator = table[graphInfo.operator as ComparatorOperator];
    return sampleImplicit(fn, computeRegion(viewState, graphInfo), comparator);
  }
  const domain = computeDomain(viewState, graphInfo, fn);
  if (!domain) return { segments: [], resolved: true };
  switch (graphInfo.graphMode) {
    case GraphMode.POLAR: {
      const { min, max, step } = domain;
      const region = computeRegion(viewState, graphInfo);
      const curve = samplePolar(fn, { ...domain, mostPOI }, viewState.trigAngleMultiplier, region);
      return { ...curve, sampledDomain: { min, max, step } };
    }
    case GraphMode.PARAMETRIC:
      return sampleParametric(
        fn as unknown as Curve,
        domain,
        graphInfo.linearCoefficients as never,
      );
    case GraphMode.PARAMETRIC_CURVE_3D:
      return { ...sampleParametric(fn as unknown as Curve, domain), domain };
    default: {
      if (discrete) return { segments: sampleIntegers(fn, domain, maxOverride), resolved: true };
      const line = graphInfo.linearCoefficients as LinearCoefficients | undefined;
      const curve = line
        ? sampleLinear(line, domain)
        : sampleXY(fn, { ...domain, mostPOI }, derivative?.fn);
      if (!borders || countPOI(curve.poi) > mostPOI) return curve;
      const keep = (points: PointList, reach?: number) =>
        leaveOutGaps(points, fn, borders, domain, reach);
      const { zeros, extrema, intercept } = curve.poi;
      const poi = {
        zeros: keep(zeros),
        // Beside a gap, as (1 - cos x) / x² has at 0, only rounding decides which place is the highest.
        extrema: keep(extrema, domain.step),
        // It lies at 0 itself.
        intercept: Number.isFinite(fn(0)) ? intercept : emptyPOI().intercept,
      };
      return { ...curve, poi };
    }
  }
}

/** The lines of an equation in x or y alone, through the whole view; undefined for others. */
function sampleLines(request: GraphRequest): Samples | undefined {
  const { viewState, graphInfo, compiled, borders } = request;
  const [isInX, isInY] = ['x', 'y'].map((name) => compiled.source.includes(variableName(name)));
  if (isInX === isInY) return undefined;
  const fn = (t: number) => compiled.fn(t, t);
  setError(fn, (t) => errorOf(compiled.fn)(t, t));
  const info = { ...graphInfo, graphMode: isInX ? GraphMode.Y : GraphMode.X };
  const domain = computeDomain(viewState, info, fn);
  if (!domain) return { segments: [], resolved: true };
  const { places, resolved } = findSolutions(fn, domain, borders);
  const { xmin, xmax, ymin, ymax } = computeRegion(viewState, graphInfo);
  const segments = places.map((t) => (isInX ? [t, ymin, t, ymax] : [xmin, t, xmax, t]));
  return { segments, resolved };
}

/** In terms of x and y, as long as they are wanted and not too many. */
function publishPOI(poi: CurvePOI, graphMode: GraphMode): CurvePOI {
  if (!workerconfig.pointsOfInterest) return emptyPOI();
  if (countPOI(poi) > mostPOI) return emptyPOI();
  if (graphMode !== GraphMode.X) return poi;
  const swap = ({ x, y }: PointList): PointList => ({ x: y, y: x });
  return { zeros: swap(poi.zeros), extrema: swap(poi.extrema), intercept: swap(poi.intercept) };
}

function countPOI({ zeros, extrema, intercept }: CurvePOI): number {
  return zeros.x.length + extrema.x.length + intercept.x.length;
}
