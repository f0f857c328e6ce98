/**
 * All parse-node classes by name. The features and everything outside the node family take the
 * classes from here.
 */

export { Assignment, Slider } from '#core/math/parsenode/assignment';
export { Base, ErrorNode as Error } from '#core/math/parsenode/base';
export { BuiltInFunction } from '#core/math/parsenode/builtinfunction';
export { BaseComparator, Comparator, DoubleInequality } from '#core/math/parsenode/comparator';
export { Constant, MixedNumber } from '#core/math/parsenode/constant';
export { Derivative } from '#core/math/parsenode/derivative';
export { Distribution } from '#core/math/parsenode/distribution';
export { DotAccess, DotAccessExponent } from '#core/math/parsenode/dotaccess';
export { DoubleReducerFunction } from '#core/math/parsenode/doublereducerfunction';
export { Equation } from '#core/math/parsenode/equation';
export { Expression, ScalarExpression } from '#core/math/parsenode/expression';
export {
  Add,
  And,
  Divide,
  Exponent,
  Multiply,
  Negative,
  PercentOf,
  RawExponent,
  Subtract,
} from '#core/math/parsenode/expressionTypes';
export { ColumnVariable, DummyIndex, FreeVariable } from '#core/math/parsenode/freevariable';
export { FunctionCall } from '#core/math/parsenode/functioncall';
export { FunctionDefinition } from '#core/math/parsenode/functiondefinition';
export { FunctionExponent } from '#core/math/parsenode/functionexponent';
export { FunctionFactorial } from '#core/math/parsenode/functionfactorial';
export { Ans, Identifier } from '#core/math/parsenode/identifier';
export { Integral } from '#core/math/parsenode/integral';
export { Image, Simulation } from '#core/math/parsenode/items';
export { Broadcast, List, ListAccess, Range } from '#core/math/parsenode/list';
export { NativeFunction } from '#core/math/parsenode/nativefunction';
export { MovablePoint, OrderedPair, OrderedPairAccess } from '#core/math/parsenode/orderedpair';
export { ParametrizedReducerFunction } from '#core/math/parsenode/parametrizedreducerfunction';
export { Piecewise } from '#core/math/parsenode/piecewise';
export {
  BoxPlot,
  DotPlot,
  Histogram,
  IndependentTTest,
  Object3D,
  Polygon,
  Stats,
  TTest,
} from '#core/math/parsenode/plots';
export { Prime } from '#core/math/parsenode/prime';
export { Product } from '#core/math/parsenode/product';
export { ReducerFunction } from '#core/math/parsenode/reducerfunction';
export { Regression } from '#core/math/parsenode/regression';
export { RepeatedOperator } from '#core/math/parsenode/repeatedoperator';
export { RGBColor } from '#core/math/parsenode/rgbcolor';
export { ExtendSeed, Seed } from '#core/math/parsenode/seed';
export { SeededFunctionCall } from '#core/math/parsenode/seededfunctioncall';
export { OptimizedRegression, SolvedEquation } from '#core/math/parsenode/solutions';
export { Sum } from '#core/math/parsenode/sum';
export { Table, TableColumn } from '#core/math/parsenode/table';
export { TopLevelFunction } from '#core/math/parsenode/toplevelfunction';
export { TypedFunction } from '#core/math/parsenode/typedfunction';
