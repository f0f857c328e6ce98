/** Tables. Each column defines a list under the name in its header. */
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import { Base, ErrorNode } from './base';
import { Constant } from './constant';
import type { Expression } from './expression';
import { ColumnVariable } from './freevariable';
import { Identifier } from './identifier';
import { List } from './list';

/** What stands in a header or cell: an expression, or the failure of one. */
export type Cell = Expression | ErrorNode;

export class Table extends Base {
  constructor(readonly columns: readonly TableColumn[]) {
    super();
    this._exports = columns.flatMap((column) => column.getExports());
    this.mergeDependencies(...columns);
  }

  override get isTable(): boolean {
    return true;
  }

  override get exportPenalty(): number {
    return 1;
  }

  /** A column whose symbol is taken is passed over; the others still define theirs. */
  override exportTo(policy: Policy, concreteTable: Base, frame: SymbolFrame): void {
    for (const [index, column] of this.columns.entries()) {
      const [symbol] = column.getExports();
      if (symbol === undefined || policy.assignmentForbidden(symbol) || frame.has(symbol)) continue;
      if (concreteTable instanceof ErrorNode) frame.set(symbol, concreteTable);
      else column.exportTo(policy, (concreteTable as Table).columns[index], frame);
    }
  }

  /** Each column is an item of its own. */
  override getAllIds(): string[] {
    return this.columns.flatMap((column) => column.header.getAllIds());
  }
}

export class TableColumn extends Base {
  /** Set by the analysis of the table. */
  isIndependent = false;
  private _list?: List | ErrorNode;
  private _variable?: ColumnVariable | ErrorNode;

  /** The length is that of the table. */
  constructor(
    readonly header: Cell,
    readonly length: number,
    readonly values: readonly Cell[],
  ) {
    super();
    this.mergeDependencies(header, ...values);
    if (header instanceof Identifier) this._exports = [header._symbol];
  }

  /** Whether this column and the other are data, rather than a function of one common variable. */
  isDiscrete(otherColumn: TableColumn): boolean {
    const [own, other] = [this, otherColumn].map((column) => column.header.getDependencies());
    return !(own.length === 1 && other.length === 1 && own[0] === other[0]);
  }

  override exportTo(policy: Policy, concreteColumn: Base, frame: SymbolFrame): void {
    const [symbol] = this.getLegalExports(policy);
    if (symbol !== undefined) frame.set(symbol, listOf(concreteColumn));
  }

  /** The values as a list, the identical one each time. */
  getList(): List | ErrorNode {
    this._list ??= listOfValues(this);
    return this._list;
  }

  /** For the other columns of the table, whatever the policy says. */
  exportToLocal(concreteColumn: Base, frame: SymbolFrame): void {
    const [symbol] = this.getExports();
    if (symbol === undefined) return;
    frame.set(
      symbol,
      concreteColumn instanceof ErrorNode
        ? concreteColumn
        : (concreteColumn as TableColumn)._getVariable(symbol),
    );
  }

  /** The identical one each time, so that what is computed from it stays known, too. */
  private _getVariable(symbol: string): ColumnVariable | ErrorNode {
    const list = this.getList();
    this._variable ??= list instanceof List ? new ColumnVariable(symbol, list) : list;
    return this._variable;
  }
}

function listOf(concreteColumn: Base): List | ErrorNode {
  return concreteColumn instanceof ErrorNode
    ? concreteColumn
    : (concreteColumn as TableColumn).getList();
}

function listOfValues({ values }: TableColumn): List | ErrorNode {
  try {
    return new List(
      values.map((value) =>
        value instanceof ErrorNode || value.getDependencies().length > 0
          ? new Constant(Number.NaN)
          : value,
      ),
    );
  } catch (error) {
    if (error instanceof ErrorNode) return error;
    throw error;
  }
}
