/**
 * Keeps what drawing makes of concrete trees: their elements, and the functions compiled from them. A
 * view that moves draws the same trees again and again.
 */
import { Add, Constant, type Expression, List, Multiply } from '#parsenodes';
import type { CompiledFunction } from './functions';
import type { Borders } from './plotter/gaps';
import type { GraphingPolicy } from './policy';
import { findBorders } from './tree-queries/borders';
import { factorsOf } from './tree-queries/simple-zeros';

type Callable = Required<CompiledFunction>;

const elements = new WeakMap<Expression, readonly Expression[]>();
const functions = new WeakMap<Expression, Callable>();
const surfaces = new WeakMap<Expression, Callable>();
const factors = new WeakMap<Expression, readonly Callable[]>();
const derivatives = new WeakMap<Expression, Callable | undefined>();
const borders = new WeakMap<Expression, Borders | undefined>();

/** The elements of a list, or the only one of anything else. */
export function elementsOf(policy: GraphingPolicy, tree: Expression): readonly Expression[] {
  return keep(elements, tree, () => List.wrap(tree).mapElements(policy, (element) => element));
}

/** The element as a function of its only symbol. Of a point it gives the coordinates. */
export function compileElement(element: Expression): Callable {
  return copy(keep(functions, element, () => element.getCompiledFunction()));
}

/** The element as a function of x and y. */
export function compileSurface(element: Expression): Callable {
  return copy(keep(surfaces, element, () => element.getCompiledFunction(['x', 'y'])));
}

/** The factors of an element as functions of x and y, each defined only where the element is. */
export function compileFactors(element: Expression): readonly Callable[] {
  return keep(factors, element, () => {
    const nothing = new Multiply([new Constant(0), element]);
    return factorsOf(element).map((factor) =>
      new Add([factor, nothing]).getCompiledFunction(['x', 'y']),
    );
  });
}

/** Undefined for an element that has none. */
export function compileDerivative(element: Expression): Callable | undefined {
  return keep(derivatives, element, () => {
    try {
      return element.getCompiledDerivative();
    } catch {
      // Extrema are found without it too.
      return undefined;
    }
  });
}

/** Undefined for an element that has none. */
export function compileBorders(element: Expression): Borders | undefined {
  return keep(borders, element, () => findBorders(element)?.getCompiledFunction<number[]>().fn);
}

function keep<Result>(
  kept: WeakMap<Expression, Result>,
  node: Expression,
  make: () => Result,
): Result {
  if (!kept.has(node)) kept.set(node, make());
  return kept.get(node) as Result;
}

/** Records lose their callable when they go to the page. */
function copy(compiled: Callable): Callable {
  return { ...compiled };
}
