/**
 * Everything that the math language tells the user about a failure.
 *
 * Each constructor makes a node with the message's id and variables; the page writes the text. Most
 * errors keep their statement from defining anything. Those that allow export don't: a type error in
 * the body of a function shows where the function is used.
 */
import { formatSymbol } from '#core/lib/label';
import { type PackedMessage, type PackedVars, s } from '#core/lib/worker-i18n';
import { ErrorNode } from './parsenode/base';
import { signs } from './parser/signs';
import { prettyPrint, ValueType } from './types';

/** The printed types of the arguments, in their order. */
type TypeNames = readonly PackedMessage[];

/**
 * Prepends the prefix that most ids of this module share, so message('parse-error') asks for
 * 'shared-calculator-error-parse-error'. A message whose id begins otherwise has to call s itself,
 * as fractionsUnavailable does. The names in vars have to be those that the message text uses.
 */
function message(name: string, vars?: PackedVars): PackedMessage {
  return s(`shared-calculator-error-${name}`, vars);
}

/**
 * Builds a new node at each call. Since even the errors without variables are functions, two
 * statements that fail alike don't share a node, and what is chained onto one, such as
 * setDependencies, can't reach the other.
 */
function error(name: string, vars?: PackedVars): ErrorNode {
  return new ErrorNode(message(name, vars));
}

/** An error about one symbol, which the message shows under the name of the variable. */
function aboutSymbol(name: string, variable = 'symbol') {
  // The symbol is formatted when the error is made, so callers pass the raw name:
  // functionNotDefined('theta') fills the variable dependency with 'θ'. The computed key lets
  // messages that use another variable than symbol share this helper.
  return (symbol: string) => error(name, { [variable]: formatSymbol(symbol) });
}

/** An error about the types of the arguments, which take the variables in turn. */
function aboutTypes(name: string, ...variables: string[]) {
  // Pairs by position: with symbol1 and symbol2, the types [point, number] become symbol1 = point
  // and symbol2 = number. Surplus types are dropped and a missing one leaves its variable
  // undefined, so the caller has to pass at least as many types as there are variables.
  return (types: TypeNames) =>
    error(name, Object.fromEntries(variables.map((variable, index) => [variable, types[index]])));
}

/** The same for what may stand in a definition. */
function typeError(name: string, ...variables: string[]) {
  // Adds the ending -type-error itself, so the name is given without it: 'add' leads to the id
  // 'shared-calculator-error-add-type-error'. The inner maker is built once, and each call then
  // allows export on its own node.
  const make = aboutTypes(`${name}-type-error`, ...variables);
  return (types: TypeNames) => make(types).allowExport();
}

/** An error that the symbols cause: they can get sliders, and the text names the first. */
function causedBy(name: string) {
  // Needs at least one symbol, because the text takes the first. The dependencies get the whole
  // list, so for ['a', 'b'] the text says 'a' while getDependencies returns both.
  return (symbols: readonly string[]) =>
    error(name, { symbol: formatSymbol(symbols[0]) })
      .setDependencies(symbols)
      .allowExport();
}

// Parsing and lowering
export const parseError = () => error('parse-error');
/**
 * None of the errors of parsing and lowering allows export, so a statement that can't be read
 * defines nothing that others could use.
 */
export const unexpectedInequality = () => error('unexpected-inequality');
export const malformedPoint = () => error('malformed-point');
/** What to write instead. */
export const tryTyping = (recommendation: string) =>
  error('wrong-arity-supplement', { recommendation });
export const primedFunctionArity = () => error('primed-function-arity');
export const fractionMissingNumerator = () => error('fraction-missing-numerator');
export const fractionMissingDenominator = () => error('fraction-missing-denominator');
export const fractionEmpty = () => error('fraction-empty');
export const emptySubscript = () => error('empty-subscript');
export const emptySuperscript = () => error('empty-superscript');
export const invalidOperatorName = () => error('invalid-operator-name');
export const unexpectedSubscript = () => error('unexpected-subscript');
export const superscriptWithPrime = () => error('superscript-with-prime');
export const unexpectedPrime = () => error('unexpected-prime');
export const primeWithoutParen = () => error('prime-without-paren');
export const emptyRadical = () => error('empty-radical');
export const emptyRadicalIndex = () => error('empty-radical-index');
export const emptyParen = () => error('empty-paren');
export const emptySquareBracket = () => error('empty-square-bracket');
export const emptyPipe = () => error('empty-pipe');
export const inequalityChainTooLong = () => error('inequality-chain-too-long');
export const piecewiseMissingCondition = () => error('piecewise-missing-condition');
export const piecewisePartMissingCondition = () => error('piecewise-part-missing-condition');
export const colonMissingCondition = () => error('colon-missing-condition');
export const blankExpression = () => error('blank-expression');
export const invalidHalfEmptyRange = () => error('invalid-half-empty-range');
/**
 * Sums and products have separate ids, so code that handles both has to choose the constructor by
 * the operator.
 */
