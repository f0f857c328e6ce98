/**
 * Feature: the graph of a statement in a view, as a list of branches. Each element of a list has
 * branches of its own.
 */
import { GraphMode } from '#core/types/graphmode';
import {
  Base,
  BaseComparator,
  BoxPlot,
  DotPlot,
  DoubleInequality,
  type Expression,
  Histogram,
  Image,
  Object3D,
  OptimizedRegression,
  Polygon,
  Regression,
  SolvedEquation,
  Table,
} from '#parsenodes';
import type { SamplingView } from '../change-set';
import { elementsOf } from '../compiled-elements';
import { getReconciledExpressionProps } from '../expression-types';
import type { GraphingPolicy } from '../policy';
import type { SketchBranch } from '../sketch-branch';
import type { GraphInfo } from './getgraphinfo';
import { graphCrossLines } from './graph/cross-lines';
import { graphFunctions, graphParametric } from './graph/curves';
import { graphImage } from './graph/images';
import { graphDoubleInequality, graphInequality } from './graph/inequalities';
import { graphBoxPlot, graphDotPlot, graphHistogram, graphPolygon } from './graph/plots';
import { graphMovablePoint, graphPoints } from './graph/points';
import { graphTable, isValueDraggable } from './graph/tables';

/**
 * These blocks only declare types. The methods do not exist at run time until install has assigned
 * them to the prototypes, so it must run before a statement is asked for its graph.
 */
declare module '#core/math/parsenode/base' {
  interface Base {
    /** A table has a graph for each column that draws something, by the id of the column. */
    graph(
      policy: GraphingPolicy,
      concreteTree: Base,
      view: SamplingView,
    ): SketchBranch[] | ReadonlyMap<string, SketchBranch[]>;
    /** The graph of what the statement was resolved or solved to. */
    _graph(
      policy: GraphingPolicy,
      concreteTree: Base,
      view: SamplingView,
      info: GraphInfo,
      branchesPerElement?: number,
    ): SketchBranch[];
  }
}
declare module '#core/math/parsenode/table' {
  interface Table {
    /** Whether the value was typed in, so that dragging its point can change it. */
    isValueDraggable(concreteTable: Table, column: number, row: number): boolean;
  }
}

export function install(): void {
  // The info is worked out once, from the whole concrete tree, and handed on. When _graph unwraps
  // a solved equation and calls itself, the graph mode therefore stays the one of the equation.
  Base.prototype.graph = function (policy, concreteTree, view) {
    const info = this.getGraphInfo(policy, concreteTree);
    return this._graph(policy, concreteTree, view, info);
  };

  // A solved equation is unwrapped first, then the graph mode picks the function that draws.
  // Statements with a graph method of their own can still end here: a regression passes its model,
  // an implicit comparator its whole tree.
  Base.prototype._graph = function (policy, concreteTree, view, info, branchesPerElement = 1) {
    const drawing = { statement: this, policy, view, info, branchesPerElement };
    // The multiplier goes only with the solved expression, which may hold several branches for one
    // element. Cross lines are numbered by element, so they get the drawing of this call and count
    // one branch for each.
    if (concreteTree instanceof SolvedEquation) {
      const { _expression, branchMultiplier } = concreteTree;
      return [
        ...this._graph(policy, _expression, view, info, branchMultiplier),
        ...graphCrossLines(drawing, concreteTree),
      ];
    }
    const { graphMode } = info;
    // A cast without a check: past the solved equation, the tree is taken to have a value type,
    // which together with the graph mode decides whether lines or fill are displayed.
    const tree = concreteTree as Expression;
    const type = this.getExpressionType(graphMode, tree.valueType);
    const display = getReconciledExpressionProps(type, this.userData ?? {});
    switch (graphMode) {
      case GraphMode.XYPOINT_MOVABLE:
        return graphMovablePoint(drawing, tree, display);
      case GraphMode.XYPOINT:
        return graphPoints(drawing, tree, display);
      case GraphMode.PARAMETRIC:
      case GraphMode.PARAMETRIC_CURVE_3D:
        return graphParametric(drawing, tree, display);
      case GraphMode.X:
      case GraphMode.Y:
      case GraphMode.POLAR:
      case GraphMode.IMPLICIT:
      case GraphMode.Z_3D:
        return graphFunctions(drawing, tree);
      // These modes draw nothing by this way, which is not an error. A mode that has no case at
      // all throws, so a new GraphMode needs one here even if it draws nothing.
      case GraphMode.POLYGONFILL:
      case GraphMode.VISUALIZATION:
      case GraphMode.OBJECT3D:
      case GraphMode.NONE:
        return [];
      default:
        throw new Error(`Unexpected graphMode: ${graphMode}`);
    }
  };

  // Without an optimized result there is no model and the graph is empty. The info still comes
  // from the regression as a whole, only the drawn tree is the model.
  Regression.prototype.graph = function (policy, concreteTree, view) {
    if (!(concreteTree instanceof OptimizedRegression)) return [];
    const info = this.getGraphInfo(policy, concreteTree);
    return this._graph(policy, concreteTree.model, view, info);
  };

  BaseComparator.prototype.graph = function (policy, concreteTree, view) {
    const info = this.getGraphInfo(policy, concreteTree);
    // Has to come before the check for a solved equation, since an implicit comparator may be
    // drawn unsolved. Its region is then added by graphFunctions, from the fill segments of the
    // sampler.
    if (info.graphMode === GraphMode.IMPLICIT) {
      return this._graph(policy, concreteTree, view, info);
    }
    if (info.graphMode === GraphMode.NONE || !(concreteTree instanceof SolvedEquation)) return [];
    const { _expression, branchMultiplier: branchesPerElement } = concreteTree;
    const drawing = { statement: this, policy, view, info, branchesPerElement };
    return [
      ...graphInequality(drawing, _expression, this.operator!),
      ...graphCrossLines(drawing, concreteTree),
    ];
  };

  DoubleInequality.prototype.graph = function (policy, concreteTree, view) {
    const info = this.getGraphInfo(policy, concreteTree);
    if (info.graphMode === GraphMode.NONE || !(concreteTree instanceof DoubleInequality)) return [];
    const drawing = { statement: this, policy, view, info, branchesPerElement: 1 };
    // The expressions come from the concrete tree, the operators from the statement itself.
    return graphDoubleInequality(drawing, concreteTree._expressions, this._operators);
  };

  // Needs no view, as nothing is sampled. The arguments of each element become plain numbers, and
  // all solids share one segment of one branch: elements with arguments 0, 0, 0, 1 and 2, 0, 0, 1
  // give [[[0, 0, 0, 1], [2, 0, 0, 1]]]. The symbol goes along as the object name.
  Object3D.prototype.graph = function (policy, concreteTree) {
    const { color } = this.getGraphInfo(policy, concreteTree);
    const solids = elementsOf(policy, concreteTree as Expression).map(({ args }) =>
      args.map((arg) => Number(arg.asValue())),
    );
    return [{ graphMode: GraphMode.OBJECT3D, segments: [solids], color, objectName: this._symbol }];
  };

  // Assigned unbound, so that each function receives the statement as its `this`; an arrow
  // function would not. They replace the graph method of Base, including its call of _graph.
  Polygon.prototype.graph = graphPolygon;
  Histogram.prototype.graph = graphHistogram;
  DotPlot.prototype.graph = graphDotPlot;
  BoxPlot.prototype.graph = graphBoxPlot;
  Image.prototype.graph = graphImage;
  Table.prototype.graph = graphTable;
  Table.prototype.isValueDraggable = isValueDraggable;
}
