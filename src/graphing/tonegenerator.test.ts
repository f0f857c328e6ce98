/*
 * Checks the sound of graphs by measuring the samples handed to a fake audio system, without
 * playing anything. Before each test the timers, the random numbers and the audio are replaced,
 * and then a new generator is made whose callbacks fill the shared `moves` and `endings`. Tests of
 * sound play a branch or a point and measure the left and right channels of the latest entry in
 * `audio.sounds`. Tests of playback move two clocks by hand, `audio.currentTime` and the fake
 * timers of the page, and look at what the callbacks noted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import ToneGenerator, {
  canPlaySketch,
  getFirstPlayableBranchIndex,
  getReportedBranch,
} from './tonegenerator';
import { FakeAudio } from './tonegenerator/test-audio';

const { X, Y, XYPOINT, IMPLICIT } = GraphMode;
/**
 * A full sweep of these 20 units lasts 5 seconds, so one second covers 4 units. The times and
 * places expected below rest on that.
 */
const view = { xmin: -10, xmax: 10, ymin: -8, ymax: 8 };
const SECOND = 48_000;

let audio: FakeAudio;
let moves: [branch: number, place: number][];
let endings: number;
let generator: ToneGenerator;
beforeEach(async () => {
  vi.useFakeTimers();
  // The noise is the same in every run.
  let seed = 1;
  // The state starts at 1 and cannot become 0, since the modulus is prime. The product stays far
  // below 2 ** 53, so it is exact.
  vi.spyOn(Math, 'random').mockImplementation(() => {
    seed = (seed * 16_807) % 2_147_483_647;
    return seed / 2_147_483_647;
  });
  audio = new FakeAudio();
  audio.install();
  moves = [];
  endings = 0;
  generator = new ToneGenerator({
    audioPointMove: (branch, place) => void moves.push([branch, place]),
    animationFinished: () => void endings++,
  });
  generator.resume();
  await vi.advanceTimersByTimeAsync(1000);
});
// The fake clock, the seeded random numbers and the replaced globals would otherwise reach into
// the next test.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const curve = (graphMode: GraphMode, ...segments: number[][]): SketchBranch => ({
  graphMode,
  segments,
});

/** Gives the samples of the sweep of one branch. */
function hear(branch: SketchBranch) {
  generator.playBranchByIndex({ branches: [branch] }, 0, view);
  return audio.sounds.at(-1)!;
}

/** How strong one frequency is in the 50 milliseconds after a time, as the gain of a sine. */
function measure(channel: Float32Array, time: number, frequency: number): number {
  // Correlates the samples with a cosine and a sine, so the phase of the tone does not matter. A
  // sine of gain g sums to g * frames / 2, which the last line scales back to g.
  let [real, imaginary] = [0, 0];
  const frames = 0.05 * SECOND;
  for (let i = 0; i < frames; i++) {
    // The start is rounded down because a fractional index reads undefined. The window of 2400
    // samples must also end within the channel, or the result is NaN.
    const sample = channel[Math.floor(time * SECOND) + i];
    const angle = (2 * Math.PI * frequency * i) / SECOND;
    real += sample * Math.cos(angle);
    imaginary += sample * Math.sin(angle);
  }
  return (2 * Math.hypot(real, imaginary)) / frames;
}

const peak = (samples: Float32Array) => samples.reduce((max, it) => Math.max(max, Math.abs(it)), 0);

// In the view, 330 Hz are the lower end of the dependent axis, and 660 Hz the upper.
test.for<[name: string, branch: SketchBranch, pitch: number]>([
  ['a line at the bottom', curve(Y, [-10, -8, 10, -8]), 330],
  ['a line in the middle', curve(Y, [-10, 0, 10, 0]), 330 * Math.SQRT2],
  ['a vertical line at the right', curve(X, [-8, 10, 8, 10]), 660],
])(
  '%s sounds from left to right, with an octave on top in its second half',
  ([, branch, pitch]) => {
    const { left, right } = hear(branch);
    expect(left).toHaveLength(5 * SECOND);
    // The fundamental has 0.8782 of the gain 0.5; equal power leaves √½ of it in the middle.
    expect(measure(left, 0.01, pitch)).toBeCloseTo(0.44, 1);
    expect(measure(right, 0.01, pitch)).toBeLessThan(0.01);
    // In the middle both sides are equal: 0.5 * 0.8782 * 0.7071 is about 0.31.
    expect(measure(left, 2.5, pitch)).toBeCloseTo(0.31, 1);
    // The window from 4.94 to 4.99 seconds still fits into the sweep of 5.
    expect(measure(right, 4.94, pitch)).toBeCloseTo(0.44, 1);
    // Only the upper voice has the fourth harmonic: a quarter of its gain 0.15.
    expect(measure(left, 2.4, 4 * pitch)).toBeLessThan(0.003);
    expect(measure(right, 4.5, 4 * pitch)).toBeCloseTo(0.033, 2);
  },
);

