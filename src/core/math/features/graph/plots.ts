/** Polygons and the statistical plots. */
import { DEFAULT as defaultOpacity } from '#core/types/opacity';
import { DOTPLOT_DEFAULT as defaultDotSize } from '#core/types/point-size';
import { PointStyle } from '#core/types/styles';
import { GraphMode } from '#core/types/graphmode';
import type { Expression } from '#parsenodes';
import { BuiltIn } from '../../builtin';
import copyDefinedPOIs from '../../copy-defined-pois';
import { approx } from '../../distance';
import type { Base } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import type { PointPairs, Polyline, SketchBranch } from '../../sketch-branch';
import { boundingBox, joinPoints } from './geometry';
import { pick, showsLines } from './options';

export function graphPolygon(this: Base, policy: GraphingPolicy, polygon: Base): SketchBranch[] {
  const { userData, metaData } = this;
  const vertices = (polygon as Expression).args[0]?.asValue() as PointPairs;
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
      color,
      style: userData?.lineStyle,
      ...pickLine(this, 0),
    });
  }
  return branches;
}

interface Bin {
  index: number;
  min: number;
  max: number;
  center: number;
  values: number[];
}

/** From left to right, without the empty ones. Bins are centred on the multiples of their width, or start there. */
function binValues(statement: Base, plot: Expression): { bins: Bin[]; width: number } {
  const width = Number(plot.args[1].asValue());
  const values = finiteValues(plot);
  const origin = statement.userData?.vizProps?.binAlignment === 'left' ? 0 : -width / 2;
  const bins = new Map<number, Bin>();
  for (const value of values) {
    const position = (value - origin) / width;
    const nearest = Math.round(position);
    // What was computed to lie on a border may be off by its last bits.
    const index = approx(position, nearest, 4) ? nearest : Math.floor(position);
    let bin = bins.get(index);
    if (!bin) {
      const min = index * width + origin;
      bin = { index, min, max: min + width, center: min + width / 2, values: [] };
      bins.set(index, bin);
    }
    bin.values.push(value);
  }
  return { bins: [...bins.values()].sort((a, b) => a.index - b.index), width };
}

function finiteValues(plot: Expression): number[] {
  const [data] = plot.args;
  return (data?.asValue() as number[] | undefined ?? []).map(Number).filter(Number.isFinite);
}
