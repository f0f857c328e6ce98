/*
 * Runs the samplers on small functions whose outcome is known and checks the polylines, points of
 * interest, number of calls and filled outlines they give. Polylines are flat lists of
 * coordinates, so the expected ones can be read point by point. The tests about time replace
 * performance.now by a clock that moves with the calls counted or with a variable, so their
 * outcome does not depend on the machine. Limits are spread from the shared domain and region, and
 * a hook undoes the fake clocks and the switch for points of interest after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import { Accumulator, type Point } from './curve-accumulator';
import { Deadline } from './deadline';
import { sampleImplicit } from './implicit-plotter';
import {
  computeGraphData,
  polygonsFromSegments,
  sampleParametricRecursive,
  sampleXY,
} from './plotter';
import type { Callable } from './poi';
import { workerconfig } from './workerconfig';

afterEach(() => {
  vi.restoreAllMocks();
  // This is a plain field of a shared object, which restoring the mocks does not reset.
  workerconfig.pointsOfInterest = true;
});

// At tolerance 0.01 the points (1, 1) and (2, 2) lie on the line from (0, 0) to (3, 3) and drop
// out; at -1 even a repeated point stays.
test.for<[points: Point[], tolerance: number, segment: number[]]>([
  [
    [
      [0, 0],
      [1, 1],
      [2, 2],
      [3, 3],
    ],
    0.01,
    [0, 0, 3, 3],
  ],
  [
    [
      [0, 0],
      [1, 1],
      [2, 0],
    ],
    0.01,
    [0, 0, 1, 1, 2, 0],
  ],
  // Turning back.
  [
    [
      [0, 0],
      [2, 0],
      [1, 0],
    ],
    0.01,
    [0, 0, 2, 0, 1, 0],
  ],
  [
    [
      [0, 0],
      [1, 0],
      [1, 0],
    ],
    -1,
    [0, 0, 1, 0, 1, 0],
  ],
  [
    [
      [0, 0, 0],
      [1, 0, 0],
      [2, 0, 1],
    ],
    0.01,
    [0, 0, 0, 1, 0, 0, 2, 0, 1],
  ],
])('of the points %j with tolerance %d these remain: %j', ([points, tolerance, segment]) => {
  const accumulator = new Accumulator({ tolerance });
  for (const point of points) accumulator.addPoint(point);
  // A single point makes no line.
  accumulator.breakSegment();
  accumulator.addPoint(points[0]);
  expect(accumulator.finish().segments).toEqual([segment]);
});

const domain = { min: -10, max: 10, step: 0.03, xtolerance: 0.01, ytolerance: 0.01 };

// A level stretch counts once, at its middle: the third function is 0 from -1 to 3 and has its
// zero at 1. Touching the axis makes an extremum but no zero.
test.for<[name: string, fn: Callable, zeros: number[], extrema: number[]]>([
  ['x³ - x', (x) => x ** 3 - x, [-1, 0, 1], [-Math.sqrt(1 / 3), Math.sqrt(1 / 3)]],
  ['a curve that touches the axis', (x) => (x - 1) ** 2, [], [1]],
  ['a level stretch on the axis', (x) => Math.max(x - 3, Math.min(x + 1, 0)), [1], []],
  ['a level top', (x) => Math.min(2, 4 - Math.abs(x - 1)), [-3, 5], [1]],
  ['a curve that comes near zero at the edge of the view', (x) => Math.exp(3 * x), [], []],
])('%s has these zeros and extrema', ([, fn, zeros, extrema]) => {
  const { poi } = sampleXY(fn, domain);
  expect(poi.zeros.x).toEqual(zeros.map((x) => expect.closeTo(x, 6)));
  expect(poi.extrema.x).toEqual(extrema.map((x) => expect.closeTo(x, 6)));
});

test('a curve that ends on the axis has its zero there, also where rounding repeats it', () => {
  // The last regular sample is 1, and the next number above it gives 0 too.
  const { poi } = sampleXY((x) => Math.sqrt(1 - Math.sqrt(x)), { ...domain, step: 0.02 });
  expect(poi.zeros.x).toEqual([expect.closeTo(1, 12)]);
});

test('no points of interest are told when they are switched off', () => {
  // The switch is read in publishPOI, so the test has to go through computeGraphData. In this view
  // the sine would otherwise have seven zeros and six extrema.
  workerconfig.pointsOfInterest = false;
  const none = { x: [], y: [] };
  const { poi } = computeGraphData({
    viewState: {
      ...{ viewport: region, screen: { width: 100, height: 100 }, trigAngleMultiplier: 1 },
      deadline: new Deadline(),
    },
    graphInfo: { graphMode: GraphMode.Y, color: '', operator: '=', isLinear: false },
    compiled: { args: ['x'], source: '', fn: Math.sin },
  });
  expect(poi).toEqual({ zeros: none, extrema: none, intercept: none });
});

// Both values lead to the same step: 20 / 1000 / 4 is 0.005, and 20 / 1000 / 12 times a fineness
// of 3 is 0.005 again, four regular samples a pixel.
test.for([4, 12])(
  'a pixel takes eight calls, and an extremum or zero six, with %d tolerances a pixel',
  (oversample) => {
    let calls = 0;
    const fn = (x: number) => {
      calls++;
      return Math.sin(15 * x);
    };
    const { poi } = computeGraphData({
      viewState: {
        ...{ viewport: region, screen: { width: 1000, height: 1000 }, trigAngleMultiplier: 1 },
        ...{ oversample, deadline: new Deadline() },
      },
      graphInfo: { graphMode: GraphMode.Y, color: '', operator: '=', isLinear: false },
      compiled: { args: ['x'], source: '', fn },
      derivative: { args: ['x'], source: '', fn: (x) => 15 * Math.cos(15 * x) },
    });
    // With 95 zeros and one intercept these make 192 points, below the 250 above which none would
    // be published.
    expect(poi?.extrema?.x).toHaveLength(96);
    expect(calls).toBeLessThan(8 * 1000 + 6 * 200);
  },
);

test('a single value beside the curve does not show', () => {
  // From -10, steps of 0.1 come to 0 after 100 of them, while steps of 0.03 would pass it by.
  const { segments } = sampleXY((x) => (x === 0 ? 5 : x), { ...domain, step: 0.1 });
  expect(segments).toEqual([[-10, -10, 10, 10]]);
});

test('a steep curve stays in one piece far outside the view', () => {
  // The values reach about 5e21 at the right edge, so huge jumps between neighbouring samples must
  // not be taken for gaps.
  expect(sampleXY((x) => Math.exp(5 * x), domain).segments).toHaveLength(1);
});

/**
 * Tests further up use this too, but only inside callbacks, which run once the whole module is
 * evaluated.
 */
