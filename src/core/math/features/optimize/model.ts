/** The model of a regression as a function of its independent list. */
import { type Expression, FreeVariable, type Regression } from '#parsenodes';
import { ErrorNode } from '../../parsenode/base';
import type { ListNode } from '../../parsenode/list';
import type { GraphingPolicy } from '../../policy';
import type { ConstantValues } from '../../reparameterization';
import type { SymbolFrame } from '../../symbolframe';
import { assumeComparisons } from './equations';
import { findList } from './rows';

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
  if (independent) local.set(independent.symbol, new FreeVariable(_rhs.tmpVar()));
  const written = _rhs.tryGetConcreteTree(policy, local);
  const node =
    written instanceof ErrorNode ? written : assumeComparisons(written, [...parameters.keys()]);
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
