import {
  BuiltInFunction,
  Constant,
  Exponent,
  type Expression,
  List,
  Multiply,
  Negative,
} from '#parsenodes';

const { abs, sign } = BuiltInFunction;

/**
 * An expression with the same zeros that crosses 0 where the given one may only touch it: its factors have no
 * powers and absolute values. Zeros are found by the change of sign.
 */
export function withSimpleZeros(tree: Expression): Expression {
  if (tree instanceof List) return new List(tree.args.map(withSimpleZeros));
  if (isOddRoot(tree)) return withSimpleZeros(tree.args[0].args[0]);
  if (tree instanceof Multiply) return new Multiply(tree.args.map(withSimpleZeros));
  const keepsZeros = tree instanceof Negative || tree instanceof abs || isDefinedPower(tree);
  return keepsZeros ? withSimpleZeros(tree.args[0]) : tree;
}

/** A power with the zeros of its base, which is defined wherever the base is. */
function isDefinedPower(tree: Expression): boolean {
  if (!(tree instanceof Exponent && tree.args[1] instanceof Constant)) return false;
  const power = Number(tree.args[1].asValue());
  return power > 0 && (Number.isInteger(power) || tree.args[0] instanceof abs);
}

/** Resolved trees have it as the sign of the radicand, times the root of its absolute value. */
export function isOddRoot(tree: Expression): boolean {
  if (!(tree instanceof Multiply)) return false;
  const [first, power] = tree.args;
  const [base] = power.args;
  return (
    first instanceof sign &&
    isDefinedPower(power) &&
    base instanceof abs &&
    base.args[0] === first.args[0]
  );
}

/** The zeros of a product are those of its factors. */
export function factorsOf(tree: Expression): Expression[] {
  if (tree instanceof Multiply) return tree.args.flatMap(factorsOf);
  return tree.getDependencies().length > 0 ? [tree] : [];
}