const region = { xmin: -10, xmax: 10, ymin: -10, ymax: 10, xtolerance: 0.01, ytolerance: 0.01 };

type Limits = typeof domain & typeof region & { deadline: Deadline };
type Sampler = (fn: Callable, limits: Limits) => { segments: number[][]; resolved: boolean };
/**
 * The implicit sampler searches a plane instead of a line, hence its higher limit.
 */
const samplers: [kind: string, mostCalls: number, sample: Sampler][] = [
  ['y = f(x)', 3000, (fn, limits) => sampleXY(fn, limits)],
  ['(t, f(t))', 3000, (fn, limits) => sampleParametricRecursive((t) => [t, fn(t)], limits)],
  ['y - f(x) = 0', 50_000, (fn, limits) => sampleImplicit((x, y) => y - fn(x), limits)],
];
/**
 * A function, so that each test makes its deadline after its fake clock is in place.
 */
const withinSecond = () => ({ ...domain, ...region, deadline: new Deadline(1000) });

test.for(samplers)(
  'noise that takes a millisecond for each value of %s comes to an end',
  ([, most, sample]) => {
    let calls = 0;
    vi.spyOn(performance, 'now').mockImplementation(() => calls);
    sample((x) => {
      // The phase turns so fast that neighbouring samples are unrelated almost everywhere;
      // refining would hardly settle, and the clock has to stop it.
      calls++;
      return Math.sin(1e9 * (x + 1) ** 2);
    }, withinSecond());
    expect(calls).toBeLessThan(most);
  },
);

test.for(samplers)(
  '%s is drawn from end to end, though each value takes 20 milliseconds',
  ([, , sample]) => {
    let calls = 0;
    vi.spyOn(performance, 'now').mockImplementation(() => 20 * calls);
    const { segments, resolved } = sample((x) => {
      calls++;
      return x / 2;
    }, withinSecond());
    // The second is used up after 50 calls, far fewer than the 667 steps of 0.03 across the view,
    // so the curve must come out coarse but whole.
    expect(calls).toBeLessThan(100);
    expect(resolved).toBe(false);
    const xs = segments.flat().filter((_, index) => index % 2 === 0);
    expect(Math.min(...xs)).toBeLessThan(-9.9);
    expect(Math.max(...xs)).toBeGreaterThan(9.9);
  },
);

test('a curve has its points of interest, though each value takes 3 milliseconds', () => {
  let calls = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => 3 * calls);
  const { poi } = sampleXY((x) => {
    calls++;
    return (x - 1) ** 2 + 2;
  }, withinSecond());
  expect(poi.extrema.x).toEqual([expect.closeTo(1, 3)]);
  expect(poi.intercept.y).toEqual([3]);
});

test('many slow curves take little more time than one', () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  const deadline = new Deadline(3000);
  // Each curve uses up its whole share: with half of the rest each time, the clock goes to 1500,
  // 2250, 2625 and on towards 3000.
  for (let curve = 0; curve < 20; curve++) now = deadline.divide(1 / 2).end;
  expect(now).toBeLessThan(4000);
});

test('a region ends where both its curves end, across the gaps of one of them', () => {
  const upper = [
    [0, 1, 1, 1],
    [2, 1, 3, 1],
    [4, 1, 5, 1],
    [6, 1, 7, 1],
  ];
  const lower = [
    [0, 0, 3, 0],
    // The upper one has no value here.
    [3.5, 0, 3.501, 0],
    [4, 0, 5, 0],
    // As one does that leaves all numbers.
    [6, 0, 6.5, 0],
  ];
  // Each outline follows the upper curve to the right and the lower one back. The first bridges
  // the upper gap from 1 to 2, where the lower curve goes on.
  const outlines = [
    [0, 1, 1, 1, 2, 1, 3, 1, 3, 0, 0, 0],
    [4, 1, 5, 1, 5, 0, 4, 0],
    [6, 1, 7, 1, 6.5, 0, 6, 0],
  ];
  expect(polygonsFromSegments(upper, lower, 2)).toEqual(outlines);
  // These end on neighbouring numbers.
  const [start, end] = [1e6, 1e6 + 2 ** -10];
  // Near 1e6 neighbouring doubles are 2 ** -33 apart, so the two ends must count as one and leave
  // no sliver as a second region.
  const regions = polygonsFromSegments([[start, 1, end, 1]], [[start, 0, end + 2 ** -33, 0]], 2);
  expect(regions).toHaveLength(1);
});
