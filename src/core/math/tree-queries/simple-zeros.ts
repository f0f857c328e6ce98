import {
  BuiltInFunction,
  Constant,
  Exponent,
  type Expression,
  List,
  Multiply,
  Negative,
} from '#parsenodes';

/**
 * An expression with the same zeros that crosses 0 where the given one may only touch it: its factors have no
 * powers and absolute values. Zeros are found by the change of sign.
 */
export function withSimpleZeros(tree: Expression): Expression {
  if (tree instanceof List) return new List(tree.args.map(withSimpleZeros));
  if (tree instanceof Multiply) return new Multiply(tree.args.map(withSimpleZeros));
  const keepsZeros =
    tree instanceof Negative || tree instanceof BuiltInFunction.abs || isWholePower(tree);
  return keepsZeros ? withSimpleZeros(tree.args[0]) : tree;
}

function isWholePower(tree: Expression): boolean {
  if (!(tree instanceof Exponent && tree.args[1] instanceof Constant)) return false;
  const power = Number(tree.args[1].asValue());
  return power > 0 && Number.isInteger(power);
}

/** The zeros of a product are those of its factors. */
export function factorsOf(tree: Expression): Expression[] {
  if (tree instanceof Multiply) return tree.args.flatMap(factorsOf);
  return tree.getDependencies().length > 0 ? [tree] : [];
}