export const sumMissingBound = () => error('sum-missing-bound');
export const productMissingBound = () => error('product-missing-bound');
export const incorrectSumLowerBound = () => error('incorrect-sum-lower-bound');
export const incorrectProductLowerBound = () => error('incorrect-product-lower-bound');
export const integralMissingBound = () => error('integral-missing-bound');
export const integralMissingDifferential = () => error('integral-missing-differential');
export const differentialWithSuperscript = () => error('differential-with-superscript');
export const sumMissingBody = () => error('sum-missing-body');
export const productMissingBody = () => error('product-missing-body');
export const integralMissingBody = () => error('integral-missing-body');
export const derivativeMissingBody = () => error('derivative-missing-body');
export const percentMissingOf = () => error('percent-missing-of');
export const badAnsContext = () => error('bad-ans-context');
export const featureUnavailable = () => error('feature-unavailable');
export const fractionsUnavailable = () =>
  new ErrorNode(s('basic-calculator-error-fractions-unavailable'));

// Values and types
export const heterogeneousList = () => error('heterogeneous-list').allowExport();
/**
 * Allows export, unlike tooManyCalls, which shows the same text. Which of the two is made decides
 * whether the statement can still define its name.
 */
export const deeplyNested = () => error('deeply-nested').allowExport();
/** The same for calls that take too long to write out: no other statement shall try again. */
export const tooManyCalls = () => error('deeply-nested');
export const nonArithmeticRange = () => error('non-arithmetic-range').allowExport();
/**
 * The id ends like that of a type error, but no types go into the text and export isn't allowed,
 * so typeError can't make this one or the next.
 */
export const sumInfiniteBoundError = () => error('sum-infinite-bound-type-error');
export const productInfiniteBoundError = () => error('product-infinite-bound-type-error');
export const polygonPointArgsError = () => error('polygon-point-args-error');
/**
 * The id doesn't mention polygons, so a search for the message has to look for two-numbers-error.
 */
export const polygonTwoNumbersError = () => error('two-numbers-error');
export const tdistWrongArity = () => error('tdist-wrong-arity');
export const randomArity = () => error('random-arity');
export const randomFromBroadcastDistribution = () => error('random-from-broadcast-distribution');
export const badSampleSize = () => error('bad-sample-size');
export const ansUndefined = () => error('ans-undefined');
export const optimizationError = () => error('optimization-error');

// Item settings
export const simulationFPSNonNegativeNumber = () => error('simulation-fps-nonnegative');
/**
 * Sliders, domains and cdf ranges follow one pattern: an error for either bound on its own and one
 * for a maximum below the minimum, which concerns the pair and so presupposes two readable bounds.
 */
export const sliderMinInvalid = () => error('slider-min-invalid');
export const sliderMaxInvalid = () => error('slider-max-invalid');
export const sliderMaxLessThanMin = () => error('slider-max-less-than-min');
export const sliderStepInvalid = () => error('slider-step-invalid');
export const domainMinInvalid = () => error('domain-min-invalid');
export const domainMaxInvalid = () => error('domain-max-invalid');
export const domainMaxLessThanMin = () => error('domain-max-less-than-min');
export const cdfMinInvalid = () => error('cdf-min-invalid');
export const cdfMaxInvalid = () => error('cdf-max-invalid');
export const cdfMaxLessThanMin = () => error('cdf-max-less-than-min');
export const boxplotOffsetInvalid = () => error('boxplot-offset-invalid');
export const boxplotBreadthInvalid = () => error('boxplot-breadth-invalid');
export const clickableObjectAssignmentNotIdentifier = () =>
  error('clickable-object-assignment-not-identifier');
