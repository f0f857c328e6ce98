/**
 * Puts the page on paper: the whole graph, as large as every paper has room for, and below it all
 * rows of the list.
 */
import './print.css';
import type { GraphingCalculator } from '#api/graphing';

/** What fits on A4 and Letter, upright and across, in pixels. */
const PAPER = { width: 660, height: 620 };

export function followPrinting(Calc: GraphingCalculator): void {
  Calc._calc.grapher.largestPrint = PAPER;
  const turn = (isPrinting: boolean) => {
    Calc.controller.dispatch({ type: isPrinting ? 'enter-printmode' : 'exit-printmode' });
  };
  window.matchMedia('print').addEventListener('change', ({ matches }) => turn(matches));
  // Some browsers print a copy of the page, for which the page itself gets no other notice.
  window.addEventListener('beforeprint', () => turn(true));
  window.addEventListener('afterprint', () => turn(false));
}
