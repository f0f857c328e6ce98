/** The list of items: loading a large state, and what every action costs with it. */
import type { ExpressionState } from '#core/graphing-calc/json/expression';
import * as Expression from '#graphing-calc/models/expression';
import * as List from '#graphing-calc/models/list';
import { TestController } from '#graphing-calc/models/test-controller';
import type { BenchLine } from './bench';

/**
 * Indexes that divide by three, 334 of the 1,000, become assignments such as `a_{3}=3`; the other
 * 666 are curves with a fraction, which the search below looks for.
 */
const expressions = Array.from({ length: 1000 }, (_, index): ExpressionState => {
  const latex = index % 3 === 0 ? `a_{${index}}=${index}` : `y=\\frac{a_{${index}}}{x^{2}}`;
  return { type: 'expression', id: String(index), latex, color: '#2d70b3' };
});
const controller = new TestController(expressions);
/**
 * The defaults are kept, so the copy that serves as the yardstick holds the whole state.
 */
const full = List.getState(controller.list, { stripDefaults: false });
/**
 * 500 does not divide by three, so the edited item is one of the curves.
 */
const edited = controller.get('expression', '500');
/**
 * Counts up over all runs, so that each one sets a new text, `y=x^{0}`, then `y=x^{1}`, and not
 * one that is already there.
 */
let keystrokes = 0;

export const lines: BenchLine[] = [
  {
    name: 'load and recompute 1,000 expressions, against copying their full state',
    ours: () => new TestController(full.list),
    peer: () => structuredClone(full),
    limit: 5,
  },
  {
    name: 'one keystroke among 1,000 expressions, against copying their full state',
    ours: () => controller.act(edited, () => Expression.setLatex(edited, `y=x^{${keystrokes++}}`)),
    peer: () => structuredClone(full),
    limit: 0.5,
  },
  {
    name: 'search 1,000 expressions, against copying their full state',
    ours: () => List.filterItemsBySearch(controller.list, '\\frac{a}{x}'),
    peer: () => structuredClone(full),
    limit: 0.5,
  },
];
