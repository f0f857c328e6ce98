import type { Expression } from '#parsenodes';
import { isNoise } from '../rounding-noise';

/** From here to the largest place in steps of this factor. */
const [smallest, largest, factor] = [0.1, 1e6, 1.3];

/**
 * Where two symbols are looked at: in all octants, as |x| + |y| = |x + y| and |x + y| + |x - y| = 2|x| hold in half of
 * them, and in proportions of which no usual curve runs through all places. The first half has both signs of x.
 */
const directions = [1, 3, 5, 7, 9, 11, 13, 15].map((part) => [
  Math.cos((part * Math.PI) / 8),
  Math.sin((part * Math.PI) / 8),
]);

/** Whether a resolved tree of two symbols at most is 0 wherever it has a value, as (x + 1)² - x² - 2x - 1 is. */
export function vanishes(tree: Expression): boolean {
  if (tree.isConstant) return tree.asValue() === 0;
  const symbols = tree.getDependencies();
  const { fn } = tree.getCompiledFunction(symbols);
  let isFound = false;
  for (let place = smallest; place < largest; place *= factor) {
    for (const direction of directions.slice(0, 4 * symbols.length)) {
      const [x, y] = direction.map((share) => share * place);
      const value = fn(x, y);
      if (!Number.isFinite(value)) continue;
      if (!isNoise(fn, value, x, y)) return false;
      isFound = true;
    }
  }
  return isFound;
}
