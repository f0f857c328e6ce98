/** Analysis of tables and images, whose parts fail one by one. */
import { FreeVariable, Image, OptimizedRegression, Table, TableColumn } from '#parsenodes';
import builtinconstants from '../../builtinconstants';
import * as errors from '../../errormsg';
import { type Base, ErrorNode } from '../../parsenode/base';
import type { Cell } from '../../parsenode/table';
import type { GraphingPolicy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { explainByWord } from './words';

export function install(): void {
  Table.prototype.analyze = function (policy, frame, analyses) {
    const local = frame.derive();
    const columns = this.columns.map((column, index) => {
      const judged = judgeColumn(column, policy, local, analyses);
      const failure =
        (index === 0 && checkFirstColumn(judged, policy)) || findHeaderFailure(judged, local);
      if (failure) return explainHeading(failure, column.header, local);
      // Later columns see the data of this one.
      if ((judged as TableColumn).isIndependent) column.exportToLocal(judged, local);
      return judged;
    });
    const analysis = new StatementAnalysis(policy, this, new Table(columns as TableColumn[]));
    analysis.evaluationState.is_graphable = true;
    return analysis;
  };

  Image.prototype.analyze = function (policy, frame, analyses) {
    const tree = this.tryGetConcreteTree(policy, frame);
    if (!(tree instanceof Image)) return new StatementAnalysis(policy, this, tree);
    const { center, radianAngle, width, height, opacity } = tree.parts;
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

/** Headings such as "t (s)", "m/kg" and "pH" are names, too, where none of their letters has a value. */
function explainHeading(failure: ErrorNode, header: Cell, local: SymbolFrame): ErrorNode {
  const latex = header.getInputString();
  const explained = explainByWord(failure, latex, local, true);
  const letters = latex.replace(/\\(?:frac|left|right|space)|[\s(){}[\]]/g, '');
  const isName = /^[a-z]{2,}$/i.test(letters) && ![...letters].some((letter) => local.has(letter));
  return isName && explained === failure ? errors.nameIsWord(letters) : explained;
}

function findHeaderFailure(
  column: TableColumn | ErrorNode,
  local: SymbolFrame,
): ErrorNode | undefined {
  if (column instanceof ErrorNode) return column;
  if (column.isIndependent) return undefined;
  const missing = column.header.getDependencies().filter((symbol) => !local.has(symbol));
  return missing.length > 0 ? undefinedSymbols(missing) : undefined;
}

function undefinedSymbols(symbols: readonly string[]): ErrorNode {
  return errors.tooManyVariables(symbols).setDependencies(symbols);
}

function checkClosed(part: Cell): Cell {
  const symbols = part.getDependencies();
  return symbols.length > 0 ? undefinedSymbols(symbols) : part;
}

/** The first column is data under a name of its own. */
function checkFirstColumn(
  column: TableColumn | ErrorNode,
  policy: GraphingPolicy,
): ErrorNode | false {
  if (!(column instanceof TableColumn && column.isIndependent)) {
    return errors.invalidDependentFirstTableColumn();
  }
  const [symbol] = column.header.getDependencies();
  return !policy.validFirstColumnVariable(symbol) && errors.invalidFirstTableColumn();
}

/** What fits to the very data in the column find. */
function findParameters(
  column: TableColumn,
  analyses: ReadonlyMap<string, StatementAnalysis>,
): string[] {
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
): TableColumn | ErrorNode {
  const [name] = column.getExports();
  // Otherwise e=2.718 would stand in place of the data. Without any, it can be meant.
  if (column.values.length > 0 && builtinconstants.has(name)) return errors.cannotRedefine(name);
  const inHeader = column.header.tableError();
  if (inHeader) return errors.invalidTableHeader(inHeader);
  const tree = column.tryGetConcreteTree(policy, local) as TableColumn | ErrorNode;
  if (tree instanceof ErrorNode) return tree;
  if (tree.header instanceof ErrorNode) return tree.header;
  const parameters = findParameters(column, analyses);
  const unfitted = local.bind(parameters.map((symbol) => [symbol, new FreeVariable(symbol)]));
  const values = tree.values.map((cell, row) => {
    if (cell instanceof ErrorNode) return cell;
    const written = column.values[row];
    const inCell = written?.tableError();
    if (inCell) return errors.invalidTableEntry(inCell);
    const open = parameters.length > 0 && written?.tryGetConcreteTree(policy, unfitted);
    const parameter = open && parameters.find((symbol) => open.dependsOn(symbol));
    return parameter ? errors.cycle([parameter, ...column.getExports()]) : checkClosed(cell);
  });
  if (values.every((cell, row) => cell === tree.values[row])) return tree;
  const judged = new TableColumn(tree.header, tree.length, values);
  judged.isIndependent = tree.isIndependent;
  return judged;
}
