/** Resolution of tables and images, whose parts can fail one by one. */
import {
  Broadcast,
  Constant,
  DoubleReducerFunction,
  type Expression,
  FreeVariable,
  Image,
  List,
  ParametrizedReducerFunction,
  ReducerFunction,
  Table,
  TableColumn,
} from '#parsenodes';
import * as errors from '../../errormsg';
import type { ErrorNode } from '../../parsenode/base';
import type { Cell } from '../../parsenode/table';
import type { Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { isOneOf, prettyPrint, ValueType } from '../../types';

const numbers = [ValueType.Number, ValueType.ListOfNumber];
const points = [ValueType.Point, ValueType.ListOfPoint];
const reducers = [ReducerFunction, ParametrizedReducerFunction, DoubleReducerFunction];

export function install(): void {
  Table.prototype._getConcreteTree = function (policy, frame) {
    const local = frame.derive();
    return new Table(
      this.columns.map((column) => {
        const resolved = column.getConcreteTree(policy, local, frame) as TableColumn;
        // Later columns see the data of the earlier ones.
        if (resolved.isIndependent) column.exportToLocal(resolved, local);
        return resolved;
      }),
    );
  };

  TableColumn.prototype._getConcreteTree = function (policy, frame, outerFrame = frame) {
    const { header, length, values } = this;
    const resolved = header.getConcreteTree(policy, frame);
    if (resolved instanceof FreeVariable) {
      const data = values.map((cell) => resolveCell(cell, policy, frame));
      const column = new TableColumn(resolved, length, data);
      column.isIndependent = true;
      return column;
    }
    // Outside the table its own columns are free, so that the header can be drawn as a curve.
    const outer = header.getConcreteTree(policy, outerFrame);
    const count = countRows(outer, length, frame);
    const cells = isReducedByRow(outer) && valuesByRow(outer, count, frame);
    return new TableColumn(checkHeader(outer), length, cells || columnValues(resolved, count));
  };

  Image.prototype._getConcreteTree = function (policy, frame) {
    const resolve = (formula: Cell, types: readonly ValueType[]) => {
      const resolved = formula.tryGetConcreteTree(policy, frame);
      return isFailure(resolved) || isOneOf(resolved.valueType, types)
        ? resolved
        : errors.parseError();
    };
    return new Image(
      {
        center: resolve(this.parts.center, points),
        radianAngle: resolve(this.parts.radianAngle, numbers),
        width: resolve(this.parts.width, numbers),
        height: resolve(this.parts.height, numbers),
        opacity: resolve(this.parts.opacity, numbers),
      },
      this.moveStrategy,
    );
  };
}

/** The number in a cell, or what is wrong with it. */
function resolveCell(cell: Cell, policy: Policy, frame: SymbolFrame): Cell {
  const written = cell.tableError();
  if (written) return errors.invalidTableEntry(written);
  const resolved = cell.tryGetConcreteTree(policy, frame);
  if (isFailure(resolved)) return resolved;
  const found = resolved.tableError();
  if (found) return errors.invalidTableEntry(found);
  return resolved.valueType === ValueType.Number
    ? resolved
    : errors.tableEntryTypeError([prettyPrint(resolved.valueType)]);
}

/**
 * Whether the header makes one number of a list for each row, as the distance to the nearest of some
 * places does. The mean of a column is one number for all rows.
 */
function isReducedByRow(header: Cell): header is Expression {
  if (isFailure(header) || header.valueType !== ValueType.Number) return false;
  const found = varyingReducers(header);
  return found.length > 0 && found.every(({ args }) => args.some(isBroadcast));
}

const isBroadcast = (tree: Expression) => tree instanceof Broadcast;

function varyingReducers(tree: Expression): Expression[] {
  if (tree.getDependencies().length === 0) return [];
  const below = tree.args.flatMap(varyingReducers);
  return reducers.some((kind) => tree instanceof kind) ? [tree, ...below] : below;
}

/** The page adds a row below the last value: a header that uses columns has none where they have none. */
function countRows(header: Cell, length: number, columns: SymbolFrame): number {
  const lists = header.getDependencies().map((symbol) => columns.getOwn(symbol));
  return Math.min(length, ...lists.map((list) => (list instanceof List ? list.length : length)));
}

/** Undefined where the header depends on more than columns. */
function valuesByRow(
  header: Expression,
  length: number,
  columns: SymbolFrame,
): Expression[] | undefined {
  const symbols = header.getDependencies();
  const lists = symbols
    .map((symbol) => columns.getOwn(symbol))
    .filter((list) => list instanceof List);
  if (lists.length < symbols.length) return undefined;
  const { fn } = header.getCompiledFunction(symbols);
  return Array.from(
    { length },
    (_, row) => new Constant(fn(...lists.map(({ args }) => Number(args[row].asValue())))),
  );
}

/** The values of a header that is computed from the columns before it. */
function columnValues(header: Cell, length: number): readonly Expression[] {
  if (header instanceof Constant) return new Array<Constant>(length).fill(header);
  return header instanceof List ? header.args : [];
}

function checkHeader(header: Cell): Cell {
  if (isFailure(header)) return header;
  return isOneOf(header.valueType, [...numbers, ValueType.EmptyList])
    ? header
    : errors.tableHeaderTypeError([prettyPrint(header.valueType)]);
}

function isFailure(cell: Cell): cell is ErrorNode {
  return cell.isError;
}