export const clickableObjectInvalidExpression = () => error('clickable-object-invalid-expression');

// Graphing
export const unplottablePolarFunction = () => error('unplottable-polar-function');
export const invalidInequalityVariables = () => error('invalid-inequality-variables');
export const invalidImplicitVariables = () => error('invalid-implicit-variables');
export const singleVariableImplicitEquationsDisabled = () =>
  error('single-variable-implicit-equations-disabled');
export const implicitsDisabled = () => error('implicits-disabled');
export const inequalitiesDisabled = () => error('inequalities-disabled');
export const complicatedPolarImplicit = () => error('complicated-polar-implicit');
export const invalidDoubleInequalityVariables = () => error('invalid-double-inequality-variables');
export const complicatedDoubleInequality = () => error('complicated-double-inequality');
export const invalidDependentFirstTableColumn = () => error('invalid-dependent-first-table-column');

// Basic calculators
export const logbaseUnsupported = () => error('logbase-unsupported');
export const assignmentsUnsupported = () => error('assignments-unsupported');
export const functionDefinitionsUnsupported = () => error('function-definition-unsupported');
export const equationsUnsupported = () => error('equations-unsupported');
export const inequalitiesUnsupported = () => error('inequalities-unsupported');
export const regressionsUnsupported = () => error('regressions-unsupported');
export const pointsUnsupported = () => error('points-unsupported');
export const colorsUnsupported = () => error('colors-unsupported');

// Matrices
export const nonSquareDeterminant = () => error('non-square-determinant');
export const nonSquareTrace = () => error('non-square-trace');
export const nonSquareInverse = () => error('non-square-inverse');
export const singularInverse = () => error('non-singular-inverse');
export const matrixAssignment = () => error('matrix-assignment');
export const matrixAddDimensions = () => error('matrix-add-dimensions');
export const matrixSubtractDimensions = () => error('matrix-subtract-dimensions');
export const matrixMultiplyDimensions = () => error('matrix-multiply-dimensions');
export const matrixFractionalPower = () => error('matrix-fractional-power');
export const matrixPowerDimensions = () => error('matrix-power-dimensions');

// About one symbol

export const unexpectedSymbol = aboutSymbol('unexpected-symbol');
/**
 * The errors from aboutSymbol don't allow export. One that has to allow it needs a constructor of
 * its own, as dotLHSTypeError has.
 */
export const illegalDotCall = aboutSymbol('illegal-dot-call');
export const badImplicitCall = aboutSymbol('bad-implicit-call');
export const identifierAsFunction = aboutSymbol('identifier-as-function');
export const unaryOperatorMissingLeft = aboutSymbol('unary-operator-missing-left');
export const unaryOperatorMissingRight = aboutSymbol('unary-operator-missing-right');
export const invalidSubscript = aboutSymbol('invalid-subscript');
export const cannotSubscript = aboutSymbol('cannot-subscript');
export const shadowedIndex = aboutSymbol('shadowed-index');
export const selfReferentialFunction = aboutSymbol('self-referential-function');
export const sliderLimitReferencesExport = aboutSymbol('slider-limit-references-export');
export const invalidLHS = aboutSymbol('invalid-lhs');
export const distributionAsFunction = aboutSymbol('distribution-as-function');
export const invalidRegressionParameter = aboutSymbol('invalid-regression-parameter');
export const badSumBoundDependency = aboutSymbol('bad-sum-bound-dependency');
export const badProductBoundDependency = aboutSymbol('bad-product-bound-dependency');
export const shadowedIntegrationVariable = aboutSymbol('shadowed-integration-variable');
export const badIntegralBoundDependency = aboutSymbol('bad-integral-bound-dependency');
export const illegalBinWidth = aboutSymbol('illegal-bin-width');
export const ttestListTooShort = aboutSymbol('ttest-list-too-short');
export const undefinedData = aboutSymbol('undefined-data');
export const undefinedResult = aboutSymbol('undefined-result');
export const functionUnsupported = aboutSymbol('function-unsupported');
export const constantUnsupported = aboutSymbol('constant-unsupported');
export const matrixInvalidVariable = aboutSymbol('matrix-invalid-variable');
export const zeroArgReducer = aboutSymbol('zero-arg-reducer');
/**
 * The messages of this and the next three errors call their symbol dependency. With the default
 * name, symbol, that place in the text would stay unfilled.
 */
