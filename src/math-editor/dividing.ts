/** What a typed slash divides: "2x/3", "sin x / 2" and "sin pi/2". For pasted text `plain.ts` decides that. */
import { cut, wrap } from './brackets';
import type { Rules } from './names';
import {
  beforeBlanks,
  isDigit,
  isVariable,
  opensArgument,
  operandStart,
  withoutBrackets,
} from './rows';
import { nodeAround, placeIn, rowOf, type State } from './state';
import { type MathNode, type Row, replaceRow, rowAt } from './tree';

/**
 * A slash takes the operand before it as the numerator, over the blanks between. "sin x / 2" divides the
 * sine, "sin pi/2" the angle.
 */
export function divide(state: State, rules: Rules): State {
  const { path, at } = state.head;
  const row = rowOf(state);
  const end = beforeBlanks(row, at);
  let from = operandStart(row, end, end < at);
  const whole = beforeBlanks(row, from);
  // Of 2 1/4, the whole number is divided as well.
  if (from === end - 1 && isMixed(row, whole, from)) from = operandStart(row, whole, false);
  if (from === end) from = at;
  const node: MathNode = { k: 'frac', num: cut(row, from, end, rules), den: [] };
  const wrapped = wrap(state, { path, from, to: at }, node, rules);
  if (!wrapped) return state;
  const head = placeIn(wrapped.root, path, from, from === at ? 'num' : 'den', 'end');
  return { root: wrapped.root, head };
}

/** Whether a blank parts a whole number from a fraction of digits. */
function isMixed(row: Row, whole: number, at: number): boolean {
  const node = row[at];
  return (
    whole < at &&
    isDigit(row[whole - 1]) &&
    node.k === 'frac' &&
    [...node.num, ...node.den].every(isDigit)
  );
}

/**
 * A slash in "sin pi/2" divides the angle. Nobody divides it by a function or by itself: "ln 8/ln 2" and
 * "sin x/x" divide the function, as what is typed behind the slash tells. "ln p/1-p" does not.
 */
export function divideFunction(state: State): State | undefined {
  const { root, head } = state;
  const fraction = nodeAround(root, head.path);
  if (fraction?.k !== 'frac') return undefined;
  const path = head.path.slice(0, -1);
  const [at, block] = head.path[path.length];
  const row = rowAt(root, path);
  const { num } = fraction;
  const den = withoutBrackets(fraction.den);
  if (block !== 'den' || !opensArgument(row, at)) return undefined;
  const isByFunction = den.some((it) => it.k === 'sym' && it.name);
  const isByItself = variablesOf(den).some((it) => variablesOf(num).includes(it));
  const isProduct = operandStart(den, den.length, true) === 0;
  // "ln p/(1-p)" is no logarithm in parts, but "sin x/(1+cos x)" divides the sine.
  const isDue = isProduct ? isByFunction || isByItself : isByFunction && den !== fraction.den;
  if (!isDue) return undefined;
  const from = operandStart(row, at, true);
  const divided = { ...fraction, num: [...row.slice(from, at), ...num] };
  return {
    root: replaceRow(root, path, [...row.slice(0, from), divided, ...row.slice(at + 1)]),
    head: { path: [...path, [from, block]], at: head.at },
    // "ln N/N_0" and "sin t/tau" go on as something else.
    ...(!isByFunction && den === fraction.den && { ifNameGoesOn: state }),
  };
}

/** The variables of a row that have no index. */
function variablesOf(row: Row): Row {
  return row.filter((node, at) => {
    const next = row[at + 1];
    return isVariable(node) && !(next?.k === 'scripts' && next.sub);
  });
}
