/** The frame of scientific calculators with a single line. */
import builtinconstants from './builtinconstants';
import { builtinfunctions, type FrameOptions, makeFrame, pick } from './frame-builder';
import type { SymbolFrame } from './symbolframe';

/** Those with several lines have them, too. */
export const entries = [
  ...pick(builtinconstants, ['pi', 'e', 'trigAngleMultiplier']),
  ...pick(builtinfunctions, [
    ...['sqrt', 'nthroot', 'abs', 'exp', 'ln', 'log', 'factorial'],
    ...['sin', 'cos', 'tan', 'arcsin', 'arccos', 'arctan'],
  ]),
];

export function getFrame({ trigAngleMultiplier }: FrameOptions): SymbolFrame {
  return makeFrame(entries, { trigAngleMultiplier });
}
