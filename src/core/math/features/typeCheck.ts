/**
 * Feature: refuses arguments whose types do not fit. Resolution asks before it builds a node over
 * resolved arguments, which need not be the node's own. Nothing is converted: a truth value is never
 * taken for a number.
 */
import type { PackedMessage } from '#core/lib/worker-i18n';
import * as nodes from '#parsenodes';
import * as errors from '../errormsg';
import type { ErrorNode } from '../parsenode/base';
import { isListNode } from '../parsenode/list';
import type { Policy } from '../policy';
import { hasListType, isList, isOneOf, listType, prettyPrint, ValueType } from '../types';

/**
 * This tells only the compiler about the method. The functions themselves come from install, which
 * has to run before the first check.
 */
declare module '#core/math/parsenode/base' {
  interface Base {
    /** Throws the error to show when a node of this kind cannot have these arguments. */
    typeCheck(policy: Policy, args: readonly nodes.Expression[]): void;
  }
}

/**
 * The node is passed as this for checks that read its symbol or arity; those made by signature and
 * bounded do without it.
 */
type Check = (this: nodes.Base, policy: Policy, args: readonly nodes.Expression[]) => void;

/**
 * Renaming Number leaves the global of that name free, which the check of join needs for its
 * infinity.
 */
const { Number: number, Bool: bool, Point: point } = ValueType;
const { ListOfNumber: numbers, EmptyList: emptyList } = ValueType;

export function install(): void {
  // The fallback accepts everything, so an expression kind without a check of its own or an
  // inherited one is not refused here.
  nodes.Expression.prototype.typeCheck = () => {};

  // Types must match exactly. A list of numbers is not a number and a point is none either, so
  // [1,2]+3 or (1,2)+(3,4) would be refused if its operands arrived whole; they have to be taken
  // apart before this is asked.
  nodes.Add.prototype.typeCheck = signature([number, number], errors.addTypeError);
  nodes.Subtract.prototype.typeCheck = signature([number, number], errors.subtractTypeError);
  nodes.Multiply.prototype.typeCheck = signature([number, number], errors.multiplyTypeError);
  nodes.Divide.prototype.typeCheck = signature([number, number], errors.divideTypeError);
  nodes.Exponent.prototype.typeCheck = signature([number, number], errors.exponentTypeError);
  nodes.Negative.prototype.typeCheck = signature([number], errors.negativeTypeError);
  nodes.BaseComparator.prototype.typeCheck = signature(
    [number, number],
    errors.comparatorTypeError,
  );
  nodes.And.prototype.typeCheck = signature([bool, bool], errors.andTypeError);
  nodes.OrderedPairAccess.prototype.typeCheck = signature(
    [point, number],
    errors.orderedPairAccessTypeError,
  );

  // A seed can be extended by another seed or by a number. The error names random, not this node.
  nodes.ExtendSeed.prototype.typeCheck = (_policy, args) => {
    const seed = ValueType.SeedType;
    const fits = has(args[0], seed) && has(args[1], seed, number) && args.length === 2;
    if (!fits) throw errors.functionUnsupported('random');
  };
  nodes.List.prototype.typeCheck = (_policy, elements) => {
    for (const { valueType } of elements) {
      // This comes before the comparison with the first element, so that [1,[2]] is told as a list
      // within a list and not as a mixture. An empty list passes, as the loop has nothing to look
      // at.
      if (!hasListType(valueType)) throw errors.listTypeError([prettyPrint(valueType)]);
      if (valueType !== elements[0].valueType) throw errors.heterogeneousList();
    }
  };
  nodes.OrderedPair.prototype.typeCheck = (policy, coordinates) => {
    if (coordinates.length === 0) throw errors.emptyParen();
    // A policy that sets no number of dimensions accepts as many coordinates as there are. With
    // two dimensions, (1,2,3) is refused and the error tells the 2.
    const dimensions = policy.dimensions?.() ?? coordinates.length;
    if (coordinates.length !== dimensions) throw errors.badTupleDimensions(dimensions);
    const wrong = coordinates.find((coordinate) => !has(coordinate, number));
    if (wrong) throw errors.pointTypeError(prettyPrint(wrong.valueType));
  };
  nodes.Piecewise.prototype.typeCheck = (_policy, args) => {
    const [condition, whereTrue, elsewhere] = args;
    if (!has(condition, bool)) throw errors.piecewiseConditionTypeError(typeNames(args));
    // The branches must agree with each other, whatever their common type is: 1 and (1,2) do not.
    // The error names only these two, while that of the condition names all arguments.
    if (!has(whereTrue, elsewhere.valueType)) {
      throw errors.piecewiseBranchTypeError(typeNames([whereTrue, elsewhere]));
    }
  };
  nodes.ListAccess.prototype.typeCheck = (_policy, args) => {
    const [list, index] = args;
    // The list may hold elements of any kind. An index is one number, a list of numbers or a list
    // of truth values; an empty list has its own type and must be named apart.
    const fits =
      isList(list.valueType) && has(index, emptyList, number, numbers, ValueType.ListOfBool);
    if (!fits) throw errors.indexTypeError(typeNames(args));
  };

  // The errors are given in the order of the arguments: lower bound, upper bound, body. Swapping
  // two would blame the wrong part.
  nodes.Sum.prototype.typeCheck = bounded(
    errors.sumLowerBoundTypeError,
    errors.sumUpperBoundTypeError,
    errors.sumArgumentTypeError,
  );
  nodes.Product.prototype.typeCheck = bounded(
    errors.productLowerBoundTypeError,
    errors.productUpperBoundTypeError,
    errors.productArgumentTypeError,
  );
  nodes.Integral.prototype.typeCheck = bounded(
    errors.integralLowerBoundTypeError,
    errors.integralUpperBoundTypeError,
    errors.integralArgumentTypeError,
  );
  nodes.Derivative.prototype.typeCheck = (_policy, args) => {
    const fits = has(args[0], number, numbers, emptyList, point, ValueType.ListOfPoint);
    if (!fits) throw errors.derivativeTypeError(typeNames(args));
  };
  nodes.Regression.prototype.typeCheck = (_policy, sides) => {
    // A side that is an empty list is refused, because EmptyList is not ListOfNumber.
    if (!sides.every((side) => has(side, number, numbers))) {
      throw errors.regressionTypeError(typeNames(sides));
    }
  };

  installFunctionChecks();
  installPlotChecks();
}

