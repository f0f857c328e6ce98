/*
 * Guards against a node class that lacks an operation. It walks the classes exported by the
 * parse-node index, looks up each required method name on the prototype, and expects an empty list
 * of gaps, so a failure prints every missing pair as class.operation.
 */
import { expect, test } from 'vitest';
import * as parsenodes from '#parsenodes';
import '#parser';

const ofAllNodes: (keyof parsenodes.Base)[] = [
  'getConcreteTree',
  'repr',
  'printLatex',
  'boundDomain',
  'takeDerivative',
  'isImplicit',
  'solve',
  'analyze',
  'analyzeFourFunction',
  'analyzeScientific',
  'analyzeSingleExpressionScientific',
  'getGraphMode',
  'getGraphInfo',
  'getLinearCoefficients',
  'getMoveStrategy',
  'getDefaultDragMode',
  'tableInfo',
  'tableError',
  'graph',
  'getExpressionType',
  'deriveRegressionRestrictions',
  'reparameterizeRegression',
];
const ofExpressions: (keyof parsenodes.Expression)[] = [
  '_getConcreteTree',
  'typeCheck',
  '_getValueType',
  '_constantCollapsedCopy',
  'polynomialOrder',
  'getPolynomialCoefficients',
  'extractConditions',
  'piecewiseDependsOn',
  'substitute',
  'elementAt',
  'findLinearSubset',
];

test('every class of nodes answers every operation', () => {
  // Comparator and BuiltInFunction are spread as groups of classes, not tested as classes
  // themselves, and Base is left out.
  const { Base, Comparator, BuiltInFunction, ...classes } = parsenodes;
  const missing = Object.entries({ ...classes, ...Comparator, ...BuiltInFunction }).flatMap(
    ([name, { prototype }]) => {
      const operations: string[] = [...ofAllNodes];
      // Expression's own prototype is no instance of Expression, so that class answers for the
      // first list only; its subclasses answer for both.
      if (prototype instanceof parsenodes.Expression) operations.push(...ofExpressions);
      return operations
        .filter((operation) => typeof Reflect.get(prototype, operation) !== 'function')
        .map((operation) => `${name}.${operation}`);
    },
  );
  expect(missing).toEqual([]);
});