test('a gap of a curve is a soft noise, and the tones around it neither click nor stop short', () => {
  const { left, right } = hear(curve(Y, [-10, 4, -6, 4], [2, 4, 10, 4]));
  // The sample at a place of the view: -10 gives 0, 10 gives 239,999, and the gap from -6 to 2
  // runs from 48,000 to 143,999.
  const frame = (x: number) => Math.round(((x + 10) / 20) * (5 * SECOND - 1));
  // These samples end about 7.5 milliseconds before the gap, where the tone must still be loud.
  expect(peak(left.subarray(frame(-6.1), frame(-6.03)))).toBeGreaterThan(0.3);
  const noise = right.subarray(frame(-6) + 10, frame(2));
  expect(peak(noise)).toBeLessThan(0.1);
  // The gap must be heard as noise, so complete silence fails too.
  expect(peak(noise)).toBeGreaterThan(0.001);
  // The first sample is compared with 0, so that a click at the very start counts as a jump as
  // well.
  const jumps = right.map((sample, index) => sample - (right[index - 1] ?? 0));
  expect(peak(jumps)).toBeLessThan(0.12);
  expect(peak(right.subarray(-10))).toBeLessThan(0.02);
});

test('each point of a list is a tone of its own, which gives way to a near neighbour', () => {
  // The points are out of order on purpose: the sound must still begin with the one at x = -5.
  const points = [
    [5, 8],
    [-5, -8],
    [5.1, -8],
  ];
  const branch = { graphMode: XYPOINT, segments: [points] } as SketchBranch;
  const { left, right } = hear(branch);
  // From half a tone before the first point to half a tone after the last.
  expect(left.length / SECOND).toBeCloseTo(10.1 / 4 + 0.075, 3);
  expect(measure(left, 0.01, 330)).toBeGreaterThan(0.2);
  expect(peak(left.subarray(0.08 * SECOND, 2.4 * SECOND))).toBeLessThan(0.1);
  // Halfway between the points at 5 and 5.1, which lie 10 and 10.1 units after the first. That is
  // 2.55 seconds: the 660 Hz of the one must end there and the 330 Hz of the other take over.
  const middle = 0.0375 + 10.05 / 4;
  expect(measure(right, middle - 0.05, 660)).toBeGreaterThan(0.2);
  expect(measure(right, middle - 0.05, 330)).toBeLessThan(0.1);
  expect(measure(right, middle, 330)).toBeGreaterThan(0.2);
});

test('intersections are marked where they are, also by what reaches in from outside', () => {
  const intersections = { x: [0, 10, -10.00005], y: [0, 0, 0], intersects: ['2', '2', '2'] };
  const branch = { ...curve(Y, [-10, 4, 10, 4]), poi: { intersections } };
  const { left, right } = hear(branch);
  const plain = hear(curve(Y, [-10, 4, 10, 4]));
  // Taking away the same curve without intersections leaves only the marks.
  const added = right.map((sample, index) => sample - plain.right[index]);
  const marked = [...added.keys()].filter((index) => added[index] > 0.5);
  // A mark is three samples long. The one at x = 0 begins at 119,999.5, rounded to 120,000; the
  // one at x = 10 has room for just its first sample.
  expect(marked).toEqual([120_000, 120_001, 120_002, 239_999]);
  // The place -10.00005 lies 0.6 samples before the start, which rounds to -1. So the mark covers
  // samples 0 and 1 but not 3, and it is heard on the left.
  expect(left[0] - plain.left[0]).toBeCloseTo(1, 1);
  expect(left[1] - plain.left[1]).toBeCloseTo(1, 1);
  expect(left[3] - plain.left[3]).toBeCloseTo(0, 1);
});