/** The built-in functions of each family, and those with rules of their own. */
function installFunctionChecks(): void {
  // A function, not an arrow: this must be the node, whose arity and symbol are read. The count
  // goes first, so \sin(1,2) is told its arity although both types fit.
  nodes.NativeFunction.prototype.typeCheck = function (_policy, args) {
    checkCount(this, args);
    if (!args.every((arg) => has(arg, number))) throw wrongTypes(this._errorSymbol, args);
  };
  nodes.TypedFunction.prototype.typeCheck = function (_policy, args) {
    checkCount(this, args);
    // An entry of _inputTypes is one type or an array of them; wrapping and flattening turns both
    // into a list for has.
    const fits = args.every((arg, index) => has(arg, ...[this._inputTypes[index]].flat()));
    if (!fits) throw wrongTypes(this._errorSymbol, args);
  };
  // Only the first argument is looked at, and it has to exist. An empty list passes, so the mean
  // of [] is no type error.
  nodes.ReducerFunction.prototype.typeCheck = function (_policy, args) {
    if (!has(args[0], numbers, emptyList)) throw wrongTypes(this._symbol, args);
  };
  nodes.DoubleReducerFunction.prototype.typeCheck = function (_policy, args) {
    // A missing list has its own error, so it is looked for before the element types: cov(1,[2])
    // fails here, a list of points at the next step. The count is not asked.
    if (!args.every((arg) => isList(arg.valueType)))
      throw errors.nonListDoubleReducer(this._symbol);
    if (!args.every((arg) => has(arg, numbers, emptyList))) throw wrongTypes(this._symbol, args);
  };
  // Both arguments must be there already, since has reads the type of each without asking whether
  // it exists.
  nodes.ParametrizedReducerFunction.prototype.typeCheck = function (_policy, args) {
    if (!has(args[0], numbers, emptyList)) throw errors.nonListParametrizedReducer(this._symbol);
    if (!has(args[1], number)) throw wrongTypes(this._symbol, args);
  };

  nodes.BuiltInFunction.length.prototype.typeCheck = (_policy, args) => {
    if (args.length !== 1 || !isList(args[0].valueType)) throw errors.parseError();
  };
  nodes.BuiltInFunction.random.prototype.typeCheck = (_policy, args) => {
    const [source, ...countAndSeed] = args;
    // The kind of node counts here, not its value type. Without any argument the source is
    // undefined, which is neither kind, so that is refused too.
    const hasSource = source instanceof nodes.Distribution || source instanceof nodes.List;
    if (!hasSource || args.length > 3) throw errors.randomArity();
    // A list as a parameter, as in normaldist([1,2]), stands for several distributions, and there
    // is no single one to draw from.
    if (source instanceof nodes.Distribution && source.args.some((parameter) => parameter.isList)) {
      throw errors.randomFromBroadcastDistribution();
    }
    if (!countAndSeed.every((arg) => has(arg, number))) throw errors.randomArity();
  };
  nodes.BuiltInFunction.shuffle.prototype.typeCheck = function (_policy, args) {
    // The limits given here replace those of the node. They also make sure that args[0] exists
    // when its type is read.
    checkCount(this, args, 1, 2);
    const fits = isList(args[0].valueType) && (args.length === 1 || has(args[1], number));
    if (!fits) throw wrongTypes(this._errorSymbol, args);
  };
  nodes.BuiltInFunction.sort.prototype.typeCheck = function (_policy, args) {
    checkCount(this, args, 1, 2);
    // The optional second argument is a list of numbers, where shuffle takes a single number.
    const fits =
      isList(args[0].valueType) && (args.length === 1 || has(args[1], numbers, emptyList));
    if (!fits) throw wrongTypes(this._errorSymbol, args);
  };
  nodes.BuiltInFunction.join.prototype.typeCheck = function (_policy, args) {
    checkCount(this, args, 2, Number.POSITIVE_INFINITY);
    // EmptyList means that the type is still open. For [1] and (1,2) it becomes ListOfNumber, then
    // the point counts as ListOfPoint and is refused. Empty lists fit at any place and leave the
    // type as it is.
    let common: ValueType = emptyList;
    for (const { valueType } of args) {
      const type = isList(valueType) ? valueType : listType(valueType);
      if (common === emptyList) common = type;
      else if (type !== emptyList && type !== common) throw wrongTypes(this._errorSymbol, args);
    }
  };
}

