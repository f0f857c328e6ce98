/** Distributions: densities as curves, single probabilities as points, and the shaded part of either. */
import { GraphMode } from '#core/types/graphmode';
import type { Expression } from '#parsenodes';
import { BuiltIn } from '../../builtin';
import { makeCDFTopBranches } from '../../cdf-branches';
import copyDefinedPOIs from '../../copy-defined-pois';
import type { FunctionSpec } from '../../distribution-spec';
import type { Base } from '../../parsenode/base';
import {
  computeGraphData,
  type GraphRequest,
  polygonsFromSegments,
  type SampledBranch,
} from '../../plotter';
import type { BranchBoundingBox, PointPairs, SketchBranch } from '../../sketch-branch';
import { showsLines } from './options';

/** What zooming to fit shows, from the parameters of each distribution. */
const extents: Record<
  string,
  (a: number, b: number) => Pick<BranchBoundingBox, 'xmin' | 'xmax' | 'ymax'>
> = {
  // Spans all possible outcomes, with the height taken at the mean: 10 trials with success 0.5
  // give 0 to 10 and the probability of 5, about 0.246.
  binomialdist: (trials, success) => ({
    xmin: 0,
    xmax: trials,
    ymax: BuiltIn.binompdf(success * trials, trials, success),
  }),
  // The mean need not be a whole number, so the height is the larger of the probabilities on both
  // sides of it: for 3.5 those of 3 and 4, with x up to 8.75.
  poissondist: (mean) => ({
    xmin: 0,
    xmax: 2.5 * mean,
    ymax: Math.max(
      BuiltIn.poissonpdf(Math.floor(mean), mean),
      BuiltIn.poissonpdf(Math.ceil(mean), mean),
    ),
  }),
  // The absolute value keeps xmin below xmax when the deviation is negative. Mean 10 and deviation
  // 2 show 6 to 14.
  normaldist: (mean, deviation) => ({
    xmin: mean - 2 * Math.abs(deviation),
    xmax: mean + 2 * Math.abs(deviation),
    ymax: BuiltIn.normalpdf(mean, mean, deviation),
  }),
  // Leaves a third of the width free on both sides: 0 to 3 is shown as -1 to 4.
  uniformdist: (min, max) => ({
    xmin: min - (max - min) / 3,
    xmax: max + (max - min) / 3,
    ymax: BuiltIn.uniformpdf((min + max) / 2, min, max),
  }),
  tdist: (freedom) => ({ xmin: -3, xmax: 3, ymax: BuiltIn.tpdf(0, freedom) }),
};

export function graphDistribution(
  statement: Base,
  { symbol, discrete = false }: FunctionSpec,
  density: Expression,
  request: GraphRequest,
  isSingle: boolean,
): SketchBranch[] {
  // The first argument of the density is its variable.
  const [a, b] = density.args.slice(1).map((parameter) => Number(parameter.asValue()));
  // The symbol must have an entry in extents; for one without, this call throws. The second
  // parameter is undefined for distributions that have just one.
  const boundingBox: BranchBoundingBox = {
    type: discrete ? 'discreteDistribution' : 'continuousDistribution',
    ymin: 0,
    ...extents[symbol](a, b),
  };
  // Gives each sampled branch the box of the whole distribution, so zooming to fit does not depend
  // on how much was sampled.
  const publish = (branch: SampledBranch): SketchBranch =>
    discrete ? { ...pointsOf(branch, statement), boundingBox } : { ...branch, boundingBox };

  const { evaluatedCDFMin = Number.NaN, evaluatedCDFMax = Number.NaN } = statement.metaData ?? {};
  const maxOverride = symbol === 'binomialdist' ? Math.round(a) : undefined;
  const { graphInfo } = request;
  // A copy, since the style set below must not end up in the look of the request.
  const look = { ...graphInfo.look };
  if (discrete) look.style = statement.userData?.pointStyle;
  const sampling = { ...request, graphInfo: { ...graphInfo, look }, discrete, maxOverride };
  // Shading needs a single distribution and both bounds; a missing bound has become NaN above. In
  // other cases the whole density is drawn, and hidden lines get width 0, while discrete points
  // are left as they are.
  if (!isSingle || Number.isNaN(evaluatedCDFMin) || Number.isNaN(evaluatedCDFMax)) {
    const branch = publish(computeGraphData(sampling));
    return [discrete || showsLines(statement) ? branch : { ...branch, lineWidth: 0 }];
  }

  const bounds: [number, number] = [evaluatedCDFMin, evaluatedCDFMax];
  const { cdfTopBranch, topBranches } = makeCDFTopBranches({ ...sampling, bounds });
  const branches = topBranches.flatMap((branch) => (branch ? [publish(branch)] : []));
  // An absent top branch was skipped above, which makes the list shorter. Then nothing is drawn
  // rather than a part of the distribution.
  if (branches.length < topBranches.length) return [];
  const { segments = [], graphMode = GraphMode.Y } = cdfTopBranch ?? {};
  if (segments.length === 0) return branches;
  const { color } = look;
  if (discrete) {
    // Here each segment is one point, and its stroke rises from the axis: (3, 0.2) becomes [3, 0,
    // 3, 0.2].
    const strokes = segments.map(([x, y]) => [x, 0, x, y]);
    const shaded = {
      graphMode: GraphMode.PARAMETRIC,
      segments: strokes,
      boundingBox,
      poi: {},
      color,
    };
    return [...branches, shaded];
  }
  // Segments are flat lists of x and y, so the last x is the second number from the end. For [0,
  // 0.1, 1, 0.3] the axis is [0, 0, 1, 0], the lower edge against which the polygons are built.
  const end = segments[segments.length - 1];
  const axis = [segments[0][0], 0, end[end.length - 2], 0];
  const outlines = polygonsFromSegments(segments, [axis], graphMode);
  return [...branches, { graphMode: GraphMode.POLYGONFILL, segments: outlines, poi: {}, color }];
}

/**
 * Fits only branches sampled as discrete, whose segments are pairs; the cast does not check it.
 */
function pointsOf({ segments, color, style }: SampledBranch, { userData }: Base): SketchBranch {
  const points = segments as PointPairs;
  return {
    graphMode: GraphMode.XYPOINT,
    segments: [points],
    showPoint: userData?.shouldGraph ?? false,
    color,
    style,
    poi: copyDefinedPOIs(points),
  };
}
