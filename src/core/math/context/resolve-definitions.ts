/** Resolves some statements and all that they use, in a frame that knows nothing of what regressions find. */
import { Regression, Table } from '#parsenodes';
import type { Context } from '../context';
import { parseError } from '../errormsg';
import type { ResolvedStatements } from '../features/optimize';
import { bindFailures, findDependencyOrder } from '../finddependencyorder';
import type { Base } from '../parsenode/base';
import type { SymbolFrame } from '../symbolframe';
import { attempt } from './attempt';

interface Definitions {
  frame: SymbolFrame;
  /** Without the tables whose first column goes by another definition. */
  resolved: ResolvedStatements;
}

export function resolveDefinitions(
  { parent_frame, policy }: Context,
  statements: ReadonlyMap<string, Base>,
  roots: Iterable<string>,
): Definitions {
  const frame = parent_frame.derive();
  const order = findDependencyOrder(policy, statements, roots);
  bindFailures(order, frame);
  const resolved = new Map<string, { rawTree: Base; concreteTree: Base }>();
  const defined = new Map<string, readonly string[]>();
  const isFree = (symbol: string) => !frame.has(symbol);
  for (const id of order.resolved) {
    const statement = statements.get(id)!;
    if (statement instanceof Regression) continue;
    // A table that comes again is read as if it defined nothing yet.
    for (const symbol of defined.get(id) ?? []) frame.delete(symbol);
    defined.set(id, statement.getLegalExports(policy).filter(isFree));
    const resolve = () => statement.tryGetConcreteTree(policy, frame);
    const concreteTree = attempt<Base>(id, resolve, parseError);
    const isForeign =
      statement instanceof Table &&
      statement.columns[0]?.getExports().some((symbol) => frame.has(symbol));
    statement.exportTo(policy, concreteTree, frame);
    if (!isForeign) resolved.set(id, { rawTree: statement, concreteTree });
  }
  return { frame, resolved };
}
