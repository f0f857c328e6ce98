/** What the written form of a call tells before any definition is known. */
import { inverses } from '#core/math/inverses';
import { isIdentifier, isSuperscriptedIdentifier, type SurfaceNode } from '../surface-node';

/** Functions that are always there. */
const certainNames = new Set([...inverses.keys(), 'ln', 'log', 'logbase', 'random', 'shuffle']);

/** Whether the node is one of these commands, with nothing around it. */
export function isCommand(node: SurfaceNode, ...names: string[]): boolean {
  return node.type === 'Cmd' && names.includes(node.val);
}

/**
 * A call that may turn out to be a product: f(x)^2 is the square of the call if f is a function,
 * and else f times x^2. Several arguments, or the name of a function that is always there, leave no
 * doubt.
 */
export function isUndecidedCall(node: SurfaceNode): boolean {
  if (node.type !== 'Call' || node.args[1].type === 'Seq') return false;
  let callee = node.args[0];
  while (callee.type === 'Superscript' || callee.type === 'Subscript' || callee.type === 'Prime') {
    callee = callee.args[0];
  }
  return callee.type !== 'Cmd' || !certainNames.has(callee.val);
}

export function isCondition(node: SurfaceNode): boolean {
  return node.type === 'Equals' || node.type === 'Inequality' || node.type === 'InequalityChain';
}

export function isPointLiteral(node: SurfaceNode): boolean {
  return node.type === 'Paren' && node.args[0].type === 'Seq' && node.args[0].args.length === 2;
}

/** The operand below a row of signs and parentheses, and whether the signs turn it. */
export function stripSigns(node: SurfaceNode): { operand: SurfaceNode; isNegative: boolean } {
  let operand = node;
  let isNegative = false;
  for (;;) {
    if (operand.type === 'Neg') isNegative = !isNegative;
    else if (
      operand.type !== 'Pos' &&
      !(operand.type === 'Paren' && operand.args[0].type !== 'Seq')
    ) {
      return { operand, isNegative };
    }
    operand = operand.args[0];
  }
}

/** Whether a function may take the argument without parentheses: sin 2x, but not sin f(x). */
export function isSimpleImplicitArgument(node: SurfaceNode): boolean {
  switch (node.type) {
    case 'Letter':
    case 'Decimal':
    case 'MixedNumber':
    case 'Cmd':
    case 'EmptyPiecewise':
      return true;
    case 'Neg': {
      const { type } = stripSigns(node).operand;
      return type === 'Decimal' || type === 'MixedNumber';
    }
    case 'Pos':
    case 'Paren':
    case 'Subscript':
      return isSimpleImplicitArgument(node.args[0]);
    case 'Juxt':
    case 'Mul':
    case 'Div':
    case 'Superscript':
    case 'Frac':
    case 'Add':
    case 'Sub':
      return isSimpleImplicitArgument(node.args[0]) && isSimpleImplicitArgument(node.args[1]);
    case 'Piecewise':
      return isCondition(node.args[0]);
    case 'Call': {
      const [callee, argument] = node.args;
      if (isIdentifier(callee) || isSuperscriptedIdentifier(callee)) return false;
      return isSimpleImplicitArgument(callee) && isSimpleImplicitArgument(argument);
    }
    default:
      return false;
  }
}
