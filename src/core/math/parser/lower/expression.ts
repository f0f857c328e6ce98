/** Lowers what can stand inside a statement. Every random call gets a seed of its own. */
import * as errors from '#core/math/errormsg';
import { inverses } from '#core/math/inverses';
import * as exact from '#core/math/maybe-rational';
import type { Base, ErrorNode } from '#core/math/parsenode/base';
import type { ComparatorNodeOperator } from '#core/math/parsenode/comparator';
import type { Expression } from '#core/math/parsenode/expression';
import { Identifier } from '#core/math/parsenode/identifier';
import { emptySpanAt } from '../input-span';
import type { LoweringContext } from '../lower';
import {
  isIdentifier,
  type MixedNumber,
  type NodeOf,
  type SurfaceNode,
  unwrapSeq,
} from '../surface-node';
import {
  isCommand,
  isCondition,
  isSimpleImplicitArgument,
  isUndecidedCall,
  stripSigns,
} from './names';

/**
 * A rule need not record where its result was typed, because lowerExpr does that for whatever the
 * rule returns.
 */
type Rule<Tree> = (context: LoweringContext, tree: Tree) => Expression;

/**
 * The keys also decide which kinds lowerOperation walks through, so a kind added here has to be
 * binary with its left operand first. Juxtaposition and written multiplication become the same
 * node, as do fraction and division, so the parse tree no longer tells them apart.
 */
const operators = {
  Add: 'Add',
  Sub: 'Subtract',
  Mul: 'Multiply',
  Juxt: 'Multiply',
  Div: 'Divide',
  Frac: 'Divide',
} as const;
type Operation = NodeOf<keyof typeof operators>;

/** What each kind of surface node becomes. Some can only stand at the top of a statement. */
const rules: { [Kind in SurfaceNode['type']]: Rule<NodeOf<Kind>> } = {
  Letter: ({ nodes }, { val }) => new nodes.Identifier(val),
  Cmd: lowerName,
  Subscript: lowerSubscript,
  Decimal: ({ nodes }, { val }) => new nodes.Constant(exact.fromDecimalString(val)),
  MixedNumber: ({ nodes }, tree) => new nodes.MixedNumber(mixedValue(tree)),

  // A plus sign leaves no node of its own; the operand's node takes over the span that includes
  // the sign, unless it is a name.
  Pos: (context, { args }) => lowerExpr(context, args[0]),
  Neg: lowerNegation,
  Add: lowerOperation,
  Sub: lowerOperation,
  Mul: lowerOperation,
  Juxt: lowerOperation,
  Div: lowerOperation,
  Frac: lowerOperation,
  PercentOf: (context, { args }) => new context.nodes.PercentOf(lowerAll(context, args)),
  Superscript: lowerSuperscript,
  Bang: lowerFactorial,

  Pipes: (context, { args }) => new context.nodes.FunctionCall('abs', lowerAll(context, args)),
  Sqrt: (context, { args }) => new context.nodes.FunctionCall('sqrt', lowerAll(context, args)),
  // The surface node has the index first, while the function is given the radicand first.
  Nthroot: (context, { args: [index, radicand] }) =>
    new context.nodes.FunctionCall('nthroot', lowerAll(context, [radicand, index])),
  Call: lowerCall,
  // The check reads the surface tree, since the parentheses it looks for are gone after lowering.
  ImplicitCall: (context, tree) => {
    checkImplicitCall(tree);
    return lowerCall(context, tree);
  },
  Prime: lowerPrime,

  // A comma list in parentheses is a point, so (1, 2) gives an OrderedPair. Around a single
  // expression the parentheses only group and vanish.
  Paren: (context, { args: [content] }) =>
    content.type === 'Seq'
      ? new context.nodes.OrderedPair(lowerAll(context, content.args))
      : lowerExpr(context, content),
  Dot: lowerDot,
  List: lowerList,
  Index: lowerIndex,
  Piecewise: (context, { args }) => lowerPiecewise(context, unwrapSeq(args[0])),
  EmptyPiecewise: ({ nodes }) => nodes.Piecewise.empty(),

  Derivative: lowerDerivative,
  Integral: (context, { args }) => new context.nodes.Integral(lowerAll(context, args)),
  // The added 1 stands in the fourth place, where Integral has its body after differential, lower
  // and upper bound.
  EmptyIntegral: (context, { args }) =>
    new context.nodes.Integral([...lowerAll(context, args), new context.nodes.Constant(1)]),
  Sum: lowerRepeated,
  Product: lowerRepeated,

  Equals: refuse(() => errors.unexpectedSymbol('=')),
  Inequality: refuse(errors.unexpectedInequality),
  InequalityChain: refuse(errors.unexpectedInequality),
  Tilde: refuse(() => errors.unexpectedSymbol('~')),
  Seq: refuse(() => errors.unexpectedSymbol(',')),
  Colon: refuse(() => errors.unexpectedSymbol(':')),
  Ellipsis: refuse(() => errors.unexpectedSymbol('...')),
  EmptyRangeEnd: refuse(errors.invalidHalfEmptyRange),
};

