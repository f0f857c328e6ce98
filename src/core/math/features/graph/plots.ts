/** Polygons and the statistical plots. */

import { GraphMode } from '#core/types/graphmode';
import { Opacity, PointSize, PointStyle } from '#core/types/styles';
import type { Expression } from '#parsenodes';
import { BuiltIn } from '../../builtin';
import copyDefinedPOIs from '../../copy-defined-pois';
import { approx } from '../../distance';
import type { Base } from '../../parsenode/base';
import { emptyPOI } from '../../poi-finding-accumulator';
import type { GraphingPolicy } from '../../policy';
import type { PointPairs, Polyline, SketchBranch } from '../../sketch-branch';
import { boundingBox, joinPoints } from './geometry';
import { pick, pickLook, showsLines } from './options';

/**
 * `this` is the statement with the user's settings, and `polygon` its evaluated value. The fill
 * comes before the outline in the result, and either can be switched off by itself.
 */
export function graphPolygon(this: Base, policy: GraphingPolicy, polygon: Base): SketchBranch[] {
  const { userData, metaData } = this;
  const vertices = (polygon as Expression).args[0]?.asValue() as PointPairs;
  // The first vertex is repeated to close the outline. A slice adds nothing to an empty list,
  // where an index would add an undefined vertex.
  const outlines = joinPoints([...vertices, ...vertices.slice(0, 1)]);
  if (outlines.length === 0) return [];
  const { color } = this.getGraphInfo(policy, polygon);
  const branches: SketchBranch[] = [];
  if (userData?.fill ?? true) {
    branches.push({
      graphMode: GraphMode.POLYGONFILL,
      segments: outlines,
      poi: {},
      color,
      fillOpacity: pick(metaData?.computedFillOpacity, 0),
    });
  }
  if (showsLines(this)) {
    branches.push({
      graphMode: GraphMode.PARAMETRIC,
      segments: outlines,
      poi: {},
      ...pickLook(this, 0),
    });
  }
  return branches;
}

/**
 * Gives two branches over the same bins: closed bars for the fill and open strokes for the
 * outline, so that no side is stroked twice.
 */
export function graphHistogram(this: Base, policy: GraphingPolicy, plot: Base): SketchBranch[] {
  const { bins, width, count } = binValues(this, plot as Expression);
  const mode = this.userData?.vizProps?.histogramMode;
  // Density makes the areas add up to 1, relative the heights. Four values in bins of width 2
  // count 0.125 each by density and 0.25 each by relative.
  const scale = mode === 'density' ? 1 / (count * width) : mode === 'relative' ? 1 / count : 1;
  // An empty bin is missing from the map and so has height 0.
  const heightOf = (bin: Bin | undefined) => (bin?.values.length ?? 0) * scale;
  const bars: Polyline[] = [];
  const strokes: Polyline[] = [];
  for (const [index, bin] of bins) {
    const { min, max } = bin;
    const height = heightOf(bin);
    const neighbour = heightOf(bins.get(index + 1));
    bars.push([min, 0, min, height, max, height, max, 0]);
    // Where the next bar is higher, the common side is its own.
    const rightSide = neighbour < height ? [max, neighbour] : [];
    // With equal heights the stroke stops at the top right corner, and the next bar draws the
    // common side as its left one.
    strokes.push([min, 0, min, height, max, height, ...rightSide]);
  }
  const { color } = this.getGraphInfo(policy, plot);
  const box = boundingBox('histogram', bars);
  return [
    {
      graphMode: GraphMode.POLYGONFILL,
      segments: bars,
      boundingBox: box && { ...box, binWidth: width },
      poi: {},
      color,
      fillOpacity: Opacity.DEFAULT,
    },
    { graphMode: GraphMode.Y, segments: strokes, poi: emptyPOI(), color },
  ];
}

/** The dots of a bin are stacked upward from height 1. */
export function graphDotPlot(this: Base, policy: GraphingPolicy, plot: Base): SketchBranch[] {
  // The bins decide which dots share a stack. Exact mode changes only the x of a dot, never its
  // height.
  const { userData, metaData } = this;
  const { bins, width } = binValues(this, plot as Expression);
  const isExact = userData?.vizProps?.dotplotXMode === 'exact';
  const points: PointPairs = [];
  let needsDotplotXMode = false;
  for (const { center, values } of bins.values()) {
    for (const [index, value] of values.entries()) {
      points.push([isExact ? value : center, index + 1]);
      // Both sides are divided by the width, so that the tolerance is relative to a bin and not to
      // the size of the data. One value off its centre settles it for the whole plot.
      needsDotplotXMode ||= !approx(value / width, center / width, 4);
    }
  }
  // The box is widened by half a bin on both sides and starts at 0, though the lowest dot is at 1.
  const box = boundingBox('dotplot', points);
  return [
    {
      graphMode: GraphMode.XYPOINT,
      segments: [points],
      boundingBox: box && {
        ...box,
        ymin: 0,
        xmin: box.xmin - width / 2,
        xmax: box.xmax + width / 2,
        binWidth: width,
      },
      poi: copyDefinedPOIs(points),
      color: this.getGraphInfo(policy, plot).color,
      style: userData?.pointStyle,
      pointSize: userData?.pointSize
        ? pick(metaData?.computedPointSize, 0)
        : PointSize.DOTPLOT_DEFAULT,
      pointOpacity: pick(metaData?.computedPointOpacity, 0),
      showPoint: true,
      needsDotplotXMode,
    },
  ];
}

