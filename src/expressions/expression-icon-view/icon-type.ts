/** Chooses the icon that shows how an expression is drawn. */
import { type ComparatorOperator, table as comparators } from '#core/math/comparators';
import { getReconciledExpressionProps } from '#core/math/expression-types';
import type { LineStyle, PointStyle } from '#core/types/styles';
import * as Expression from '#graphing-calc/models/expression';

/**
 * A mode without an entry, or no mode at all, gives undefined, which lets `getIconType` fall back
 * to the icon of the graph.
 */
const dragIcons = new Map<string | undefined, string>([
  ['X', 'movable-horizontal'],
  ['Y', 'movable-vertical'],
  ['XY', 'movable-both'],
]);
/** Saved graphs may have other styles. */
const pointNames = new Map<string, string>(
  Object.entries({
    POINT: 'default',
    OPEN: 'open',
    CROSS: 'cross',
  } satisfies Record<PointStyle, string>),
);
const lineNames = new Map<string, string>(
  Object.entries({
    SOLID: 'default',
    DASHED: 'dashed',
    DOTTED: 'dotted',
  } satisfies Record<LineStyle, string>),
);

/**
 * The order matters: plots and distributions are recognised before dragging is considered, and
 * dragging before the graph. A point that moves both ways therefore shows 'movable-both' and not
 * its point style.
 */
export function getIconType(model: Expression.ExpressionModel): string {
  if (Expression.isBoxPlot(model)) return 'boxplot';
  if (Expression.isDotPlot(model)) return `dotplot-${getPointName(model)}`;
  if (Expression.isHistogram(model)) return 'histogram';
  if (Expression.isToplevelDistribution(model)) {
    return Expression.shouldShowCDFFooter(model) ? 'filled-distribution' : 'unfilled-distribution';
  }
  return dragIcons.get(model.reconciledDragMode) ?? getIconOfGraph(model);
}

/**
 * A style that the map does not know is shown as the default point, so the icon name always ends
 * in a known word.
 */
function getPointName({ pointStyle }: Expression.ExpressionModel): string {
  return pointNames.get(pointStyle) ?? 'default';
}

function getIconOfGraph(model: Expression.ExpressionModel): string {
  const { formula } = model;
  if (Expression.isSinglePoint(model)) return `point-${getPointName(model)}`;
  const { points, lines, fill } = getReconciledExpressionProps(formula.expression_type, model);
  if (Expression.isPointList(model)) {
    // Without lines the answer is 'table-points' even if the points are switched off too.
    if (!lines) return 'table-points';
    return points ? 'table-points-and-lines' : 'table-lines';
  }
  const line = lineNames.get(model.lineStyle) ?? 'default';
  if (Expression.isPolygon(model) || Expression.isParametric(model)) {
    const shape = Expression.isPolygon(model) ? 'polygon' : 'parametric';
    // A fill keeps the icon even without a border: a filled polygon with `lines: false` gives
    // 'polygon-none-filled'. Without fill and lines nothing is drawn, hence 'none' below.
    if (fill) return `${shape}-${lines ? line : 'none'}-filled`;
    if (!lines) return 'none';
    // An unfilled parametric curve looks like any other line and shares the 'graph-' icons.
    return shape === 'polygon' ? `polygon-${line}` : `graph-${line}`;
  }
  const operator = formula.operator as ComparatorOperator | undefined;
  if (operator === '!=') return 'inequality';
  // The direction of '<' or '>=' is not 0, so one side is shaded. With '=' or without an operator
  // only `is_shade_between` leads to shading; '!=' has left the method before.
  const isShaded = formula.is_shade_between || (operator && comparators[operator].direction !== 0);
  return isShaded ? 'shaded-inequality' : `graph-${line}`;
}
