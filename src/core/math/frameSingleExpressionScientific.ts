/** The frame of scientific calculators with a single line. */
import builtinconstants from './builtinconstants';
import { builtinfunctions, type FrameOptions, makeFrame, pick } from './frame-builder';
import type { SymbolFrame } from './symbolframe';

const entries = [
  ...pick(builtinconstants, ['pi', 'e', 'trigAngleMultiplier']),
  ...pick(builtinfunctions, [
    'sqrt',
    'nthroot',
    'abs',
    'ln',
    'sin',
    'cos',
    'tan',
    'log',
    'arcsin',
    'arccos',
    'arctan',
    'exp',
    'factorial',
  ]),
];

export function getFrame({ trigAngleMultiplier }: FrameOptions): SymbolFrame {
  return makeFrame(entries, { trigAngleMultiplier });
}
