/** Points and lists of points. */
import { GraphMode } from '#core/types/graphmode';
import { type Expression, OrderedPair } from '#parsenodes';
import { elementsOf } from '../../compiled-elements';
import copyDefinedPOIs from '../../copy-defined-pois';
import type { ExpressionDisplay } from '../../expression-types';
import type { Base } from '../../parsenode/base';
import type { PointPairs, SketchBranch } from '../../sketch-branch';
import { definedPoints, joinPoints } from './geometry';
import { colorsOf, countBranches, type Drawing, pickLook } from './options';

/** A point without a value has no coordinates. */
export function coordinatesOf(element: Base): PointPairs[number] {
  // The NaN pair holds the element's position in a list, which labels and lists of options depend
  // on.
  return element instanceof OrderedPair ? element.asArray() : [Number.NaN, Number.NaN];
}

/** A single point that the user can drag. */
export function graphMovablePoint(
  { statement, info }: Drawing,
  tree: Base,
  display: ExpressionDisplay,
): SketchBranch[] {
  // Dragging needs both the graph and its points to be on. Otherwise the label can still stand
  // alone, and with neither the result is empty.
  const { shouldGraph, showLabel } = statement.userData ?? {};
  const points = definedPoints([coordinatesOf(tree)]);
  const branch = { ...pointOptions(statement), segments: [points], color: info.color };
  const poi = copyDefinedPOIs(points);
  if (shouldGraph && display.points) {
    return [{ ...branch, graphMode: GraphMode.XYPOINT_MOVABLE, poi, movablePointInfo: [] }];
  }
  // `showPoint: false` keeps the dot away, and `nakedLabel` marks a label that has nothing beside
  // it.
  return showLabel
    ? [{ ...branch, graphMode: GraphMode.XYPOINT, poi, nakedLabel: true, showPoint: false }]
    : [];
}

/** The points, and the lines that join them. */
export function graphPoints(
  { statement, policy }: Drawing,
  tree: Expression,
  display: ExpressionDisplay,
): SketchBranch[] {
  // At most two branches result, the points before the lines. Either can be missing.
  const { userData, metaData } = statement;
  const { shouldGraph = false, showLabel = false } = userData ?? {};
  const showPoint = shouldGraph && display.points;
  const showLines = shouldGraph && display.lines;
  // Only lists of options in use limit the number of points. With points and labels off, a list of
  // three sizes does not cut a line through five points, but a list of three colours does.
  const count = countBranches(statement, [
    'colorLatexValue',
    ...(showPoint ? (['computedPointOpacity', 'computedPointSize'] as const) : []),
    ...(showPoint || showLabel ? (['computedLabelSize', 'computedLabelAngle'] as const) : []),
  ]);
  // Those without a place stay in the list, so that the n-th label finds its point.
  const points = elementsOf(policy, tree).slice(0, count).map(coordinatesOf);
  const branches: SketchBranch[] = [];
  // A label alone needs this branch as well, since it carries the positions. `showPoint` then
  // turns off the dots.
  if (showPoint || showLabel) {
    branches.push({
      ...pointOptions(statement),
      graphMode: GraphMode.XYPOINT,
      segments: [definedPoints(points)],
      color: colorsOf(statement),
      showPoint,
      pointSize: metaData?.computedPointSize,
      interactiveLabel: userData?.interactiveLabel ?? false,
      nakedLabel: showLabel && !showPoint && !showLines,
      poi: copyDefinedPOIs(points),
    });
  }
  if (showLines) {
    // The joined points form a single branch with one look, so the first entry of a list of
    // colours or widths applies to all of it.
    branches.push({
      graphMode: GraphMode.PARAMETRIC,
      segments: joinPoints(points),
      ...pickLook(statement, 0),
      poi: {},
    });
  }
  return branches;
}

/**
 * Lists of options are handed on whole, not picked by index, because one branch holds all the
 * points. A missing label mode counts as 'NONE', so that labels are not editable by default.
 */
function pointOptions({ userData, metaData, computedLabels = [] }: Base): Partial<SketchBranch> {
  const mode = userData?.editableLabelMode ?? 'NONE';
  return {
    style: userData?.pointStyle,
    pointOpacity: metaData?.computedPointOpacity,
    showLabel: userData?.showLabel ?? false,
    labels: computedLabels,
    labelSize: metaData?.computedLabelSize,
    labelAngle: metaData?.computedLabelAngle,
    labelOrientation: userData?.labelOrientation,
    suppressTextOutline: userData?.suppressTextOutline,
    editableLabel: mode !== 'NONE',
  };
}
