/**
 * What the columns of a table mean in its headings. There `x_1` is a single number, that of the row, where
 * a number will do. What has to be a list, as in `max(x_1)` and `y_1[1]`, is the whole column.
 */
import {
  Broadcast,
  ColumnVariable,
  Constant,
  DoubleReducerFunction,
  type Expression,
  Identifier,
  List,
  type NativeFunction,
  ParametrizedReducerFunction,
  ReducerFunction,
  TypedFunction,
} from '#parsenodes';
import builtinframe from '../../builtinframe';
import * as errors from '../../errormsg';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { FunctionEntry } from '../../parsenode/functionentry';
import { isListNode } from '../../parsenode/list';
import type { Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { isList, ValueType } from '../../types';

function columnsIn(node: Base, frame: SymbolFrame): ColumnVariable[] {
  // A function can have a parameter of the same name.
  const global = frame.global();
  return node
    .getDependencies()
    .map((symbol) => global.get(symbol))
    .filter((definition) => definition instanceof ColumnVariable);
}

/** The frame as the cells know it: to them the columns are lists, as to other statements. */
export function withWholeColumns(frame: SymbolFrame): SymbolFrame {
  const cells = frame.derive();
  for (const symbol of frame.ownSymbols()) {
    const definition = frame.getOwn(symbol);
    if (definition instanceof ColumnVariable) cells.set(symbol, definition.column);
  }
  return cells;
}

/** What differs from row to row as the list of its values in all of them. Everything else stays. */
export function wholeColumn(node: Expression, policy: Policy, frame: SymbolFrame): Expression {
  return isList(node.valueType) ? node : valuesByRow(node, policy, frame);
}

/** A value for each row. A list from outside the table is read row by row, too. */
export function valuesByRow(node: Expression, policy: Policy, frame: SymbolFrame): Expression {
  const columns = columnsIn(node, frame);
  if (columns.length === 0) return node;
  if (isListNode(node)) {
    const length = Math.min(node.length, ...columns.map(({ column }) => column.length));
    return new List(
      Array.from({ length }, (_, row) => {
        const numbers = new Map(columns.map(({ _symbol, column }) => [_symbol, column.args[row]]));
        const element = node.elementAt(policy, row).substitute(numbers);
        return element.getConcreteTree(policy, builtinframe);
      }),
    );
  }
  const lists = new Map(columns.map(({ _symbol, column }) => [_symbol, column]));
  // This way is exact, but lists within the node would be walked together with the columns.
  if (!usesLists(node)) return node.substitute(lists).getConcreteTree(policy, builtinframe);
  const args = [node, ...lists.values()];
  return new Broadcast([...lists.keys()], args)._constantCollapsedCopy(policy, args);
}

function usesLists(node: Expression): boolean {
  return isList(node.valueType) || node.args.some(usesLists);
}

/** The arguments of a call, with whole columns for those that have to be lists. */
export function completeArguments(
  entry: FunctionEntry,
  args: readonly Expression[],
  policy: Policy,
  frame: SymbolFrame,
): readonly Expression[] {
  const count = countLists(entry, args.length);
  return args.map((arg, index) =>
    index < count && arg.valueType === ValueType.Number ? wholeColumn(arg, policy, frame) : arg,
  );
}

/** How many of the arguments, from the first on, have to be lists. */
function countLists(entry: FunctionEntry, given: number): number {
  const { prototype } = entry as typeof NativeFunction;
  // Of several numbers, as in `max(x_1, 0)`, it makes one for each row.
  if (prototype instanceof ReducerFunction) return given === 1 ? 1 : 0;
  if (prototype instanceof ParametrizedReducerFunction) return 1;
  if (prototype instanceof DoubleReducerFunction) return given;
  // What is asked of a distribution is asked of numbers.
  return entry.allowDotCalls && !(prototype instanceof TypedFunction) ? given : 0;
}

/** The node with the numbers of the row, in a frame that is one row's. */
export function inRow(node: Expression, policy: Policy, frame: SymbolFrame): Expression {
  const numbers = new Map<string, Expression>();
  for (const { _symbol, element } of columnsIn(node, frame)) {
    if (element) numbers.set(_symbol, element);
  }
  return numbers.size === 0 ? node : node.substitute(numbers).getConcreteTree(policy, builtinframe);
}

/**
 * The values of a heading that fails without the numbers of a row, such as `total([1...x_1])`. Throws what
 * fails with them, too.
 */
export function resolveRowByRow(
  header: Expression,
  policy: Policy,
  frame: SymbolFrame,
): Expression {
  const local = frame.derive();
  const parts = computeParts(header, policy, local);
  const resolved = parts.tryGetConcreteTree(policy, local);
  if (resolved.isError) throw computeInRows(parts, policy, local);
  return valuesByRow(resolved as Expression, policy, local);
}

/**
 * The node with a column of its own for each part that needs the numbers of a row, so that what is around
 * the part finds the whole column: `S(x_1)/max(S(x_1))`.
 */
function computeParts(node: Expression, policy: Policy, frame: SymbolFrame): Expression {
  if (!node.tryGetConcreteTree(policy, frame).isError) return node;
  const parts = node.copyWithArgs(node.args.map((arg) => computeParts(arg, policy, frame)));
  if (!parts.tryGetConcreteTree(policy, frame).isError) return parts;
  const values = computeInRows(parts, policy, frame);
  if (!(values instanceof List)) return parts;
  const symbol = node.tmpVar();
  frame.set(symbol, new ColumnVariable(symbol, values));
  return new Identifier(symbol);
}

/** The numbers that the node makes of each row, or why it makes none. */
function computeInRows(node: Expression, policy: Policy, frame: SymbolFrame): List | ErrorNode {
  const failure = node.tryGetConcreteTree(policy, frame) as ErrorNode;
  const columns = columnsIn(node, frame);
  if (columns.length === 0) return failure;

  function compute(numbers: readonly Expression[]): Expression | ErrorNode {
    const local = frame.derive();
    for (const [index, { _symbol, column }] of columns.entries()) {
      local.set(_symbol, new ColumnVariable(_symbol, column, numbers[index]));
    }
    const resolved = node.tryGetConcreteTree(policy, local) as Expression | ErrorNode;
    if (resolved instanceof ErrorNode) return resolved;
    const value = inRow(resolved, policy, local);
    const symbols = value.getDependencies();
    if (symbols.length > 0) return errors.tooManyVariables(symbols).setDependencies(symbols);
    return value.valueType === ValueType.Number ? value : failure;
  }

  // A row of ones tells what is wrong with the node itself, also before there are data.
  const trial = compute(columns.map(() => new Constant(1)));
  if (trial.getDependencies().length > 0) return trial as ErrorNode;
  const length = Math.min(...columns.map(({ column }) => column.length));
  const values = Array.from({ length }, (_, row) =>
    compute(columns.map(({ column }) => column.args[row])),
  );
  // Where others have a value, a row that fails is undefined.
  if (trial instanceof ErrorNode && values.every((value) => value.isError)) return trial;
  return new List(
    values.map((value) => (value instanceof ErrorNode ? new Constant(Number.NaN) : value)),
  );
}