/**
 * Makes a rule for kinds that mean something only under certain parents. Those parents, such as
 * lowerRepeated for an equals sign or lowerIndex for an open range, read the node themselves, so
 * one that gets as far as its rule is out of place. The error is created only when the rule runs.
 */
function refuse(makeError: () => ErrorNode): () => never {
  return () => {
    throw makeError();
  };
}

/**
 * The entry point for every nested expression. The table covers all kinds of SurfaceNode, so the
 * check only catches a node outside that type, such as an Err, and throws an ordinary Error
 * instead of a message for the user.
 */
export function lowerExpr(context: LoweringContext, tree: SurfaceNode): Expression {
  const rule = rules[tree.type] as Rule<SurfaceNode> | undefined;
  if (!rule) throw new Error(`Unexpected surface node ${tree.type}.`);
  return locate(context, rule(context, tree), tree);
}

/** Says where the node was typed. Messages quote names, so brackets and signs around one don't count. */
export function locate<Node extends Base>(
  context: LoweringContext,
  node: Node,
  tree: SurfaceNode,
): Node {
  // For (a) the rule returns the Identifier that was already located at a, and it keeps that
  // narrower span.
  const isBracketedName = node instanceof Identifier && !isIdentifier(tree);
  return isBracketedName ? node : context.setInput(node, tree.span);
}

/**
 * Works from left to right, so the leftmost mistake is the one thrown and random calls take their
 * seeds in this order.
 */
export function lowerAll(context: LoweringContext, trees: readonly SurfaceNode[]): Expression[] {
  return trees.map((tree) => lowerExpr(context, tree));
}

/** The tree of a long sum is as deep as the sum is long: its left operands are taken in a loop. */
function lowerOperation(context: LoweringContext, tree: Operation): Expression {
  // For a - b + c this collects the Add and then the Sub, and first ends at a. Parentheses stop
  // the walk, as Paren is not an operation.
  const operations = [tree];
  let first = tree.args[0];
  while (isOperation(first)) {
    operations.push(first);
    first = first.args[0];
  }
  let result = lowerExpr(context, first);
  // Goes from the innermost operation outwards: a - b is built first and becomes the left operand
  // of the sum. Right operands still recurse through lowerExpr.
  for (let index = operations.length - 1; index >= 0; index--) {
    const { type, args, span } = operations[index];
    const operands = [result, lowerExpr(context, args[1])];
    // The inner operations never pass through lowerExpr themselves, so each needs its span set
    // here.
    result = context.setInput(new context.nodes[operators[type]](operands), span);
  }
  return result;
}

function isOperation(tree: SurfaceNode): tree is Operation {
  return tree.type in operators;
}

/**
 * The name ans means the result before the current one: at index 3 it becomes ans_{2}. Without an
 * index there is nothing to refer to.
 */
function lowerName({ nodes, currentIndex }: LoweringContext, { val }: NodeOf<'Cmd'>): Expression {
  if (val !== 'ans') return new nodes.Identifier(val);
  if (currentIndex === undefined) throw errors.badAnsContext();
  return new nodes.Ans(`ans_{${currentIndex - 1}}`);
}

