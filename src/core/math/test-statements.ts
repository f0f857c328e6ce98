/** For tests: the statements of one graphing calculator, resolved from first to last. */

import { Constant, Seed } from '#parsenodes';
import { parse } from '#parser';
import { getFrame } from './frameGraphing';
import { maybeRational } from './maybe-rational';
import type { Base } from './parsenode/base';
import { PolicyGraphing } from './policyGraphing';
import type { SymbolFrame } from './symbolframe';

export interface TestStatements {
  /** The statements as parsed. */
  raw: Base[];
  /** What they were resolved to, or their failures. */
  concrete: Base[];
  /** With the definitions of all statements. */
  frame: SymbolFrame;
}

export function resolveStatements(latex: readonly string[], angleUnit = 1): TestStatements {
  const frame = getFrame({
    trigAngleMultiplier: new Constant(angleUnit === 1 ? maybeRational(1, 1) : angleUnit),
    initialEvaluation: new Constant(0),
    globalRandomSeed: new Seed(''),
  }).derive();
  const raw = latex.map((text, index) => parse(text, { seedPrefix: `id${index + 1}` }));
  const concrete = raw.map((node) => {
    const tree = node.tryGetConcreteTree(PolicyGraphing, frame);
    node.exportTo(PolicyGraphing, tree, frame);
    return tree;
  });
  return { raw, concrete, frame };
}

/** What the last statement is resolved to. */
export function resolve(...latex: string[]): Base {
  return resolveStatements(latex).concrete[latex.length - 1];
}
