/** The value of a limit, step or size that the user typed. */
import { parse } from '#parser';
import builtinframe from './builtinframe';
import { withTermBudget } from './loops';
import { Constant } from './parsenode/constant';
import { defaultPolicy } from './policy';
import type { SymbolFrame } from './symbolframe';

/** On the page nothing ends a computation that runs away, so it gets this many terms. */
const MAX_TERMS = 1e6;

const radians = frameWithAngles(1);
const degrees = frameWithAngles(Math.PI / 180);

/** A constant text as a number; NaN for anything else. Plain decimals are read without the parser. */
export default function evaluateSingleExpression(latex: string, degreeMode = false): number {
  if (/^\s*[+-]?\d+(\.\d+)?\s*$/.test(latex)) return Number(latex);
  const frame = degreeMode ? degrees : radians;
  const tree = withTermBudget(MAX_TERMS, () =>
    parse(latex).tryGetConcreteTree(defaultPolicy, frame),
  );
  return toNumber(tree.asValue());
}

function toNumber(value: unknown): number {
  if (typeof value === 'number' || typeof value === 'boolean') return Number(value);
  if (!Array.isArray(value) || value.length > 1) return Number.NaN;
  return value.length === 0 ? 0 : toNumber(value[0]);
}

function frameWithAngles(multiplier: number): SymbolFrame {
  return builtinframe.derive().set('trigAngleMultiplier', new Constant(multiplier));
}