/**
 * Base and subscript merge into one name, so a with subscript 12 is the identifier a_12. The base
 * is read as text and not lowered, so ans with a subscript is an ordinary name.
 */
function lowerSubscript({ nodes }: LoweringContext, { args }: NodeOf<'Subscript'>): Expression {
  const [base, name] = args;
  if (name.val === '') throw errors.emptySubscript();
  if (base.type !== 'Letter' && base.type !== 'Cmd') throw errors.unexpectedSubscript();
  return new nodes.Identifier(`${base.val}_${name.val}`);
}

/**
 * Whole 2 with 1 over 3 gives 2 + 1/3 = 7/3. Either part of the fraction can arrive as an empty
 * string, and each case has its own message.
 */
function mixedValue({ whole, num, den }: MixedNumber): exact.MaybeRational {
  if (num === '' && den === '') throw errors.fractionEmpty();
  if (num === '') throw errors.fractionMissingNumerator();
  if (den === '') throw errors.fractionMissingDenominator();
  const fraction = exact.div(exact.fromDecimalString(num), exact.fromDecimalString(den));
  return exact.add(exact.fromDecimalString(whole), fraction);
}

/** The sign of a literal is part of the number; two signs of anything else cancel out. */
function lowerNegation(context: LoweringContext, tree: NodeOf<'Neg'>): Expression {
  const { nodes } = context;
  // For -(-(3)) the operand is 3 and isNegative is false. Parentheses around a comma list are not
  // stripped, so a point stays whole.
  const { operand, isNegative } = stripSigns(tree);
  const signed = (value: exact.MaybeRational) => (isNegative ? exact.neg(value) : value);
  if (operand.type === 'Decimal') {
    return new nodes.Constant(signed(exact.fromDecimalString(operand.val)));
  }
  // The sign applies to the whole value: minus 2 1/3 is -7/3, not -2 + 1/3.
  if (operand.type === 'MixedNumber') return new nodes.MixedNumber(signed(mixedValue(operand)));
  const lowered = lowerExpr(context, operand);
  return isNegative ? new nodes.Negative([lowered]) : lowered;
}

function lowerFactorial(context: LoweringContext, { args: [operand] }: NodeOf<'Bang'>): Expression {
  const { nodes } = context;
  // With f(x)! it is still open whether the factorial belongs to the call or to x alone, so callee
  // and argument are handed over separately. For sin(x)! there is no doubt, and the call is
  // lowered as a whole.
  if (isUndecidedCall(operand)) {
    return new nodes.FunctionFactorial(lowerAll(context, (operand as NodeOf<'Call'>).args));
  }
  return new nodes.FunctionCall('factorial', [lowerExpr(context, operand)]);
}

function lowerCall(
  context: LoweringContext,
  { args: [callee, group] }: NodeOf<'Call' | 'ImplicitCall'>,
): Expression {
  const { nodes } = context;
  const name = lowerExpr(context, callee);
  const args = lowerAll(context, unwrapSeq(group));
  // The seed goes before the written arguments and is placed at the start of the argument group.
  if (isCommand(callee, 'random', 'shuffle')) {
    const seed = lowerSeed(context, group.span.input, group.span.start);
    return new nodes.SeededFunctionCall(name as Identifier, [seed, ...args]);
  }
  if (isIdentifier(callee)) return new nodes.FunctionCall(name as Identifier, args);
  // The callee sin^2 has been lowered to an Exponent by now, which lowerFunctionPower takes apart
  // again.
  if (callee.type === 'Superscript' && callee.args[0].type === 'Cmd') {
    return lowerFunctionPower(context, callee.args[0].val, callee.args[1], name, args);
  }
  // What is left is a product, such as x^2(y+1), and a comma list cannot be a factor.
  if (group.type === 'Seq') throw errors.unexpectedSymbol(',');
  return new nodes.Multiply([name, ...args]);
}

