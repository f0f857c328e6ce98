/** What the parameters of a fit make of its model: a curve over the independent list, and the residuals. */
import { Constant, type Expression, FreeVariable, List, type Regression } from '#parsenodes';
import { ErrorNode } from '../../parsenode/base';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import type { ConstantValues } from '../../reparameterization';
import type { SymbolFrame } from '../../symbolframe';
import { withoutConditions } from './conditions';
import type { FitToRows } from './fit';
import { compileRows } from './row-functions';
import { findList, meanSquareOfList } from './rows';

export interface RHSModel {
  /** With a free variable in place of the independent list. */
  node: Expression | ErrorNode;
  /** The same, with the fitted parameters. */
  substituted: Expression | ErrorNode;
  /** The independent list: the only one that the model uses. */
  listNode?: ListNode;
}

export function getRHSModel(
  { _rhs }: Regression,
  policy: GraphingPolicy,
  frame: SymbolFrame,
  parameters: ConstantValues,
): RHSModel {
  const independent = findIndependentList(_rhs, policy, frame);
  const local = frame.derive();
  const place = _rhs.tmpVar();
  if (independent) local.set(independent.symbol, new FreeVariable(place));
  const written = _rhs.tryGetConcreteTree(policy, local);
  // But for rounding errors, the parameters fulfil what they have to.
  const node = written instanceof ErrorNode ? written : withoutConditions(written, [place]);
  return {
    node,
    substituted: node instanceof ErrorNode ? node : node.substitute(parameters),
    listNode: independent?.listNode,
  };
}

/** The list of numbers that the model uses, if it uses no other. */
export function findIndependentList(
  model: Expression,
  policy: GraphingPolicy,
  frame: SymbolFrame,
): { symbol: string; listNode: ListNode } | undefined {
  let chosen: { symbol: string; listNode: ListNode } | undefined;
  for (const symbol of model.getDependencies()) {
    const listNode = findList(symbol, policy, frame);
    if (!listNode) continue;
    if (chosen) return undefined;
    if (listNode.getDependencies().length === 0) chosen = { symbol, listNode };
  }
  return chosen;
}

/** The residuals of a fit in all rows, exact where they can be. */
export function evaluateWithParameters(
  policy: GraphingPolicy,
  frame: SymbolFrame,
  residuals: Expression,
  { parameters, keepRows }: FitToRows,
): ListNode {
  const local = frame.derive();
  for (const [symbol, value] of parameters) local.set(symbol, value);
  const values = List.wrap(residuals.getConcreteTree(policy, local));
  if (Number.isFinite(meanSquareOfList(policy, values, keepRows))) return values;
  // By a rounding error a condition on the parameters fails, or the x_1 - h of a logarithm counts as 0.
  const tree = List.wrap(residuals.getConcreteTree(policy, frame));
  const symbols = tree.getDependencies();
  const residualsAt = compileRows(withoutConditions(tree), symbols, (rows) => rows);
  const found = symbols.map((symbol) => Number(parameters.get(symbol)?.asValue()));
  return new List(residualsAt(...found).map((residual) => new Constant(residual)));
}
