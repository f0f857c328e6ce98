/**
 * The door to the math language. Loading it gives the parse nodes all their operations, so every
 * user of the language takes `parse` from here.
 */
import { install as analyze } from '#core/math/features/analyze';
import { install as analyzeFourFunction } from '#core/math/features/analyzeFourFunction';
import { install as analyzeScientific } from '#core/math/features/analyzeScientific';
import { install as analyzeSingleExpressionScientific } from '#core/math/features/analyzeSingleExpressionScientific';
import { install as boundDomain } from '#core/math/features/bounddomain';
import { install as constantCollapsedCopy } from '#core/math/features/constantcollapsedcopy';
import { install as derivative } from '#core/math/features/derivative';
import { install as deriveRegressionRestrictions } from '#core/math/features/deriveRegressionRestrictions';
import { install as elementAt } from '#core/math/features/elementAt';
import { install as extractConditions } from '#core/math/features/extractconditions';
import { install as findLinearSubset } from '#core/math/features/findLinearSubset';
import { install as getConcreteTree } from '#core/math/features/getConcreteTree';
import { install as getDefaultDragMode } from '#core/math/features/getDefaultDragMode';
import { install as getExpressionType } from '#core/math/features/getExpressionType';
import { install as getGraphInfo } from '#core/math/features/getgraphinfo';
import { install as getGraphMode } from '#core/math/features/getgraphmode';
import { install as getMoveStrategy } from '#core/math/features/getMoveStrategy';
import { install as getValueType } from '#core/math/features/getValueType';
import { install as graph } from '#core/math/features/graph';
import { install as isImplicit } from '#core/math/features/isImplicit';
import { install as optimize } from '#core/math/features/optimize';
import { install as piecewiseDependsOn } from '#core/math/features/piecewiseDependsOn';
import { install as polynomialCoefficients } from '#core/math/features/polynomialcoefficients';
import { install as polynomialOrder } from '#core/math/features/polynomialorder';
import { install as printLatex } from '#core/math/features/printLatex';
import { install as reparameterizeRegression } from '#core/math/features/reparameterizeRegression';
import { install as repr } from '#core/math/features/repr';
import { install as scalarEvalExpression } from '#core/math/features/scalarEvalExpression';
import { install as solve } from '#core/math/features/solve';
import { install as statistics } from '#core/math/features/statistics';
import { install as substitute } from '#core/math/features/substitute';
import { install as tableError } from '#core/math/features/tableerror';
import { install as tableInfo } from '#core/math/features/tableinfo';
import { install as typeCheck } from '#core/math/features/typeCheck';

import { setClassData } from '#core/math/parsenode/classdata';
import * as nodes from '#parsenodes';

export { type ParseOptions, parse } from '#core/math/baseparser';

/** A later feature may replace an operation of an earlier one. */
const features = [
  getConcreteTree,
  getValueType,
  typeCheck,
  repr,
  scalarEvalExpression,
  constantCollapsedCopy,
  polynomialOrder,
  polynomialCoefficients,
  extractConditions,
  piecewiseDependsOn,
  boundDomain,
  derivative,
  substitute,
  isImplicit,
  solve,
  analyze,
  analyzeFourFunction,
  analyzeScientific,
  analyzeSingleExpressionScientific,
  getGraphMode,
  getGraphInfo,
  getMoveStrategy,
  getDefaultDragMode,
  tableInfo,
  tableError,
  graph,
  elementAt,
  printLatex,
  statistics,
  getExpressionType,
  findLinearSubset,
  deriveRegressionRestrictions,
  reparameterizeRegression,
  optimize,
];

for (const install of features) install();

// Nodes tell the names of their classes, which a build shortens.
for (const [type, node] of Object.entries(nodes)) {
  if (node instanceof Function) setClassData(node, { type });
}
