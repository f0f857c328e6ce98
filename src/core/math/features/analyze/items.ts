/** Analysis of tables and images, whose parts fail one by one. */
import {
  FreeVariable,
  FunctionDefinition,
  Image,
  OptimizedRegression,
  Table,
  TableColumn,
} from '#parsenodes';
import { advise, type Place } from '../../advice';
import builtinconstants from '../../builtinconstants';
import * as errors from '../../errormsg';
import { messageOf } from '../../evaluationstate';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { Cell } from '../../parsenode/table';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';

/**
 * Judges tables and images so that a fault stays with the part that has it. A table goes through
 * its columns from left to right in a derived frame, to which each column of data adds its values
 * for the columns after it. A failed column or cell is replaced by an error, put through Explain
 * for advice that fits its place, while the rest of the table stands. An image that resolves
 * without errors is rebuilt with each open part replaced by an error.
 */
type Explain = (place: Place, failure: ErrorNode, latex?: string) => ErrorNode;

export function install(): void {
  Table.prototype.analyze = function (policy, frame, analyses) {
    // Columns export to this derived frame and not to the one that the caller passed in.
    const local = frame.derive();
    const names = this.columns.flatMap((column) => column.getExports());
    const explain: Explain = (place, failure, latex = '') =>
      advise({
        place,
        latex,
        failure: messageOf(failure).key,
        frame: local,
        tables: () => [names],
      }) ?? failure;
    const columns = this.columns.map((column, index) => {
      const judged = judgeColumn(column, policy, local, analyses, explain);
      const failure =
        (index === 0 && checkFirstColumn(judged, policy)) ||
        (judged instanceof ErrorNode ? judged : undefinedSymbols(findMissing(judged, local)));
      // Returning here also skips the export below, so later columns do not see the data of a
      // failed one.
      if (failure) return explain('heading', failure, column.header.userData?.latex);
      // Later columns see the data of this one, unless s(t) calls a function.
      const isCalled = local.get(column.getExports()[0]) instanceof FunctionDefinition;
      if ((judged as TableColumn).isIndependent && !isCalled) column.exportToLocal(judged, local);
      return judged;
    });
    const analysis = new StatementAnalysis(policy, this, new Table(columns as TableColumn[]));
    // A table counts as graphable even where columns have failed.
    analysis.evaluationState.is_graphable = true;
    return analysis;
  };

  Image.prototype.analyze = function (policy, frame, analyses) {
    const tree = this.tryGetConcreteTree(policy, frame);
    if (!(tree instanceof Image)) return new StatementAnalysis(policy, this, tree);
    const { center, radianAngle, width, height, opacity } = tree.parts;
    // An image with a failed part is shown as resolved, without a move strategy.
    const hasFailed = Object.values(tree.parts).some((part) => part instanceof ErrorNode);
    if (hasFailed) return new StatementAnalysis(policy, this, tree);
    // The resolved image is shared.
    const image = new Image(
      {
        center: checkClosed(center),
        radianAngle: checkClosed(radianAngle),
        width: checkClosed(width),
        height: checkClosed(height),
        opacity: checkClosed(opacity),
      },
      this.getMoveStrategy(policy, frame, tree, analyses),
    );
    return new StatementAnalysis(policy, this, image);
  };
}

/** What a computed column lacks. */
function findMissing(column: TableColumn | ErrorNode, local: SymbolFrame): string[] {
  // An independent column has its own name as header, which is no gap. For a computed header x_1 +
  // a, with x_1 exported by an earlier column and a unknown, the result is a alone.
  if (column instanceof ErrorNode || column.isIndependent) return [];
  return column.header.getDependencies().filter((symbol) => !local.has(symbol));
}

function undefinedSymbols(symbols: readonly string[]): ErrorNode | undefined {
  // Giving undefined for no symbols lets callers chain this with ?? and ||.
  return symbols.length > 0 ? errors.tooManyVariables(symbols).setDependencies(symbols) : undefined;
}

function checkClosed(part: Cell): Cell {
  return undefinedSymbols(part.getDependencies()) ?? part;
}

