/**
 * Turns the surface tree of a statement into parse nodes.
 *
 * Decided here is what the written form alone settles: the kind of the statement, signs of numbers,
 * exponents of trigonometric functions, coordinates, piecewise parts, lists and ranges. What
 * depends on definitions, such as whether f(x) is a call or a product, stays in nodes of its own.
 * The first failure is thrown as an `Error` node.
 */
import * as errors from '#core/math/errormsg';
import type { Base, ErrorNode } from '#core/math/parsenode/base';
import type { Expression } from '#core/math/parsenode/expression';
import type { Identifier } from '#core/math/parsenode/identifier';
import type { SolidName } from '#core/math/parsenode/plots';
import type * as parsenodes from '#parsenodes';
import { type Span, slice } from './input-span';
import { lowerError } from './lower/errors';
import { locate, lowerAll, lowerCondition, lowerExpr } from './lower/expression';
import { isPointLiteral } from './lower/names';
import {
  type Err,
  type InequalityChain,
  isIdentifier,
  type NodeOf,
  type SurfaceNode,
  unwrapSeq,
} from './surface-node';

export interface LoweringContext {
  /** The node classes. Those that the calculator has switched off throw when they are used. */
  nodes: typeof parsenodes;
  /** The position of the line, where answers are chained. */
  currentIndex: number | undefined;
  setInput<Node extends Base>(node: Node, span: Span): Node;
  nextSeed(): string;
  /** The indices of the sums and products around, outermost first. */
  seedExtensions: readonly Expression[];
}

type PlotName =
  'Polygon' | 'Histogram' | 'DotPlot' | 'BoxPlot' | 'TTest' | 'IndependentTTest' | 'Stats';

const plots: ReadonlyMap<string, PlotName> = new Map([
  ['polygon', 'Polygon'],
  ['histogram', 'Histogram'],
  ['dotplot', 'DotPlot'],
  ['boxplot', 'BoxPlot'],
  ['ttest', 'TTest'],
  ['ittest', 'IndependentTTest'],
  ['stats', 'Stats'],
]);

const solids = new Set(['cube', 'sphere', 'cone', 'dodecahedron', 'octahedron', 'tetrahedron']);

export function lower(context: LoweringContext, tree: SurfaceNode | Err): Base {
  if (tree.type === 'Err') throw lowerError(tree.error);
  return locate(context, lowerStatement(context, tree), tree);
}

function lowerStatement(context: LoweringContext, tree: SurfaceNode): Base {
  const { nodes } = context;
  switch (tree.type) {
    case 'Equals':
      return lowerEquation(context, tree);
    case 'Tilde': {
      const [left, right] = lowerAll(context, tree.args);
      return new nodes.Regression(left, right);
    }
    case 'Inequality':
      return lowerCondition(context, tree);
    case 'InequalityChain':
      return lowerChain(context, tree);
    case 'Seq':
      if (!tree.args.every(isPointLiteral)) throw errors.malformedPoint();
      return new nodes.List(lowerAll(context, tree.args));
    case 'Call':
      return lowerCommand(context, tree);
    default:
      return lowerExpr(context, tree);
  }
}

function lowerEquation(context: LoweringContext, { args }: NodeOf<'Equals'>): Base {
  const { nodes } = context;
  const [left, right] = args;
  if (left.type === 'Call' && isIdentifier(left.args[0])) {
    const parameters = unwrapSeq(left.args[1]);
    const named = parameters.filter(isIdentifier);
    const isNamed = named.length === parameters.length;
    const failure = isNamed || left.args[0].type === 'Cmd' ? undefined : findMisnamed(parameters);
    if (isNamed || failure) {
      const [name, ...names] = lowerAll(context, [left.args[0], ...named]) as Identifier[];
      return new nodes.FunctionDefinition(name, names, lowerExpr(context, right), failure);
    }
  }
  const leftNode = lowerExpr(context, left);
  const rightNode = lowerExpr(context, right);
  return isIdentifier(left)
    ? new nodes.Assignment(leftNode as Identifier, rightNode)
    : new nodes.Equation(leftNode, rightNode);
}

/** Who writes f(time)=2time defines a function all the same, and not the number f. */
function findMisnamed(parameters: readonly SurfaceNode[]): ErrorNode | undefined {
  const names = parameters.map(({ span }) => (/^[a-z]{3,}$/i.test(slice(span)) ? span : undefined));
  const misnamed = names.find((span) => span?.input.includes(slice(span), span.end));
  return misnamed && errors.nameIsWord(slice(misnamed));
}

/** A band if a plain name stands in the middle, else the region where both comparisons hold. */
function lowerChain(context: LoweringContext, tree: InequalityChain): Base {
  const { first, chain } = tree;
  const [lower, middle] = first.args;
  if (chain.length > 1 || !isIdentifier(middle)) return lowerCondition(context, tree);
  return new context.nodes.DoubleInequality([
    lowerExpr(context, lower),
    first.symbol,
    lowerExpr(context, middle) as Identifier,
    chain[0].symbol,
    lowerExpr(context, chain[0].args[0]),
  ]);
}

/** Some commands are statements when nothing stands around them. */
function lowerCommand(context: LoweringContext, tree: NodeOf<'Call'>): Base {
  const { nodes } = context;
  const [callee, group] = tree.args;
  const name = callee.type === 'Cmd' ? callee.val : '';
  const plot = plots.get(name);
  if (plot) return new nodes[plot](lowerAll(context, unwrapSeq(group)));
  if (solids.has(name)) {
    return new nodes.Object3D(lowerAll(context, unwrapSeq(group)), name as SolidName);
  }
  return lowerExpr(context, tree);
}
