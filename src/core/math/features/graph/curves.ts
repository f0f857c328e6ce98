/** Curves: explicit, polar, implicit and parametric ones. */
import { GraphMode } from '#core/types/graphmode';
import type { Expression } from '#parsenodes';
import {
  compileBorders,
  compileDerivative,
  compileElement,
  compileFactors,
  compileSurface,
  elementsOf,
} from '../../compiled-elements';
import copyDefinedPOIs from '../../copy-defined-pois';
import { getFunctionSpecFromTree } from '../../distribution-spec';
import type { ExpressionDisplay } from '../../expression-types';
import { computeGraphData, type GraphRequest, type SampledBranch } from '../../plotter';
import type { SketchBranch } from '../../sketch-branch';
import { ValueType } from '../../types';
import { graphDistribution } from './distributions';
import { definedPoints } from './geometry';
import { countBranches, type Drawing, pick, pickColor, pickLook, showsLines } from './options';
import { coordinatesOf } from './points';

/** What the sampler has to know of one branch. */
export function requestBranch(drawing: Drawing, element: Expression, index: number): GraphRequest {
  const { statement, policy, view, info, branchesPerElement } = drawing;
  const { graphMode, operator } = info;
  // A domain counts only when both ends are known. The comparison is with undefined because 0 is a
  // valid end.
  const { evaluatedDomainMin: min, evaluatedDomainMax: max } = statement.metaData ?? {};
  // The order matters: mode and operator of the drawing replace those found for the single
  // element. Cross lines depend on it, as they pass a mode that differs from the one of their
  // statement.
  const graphInfo = {
    ...statement.getGraphInfo(policy, element),
    graphMode,
    operator,
    look: pickLook(statement, index, branchesPerElement),
    domain:
      min === undefined || max === undefined
        ? undefined
        : { min, max, isExplicit: statement.metaData?.isExplicitDomain },
  };
  if (graphMode === GraphMode.IMPLICIT || graphMode === GraphMode.Z_3D) {
    // Those of an equation in x or y alone.
    const borders = element.getDependencies().length === 1 ? compileBorders(element) : undefined;
    return { viewState: view, graphInfo, compiled: compileSurface(element), borders };
  }
  // Only explicit curves get borders, and of these only the ones that are not linear get a
  // derivative. Polar and parametric curves are sampled from the compiled function alone.
  const compiled = compileElement(element);
  const isExplicit = graphMode === GraphMode.X || graphMode === GraphMode.Y;
  const derivative = isExplicit && !graphInfo.isLinear ? compileDerivative(element) : undefined;
  const borders = isExplicit ? compileBorders(element) : undefined;
  return { viewState: view, graphInfo, compiled, derivative, borders };
}

/** One curve for each element, and for an implicit inequality its region. */
export function graphFunctions(drawing: Drawing, tree: Expression): SketchBranch[] {
  // Elements beyond the count are cut off before the loop, so the index of a branch remains the
  // position of its element, by which its look is picked.
  const { statement, policy, info, branchesPerElement } = drawing;
  const count = countBranches(
    statement,
    ['computedLineOpacity', 'computedLineWidth', 'colorLatexValue', 'computedFillOpacity'],
    branchesPerElement,
  );
  const distribution = getFunctionSpecFromTree(statement);
  const isSingle = tree.valueType === ValueType.Number;
  return elementsOf(policy, tree)
    .slice(0, count)
    .flatMap((element, index) => {
      const request = requestBranch(drawing, element, index);
      if (distribution) {
        return graphDistribution(statement, distribution, element, request, isSingle);
      }
      // Only an equation may be split into factors: a product is 0 where one of them is. For an
      // inequality the sign of the whole product decides, so it is sampled in one piece.
      const isEquation = info.graphMode === GraphMode.IMPLICIT && info.operator === '=';
      const { fillSegments, ...branch } = isEquation
        ? graphFactors(request, element)
        : computeGraphData(request);
      // The branch stays in the list with width 0 instead of being dropped, so its other data
      // remain available.
      if (!showsLines(statement)) branch.lineWidth = 0;
      // The region is a branch of its own, placed right after its outline, and an equation has
      // none.
      if (!fillSegments || info.operator === '=') return [branch];
      return [branch, fill(drawing, fillSegments, index)];
    });
}

/** The lines of a product cross each other; followed one by one they stay straight there. */
function graphFactors(request: GraphRequest, element: Expression): SampledBranch {
  // With fewer than two factors the element is sampled as a whole. Otherwise the same request runs
  // once per factor with only the function exchanged, and the segments are joined into one branch.
  // The look and other data are those of the first factor, the compiled function is that of the
  // whole product, and the result counts as resolved only if each factor does.
  const factors = compileFactors(element);
  if (factors.length < 2) return computeGraphData(request);
  const graphs = factors.map((compiled) => computeGraphData({ ...request, compiled }));
  return {
    ...graphs[0],
    compiled: request.compiled,
    segments: graphs.flatMap(({ segments = [] }) => segments),
    resolved: graphs.every(({ resolved }) => resolved),
  };
}

export function graphParametric(
  drawing: Drawing,
  tree: Expression,
  display: ExpressionDisplay,
): SketchBranch[] {
  const { statement, policy } = drawing;
  // Only the lists that matter for what is displayed limit the count: widths and opacities of
  // lines when lines are shown, fill opacities when there is a fill.
  const count = countBranches(statement, [
    'colorLatexValue',
    ...(display.lines ? (['computedLineOpacity', 'computedLineWidth'] as const) : []),
    ...(display.fill ? (['computedFillOpacity'] as const) : []),
  ]);
  const curves = elementsOf(policy, tree).map((element, index): SketchBranch => {
    // Keeps the place of the element.
    if (index >= count) return { graphMode: GraphMode.X, segments: [], color: '', poi: {} };
    // An element without a free variable is a fixed point, so there is nothing to sample. If a
    // coordinate is NaN, the point is filtered out and the segment is empty.
    if (element.getDependencies().length > 0) {
      return computeGraphData(requestBranch(drawing, element, index));
    }
    const points = definedPoints([coordinatesOf(element)]);
    return {
      graphMode: GraphMode.XYPOINT,
      segments: [points],
      ...pickLook(statement, index),
      poi: copyDefinedPOIs(points),
    };
  });
  // The curves are needed even when lines are hidden, because their segments are the outlines of
  // the fills. Placeholders get no fill: with three elements and a count of 2, lines and fill
  // together give three curves, the last one empty, followed by two fills.
  if (!display.fill) return curves;
  const fills = curves
    .slice(0, count)
    .map(({ segments }, index) => fill(drawing, segments as SampledBranch['segments'], index));
  return display.lines ? [...curves, ...fills] : fills;
}

/** What lies inside the outlines. */
export function fill(
  { statement, branchesPerElement }: Drawing,
  outlines: SketchBranch['segments'],
  index: number,
): SketchBranch {
  // Colour and opacity are picked with the same index and branches per element as the outline, so
  // both belong to the same element.
  return {
    graphMode: GraphMode.POLYGONFILL,
    segments: outlines,
    poi: {},
    color: pickColor(statement, index, branchesPerElement),
    fillOpacity: pick(statement.metaData?.computedFillOpacity, index, branchesPerElement),
  };
}
