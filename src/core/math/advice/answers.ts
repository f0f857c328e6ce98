/** Answers that several rows of the advice give: what to type instead, made from what was written. */
import * as errors from '../errormsg';
import type { ErrorNode } from '../parsenode/base';
import type { SymbolFrame } from '../symbolframe';
import { withoutAccents } from './words';

/** 1,200.50 and 1.200,50 are 1200.50. But 1,125 can mean two numbers. */
export function tryNumber(number: string): ErrorNode | undefined {
  const isGrouped = /^-?[1-9]\d{0,2}(,\d{3})*(,\d\d0$|,\d{3}\.)/.test(number);
  const isDecimal = /^-?(0|\d{1,3}(\.\d{3})+|\d+(?!,\d{3}$)),\d+$/.test(number);
  if (isGrouped) return errors.tryTyping(number.replaceAll(',', ''));
  if (isDecimal) return errors.tryTyping(number.replaceAll('.', '').replace(',', '.'));
  return /^-?\d*\.?\d+$/.test(number) ? errors.tryTyping(number) : undefined;
}

/** The part of the curve before the match, or an example of one. */
export function tryPart(
  { input, index }: RegExpExecArray,
  condition: string,
  { latex }: { latex: string },
) {
  const curve = input.slice(0, index);
  // In h(t)=5t, t has the place of x. But f(a)=a[a>3] is part of a list, and f(t)=if(t>3) has no curve yet.
  const [, variable = 'x'] = /^\w\(([a-z])\)=(?!if|.*[\w)]\[)/.exec(input) ?? [];
  const axis = new RegExp(`[xy${variable}]`);
  if (/^[a-z]*$|[<>,;]/.test(curve) || !axis.test(curve) || !axis.test(condition)) return undefined;
  // In y=x^2 x from 0 to 5, the second x is no factor.
  const isClear = canBeTyped(curve, latex) && !/=.*(\w).*[\d)] \1$/.test(curve);
  const part = `${curve}{${condition.replace(/\bx\b/, variable)}}`;
  return errors.tryTyping(isClear ? part : 'y=x^2{0<x<3}');
}

/** The word as a name. Its index can have plain letters only. */
export function tryName(word: string): ErrorNode | undefined {
  const plain = withoutAccents(word);
  return /^\w+$/.test(plain) ? errors.nameIsWord(plain) : undefined;
}

/** The formula with columns for x and y. */
export function nameColumns(text: string, [first, second]: readonly string[]): string {
  const names = new Map([
    ['x', first],
    ['y', second],
  ]);
  return text.replace(/[a-z]{3,}\(|[xy](?!_)/g, (it) => names.get(it) ?? it);
}

/** For the parameters of a proposed fit, the best ones first. */
export const FIT_LETTERS = 'mbackdn';

/** A line through the first two columns, in letters that are free. */
export function tryFit([first, second]: readonly string[], frame: SymbolFrame, written?: string) {
  const isFree = (letter: string) => letter !== first && letter !== second && !frame.has(letter);
  const [slope, start] = [...FIT_LETTERS].filter(isFree);
  const fit = `${second}~${slope}${first}+${start}`;
  // Where that fails, a row has given the name of a column to a curve.
  return fit === written ? errors.multiplyDefined(second) : errors.tryTyping(fit);
}

/** Whether the formula comes out the same when its text is typed again. */
export function canBeTyped(text: string, latex: string): boolean {
  return !/[#/]/.test(text) && !/\}\w|\^\{[^}]+[-+\\]/.test(latex);
}
