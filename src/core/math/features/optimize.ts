/**
 * Feature: fits a regression. The free symbols of the model get the values that make the residuals
 * least, and the statement then defines them, together with a list of the residuals.
 */

import { compareIds } from '#core/lib/compare-ids';
import { identifierToLatex, latexToIdentifier } from '#core/lib/label';
import { Add, type Expression, List, OptimizedRegression, Regression, Table } from '#parsenodes';
import { invalidRegressionParameter, multiplyDefined, nameIsWord, parseError } from '../errormsg';
import { type Base, ErrorNode } from '../parsenode/base';
import { Constant } from '../parsenode/constant';
import type { GraphingPolicy } from '../policy';
import type { SymbolValues } from '../reparameterization';
import type { SymbolFrame } from '../symbolframe';
import { isList } from '../types';
import { findComparisons } from './optimize/conditions';
import { fitRegression } from './optimize/fit';
import { evaluateWithParameters, findIndependentList, getRHSModel } from './optimize/model';
import { findRows, type KeepRows } from './optimize/rows';
import {
  computeStatistics,
  linearizingTransformation,
  Transformation,
} from './optimize/statistics';

/** The statements of one pass that are resolved already, by their ids. */
export type ResolvedStatements = ReadonlyMap<string, { rawTree: Base; concreteTree: Base }>;

/** A frame of definitions, or whatever else knows which names have a meaning. */
export interface Names {
  has(symbol: string): boolean;
}

type Optimize<Result> = (
  policy: GraphingPolicy,
  /** The definitions that regressions see. */
  regressionFrame: SymbolFrame,
  /** Every name that the residuals may not take. */
  takenNames: Names,
  /** The definitions of the last pass, with the parameters found then. */
  lastFrame: SymbolFrame,
  resolved: ResolvedStatements,
) => Result;

declare module '#core/math/parsenode/regression' {
  interface Regression {
    /** The fitted regression. Throws the node of a failure. */
    optimize: Optimize<OptimizedRegression>;
    tryOptimize: Optimize<OptimizedRegression | ErrorNode>;
  }
}
export function install(): void {
  Regression.prototype.tryOptimize = function (...context) {
    try {
      return this.optimize(...context);
    } catch (error) {
      // Anything else is a broken invariant, or a tree too deep for the call stack.
      return error instanceof ErrorNode ? error : parseError();
    }
  };

  Regression.prototype.optimize = function (
    policy,
    regressionFrame,
    takenNames,
    lastFrame,
    resolvedStatements,
  ) {
    const resolve = (node: Expression) => node.getConcreteTree(policy, regressionFrame);
    const lhsTree = resolve(this._lhs);
    const rhsTree = resolve(this._rhs);
    this.typeCheck(policy, [lhsTree, rhsTree]);

    const residualTree = resolve(this._difference);
    const parameters = residualTree.getDependencies();
    const unknown = lhsTree.getDependencies();
    const isLeftFree =
      unknown.length > 0 &&
      !isList(lhsTree.valueType) &&
      parameters.some((symbol) => !unknown.includes(symbol));
    // Any m and b serve in s~mt+b and s~mx_1+b: a column may have got another name. But a~3 finds a,
    // R^2~(x_1-a)^2+(y_1-b)^2 a circle, and a~2b{a+b=12} both.
    const hasNoData =
      isLeftFree &&
      (!isList(rhsTree.valueType) || findIndependentList(this._rhs, policy, regressionFrame)) &&
      findComparisons(residualTree).length === 0;
    const refused = parameters.find(
      (symbol) =>
        !policy.validRegressionParameter(symbol) || (hasNoData && unknown.includes(symbol)),
    );
    if (refused !== undefined) throw invalidRegressionParameter(refused);

    const word = findNameAfterData(this, parameters);
    if (word) throw nameIsWord(word);

    const stored = storedParameters(this);
    const fitTo = (difference: Expression, previous: SymbolValues, keepRows: KeepRows) => {
      const residuals = List.wrap(resolve(difference));
      const fit = fitRegression({ residuals, keepRows, known: { previous, stored } });
      const model = getRHSModel(this, policy, regressionFrame, fit.parameters);
      const residualsOf = (node: Expression) =>
        evaluateWithParameters(policy, regressionFrame, node, fit);
      return { fit, model, residualsOf };
    };
    const rows = findRows(this, policy, regressionFrame);
    const plain = fitTo(this._difference, lastFrame, rows);
    // Over several columns, as in s~ax_1+by_1, nothing but zeros serves.
    const isNothing = [...plain.fit.parameters.values()].every((value) => value.asValue() === 0);
    if (isLeftFree && isNothing) throw invalidRegressionParameter(unknown[0]);
    const transformation = linearizingTransformation(
      this,
      policy,
      lhsTree,
      plain.model,
      plain.fit.keepRows,
    );

    const isLogMode = this.userData?.isLogModeRegression === true;
    const { NONE, LOGLIN, LOGLOG, LINLOG } = Transformation;
    const fitsLogarithms = isLogMode && (transformation === LOGLIN || transformation === LOGLOG);
    const { fit, model, residualsOf } = fitsLogarithms
      ? fitTo(this._logDifference, plain.fit.parameters, plain.fit.keepRows)
      : plain;
    const residuals = residualsOf(this._difference);
    const statistics = computeStatistics(this, policy, {
      lhsTree: fitsLogarithms ? resolve(this._logLhs) : lhsTree,
      model,
      residuals: fitsLogarithms ? residualsOf(this._logDifference) : residuals,
      isOverLogarithm: isLogMode && (transformation === LINLOG || transformation === LOGLOG),
      keepRows: fit.keepRows,
    });

    const residualVariable = chooseResidualVariable(this, takenNames);
    if (this.userData) this.userData.residualVariable = identifierToLatex(residualVariable);
    return new OptimizedRegression(fit.parameters, residuals, statistics, model.substituted, {
      isModelValid: model.listNode !== undefined,
      residualVariable,
      residualSuggestionId: getResidualSuggestionId(this, residualVariable, resolvedStatements),
      shouldSuggestLogMode: transformation !== NONE,
      isLinear: fit.isLinear,
      parameterWarning: fit.parameterWarning,
    });
  };

  Regression.prototype.exportTo = (policy, result, frame) => {
    if (!(result instanceof OptimizedRegression)) return;
    for (const [symbol, value] of result.parameters) {
      if (policy.assignmentForbidden(symbol)) continue;
      frame.set(symbol, frame.has(symbol) ? multiplyDefined(symbol) : value);
    }
    const { residuals } = result;
    const { residualVariable } = result.info;
    if (!policy.assignmentForbidden(residualVariable)) frame.set(residualVariable, residuals);
  };
}