export const functionNotDefined = aboutSymbol('function-not-defined', 'dependency');
export const parameterAlreadyDefined = aboutSymbol('parameter-already-defined', 'dependency');
export const multiplyDefined = aboutSymbol('multiply-defined', 'dependency');
export const variableAsFunction = aboutSymbol('variable-as-function', 'dependency');
export const variablesUnsupported = aboutSymbol('variables-unsupported', 'variable');

/** Shows the word as a name: the first letter with the others as its index. */
export const nameIsWord = (word: string) =>
  error('name-is-word', { symbol: `${word[0]}_${word.slice(1)}` });

/** Some words, such as "prime", are spelled like the command of a sign. */
export const unknownWord = (word: string) => error('function-not-defined', { dependency: word });

/** Says where a note begins, by the name that it has in the menu. */
export const textIsNoFormula = () =>
  error('text-is-no-formula', { note: s('graphing-calculator-label-note-lowercase') });

/**
 * The table of signs comes first, and formatSymbol serves only for a symbol that has no entry
 * there.
 */
export const unrecognizedSymbol = (symbol: string) =>
  error('unrecognized-symbol', { symbol: signs.get(symbol) ?? formatSymbol(symbol) });

export const binaryOperatorMissingOperand = (symbol: string) => {
  const name = formatSymbol(symbol);
  // The comparison uses the formatted name, so whatever formatSymbol turns into '%' is shown as '%
  // of'. Other operators appear just as formatSymbol returns them.
  return error('binary-operator-missing-operand', { symbol: name === '%' ? '% of' : name });
};

// What the arguments are made of

export const tooManyArguments = (symbol: string, max: number) =>
  error('too-many-arguments', { symbol, max });
/**
 * The message calls its number symbol, so a count of 4 fills that variable, without passing
 * through formatSymbol.
 */
export const badTupleDimensions = (count: number) =>
  error('bad-tuple-dimensions', { symbol: count });
/**
 * Without a symbol the variable is passed as undefined and the id stays the same, whereas
 * equationRequired switches to another id in that case.
 */
export const piecewiseBranchLengthError = (symbol?: string) =>
  error('piecewise-branch-length-error', { symbol }).allowExport();
export const clickableObjectAssignmentNotDefined = (symbol: string) =>
  error('clickable-object-assignment-not-defined', { symbol });
/**
 * Shows the same message as multiplyDefined but puts the symbol in as given, without formatSymbol.
 * The caller has to pass the name in the form that the user should read.
 */
export const clickableObjectAlreadyAssigned = (symbol: string) =>
  error('multiply-defined', { dependency: symbol });
/**
 * Both numbers are passed as text, so they appear as the caller gives them, with no rounding or
 * change of notation here.
 */
export const adjacentNumbers = (left: string, right: string) =>
  error('adjacent-numbers', { left, right });
/**
 * Neither name is formatted here, unlike in addArgumentsToDefinition. Export is allowed, so the
 * error can show where the function is used.
 */
export const functionFreeVariable = (functionSymbol: string, variableSymbol: string) =>
  error('variable-function-free-variable', { functionSymbol, variableSymbol }).allowExport();
/**
 * The supplement is a packed message placed inside another, so its text too is written only when
 * the outer one is unpacked.
 */
export const invalidTableHeader = (supplement: PackedMessage) =>
  error('invalid-table-header', { supplement });
export const invalidTableEntry = (supplement: PackedMessage) =>
  error('invalid-table-entry', { supplement });
/**
 * For the name 'sin' the two forms are 'sin^2' and 'sin^-1'. The name is used as given, so it must
 * not carry a backslash or an exponent already.
 */
export const badTrigExponent = (name: string) =>
  error('bad-trig-exponent', { form1: `${name}^2`, form2: `${name}^-1` });
/**
 * Passes the square alone, so 'ln' gives 'ln^2'; there is no form with -1 as there is for
 * badTrigExponent.
 */
export const badLogExponent = (name: string) => error('bad-log-exponent', { form: `${name}^2` });

// Types

export const addTypeError = typeError('add', 'symbol1', 'symbol2');
/**
 * The variables follow the operands, not the wording. For a point minus a number symbol1 is the
 * point, and the English text turns the two round: 'Cannot subtract a number from a point.'
 */
