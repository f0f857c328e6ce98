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

/** From here to the largest place in steps of this factor. */
const [smallest, largest, factor] = [0.1, 1e6, 1.3];
/** So far apart, as a share of the place, a function hardly changes, but its rounding does. */
const nearby = 1e-9;
const neighbors = 16;
/** Rounding noise is smaller than this share of the terms that cancel out. */
const small = 1e-6;

/**
 * Where two symbols are looked at: in all quadrants, as |x| + |y| = |x + y| holds in two of them, and in
 * proportions of which no usual curve runs through all places.
 */
const slope = Math.SQRT2 - 1;
const directions = [
  [1, slope],
  [-1, -slope],
  [1, -slope],
  [-1, slope],
];

/**
 * Whether a resolved tree of two symbols at most is 0 wherever it has a value, as (x + 1)² - x² - 2x - 1 is. What
 * remains of terms that cancel out is rounding noise: it changes from one place to the next as much as it is large.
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
  const isNoise = (point: number[], value: number) => {
    const others = Array.from({ length: neighbors }, (_, index) =>
      fn(...point.map((coordinate) => coordinate * (1 + nearby * index))),
    );
    return Math.max(...others) - Math.min(...others) > Math.abs(value) / neighbors;
  };
  let isFound = false;
  let size = 0;
  for (let place = smallest; place < largest; place *= factor) {
    for (const direction of directions.slice(0, 2 * symbols.length)) {
      const point = symbols.map((_, index) => direction[index] * place);
      const value = fn(...point);
      if (!Number.isFinite(value)) continue;
      size = Math.max(size, ...termsAt(...point).map(Math.abs));
      if (value === 0 || (Math.abs(value) < small * size && isNoise(point, value))) isFound = true;
      // The rounding of π in sin(x + π) + sin x is the same for neighbors.
      else if (Math.abs(value) > 2 * Number.EPSILON * place * size) return false;
    }
  }
  return isFound;
}

function termsOf(tree: Expression): Expression[] {
  return tree instanceof Add || tree instanceof Subtract ? tree.args.flatMap(termsOf) : [tree];
}
