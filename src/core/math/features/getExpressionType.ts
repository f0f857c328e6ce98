/** Feature: what a graphable statement draws, in the terms of its options. */
import { GraphMode } from '#core/types/graphmode';
import { Base, BoxPlot, DotPlot, Histogram, Object3D, Polygon } from '#parsenodes';
import type { ExpressionType } from '../expression-types';
import { ValueType } from '../types';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** Of a raw tree; the value type is that of its concrete tree. */
    getExpressionType(graphMode: GraphMode, valueType: ValueType | undefined): ExpressionType;
  }
}

const byMode = new Map<GraphMode, ExpressionType>([
  [GraphMode.PARAMETRIC, 'PARAMETRIC'],
  [GraphMode.PARAMETRIC_CURVE_3D, 'PARAMETRIC'],
  [GraphMode.POLAR, 'POLAR'],
  [GraphMode.IMPLICIT, 'IMPLICIT'],
]);

export function install(): void {
  Base.prototype.getExpressionType = (graphMode, valueType) => {
    if (graphMode === GraphMode.XYPOINT || graphMode === GraphMode.XYPOINT_MOVABLE) {
      return valueType === ValueType.Point ? 'SINGLE_POINT' : 'POINT_LIST';
    }
    return byMode.get(graphMode) ?? 'X_OR_Y';
  };

  const ofCommands: [{ prototype: Base }, ExpressionType][] = [
    [Polygon, 'POLYGON'],
    [Histogram, 'HISTOGRAM'],
    [DotPlot, 'DOTPLOT'],
    [BoxPlot, 'BOXPLOT'],
    // The sketch names the solid.
    [Object3D, 'CUBE'],
  ];
  for (const [{ prototype }, type] of ofCommands) prototype.getExpressionType = () => type;
}