export const subtractTypeError = typeError('subtract', 'symbol1', 'symbol2');
export const multiplyTypeError = typeError('multiply', 'symbol1', 'symbol2');
export const divideTypeError = typeError('divide', 'symbol1', 'symbol2');
export const exponentTypeError = typeError('exponent', 'symbol1', 'symbol2');
export const comparatorTypeError = typeError('comparator', 'symbol1', 'symbol2');
export const indexTypeError = typeError('index', 'symbol1', 'symbol2');
/**
 * Goes through aboutTypes, so the id is written out in full and export stays off. With typeError
 * the ending would be added a second time unless the name were shortened.
 */
export const regressionTypeError = aboutTypes('regression-type-error', 'symbol1', 'symbol2');
export const piecewiseBranchTypeError = typeError('piecewise-branch', 'symbol1', 'symbol2');
/**
 * Operators with one operand fill one variable; of a longer list only the first type is shown.
 */
export const negativeTypeError = typeError('negative', 'symbol');
export const orderedPairAccessTypeError = typeError('ordered-pair-access', 'symbol');
export const sumLowerBoundTypeError = typeError('sum-lower-bound', 'symbol');
export const sumUpperBoundTypeError = typeError('sum-upper-bound', 'symbol');
export const sumArgumentTypeError = typeError('sum-argument', 'symbol');
export const productLowerBoundTypeError = typeError('product-lower-bound', 'symbol');
export const productUpperBoundTypeError = typeError('product-upper-bound', 'symbol');
export const productArgumentTypeError = typeError('product-argument', 'symbol');
export const integralLowerBoundTypeError = typeError('integral-lower-bound', 'symbol');
export const integralUpperBoundTypeError = typeError('integral-upper-bound', 'symbol');
export const integralArgumentTypeError = typeError('integral-argument', 'symbol');
export const derivativeTypeError = typeError('derivative', 'symbol');
/**
 * The two table errors also use aboutTypes, so neither allows export.
 */
export const tableHeaderTypeError = aboutTypes('table-header-type-error', 'symbol');
export const tableEntryTypeError = aboutTypes('table-entry-type-error', 'symbol');
/**
 * Messages about a single type don't agree on the variable: this one uses symbol1, the polygon
 * error type, the matrix error arg, and the others symbol. The name here has to be the one in the
 * text, or the type is not shown.
 */
export const listTypeError = typeError('list', 'symbol1');
export const polygonListTypeError = aboutTypes('polygon-list-type-error', 'type');
export const matrixElementTypeError = aboutTypes('matrix-element-type-error', 'arg');

/**
 * Takes the list of types like the makers above, but typeError can't build it, since it also fills
 * symbol with the fixed word 'and'. Hence the call of allowExport here.
 */
export const andTypeError = ([symbol1, symbol2]: TypeNames) =>
  error('and-type-error', { symbol: 'and', symbol1, symbol2 }).allowExport();
/**
 * Takes a single type, not a list. The type that was found is symbol1, and symbol2 is the one
 * expected, a point.
 */
export const pointTypeError = (type: PackedMessage) =>
  error('point-type-error', {
    symbol1: type,
    symbol2: prettyPrint(ValueType.Point),
  }).allowExport();
/**
 * The roles are the reverse of those in pointTypeError: symbol1 is the expected type, a truth
 * value, and symbol2 the one that the condition has. Swapping them would turn the sense of the
 * message round.
 */
export const piecewiseConditionTypeError = ([condition]: TypeNames) =>
  error('piecewise-condition-type-error', {
    symbol1: prettyPrint(ValueType.Bool),
    symbol2: condition,
  }).allowExport();
/**
 * Only the symbol needs formatting; the type is a packed message already and goes in unchanged.
 */
export const dotLHSTypeError = (symbol: string, type: PackedMessage) =>
  error('dot-lhs-type-error', { symbol: formatSymbol(symbol), type }).allowExport();
/**
 * Reads the first type of the list and leaves the rest. It doesn't allow export, whereas
 * derivativeTypeError does.
 */
export const derivativeVariableTypeError = (symbol: string, [type]: TypeNames) =>
  error('derivative-variable-type-error', { symbol1: formatSymbol(symbol), symbol2: type });

