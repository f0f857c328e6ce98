/**
 * Compiles what a fit asks for again and again, with other parameters each time. The rows of the data are
 * arguments, not part of the code: so the code is short enough to be made fast, and once that is done it
 * serves all further fits of the model, as while a point of the data is dragged.
 */
import { Broadcast, type Expression } from '#parsenodes';
import { closureFunctionWithBuiltIn, variableName } from '../../functions';
import { evaluateMeanSquare, type VectorFunction } from '../../least-squares';
import type { Symbols } from '../../parsenode/base';
import { codeOfLoopBody } from '../../parsenode/invariants';
import type { ConstantValues } from '../../reparameterization';
import { ValueType } from '../../types';
import type { KeepRows } from './rows';

/** The values of the rows that count, as a function of the parameters. */
export function compileRows(
  node: Expression,
  parameters: Symbols,
  keepRows: KeepRows,
): VectorFunction {
  if (node instanceof Broadcast && node._lists.every(isData)) {
    return compileLoop(node, parameters, keepRows);
  }
  const { fn } = node.getCompiledFunction<number[]>(parameters);
  return (...values) => [...keepRows(fn(...values))];
}

/** Gives the mean square of the residuals for any parameters, infinite where they have no value. */
export function compileError(
  residuals: Expression,
  keepRows: KeepRows,
): (parameters: ConstantValues) => number {
  const symbols = residuals.getDependencies();
  const residualsAt = compileRows(residuals, symbols, keepRows);
  return (parameters) => {
    const values = symbols.map((symbol) => Number(parameters.get(symbol)?.asValue()));
    const error = evaluateMeanSquare(residualsAt, values);
    return Number.isFinite(error) ? error : Number.POSITIVE_INFINITY;
  };
}

/** Conditions on the data alone are known for each row, too. */
function isData(list: Expression): boolean {
  const { ListOfNumber, ListOfBool } = ValueType;
  const hasPlainValues = list.valueType === ListOfNumber || list.valueType === ListOfBool;
  return hasPlainValues && list.getDependencies().length === 0;
}

function compileLoop(node: Broadcast, parameters: Symbols, keepRows: KeepRows): VectorFunction {
  const { _expression, _replacedSymbols, _lists, length } = node;
  const columns = _lists.map((list) => keepRows((list.asValue() as number[]).slice(0, length)));
  const names = columns.map(() => node.tmpVar());
  const [result, row] = [variableName(node.tmpVar()), variableName(node.tmpVar())];
  const { before, statements, expression } = codeOfLoopBody(_expression, _replacedSymbols);
  const elements = names.map(
    (name, k) => `const ${variableName(_replacedSymbols[k])} = ${variableName(name)}[${row}];`,
  );
  const source = [
    ...before,
    `const ${result} = new Array(${variableName(names[0])}.length);`,
    `for (let ${row} = 0; ${row} < ${result}.length; ${row}++) {`,
    ...elements,
    ...statements,
    `${result}[${row}] = ${expression};`,
    '}',
    `return ${result};`,
  ];
  const fn = closureFunctionWithBuiltIn([...names, ...parameters], source.join('\n')) as (
    ...values: (readonly number[] | number)[]
  ) => number[];
  return (...values) => fn(...columns, ...values);
}
