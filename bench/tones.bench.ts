/** The sweep of a curve, whose samples are all computed before the first one sounds. */
import { GraphMode } from '#core/types/graphmode';
import { fillSweep, makeSweep } from '#graphing/tonegenerator/sweep';
import type { BenchLine } from './bench';

const SAMPLE_RATE = 48_000;
/** In seconds, at the slowest speed. */
const DURATION = 15;

/**
 * Flat pairs of x and y: 2,001 points from -10 to 10 in steps of 0.01, which span the view below
 * exactly.
 */
const segment = Array.from({ length: 2001 }, (_, index) => (index - 1000) / 100).flatMap((x) => [
  x,
  x * Math.sin(x),
]);
const view = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
const sweep = makeSweep({ graphMode: GraphMode.Y, segments: [segment] }, view, DURATION)!;
/**
 * 48,000 samples over 15 seconds make 720,000 for each ear.
 */
const left = new Float32Array(SAMPLE_RATE * DURATION);
const right = new Float32Array(left.length);

export const lines: BenchLine[] = [
  {
    name: 'a sweep of 15 seconds, against four functions of the processor a sample',
    ours: () => fillSweep({ left, right }, sweep, SAMPLE_RATE),
    // Fills the same two buffers as the sweep, with four calls of `Math` a sample. The angle grows
    // from 0 to just under 6.
    peer: () => {
      for (let i = 0; i < left.length; i++) {
        const angle = 6 * (i / left.length);
        left[i] = Math.sin(angle) * Math.exp(angle);
        right[i] = Math.cos(angle) * Math.cos(1 - angle);
      }
    },
    limit: 4,
  },
];
