/**
 * What a benchmark file exports, and how its work is timed.
 *
 * Every line compares our work with a peer's, or with a plain loop, in the same run: the two take
 * turns, and the ratio of their medians is printed. `NAME.bench.ts` runs in Node,
 * `NAME.browser-bench.ts` in Chromium.
 */
export interface BenchLine {
  name: string;
  /** The work measured. A promise is awaited. */
  ours: () => unknown;
  /** What it is compared with, doing the same amount of work. */
  peer: () => unknown;
  /** The ratio ours / peer that must not be exceeded. */
  limit: number;
  /** How often the two take turns; 15 unless given. */
  rounds?: number;
  /** What both give a number of, where that is compared in place of their times. */
  unit?: string;
}

export interface BenchResult {
  name: string;
  ratio: number;
  limit: number;
  ours: number;
  peer: number;
  unit?: string;
}

/** Times both sides in turn, after one untimed round, and compares the medians (milliseconds). */
export async function measure(line: BenchLine): Promise<BenchResult> {
  const { name, limit, unit } = line;
  if (unit) {
    const [ours, peer] = [Number(await line.ours()), Number(await line.peer())];
    return { name, limit, ours, peer, ratio: ours / peer, unit };
  }
  const times: [number[], number[]] = [[], []];
  for (let round = 0; round <= (line.rounds ?? 15); round++) {
    for (const [side, work] of [line.ours, line.peer].entries()) {
      const start = performance.now();
      await work();
      if (round > 0) times[side].push(performance.now() - start);
    }
  }
  const [ours, peer] = times.map(median);
  return { name, limit, ours, peer, ratio: ours / peer };
}

function median(values: number[]): number {
  return values.sort((a, b) => a - b)[values.length >> 1];
}