/** The first column is data under a name of its own. */
function checkFirstColumn(
  column: TableColumn | ErrorNode,
  policy: GraphingPolicy,
): ErrorNode | false {
  if (!(column instanceof TableColumn && column.isIndependent)) {
    return errors.invalidDependentFirstTableColumn();
  }
  // The header of an independent column is its bare name, so the first dependency is that name.
  const [symbol] = column.header.getDependencies();
  return !policy.validFirstColumnVariable(symbol) && errors.invalidFirstTableColumn();
}

/** What fits to the very data in the column find. */
function findParameters(
  column: TableColumn,
  analyses: ReadonlyMap<string, StatementAnalysis>,
): string[] {
  // The written regression is searched, not the fitted one. With y_1 ~ m x_1 + b, the columns x_1
  // and y_1 both get m and b as parameters.
  const isFitted = (tree: Base) => column.getExports().some((symbol) => tree.dependsOn(symbol));
  return [...analyses.values()].flatMap(({ rawTree, concreteTree }) =>
    concreteTree instanceof OptimizedRegression && isFitted(rawTree)
      ? [...concreteTree.parameters.keys()]
      : [],
  );
}

function judgeColumn(
  column: TableColumn,
  policy: GraphingPolicy,
  local: SymbolFrame,
  analyses: ReadonlyMap<string, StatementAnalysis>,
  explain: Explain,
): TableColumn | ErrorNode {
  const [name] = column.getExports();
  // Otherwise e=2.718 would stand in place of the data. Without any, it can be meant.
  if (column.values.length > 0 && builtinconstants.has(name)) return errors.cannotRedefine(name);
  // Faults in the written header are reported before resolving, which could hide them behind
  // another error.
  const inHeader = column.header.tableError();
  if (inHeader) return errors.invalidTableHeader(inHeader);
  const resolve = (frame: SymbolFrame) =>
    column.tryGetConcreteTree(policy, frame) as TableColumn | ErrorNode;
  const named = resolve(local);
  // Where a row calls a curve or a function y_1, the column gets no values from it: the data stay.
  const isCurve =
    column.values.length > 0 &&
    name &&
    (local.get(name) instanceof FunctionDefinition || findMissing(named, local).length > 0);
  // Bound to a free variable of its own name, the header stays a name and no longer leads to the
  // function or curve defined elsewhere.
  const tree = isCurve ? resolve(local.bind([[name, new FreeVariable(name)]])) : named;
  if (tree instanceof ErrorNode) return tree;
  if (tree.header instanceof ErrorNode) return tree.header;
  const parameters = findParameters(column, analyses);
  // In this frame the fitted parameters stay visible as symbols. Resolved in the local frame, a
  // cell m + 1 would just be a number, and its dependence on the fit would be lost.
  const unfitted = local.bind(parameters.map((symbol) => [symbol, new FreeVariable(symbol)]));
  const judgeCell = (cell: Cell, row: number) => {
    if (cell instanceof ErrorNode) return cell;
    // A row need not have a written cell; then only the resolved one is checked.
    const written = column.values[row];
    const inCell = written?.tableError();
    if (inCell) return errors.invalidTableEntry(inCell);
    const open = parameters.length > 0 && written?.tryGetConcreteTree(policy, unfitted);
    // If m is fitted to column y_1 and a cell of y_1 holds m + 1, the cell would depend on itself
    // through the fit. It gets a cycle error that names m and y_1.
    const parameter = open && parameters.find((symbol) => open.dependsOn(symbol));
    return parameter ? errors.cycle([parameter, ...column.getExports()]) : checkClosed(cell);
  };
  const values = tree.values.map((cell, row) => {
    const judged = judgeCell(cell, row);
    return judged instanceof ErrorNode
      ? explain('cell', judged, column.header.userData?.values?.[row])
      : judged;
  });
  // Cells that pass come back as the same objects, so comparing by identity tells whether anything
  // was replaced. If not, the resolved column is reused.
  if (values.every((cell, row) => cell === tree.values[row])) return tree;
  const judged = new TableColumn(tree.header, tree.length, values);
  // The constructor does not take this flag. Without the copy, a column with one bad cell could
  // lose its standing as data, and analyze would not export it to later columns.
  judged.isIndependent = tree.isIndependent;
  return judged;
}