test('a point sounds for 75 milliseconds, and outside the view as noise', () => {
  const play = (x: number, y: number, intersects?: string) => {
    // With mode X the axes change roles: y = 8 puts the sound at the far right, and x = -10 gives
    // the lowest pitch.
    generator.playPoint({ x, y, graphMode: X, intersects }, view);
    return audio.sounds.at(-1)!;
  };
  const { left, right } = play(-10, 8);
  expect(left).toHaveLength(3600);
  expect(measure(right, 0.01, 330)).toBeCloseTo(0.44, 1);
  expect(peak(left)).toBeLessThan(0.01);
  expect(peak(play(11, 8).right)).toBeLessThan(0.1);
  expect(play(-10, 8, '2').right[0]).toBeCloseTo(1, 1);
});

test('the branches of a sketch are played in turn, as fast as the audio clock runs', () => {
  const branches = [
    curve(IMPLICIT, [0, 0, 1, 1]),
    curve(Y, [0, 4, 20, 4]),
    curve(Y, [0, 50, 20, 50]),
    curve(Y, [-20, 0, 0, 0]),
  ];
  generator.playSketch({ branches }, view);
  // The audio clock runs far ahead of the timers, which pass only 40 milliseconds a step. At 1
  // second the first audible branch, which starts at x = 0, has come to x = 4.
  for (const time of [1, 2.5, 2.6, 4, 5.2]) {
    audio.currentTime = time;
    vi.advanceTimersByTime(40);
  }
  // A map keeps the last place of each branch, in the order in which they first moved. The
  // implicit branch and the one out of view never appear.
  const last = new Map(moves);
  expect([...last.keys()]).toEqual([1, 3]);
  expect(moves).toContainEqual([1, 4]);
  expect(last.get(1)).toBeCloseTo(10);
  expect([audio.sounds.length, endings, generator.isAnimating()]).toEqual([2, 1, false]);
});

test('where the audio clock stands still, a branch ends by the clock of the page', () => {
  generator.playSketch({ branches: [curve(Y, [-10, 0, 10, 0])] }, view);
  // `audio.currentTime` is left alone here, so only the timers can end the sweep of 5 seconds.
  vi.advanceTimersByTime(4900);
  expect(endings).toBe(0);
  vi.advanceTimersByTime(200);
  expect(endings).toBe(1);
});

test.for<[name: string, branch: SketchBranch]>([
  ['in sight', curve(Y, [-10, 0, 10, 0])],
  ['out of sight', curve(Y, [-10, 50, 10, 50])],
  ['without width', curve(Y, [1, -8, 1, 8])],
])('a sketch that is stopped during a branch %s stays silent', ([, branch]) => {
  // The second branch is audible, so it would show if stopping ended just the current one.
  generator.playSketch({ branches: [branch, curve(Y, [-10, 0, 10, 0])] }, view);
  generator.stop();
  audio.currentTime = 100;
  vi.advanceTimersByTime(1000);
  expect(audio.sounds.filter((sound) => sound.isPlaying)).toEqual([]);
  expect(audio.sounds.length).toBeLessThan(2);
  // Stopping reports one ending, and timers that run later must not add another.
  expect(endings).toBe(1);
});

test('there is one audio context, asleep while it is not needed', () => {
  generator.suspend();
  expect(audio.isAsleep).toBe(true);
  generator.resume();
  generator.setAudioVolume(0.3);
  hear(curve(Y, [-10, 0, 10, 0]));
  // The volume must also reach a sound that was started before the change.
  generator.setAudioVolume(0);
  expect([audio.contexts, audio.isAsleep, audio.sounds[0].gain.value]).toEqual([1, false, 0]);
});

test('a browser without sound leaves the page silent, until it has some', () => {
  vi.stubGlobal('AudioContext', undefined);
  const silent = new ToneGenerator({ audioPointMove() {}, animationFinished() {} });
  silent.resume();
  silent.playSketch({ branches: [curve(Y, [-10, 0, 10, 0])] }, view);
  expect([silent.playbackSupported, silent.isAnimating()]).toEqual([false, false]);
  audio.install();
  silent.resume();
  expect(silent.playbackSupported).toBe(true);
});

test('users count only the branches that can be heard', () => {
  const branches = [curve(IMPLICIT, []), curve(Y, []), curve(Y)];
  // The implicit branch does not count, so index 2 is reported as 1.
  expect(getReportedBranch({ branches }, 2)).toBe(1);
  expect(getFirstPlayableBranchIndex({ branches })).toBe(1);
  // A branch without segments cannot be played, whereas one with a single empty segment passes
  // above.
  expect(canPlaySketch({ branches: [curve(Y), curve(IMPLICIT, [])] })).toBe(false);
});
