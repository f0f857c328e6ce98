/** The frame of four-function calculators: nothing, unless the host page adds the square root. */
import { builtinfunctions, type FrameOptions, makeFrame, pick } from './frame-builder';
import type { SymbolFrame } from './symbolframe';

const squareRoot = pick(builtinfunctions, ['sqrt']);

export function getFrame({ additionalFunctions }: FrameOptions): SymbolFrame {
  return makeFrame(additionalFunctions?.includes('sqrt') ? squareRoot : []);
}