/** sin^2 x is the square of the value, sin^{-1} x the inverse function; nothing else is allowed. */
function lowerFunctionPower(
  { nodes }: LoweringContext,
  name: string,
  exponent: SurfaceNode,
  lowered: Expression,
  args: readonly Expression[],
): Expression {
  // These are the two operands that lowerSuperscript gave the Exponent, reused here so that they
  // aren't lowered twice.
  const [identifier, loweredExponent] = lowered.args;
  // The exponent is compared as text, so 2 is accepted and 2.0 is not. This comes before the
  // lookup of an inverse, so log^2 works as well.
  if (isDecimal(exponent, '2')) {
    const call = new nodes.FunctionCall(identifier as Identifier, args);
    return new nodes.Exponent([call, loweredExponent]);
  }
  const inverse = inverses.get(name);
  if (inverse && exponent.type === 'Neg' && isDecimal(exponent.args[0], '1')) {
    return new nodes.FunctionCall(inverse, args);
  }
  // Having an inverse decides which message fits. The internal name logbase is shown as log, the
  // way the user knows it.
  throw inverse
    ? errors.badTrigExponent(name)
    : errors.badLogExponent(name === 'logbase' ? 'log' : name);
}

function isDecimal(node: SurfaceNode, val: string): boolean {
  return node.type === 'Decimal' && node.val === val;
}

/** A function without parentheses takes only a simple argument: what sin f(x) means is unclear. */
function checkImplicitCall({ args: [callee, argument] }: NodeOf<'ImplicitCall'>): void {
  const name = callee.type === 'Superscript' ? callee.args[0] : callee;
  // A logarithm with a base has two items in its argument, and only the first has to be simple.
  const hasBase = isCommand(name, 'logbase') && argument.type === 'Seq';
  if (isSimpleImplicitArgument(hasBase ? argument.args[0] : argument)) return;
  if (name.type !== 'Cmd') throw errors.parseError();
  throw errors.badImplicitCall(hasBase ? 'log' : name.val);
}

function lowerSuperscript(context: LoweringContext, tree: NodeOf<'Superscript'>): Expression {
  const { nodes } = context;
  const [base, exponent] = tree.args;
  // As with the factorial, f(x)^2 keeps callee, argument and exponent apart until it is known
  // whether f is a function.
  if (isUndecidedCall(base)) {
    const [name, argument] = (base as NodeOf<'Call'>).args;
    return new nodes.FunctionExponent(lowerAll(context, [name, argument, exponent]));
  }
  if (base.type !== 'Dot') return new nodes.Exponent(lowerAll(context, tree.args));

  const member = base.args[1];
  // All three parts are lowered once, up front, and the cases below only arrange them. Lowering
  // one again would draw new seeds for the random calls in it.
  const [receiver, right, power] = lowerAll(context, [...base.args, exponent]);
  const coordinate = lowerCoordinate(context, receiver, member);
  if (coordinate) return new nodes.Exponent([coordinate, power]);
  // A coordinate is no function, so p.x(y+1)^2 is p.x times the square of y+1. Here right is the
  // call that lowerCall made of x(y+1), and its first argument is the factor to be raised. Further
  // arguments would be lost, hence the check for a comma list.
  if (member.type === 'Call') {
    const [callee, group] = member.args;
    const factor = lowerCoordinate(context, receiver, callee);
    if (factor) {
      if (group.type === 'Seq') throw errors.unexpectedSymbol(',');
      return new nodes.Multiply([factor, new nodes.Exponent([right.args[0], power])]);
    }
  }
  return new nodes.DotAccessExponent([receiver, lowerMember(context, member, right), power]);
}

function lowerDot(context: LoweringContext, { args }: NodeOf<'Dot'>): Expression {
  const [receiver, right] = lowerAll(context, args);
  return (
    lowerCoordinate(context, receiver, args[1]) ??
    new context.nodes.DotAccess([receiver, lowerMember(context, args[1], right)])
  );
}

