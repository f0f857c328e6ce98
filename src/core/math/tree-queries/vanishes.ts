import { Add, Constant, type Expression, Subtract } from '#parsenodes';

/** From here to the largest place in steps of this factor, on both sides of 0. */
const [smallest, largest, factor] = [0.1, 1e6, 1.3];
/** So far apart, as a share of the place, a function hardly changes, but its rounding does. */
const nearby = 1e-9;
const neighbors = 16;

/**
 * Whether a resolved tree of one symbol at most is 0 wherever it has a value, as (x + 1)² - x² - 2x - 1 is. What
 * remains of terms that cancel out is rounding noise: it changes from one place to the next as much as it is large.
 */
export function vanishes(tree: Expression): boolean {
  if (tree instanceof Constant) return tree.asValue() === 0;
  if (!hasTerms(tree)) return false;
  const { fn } = tree.getCompiledFunction();
  const isNothing = (t: number) => {
    const value = fn(t);
    if (value === 0) return true;
    const others = Array.from({ length: neighbors }, (_, index) => fn(t + nearby * index * t));
    return Math.max(...others) - Math.min(...others) > Math.abs(value) / neighbors;
  };
  let isDefined = false;
  for (let place = smallest; place < largest; place *= factor) {
    for (const t of [place, -place]) {
      if (!Number.isFinite(fn(t))) continue;
      if (!isNothing(t)) return false;
      isDefined = true;
    }
  }
  return isDefined;
}

function hasTerms(tree: Expression): boolean {
  return tree instanceof Add || tree instanceof Subtract || tree.args.some(hasTerms);
}
