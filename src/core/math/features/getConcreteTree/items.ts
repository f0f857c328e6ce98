/** Resolution of tables and images, whose parts can fail one by one. */
import { cellToMath } from '#core/lib/number-to-latex';
import {
  ColumnVariable,
  Constant,
  type Expression,
  FreeVariable,
  Image,
  List,
  Table,
  TableColumn,
} from '#parsenodes';
import * as errors from '../../errormsg';
import type { ErrorNode } from '../../parsenode/base';
import type { Cell } from '../../parsenode/table';
import type { Policy } from '../../policy';
import type { SymbolFrame } from '../../symbolframe';
import { isOneOf, prettyPrint, ValueType } from '../../types';
import { resolveRowByRow, valuesByRow, withWholeColumns } from './columns';

/**
 * Lists pass beside single numbers here and in the next constant, for the parts of an image; a
 * column header may also be an empty list.
 */
const numbers = [ValueType.Number, ValueType.ListOfNumber];
const points = [ValueType.Point, ValueType.ListOfPoint];

export function install(): void {
  Table.prototype._getConcreteTree = function (policy, frame) {
    // All columns share this one derived frame, and exports go into it instead of the frame that
    // was passed in. A header can use only the columns to its left.
    const local = frame.derive();
    return new Table(
      this.columns.map((column) => {
        // A failure stays in its column: the others, and the fits to them, go on.
        const resolved = column.tryGetConcreteTree(policy, local) as TableColumn;
        // Later columns see the data of the earlier ones.
        if (resolved.isIndependent) column.exportToLocal(resolved, local);
        return resolved;
      }),
    );
  };

  // A header that stays a plain variable marks a column of written data, whose cells are resolved
  // one by one. Any other header is a formula, and its values are worked out by row.
  TableColumn.prototype._getConcreteTree = function (policy, frame) {
    const { length, values } = this;
    if (isFailure(this.header)) throw this.header;
    const resolved = this.header.tryGetConcreteTree(policy, frame);
    if (resolved instanceof FreeVariable && !(resolved instanceof ColumnVariable)) {
      const lists = withWholeColumns(frame);
      const data = values.map((cell) => resolveCell(cell, policy, lists));
      const column = new TableColumn(resolved, length, data);
      // The loop over the table's columns exports a column only when this flag is set, so later
      // headers depend on it to find the data.
      column.isIndependent = true;
      return column;
    }
    // A header that fails as a whole gets a second attempt, row by row, before the column is given
    // up.
    const header = isFailure(resolved) ? resolveRowByRow(this.header, policy, frame) : resolved;
    // A header of the wrong type gives a column that holds the error and no values but keeps its
    // length, where a throw would lose the column itself.
    if (!isOneOf(header.valueType, [...numbers, ValueType.EmptyList])) {
      return new TableColumn(
        errors.tableHeaderTypeError([prettyPrint(header.valueType)]),
        length,
        [],
      );
    }
    const data = valuesByRow(header, policy, frame);
    return new TableColumn(header, length, columnValues(data, length));
  };

  Image.prototype._getConcreteTree = function (policy, frame) {
    // Each part is tried separately, so a failure or a wrong type takes the place of that part
    // alone and the image is still built.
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
  // 1e_{5} is a product only where e_5 has a value.
  const latex = resolved instanceof Constant ? '' : cell.getInputString();
  const math = cellToMath(latex);
  // This has to come before the failure check: a cell whose text reads as a number counts as that
  // number even when resolving it as a formula failed.
  if (math !== latex) return new Constant(Number(math));
  if (isFailure(resolved)) return resolved;
  const found = resolved.tableError();
  if (found) return errors.invalidTableEntry(found);
  // A cell holds a single number, so a list or a point is refused with an error that names its
  // type.
  return resolved.valueType === ValueType.Number
    ? resolved
    : errors.tableEntryTypeError([prettyPrint(resolved.valueType)]);
}

/** The values of a header that is computed from the columns before it. */
function columnValues(header: Expression, length: number): readonly Expression[] {
  // A constant header counts for every row: 5 in a column of length 3 gives 5, 5, 5, all the same
  // node. A list keeps its own length, and anything else gives no values.
  if (header instanceof Constant) return new Array<Constant>(length).fill(header);
  return header instanceof List ? header.args : [];
}

function isFailure(cell: Cell): cell is ErrorNode {
  return cell.isError;
}