/** The coordinate p.x or p.y. */
function lowerCoordinate(
  { nodes }: LoweringContext,
  point: Expression,
  member: SurfaceNode,
): Expression | undefined {
  // Only the bare letters count, and the coordinates are numbered from 1: x is 1 and y is 2.
  if (member.type !== 'Letter' || (member.val !== 'x' && member.val !== 'y')) return undefined;
  return new nodes.OrderedPairAccess([point, new nodes.Constant(member.val === 'x' ? 1 : 2)]);
}

/** What stands after a dot: L.random needs a seed even without parentheses. */
function lowerMember(context: LoweringContext, member: SurfaceNode, right: Expression): Expression {
  // With parentheses the member is a Call, and lowerCall has already given it a seed.
  if (!isCommand(member, 'random', 'shuffle')) return right;
  const { input, end } = member.span;
  const seed = lowerSeed(context, input, end);
  const call = new context.nodes.SeededFunctionCall(right as Identifier, [seed]);
  // This node replaces the one that lowerExpr located, so it needs its own span.
  return context.setInput(call, member.span);
}

/**
 * The seed of one random call: that of the calculator, a text that no other call has, and the
 * indices around, so that every term of a sum draws numbers of its own.
 */
function lowerSeed(context: LoweringContext, input: string, pos: number): Expression {
  const { nodes, seedExtensions } = context;
  let seed = new nodes.ExtendSeed('', [
    new nodes.Identifier('globalRandomSeed'),
    new nodes.Seed(context.nextSeed()),
  ]);
  // The outermost index is applied first: with m around n, the seed is extended by m and the
  // result by n.
  for (const index of seedExtensions) seed = new nodes.ExtendSeed('ro', [seed, index]);
  // The seed was never typed, so it gets an empty span.
  return context.setInput(seed, emptySpanAt(input, pos));
}

function lowerDerivative(context: LoweringContext, { args }: NodeOf<'Derivative'>): Expression {
  const [variable, body] = lowerAll(context, args);
  // The test is on the surface node, so a variable in parentheses is refused although it lowers to
  // an Identifier.
  if (!isIdentifier(args[0])) throw errors.parseError();
  return new context.nodes.Derivative(variable as Identifier, [body]);
}

function lowerPrime(context: LoweringContext, tree: NodeOf<'Prime'>): Expression {
  const [call] = tree.args;
  if (call.type === 'ImplicitCall') throw errors.primeWithoutParen();
  if (call.type !== 'Call') throw errors.unexpectedPrime();
  // The base of logbase counts as an argument, so it has two where other functions must have one.
  const arity = isCommand(call.args[0], 'logbase') ? 2 : 1;
  if (unwrapSeq(call.args[1]).length !== arity) throw errors.primedFunctionArity();
  return new context.nodes.Prime(tree.nprimes, [lowerExpr(context, call)]);
}

/**
 * Without content this is the empty list. An ellipsis has to be caught here, because its own rule
 * refuses it.
 */
function lowerList(context: LoweringContext, { args: [content] }: NodeOf<'List'>): Expression {
  if (content?.type === 'Ellipsis') return lowerRange(context, content);
  return new context.nodes.List(content ? lowerAll(context, unwrapSeq(content)) : []);
}

/**
 * Each end becomes a list of all its items: [1,3...9] is a Range from the list 1, 3 to the list 9.
 * An EmptyRangeEnd makes lowerExpr throw, so an open range is an error outside an index.
 */
function lowerRange(context: LoweringContext, { args }: NodeOf<'Ellipsis'>): Expression {
  const { nodes } = context;
  const [start, end] = args.map((part) => new nodes.List(lowerAll(context, unwrapSeq(part))));
  return new nodes.Range([start, end]);
}