function installPlotChecks(): void {
  nodes.Polygon.prototype.typeCheck = (_policy, args) => {
    // EmptyList is not enough for a single argument: polygon([]) is refused just as polygon([1,2])
    // is.
    if (args.length === 1 && !has(args[0], ValueType.ListOfPoint)) {
      throw errors.polygonListTypeError(typeNames(args));
    }
    if (args.length === 2 && args.every((arg) => has(arg, number))) {
      throw errors.polygonTwoNumbersError();
    }
    if (args.length > 2 && !args.every((arg) => has(arg, point))) {
      throw errors.polygonPointArgsError();
    }
  };
  nodes.Object3D.prototype.typeCheck = function (_policy, args) {
    if (args.length < 3) throw errors.wrongArity(this._symbol, 3, args.length);
  };
  // One loop body serves both classes, since this._symbol gives the name of the node that is
  // checked.
  for (const { prototype } of [nodes.Histogram, nodes.DotPlot]) {
    prototype.typeCheck = function (_policy, args) {
      if (args.length < 2 || !has(args[0], numbers, emptyList)) {
        throw errors.methodRequiresList(this._symbol);
      }
      // Asked last: histogram([1,2],1,2) has its list and is told of the surplus, while
      // histogram(3,1,2) is told that it needs a list.
      if (args.length > 2) throw errors.tooManyArguments(this._symbol, 2);
    };
  }
  nodes.BoxPlot.prototype.typeCheck = function (_policy, args) {
    if (args.length !== 1 || !has(args[0], numbers, emptyList)) {
      throw errors.methodRequiresList(this._symbol);
    }
  };
  nodes.TTest.prototype.typeCheck = function (_policy, args) {
    const [list, mean] = args;
    // Must precede the next step, which would otherwise say that a list is required although one
    // was given. Without arguments list is undefined, hence the guard.
    if (list && has(list, emptyList)) throw errors.ttestListTooShort(this._symbol);
    if (!list || !has(list, numbers)) throw errors.methodRequiresList(this._symbol);
    if (args.length > 2) throw errors.tooManyArguments(this._symbol, 2);
    if (isShort(list)) throw errors.ttestListTooShort(this._symbol);
    if (mean && !has(mean, number)) throw wrongTypes(this._symbol, args);
  };
  nodes.IndependentTTest.prototype.typeCheck = function (_policy, args) {
    if (args.length !== 2) throw errors.wrongDoubleReducerArity(this._symbol);
    if (!args.every((arg) => isList(arg.valueType)))
      throw errors.nonListDoubleReducer(this._symbol);
    // Empty lists are sorted out before the types are compared, or ittest([],[1,2]) would be told
    // as a wrong type instead of a short list.
    if (args.some((arg) => has(arg, emptyList))) throw errors.ttestListTooShort(this._symbol);
    if (!args.every((arg) => has(arg, numbers))) throw wrongTypes(this._symbol, args);
    if (args.some(isShort)) throw errors.ttestListTooShort(this._symbol);
  };
  nodes.Stats.prototype.typeCheck = function (_policy, args) {
    // An empty list gets a type error that names it; the next step would ask for a list as if
    // there were none.
    if (args.length > 0 && has(args[0], emptyList)) throw wrongTypes(this._symbol, args);
    if (args.length !== 1 || !has(args[0], numbers)) throw errors.methodRequiresList(this._symbol);
  };
}

