/** Feature: why a node can't be the header or a cell of a table. */
import { type PackedMessage, s } from '#core/lib/worker-i18n';
import {
  Assignment,
  Base,
  Equation,
  Expression,
  FunctionDefinition,
  List,
  Regression,
} from '#parsenodes';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The sentence that the error of the table ends with; false for a node that may stand there. */
    tableError(): PackedMessage | false;
  }
}

export function install(): void {
  Base.prototype.tableError = function () {
    if (this.isInequality()) return supplement('inequality');
    return !(this instanceof Expression) && supplement('generic');
  };
  List.prototype.tableError = () => supplement('list');
  Equation.prototype.tableError = () => supplement('equation');
  Assignment.prototype.tableError = () => supplement('equation');
  FunctionDefinition.prototype.tableError = () => supplement('function-definition');
  Regression.prototype.tableError = () => supplement('regression');
}

function supplement(kind: string): PackedMessage {
  return s(`shared-calculator-error-table-${kind}-supplement`);
}