function lowerIndex(context: LoweringContext, { args }: NodeOf<'Index'>): Expression {
  const { nodes } = context;
  const [listTree, index] = args;
  const list = lowerExpr(context, listTree);
  if (index.type === 'Seq') {
    return new nodes.ListAccess([list, new nodes.List(lowerAll(context, index.args))]);
  }
  // L[3...] has no end, which an empty list expresses. This must come before the general ellipsis
  // case, where lowerRange would throw.
  if (index.type === 'Ellipsis' && index.args[1].type === 'EmptyRangeEnd') {
    const start = new nodes.List(lowerAll(context, unwrapSeq(index.args[0])));
    return new nodes.ListAccess([list, new nodes.Range([start, new nodes.List([])])]);
  }
  if (index.type === 'Ellipsis') return new nodes.ListAccess([list, lowerRange(context, index)]);
  // A filter such as L[L>2] needs lowerCondition, since lowerExpr refuses comparisons.
  if (isCondition(index)) return new nodes.ListAccess([list, lowerCondition(context, index)]);
  return new nodes.ListAccess([list, lowerExpr(context, index)]);
}

function lowerRepeated(
  context: LoweringContext,
  { type, args: [body, lower, upper] }: NodeOf<'Sum' | 'Product'>,
): Expression {
  if (lower.type !== 'Equals' || !isIdentifier(lower.args[0])) {
    throw type === 'Sum' ? errors.incorrectSumLowerBound() : errors.incorrectProductLowerBound();
  }
  // The equation splits into index and start, so n = 1 up to 5 gives n, 1, 5. The body, first in
  // the surface node, goes last in the parse node.
  const bounds = lowerAll(context, [...lower.args, upper]);
  // Only the body sees the extended copy. The bounds are evaluated outside the repetition, so
  // their random calls must not depend on the index.
  const inside = { ...context, seedExtensions: [...context.seedExtensions, bounds[0]] };
  return new context.nodes[type]([...bounds, lowerExpr(inside, body)]);
}

function lowerPiecewise(context: LoweringContext, parts: readonly SurfaceNode[]): Expression {
  const { nodes } = context;
  const pairs: { condition: Expression; if_expr: Expression }[] = [];
  for (const part of parts) {
    if (part.type === 'Colon') {
      const [condition, value] = part.args;
      if (!isCondition(condition)) throw errors.colonMissingCondition();
      pairs.push({
        condition: lowerCondition(context, condition),
        if_expr: lowerExpr(context, value),
      });
    } else if (isCondition(part)) {
      // A condition without a value yields 1 where it holds.
      pairs.push({ condition: lowerCondition(context, part), if_expr: new nodes.Constant(1) });
    } else {
      break;
    }
  }
  if (pairs.length === 0) throw errors.piecewiseMissingCondition();
  // At most one part may lack a condition, and only the last. With three parts, two pairs leave
  // the third as the default, while a single pair means that the second part has no condition.
  if (pairs.length < parts.length - 1) throw errors.piecewisePartMissingCondition();
  // Where no condition holds and no default is written, the value is NaN.
  const otherwise =
    pairs.length < parts.length
      ? lowerExpr(context, parts[pairs.length])
      : new nodes.Constant(Number.NaN);
  return nodes.Piecewise.chain(pairs, otherwise);
}

export function lowerCondition(context: LoweringContext, tree: SurfaceNode): Expression {
  switch (tree.type) {
    case 'Equals':
      return compare(context, '=', tree.args);
    case 'Inequality':
      return compare(context, tree.symbol, tree.args);
    case 'InequalityChain': {
      const { first, chain } = tree;
      // 1 < x < 5 has one trailing piece after the first comparison; a second piece is refused.
      if (chain.length > 1) throw errors.inequalityChainTooLong();
      const [{ symbol, args }] = chain;
      // The trailing piece holds only its right side, so the middle term comes from the first
      // comparison: 1 < x < 5 becomes 1 < x and x < 5.
      return new context.nodes.And([
        compare(context, first.symbol, first.args),
        compare(context, symbol, [first.args[1], args[0]]),
      ]);
    }
    default:
      throw errors.parseError();
  }
}

/**
 * The written symbol itself is the key of the node class, and the sides keep their order.
 */
function compare(
  context: LoweringContext,
  operator: ComparatorNodeOperator,
  sides: readonly SurfaceNode[],
): Expression {
  return new context.nodes.Comparator[operator](lowerAll(context, sides));
}