/** The message names the types of one or two arguments, not of more. */
export function functionTypeError(symbol: string, types: TypeNames): ErrorNode {
  const fn = formatSymbol(symbol);
  // For a single type second is undefined, but only the case for two types reads it.
  const [first, second] = types;
  // An empty list falls to the default just as three or more types do. Four types such as [point,
  // number, point, number] give "Function 'f' cannot be applied to these arguments." The variables
  // differ by case too: arg for one type, arg1 and arg2 for two.
  switch (types.length) {
    case 1:
      return error('function-type-error-1', { fn, arg: first }).allowExport();
    case 2:
      return error('function-type-error-2', { fn, arg1: first, arg2: second }).allowExport();
    default:
      return error('function-type-error-many', { fn }).allowExport();
  }
}

// With examples

export const mismatchedDoubleInequality = () =>
  error('mismatched-double-inequality', { example: '1 < y < 2' });
/**
 * The quotes and the comma after 'r' are part of the values, so the message text must not set them
 * again.
 */
export const invalidFirstTableColumn = () =>
  error('invalid-first-table-column', { most: "'y', 'r',", last: "'θ'" });
/**
 * The recommendation is a message with its own id and no variables, so the example is worded in
 * the translations and not in the code.
 */
export const pdfWrongArity = () =>
  error('pdf-wrong-arity', { recommendation: message('pdf-wrong-arity-recommendation') });
/**
 * Too few and too many arguments of a cdf are separate errors, each with its own recommendation;
 * the caller decides between this one and cdfTooManyArguments.
 */
export const cdfRequiresArguments = () =>
  error('cdf-wrong-arity', { recommendation: message('cdf-wrong-arity-recommendation') });
export const cdfTooManyArguments = () =>
  error('cdf-too-many-arguments', {
    recommendation: message('cdf-too-many-arguments-recommendation'),
  });

/** A call with too few or too many arguments. The recommendation is a call that works. */
export function wrongArity(
  symbol: string,
  arity: number,
  given: number,
  recommendation?: string,
): ErrorNode {
  const dependency = formatSymbol(symbol);
  // An arity of 3 gives [1, 2, 3] and from it the example f(1, 2, 3). An arity of 0 gives an empty
  // list and the example f().
  const numbers = Array.from({ length: arity }, (_, index) => index + 1);
  // A recommendation replaces the whole example, so it has to include the function's name and the
  // parentheses. A single argument is shown as x, not as 1.
  const example = recommendation ?? `${dependency}(${arity === 1 ? 'x' : numbers.join(', ')})`;
  // The message that tryTyping shows as an error by itself stands here as a part of another.
  const supplement = message('wrong-arity-supplement', { recommendation: example });
  // The number given matters only for an arity of 1. Where 3 arguments are expected, 1 and 5 lead
  // to the same message, which states the arity.
  if (arity !== 1) {
    return error('wrong-arity-many-arg', { dependency, assignment_arity: arity, supplement });
  }
  // The caller must have found a mismatch already, because given is not compared with arity and
  // whatever is not above 1 counts as too few. So f with 2 arguments gets the id ending in
  // too-many, and with 0 the one ending in too-few.
  const tooMany = given > 1;
  return error(`wrong-arity-single-arg-too-${tooMany ? 'many' : 'few'}`, {
    dependency,
    supplement,
  });
}

/** An error whose message ends with a call that works: the function's name and these arguments. */
function recommending(name: string, functionSymbol: string, args: string): ErrorNode {
  // The arguments bring their own parentheses, so 'f' and '([1,2,3], 1)' join directly into the
  // call f([1,2,3], 1).
  const symbol = formatSymbol(functionSymbol);
  return error(name, { symbol, recommendation: symbol + args });
}

/**
 * Shares its id with wrongDoubleReducerArity. Only the example tells them apart: the second
 * argument is a number here and a list there.
 */
export const wrongParametrizedReducerArity = (symbol: string) =>
  recommending('wrong-two-arg-arity', symbol, '([1,2,3], 1)');
export const wrongDoubleReducerArity = (symbol: string) =>
  recommending('wrong-two-arg-arity', symbol, '([1,2,3], [3,2,1])');
/**
 * This and the next two errors allow export, while the two above, about the number of arguments,
 * don't.
 */
export const nonListDoubleReducer = (symbol: string) =>
  recommending('non-list-double-reducer', symbol, '([1,2,3], [3,2,1])').allowExport();