/**
 * The node must exist: a missing argument fails on valueType before any types are compared.
 * Callers check the count or guard first.
 */
function has(node: nodes.Expression, ...types: readonly ValueType[]): boolean {
  return isOneOf(node.valueType, types);
}

function typeNames(args: readonly nodes.Expression[]): PackedMessage[] {
  return args.map((arg) => prettyPrint(arg.valueType));
}

/**
 * Returns the error without throwing it; the throw is left to the caller.
 */
function wrongTypes(symbol: string, args: readonly nodes.Expression[]) {
  return errors.functionTypeError(symbol, typeNames(args));
}

/** One type a position. An argument beyond them is refused, a missing one is not. */
function signature(
  types: readonly ValueType[],
  error: (types: PackedMessage[]) => ErrorNode,
): Check {
  return (_policy, args) => {
    // Past its end types[index] is undefined, which matches no type, so a third operand is
    // refused. The error gets the types of all arguments, also of those that fit.
    if (args.some((arg, index) => arg.valueType !== types[index])) throw error(typeNames(args));
  };
}

/** The bounds and the body of a sum, product or integral, which follow its variable. */
function bounded(...makeErrors: ((types: PackedMessage[]) => ErrorNode)[]): Check {
  return (_policy, args) => {
    for (const [index, makeError] of makeErrors.entries()) {
      // args[0] is the variable and is skipped. For a product with the body (n,n), indexes 0 and 1
      // find numbers in args[1] and args[2]; index 2 finds the point in args[3] and throws the
      // last error.
      const arg = args[index + 1];
      if (!has(arg, number)) throw makeError(typeNames([arg]));
    }
  };
}

function checkCount(
  node: nodes.NativeFunction,
  { length }: readonly nodes.Expression[],
  min = node._requiredArity,
  max = node._maxArity,
): void {
  if (length >= min && length <= max) return;
  const { _symbol, _errorSymbol, minArityUsageExample, maxArityUsageExample } = node;
  // The limit that was missed is told, with the example that belongs to it: \sin(1,2) gives 1
  // expected and 2 found, nCr(1) gives 2 and 1.
  const [arity, example] = length < min ? [min, minArityUsageExample] : [max, maxArityUsageExample];
  if (_symbol === 'pdf') throw errors.pdfWrongArity();
  if (_symbol === 'cdf') {
    throw length < min ? errors.cdfRequiresArguments() : errors.cdfTooManyArguments();
  }
  // The user sees the base of a logarithm as a subscript, not as an argument.
  const hidden = _symbol === 'logbase' ? 1 : 0;
  // Both counts shrink alike for logbase: three arguments where two are allowed are told as two
  // where one is.
  throw errors.wrongArity(_errorSymbol, arity - hidden, length - hidden, example);
}

/**
 * Only a list node has a length that can be read here; any other expression passes as long enough.
 * [3] has length 1 and is short, two elements suffice.
 */
function isShort(node: nodes.Expression): boolean {
  return isListNode(node) && node.length < 2;
}
