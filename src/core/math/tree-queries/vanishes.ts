import {
  Add,
  Constant,
  Divide,
  type Expression,
  List,
  Multiply,
  Negative,
  Subtract,
} from '#parsenodes';
import { faintShare, isNoise } from '../rounding-noise';

/** From here to the largest place in steps of this factor. */
const [smallest, largest, factor] = [0.1, 1e6, 1.3];
/** So much of its terms can remain of nothing, also near the poles of tangents. */
const mostRounding = 1e-13;

/**
 * Where two symbols are looked at: in all octants, as |x| + |y| = |x + y| and |x + y| + |x - y| = 2|x| hold in half of
 * them, and in proportions of which no usual curve runs through all places. The first half has both signs of x.
 */
const directions = [1, 3, 5, 7, 9, 11, 13, 15].map((part) => [
  Math.cos((part * Math.PI) / 8),
  Math.sin((part * Math.PI) / 8),
]);

/**
 * Whether a resolved tree of two symbols at most is 0 wherever it has a value, as (x + 1)² - x² - 2x - 1 is. What
 * remains of terms that cancel out is rounding noise.
 */
export function vanishes(tree: Expression): boolean {
  if (tree instanceof Constant) return tree.asValue() === 0;
  if (tree instanceof Multiply || tree instanceof Negative) return tree.args.some(vanishes);
  if (tree instanceof Divide) return vanishes(tree.args[0]);
  const terms = termsOf(tree);
  if (terms.length < 2) return false;

  const symbols = tree.getDependencies();
  const { fn } = tree.getCompiledFunction(symbols);
  const { fn: termsAt } = new List(terms).getCompiledFunction<number[]>(symbols);
  let isFound = false;
  let size = 0;
  for (let place = smallest; place < largest; place *= factor) {
    for (const direction of directions.slice(0, 4 * symbols.length)) {
      const [x, y] = direction.map((share) => share * place);
      const value = fn(x, y);
      if (!Number.isFinite(value)) continue;
      size = Math.max(size, ...termsAt(x, y).map(Math.abs));
      if (isNoise(fn, value, [x, y], faintShare * place, Number.POSITIVE_INFINITY)) isFound = true;
      // The rounding of π in sin(x + π) + sin x is the same for neighbors.
      else if (Math.abs(value) > mostRounding * Math.max(1, place) * size) return false;
    }
  }
  return isFound;
}

function termsOf(tree: Expression): Expression[] {
  return tree instanceof Add || tree instanceof Subtract ? tree.args.flatMap(termsOf) : [tree];
}