export const nonListParametrizedReducer = (symbol: string) =>
  recommending('non-list-parameterized-reducer', symbol, '([1,2,3], 1)').allowExport();
export const methodRequiresList = (symbol: string) =>
  recommending('method-requires-list', symbol, '([1,2,3])').allowExport();

// About several symbols

/** All names but the last, ready to stand between quotes, and the last. */
function enumerate(symbols: readonly string[]): [rest: string, last: string] {
  // The map makes a new array, so the pop below leaves the caller's list untouched.
  const names = symbols.map(formatSymbol);
  // Has to come before the join, which must no longer see the last name. A single name leaves the
  // rest empty, and an empty list gives two empty strings.
  const last = names.pop() ?? '';
  // Sets only the inner quotes, as the message puts the outer pair around the whole. For a, b and
  // theta the rest is a', 'b, which the text completes to 'a', 'b' or 'θ'.
  return [names.join("', '"), last];
}

export function tooManyVariables(symbols: readonly string[]): ErrorNode {
  const [variables, lastVariable] = enumerate(symbols);
  // The check can follow enumerate because that copes with an empty list. Each of the three ids
  // has its own variables: none, variable for a single name, and variables with lastVariable for
  // several.
  if (symbols.length === 0) return error('too-many-variables-no-symbols');
  return symbols.length === 1
    ? error('too-many-variables-one-symbol', { variable: lastVariable })
    : error('too-many-variables-many-symbols', { variables, lastVariable });
}

/** The function depends on symbols that it could take as further parameters. */
export function addArgumentsToDefinition(
  symbols: readonly string[],
  functionSymbol: string,
  parameters: readonly string[],
): ErrorNode {
  // The new symbols go behind the present parameters, so the arguments of calls already written
  // keep their places. The parameter x with the symbols a and b gives x,a,b.
  const signature = [...parameters, ...symbols].map(formatSymbol).join(',');
  const [rest, lastSymbol] = enumerate(symbols);
  // Needs at least one symbol, since an empty list would take the text for one and leave its name
  // blank. With a single symbol, symbols is empty and lastSymbol carries the name.
  return error(`add-arguments-to-definition-${symbols.length > 1 ? 'many' : 'one'}`, {
    symbols: rest,
    lastSymbol,
    newSignature: `${formatSymbol(functionSymbol)}(${signature})`,
  });
}

/** Definitions that need each other. A lone name forms a cycle with the answer of a line. */
export function cycle(symbols: readonly string[]): ErrorNode {
  // The text has places for two names or more. A lone b becomes ['ans', 'b'] and reads "'ans' and
  // 'b'"; a longer list goes in as it is.
  const [rest, lastSymbol] = enumerate(symbols.length < 2 ? ['ans', ...symbols] : symbols);
  return error('dependency-cycle', { symbols: rest, lastSymbol });
}

/**
 * The symbol is formatted but the root goes in as given. An empty root counts as none and leads to
 * the message without it.
 */
export function cannotRedefine(symbol: string, root?: string): ErrorNode {
  return root
    ? error('cannot-redefine-root', { symbol: formatSymbol(symbol), symbolRoot: root })
    : error('cannot-redefine', { symbol: formatSymbol(symbol) });
}

/**
 * The equals sign belongs to the value, so y fills lhs with 'y='. An empty symbol is treated like
 * a missing one.
 */
export function equationRequired(symbol?: string): ErrorNode {
  return symbol
    ? error('equation-required-symbol', { lhs: `${formatSymbol(symbol)}=` })
    : error('equation-required');
}

/**
 * Both braces go through formatSymbol, so callers pass the raw symbols, and they keep the order in
 * which they are given.
 */
export function mismatchedBraces(symbol1: string, symbol2: string): ErrorNode {
  return error('mismatched-braces', {
    symbol1: formatSymbol(symbol1),
    symbol2: formatSymbol(symbol2),
  });
}

/**
 * This and the constructors below take all the symbols found, not just the one to show, because
 * the list also becomes the dependencies of the node.
 */
export const variableRange = causedBy('variable-range');
export const variableListIndicies = causedBy('variable-list-indices');
export const variableFilter = causedBy('variable-filter');
export const variableSampleSize = causedBy('variable-sample-size');
export const variableSeed = causedBy('variable-seed');
