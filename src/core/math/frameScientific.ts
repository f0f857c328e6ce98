/** The frame of the scientific calculator. */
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
    'mean',
    'round',
    'stdev',
    'stdevp',
    'nCr',
    'nPr',
    'exp',
    'factorial',
  ]),
];
const withoutRound = entries.filter(([name]) => name !== 'round');

export function getFrame(options: FrameOptions): SymbolFrame {
  const { replaceRoundWithReciprocal, trigAngleMultiplier } = options;
  return makeFrame(replaceRoundWithReciprocal ? withoutRound : entries, { trigAngleMultiplier });
}
