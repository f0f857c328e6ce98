/**
 * Puts the page on paper: the whole graph, as large as every paper has room for, and below it all
 * rows of the list.
 */
import './print.css';
import type { GraphingCalculator } from '#api/graphing';
import { observePrinting } from '#graphing/grapher/printing';

/** What fits on A4 and Letter, upright and across, in pixels. */
const PAPER = { width: 660, height: 620 };

export function followPrinting(Calc: GraphingCalculator): void {
  Calc._calc.grapher.largestPrint = PAPER;
  observePrinting((isPrinting) => {
    Calc.controller.dispatch({ type: isPrinting ? 'enter-printmode' : 'exit-printmode' });
  });
}
