/** The frame of the scientific calculator. */
import { builtinfunctions, type FrameOptions, makeFrame, pick } from './frame-builder';
import { entries as basicEntries } from './frameSingleExpressionScientific';
import type { SymbolFrame } from './symbolframe';

const withoutRound = [
  ...basicEntries,
  ...pick(builtinfunctions, ['mean', 'stdev', 'stdevp', 'nCr', 'nPr']),
];
/**
 * Built once as the module loads and used by later calls, since makeFrame copies the entries into
 * a new frame.
 */
const entries = [...withoutRound, ...pick(builtinfunctions, ['round'])];

export function getFrame(options: FrameOptions): SymbolFrame {
  const { replaceRoundWithReciprocal, trigAngleMultiplier } = options;
  // Without a trigAngleMultiplier in the options, the one from basicEntries stays.
  return makeFrame(replaceRoundWithReciprocal ? withoutRound : entries, { trigAngleMultiplier });
}
