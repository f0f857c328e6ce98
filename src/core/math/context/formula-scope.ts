import { Constant } from '#parsenodes';
import type { Base } from '../parsenode/base';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';

/** Evaluates side formulas, and gathers the symbols that they leave open. */
export class FormulaScope {
  readonly openSymbols = new Set<string>();

  constructor(
    private readonly _policy: Policy,
    readonly frame: SymbolFrame,
  ) {}

  resolve(formula: Base): Base {
    const tree = formula.tryGetConcreteTree(this._policy, this.frame);
    for (const symbol of tree.getDependencies()) this.openSymbols.add(symbol);
    return tree;
  }

  /** NaN for a formula that is no constant; the default where there is no formula. */
  resolveNumber(formula: Base | undefined, byDefault = Number.NaN): number {
    if (!formula) return byDefault;
    const tree = this.resolve(formula);
    return tree instanceof Constant ? Number(tree.asValue()) : Number.NaN;
  }
}
