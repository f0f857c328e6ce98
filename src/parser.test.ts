import { expect, test } from 'vitest';
import * as parsenodes from '#parsenodes';
import '#parser';

const { Base, BuiltInFunction, Comparator, OptimizedRegression, ...others } = parsenodes;
/** All but the root, and the result of a fit, which is never resolved. */
const classes: Record<string, { prototype: object }> = {
  ...others,
  ...BuiltInFunction,
  ...Comparator,
};
const isExpression = ([, { prototype }]: [string, { prototype: object }]) =>
  prototype === parsenodes.Expression.prototype || prototype instanceof parsenodes.Expression;

const ofAllNodes = [
  ...['_getConcreteTree', 'getCacheKeys', 'repr', 'printLatex', 'boundDomain', 'takeDerivative'],
  ...['isImplicit', 'solve', 'analyze', 'analyzeFourFunction', 'analyzeScientific'],
  ...['analyzeSingleExpressionScientific', 'getGraphMode', 'getGraphInfo', 'getMoveStrategy'],
  ...['getDefaultDragMode', 'tableInfo', 'tableError', 'getExpressionType'],
  ...['deriveRegressionRestrictions', 'reparameterizeRegression'],
];
const ofExpressions = [
  ...['_getValueType', 'typeCheck', '_constantCollapsedCopy', 'polynomialOrder', 'substitute'],
  ...['getPolynomialCoefficients', 'extractConditions', 'piecewiseDependsOn', 'elementAt'],
  'findLinearSubset',
];

test('every kind of node has the operations that are asked of it', () => {
  const missing = Object.entries(classes).flatMap((entry) => {
    const [name, { prototype }] = entry;
    const wanted = isExpression(entry) ? [...ofAllNodes, ...ofExpressions] : ofAllNodes;
    return wanted
      .filter((operation) => !(operation in prototype))
      .map((operation) => `${name}.${operation}`);
  });
  expect(missing).toEqual([]);
});