/** In T~Tu+be^{-kt}, Tu is meant as a name. As a product, it would fit any data with u=1 and b=0. */
function findNameAfterData(
  { _lhs, _rhs }: Regression,
  parameters: readonly string[],
): string | undefined {
  const name = _lhs.getInputString();
  return summandsOf(_rhs)
    .map((summand) => summand.getInputString())
    .find(
      (text) =>
        /^[a-z]{2,}$/i.test(text) &&
        text.startsWith(name) &&
        [...text.slice(1)].some((letter) => parameters.includes(letter)),
    );
}

function summandsOf(node: Expression): Expression[] {
  return node instanceof Add ? node.args.flatMap(summandsOf) : [node];
}

function storedParameters({ userData }: Regression): ReadonlyMap<string, Constant> {
  const parameters = new Map<string, Constant>();
  for (const [name, value] of Object.entries(userData?.regressionParameters ?? {})) {
    // In saved graphs, null stands for a value that was no number.
    if (value !== null) parameters.set(latexToIdentifier(name), new Constant(value));
  }
  return parameters;
}

/** The name of before if it is still free, else that of the data: the residuals of y_1 are e_1. */
function chooseResidualVariable(regression: Regression, takenNames: Names): string {
  const candidates = regression
    .getDependencies()
    .filter((symbol) => symbol.includes('_'))
    .map((symbol) => `e_${symbol.slice(symbol.indexOf('_') + 1)}`);
  const before = regression.userData?.residualVariable;
  if (before) candidates.unshift(latexToIdentifier(before));
  const free = candidates.find((symbol) => !takenNames.has(symbol));
  if (free !== undefined) return free;
  let number = 1;
  while (takenNames.has(`e_${number}`)) number++;
  return `e_${number}`;
}

/** The first table of the independent data, unless some such table shows the residuals already. */
export function getResidualSuggestionId(
  { _rhs }: Regression,
  residualVariable: string,
  resolved: ResolvedStatements,
): string | undefined {
  let suggestion: string | undefined;
  for (const id of [...resolved.keys()].sort(compareIds)) {
    const { rawTree, concreteTree } = resolved.get(id)!;
    if (!(rawTree instanceof Table && concreteTree instanceof Table)) continue;
    const [first, ...others] = rawTree.columns;
    const symbols = first && concreteTree.columns.length > 0 ? first.getExports() : [];
    if (symbols.length !== 1 || !_rhs.dependsOn(symbols[0])) continue;
    if (others.some((column) => column.dependsOn(residualVariable))) return undefined;
    suggestion ??= id;
  }
  return suggestion;
}