/**
 * Neighbouring bins touch: a value on the common border belongs to the bin that starts there.
 */
interface Bin {
  min: number;
  max: number;
  center: number;
  /** In the order of the data. */
  values: number[];
}

/** The bins that hold something, by their number. They are centred on the multiples of their width, or start there. */
function binValues(
  { userData }: Base,
  plot: Expression,
): { bins: ReadonlyMap<number, Bin>; width: number; count: number } {
  const width = Number(plot.args[1].asValue());
  // With width 2, centred bin 1 runs from 1 to 3; aligned left, it runs from 2 to 4.
  const origin = userData?.vizProps?.binAlignment === 'left' ? 0 : -width / 2;
  // Values that are not finite have no bin, and must not count in `count` either, as the heights
  // are scaled by it.
  const values = dataOf(plot).filter(Number.isFinite);
  const found = new Map<number, number[]>();
  // Reading from the end decides the order in which the bins below zero are listed: width 1 and
  // [-3, -1, 2] give 2, -1, -3. The values of each bin are turned round again below.
  for (const value of [...values].reverse()) {
    const position = (value - origin) / width;
    // 0.3 / 0.1 gives 2.9999999999999996, which rounding down alone would put into bin 2.
    const nearest = Math.round(position);
    // A value on a border may be off by the last bits of its computation.
    const index = approx(position, nearest, 4) ? nearest : Math.floor(position);
    const bin = found.get(index);
    if (bin) bin.push(value);
    else found.set(index, [value]);
  }
  // Those from zero on come first, in their order.
  const order = [...found.keys()];
  const indices = [
    ...order.filter((index) => index >= 0).sort((a, b) => a - b),
    ...order.filter((index) => index < 0),
  ];
  const bins = indices.map((index): [number, Bin] => {
    const min = index * width + origin;
    const center = min + width / 2;
    return [index, { min, max: min + width, center, values: found.get(index)!.reverse() }];
  });
  // A Map keeps the order of insertion, so callers draw the bins in the order set above and can
  // still look up a neighbour by number.
  return { bins: new Map(bins), width, count: values.length };
}

/**
 * Missing data gives an empty list. Values that are not finite stay in, and the caller has to deal
 * with them.
 */
function dataOf({ args }: Expression): number[] {
  return ((args[0]?.asValue() as number[] | undefined) ?? []).map(Number);
}

export function graphBoxPlot(this: Base, policy: GraphingPolicy, plot: Base): SketchBranch[] {
  const { evaluatedAxisOffset: offset = 1, evaluatedBreadth: breadth = 1 } = this.metaData ?? {};
  const { vizProps } = this.userData ?? {};
  const data = dataOf(plot as Expression);
  // The defaults of 1 replace only an undefined offset or breadth. One that evaluated to NaN
  // leaves no place for the box.
  if (Number.isNaN(offset) || Number.isNaN(breadth)) return [];
  const [q1, median, q3] = [1, 2, 3].map((quartile) => BuiltIn.quartile(data, quartile));
  // A value right at 1.5 times the length of the box is no outlier, however that is rounded.
  const noise = 8 * Number.EPSILON * Math.max(Math.abs(q1), Math.abs(q3));
  // With outliers switched off the reach is infinite, and the whiskers extend to the extremes of
  // the data.
  const reach = vizProps?.showBoxplotOutliers ? 1.5 * (q3 - q1) + noise : Number.POSITIVE_INFINITY;
  const isOutlier = (value: number) => value < q1 - reach || value > q3 + reach;
  const inside = data.filter((value) => !isOutlier(value));
  // The whiskers end at real values, not at the limits: quartiles 2.5 and 6.5 allow up to 12.5,
  // but data 1 to 7 ends at 7.
  const min = Math.min(...inside);
  const max = Math.max(...inside);
  const [low, high] = [offset - breadth / 2, offset + breadth / 2];
  const cap = breadth / 10;
  // `index ^ 1` swaps the two numbers of each pair, 0 with 1 and 2 with 3, so everything below can
  // be written as if the plot lay along x.
  const upright = (pairs: Polyline) =>
    vizProps?.alignedAxis === 'y' ? pairs.map((_, index) => pairs[index ^ 1]) : pairs;
  const segments = [
    [q1, low, q3, low, q3, high, q1, high, q1, low],
    [median, low, median, high],
    [q1, offset, min, offset],
    [q3, offset, max, offset],
    [min, offset - cap, min, offset + cap],
    [max, offset - cap, max, offset + cap],
  ].map(upright);
  const outliers = data.filter(isOutlier).map((value) => upright([value, offset])) as PointPairs;
  const { color } = this.getGraphInfo(policy, plot);
  // The bounding box takes in the outliers too, although they are drawn by a branch of their own.
  const box: SketchBranch = {
    graphMode: GraphMode.PARAMETRIC,
    segments,
    boundingBox: boundingBox('boxplot', [...segments, ...outliers]),
    poi: {},
    color,
  };
  if (outliers.length === 0) return [box];
  return [
    box,
    {
      graphMode: GraphMode.XYPOINT,
      segments: [outliers],
      color,
      style: PointStyle.OPEN,
      showPoint: true,
      poi: copyDefinedPOIs(outliers),
    },
  ];
}
