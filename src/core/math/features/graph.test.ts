/*
 * Sends rows as change sets through the worker program and checks the branches that come back. The
 * reference cases compare lines, shades and special points with known mathematics; the tests after
 * them each pin one behaviour, such as poles, fine waves, slow rows, distributions or space. All
 * go through answer, and the results are read by statement id, where '1' is the first row.
 */
import { expect, test } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import { connectToProgram } from '#worker/test-program';
import graphs from '../../../../tests/reference/graphs.json';
import type { ChangeSet, ChangeSetResult, ViewState } from '../change-set';
import { type Row, statementsOf } from '../context/test-calculator';
import type { SketchBranch } from '../sketch-branch';
import { drawnLines, findShades, type Point, pixelsOf, strayPixels } from './graph/test-paper';

/**
 * The paper is 20 units and 800 pixels wide, so a pixel is 0.025 units. A view given in the
 * changes replaces this one whole, which is why the tests spread paper into theirs.
 */
const paper: ViewState = {
  viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
  screen: { width: 800, height: 800 },
};

function answer(rows: readonly Row[], changes: ChangeSet = {}): ChangeSetResult {
  const statements = statementsOf(rows);
  // The order of the spread matters: changes may replace the default view, but the rows win over
  // statements among them.
  return connectToProgram()({ viewState: paper, ...changes, statements });
}

/** The graph of the first row. */
function graph(rows: Row | Row[], changes?: ChangeSet): SketchBranch[] {
  return answer([rows].flat(), changes).graphChanges['1'] ?? [];
}

/**
 * Only latex is required. A check runs just for the fields that are present, so a case states no
 * more than it tests.
 */
interface Reference {
  latex: string;
  view?: [xmin: number, xmax: number, ymin: number, ymax: number];
  domain?: [min: string, max: string];
  /** As code: where the true curves are, by a parameter in a range. */
  curves?: [x: string, y: string, from: number, to: number][];
  /**
   * Also code: a condition in x and y that is true where the graph must be shaded.
   */
  region?: string;
  /** By the independent variable. */
  zeros?: number[];
  extrema?: number[];
  intercept?: number;
  sampled?: [min: number, max: number];
  /**
   * Further rows, placed after the tested one so that it keeps the id 1.
   */
  others?: string[];
  intersections?: Point[][];
}

/**
 * The outer function destructures Math in its parameter, so the code can write sin(t) or PI
 * without a prefix; calling it with Math yields the wanted function.
 */
function compile<Result>(parameters: string, code: string): (...values: number[]) => Result {
  const names = Object.getOwnPropertyNames(Math).join();
  return new Function(`{${names}}`, `return (${parameters}) => ${code}`)(Math);
}

test.for((graphs as Reference[]).map((reference) => [reference.latex, reference] as const))(
  '%s is drawn where it is',
  ([latex, reference]) => {
    const [xmin, xmax, ymin, ymax] = reference.view ?? [-10, 10, -10, 10];
    const viewState = { ...paper, viewport: { xmin, xmax, ymin, ymax } };
    const [min, max] = reference.domain ?? ['', ''];
    const row = { latex, parametricDomain: { min, max } };
    const { graphChanges, intersectionChanges } = answer([row, ...(reference.others ?? [])], {
      viewState,
      intersectId: '1',
    });
    const branches = graphChanges['1']!;

    if (reference.curves) {
      const wanted = reference.curves.flatMap(([x, y, from, to]) => {
        const place = compile<Point>('t', `[${x}, ${y}]`);
        return pixelsOf(place, [from, to, 3001], viewState);
      });
      // slice(1) shifts the index by one, so line[index] is the point before [x1, y1] and each
      // pair is one stroke.
      const drawn = drawnLines(branches).flatMap((line) =>
        line.slice(1).flatMap(([x1, y1], index) => {
          const [x0, y0] = line[index];
          const place = (t: number): Point => [x0 + t * (x1 - x0), y0 + t * (y1 - y0)];
          return pixelsOf(place, [0, 1, 1], viewState);
        }),
      );
      // Both directions are needed: a stray stroke fails one, a gap in the curve fails the other.
      expect(strayPixels(drawn, wanted, viewState)).toEqual([]);
      expect(strayPixels(wanted, drawn, viewState)).toEqual([]);
    }
    if (reference.region) {
      const isInside = compile<boolean>('x, y', reference.region);
      const isShaded = findShades(branches);
      const step = (xmax - xmin) / 61;
      const wrong: Point[] = [];
      for (let x = xmin + step / 3; x < xmax; x += step) {
        for (let y = ymin + step / 2; y < ymax; y += step) {
          // Four neighbours at a distance of 0.02 decide. Where they disagree the sample lies on a
          // border and is not judged; where they agree, the first speaks for the place.
          const near = [-0.02, 0.02].flatMap((a) => [isInside(x + a, y), isInside(x, y + a)]);
          const isOnBorder = near.some((value) => value !== near[0]);
          if (!isOnBorder && isShaded([x, y]) !== near[0]) wrong.push([x, y]);
        }
      }
      expect(wrong).toEqual([]);
    }
    const { poi, sampledDomain } = branches[0];
    const near = (values: readonly number[]) => values.map((value) => expect.closeTo(value, 9));
    if (reference.zeros) expect(poi?.zeros?.x).toEqual(near(reference.zeros));
    if (reference.extrema) expect(poi?.extrema?.x).toEqual(near(reference.extrema));
    if (reference.intercept !== undefined) expect(poi?.intercept?.y).toEqual([reference.intercept]);
    if (reference.sampled) {
      expect([sampledDomain?.min, sampledDomain?.max]).toEqual(near(reference.sampled));
    }
    if (reference.intersections) {
      expect(
        intersectionChanges['1'].map(({ x, y }) => x.map((at, index) => [at, y[index]])),
      ).toEqual(reference.intersections.map((points) => points.map(near)));
    }
  },
);

// The count is the number of pieces. The first denominator is (x-1)(x-1.5)(x-3)(x-7), whose four
// poles leave five. In the others the pole lies where the condition ends, at 5 and at 1, with one
// piece on each side.
test.for([
  ['\\frac{1}{x^4-12.5x^3+47.5x^2-67.5x+31.5}', -8, 18, 5],
  ['\\left\\{x<5:\\frac{1}{x^2-12x+35},2\\right\\}', -6, 6, 2],
  ['\\left\\{x<1:\\frac{1}{x^3-4x^2+5x-2},1-x\\right\\}', -6, 6, 2],
] as const)(
  'whatever rounding makes beside its poles, y=%s ends there',
  ([latex, xmin, xmax, count]) => {
    const viewport = { xmin, xmax, ymin: -13, ymax: 13 };
    const [{ segments }] = graph({ latex: `y=${latex}` }, { viewState: { ...paper, viewport } });
    expect(segments).toHaveLength(count);
  },
);

// The denominators are (x-1)^2(x-2.5) and (x-2.5)(x-3)(x+0.7). Both are negative within their
// ranges and reach 0 at x=1 and x=3, so a height above 0 there could only come from rounding.
test.for([
  '\\frac{1}{x^3-4.5x^2+6x-2.5}\\left\\{1<x<2\\right\\}',
  '\\frac{2}{x^3-4.8x^2+3.65x+5.25}\\left\\{2.6<x\\le3\\right\\}',
])('from its pole at the end of the range y=%s comes from one side of 0 only', (latex) => {
  const heights = drawnLines(graph(`y=${latex}`)).flatMap((line) => line.map(([, y]) => y));
  expect(Math.max(...heights)).toBeLessThan(0);
});

const { X, Y, XYPOINT, XYPOINT_MOVABLE, PARAMETRIC, POLYGONFILL, IMPLICIT } = GraphMode;
const undefinedPoint = '[(1,2),(0/0,3),(4,5)]';
const twoColors = '[\\operatorname{rgb}(255,0,0),\\operatorname{rgb}(0,0,255)]';

// toMatchObject compares just the fields given, but the number of branches must be exact; {}
// stands for a branch that merely has to exist.
test.for<[behaviour: string, row: Row | Row[], branches: Partial<SketchBranch>[]]>([
  [
    'a list of colours ends a list of points',
    { latex: '[(1,2),(3,4),(5,6)]', colorLatex: twoColors },
    [
      {
        graphMode: XYPOINT,
        segments: [
          [
            [1, 2],
            [3, 4],
          ],
        ],
        color: ['#ff0000', '#0000ff'],
      },
    ],
  ],
  [
    'a point without a place breaks the line and keeps its number',
    { latex: undefinedPoint, lines: true },
    [
      {
        segments: [
          [
            [1, 2],
            [4, 5],
          ],
        ],
        poi: { defined: { x: [1, Number.NaN, 4], y: [2, 3, 5] } },
      },
      { graphMode: PARAMETRIC, segments: [] },
    ],
  ],
  [
    'a hidden point shows its label alone',
    { latex: '(1,2)', hidden: true, showLabel: true, label: 'A' },
    [{ graphMode: XYPOINT, showPoint: false, nakedLabel: true, labels: ['A'] }],
  ],
  [
    'a point that follows a slider can be dragged',
    ['(a,2)', 'a=1'],
    [{ graphMode: XYPOINT_MOVABLE, segments: [[[1, 2]]], movablePointInfo: [] }],
  ],
  [
    'a filled curve without lines',
    { latex: '(t,t^2)', fill: true, lines: false },
    [{ graphMode: POLYGONFILL }],
  ],
  [
    'the sides of an inequality',
    'y\\ge x^2',
    [{ operator: '<=' }, { operator: '=' }, { operator: '=' }, { operator: '>=' }, {}],
  ],
  [
    'a band, with the border that does not belong to it',
    '1<y\\le2',
    [
      { graphMode: Y, operator: '!=', segments: [[-10, 1, 10, 1]] },
      { graphMode: Y, operator: '=', segments: [[-10, 2, 10, 2]] },
      { graphMode: POLYGONFILL, segments: [[-10, 1, 10, 1, 10, 2, -10, 2]] },
    ],
  ],
  [
    'implicit regions without their borders',
    { latex: 'x^4+y^4<[1,16]', lines: false },
    [
      { graphMode: IMPLICIT, lineWidth: 0 },
      { graphMode: POLYGONFILL },
      { graphMode: IMPLICIT, lineWidth: 0 },
      { graphMode: POLYGONFILL },
    ],
  ],
  [
    'a line x = f(y) in terms of x and y',
    'x=y-1',
    [
      {
        graphMode: X,
        segments: [[-10, -11, 10, 9]],
        poi: { zeros: { x: [0], y: [1] }, intercept: { x: [-1], y: [0] } },
      },
    ],
  ],
])('%s', ([, row, branches]) => {
  expect(graph(row)).toMatchObject(branches);
});

test('a thick line is drawn beyond the edge of the paper', () => {
  const endOf = (lineWidth: string) => graph({ latex: 'y=x', lineWidth })[0].segments;
  expect(endOf('3')).toEqual([[-10, -10, 10, 10]]);
  // The line now runs 0.1 units past the edges, which is 4 pixels on this paper.
  expect(endOf('4')).toEqual([[-10.1, -10.1, 10.1, 10.1]]);
});

test.for(['y=\\sqrt{81-x^2}', '\\sqrt{x^2+y^2}=9', 'r=9', '(9\\cos(2\\pi t),9\\sin(2\\pi t))'])(
  '%s is as round as the screen is fine',
  (latex) => {
    const stray = (oversample: number) => {
      const lines = drawnLines(graph(latex, { viewState: { ...paper, oversample } }));
      const middles = lines.flatMap((line) =>
        line.slice(1).map(([x, y], index) => [x + line[index][0], y + line[index][1]]),
      );
      // Half the sum of two neighbours is the middle of their chord, the point farthest inside the
      // circle of radius 9. That gap shrinks with the square of the chord's length, so finer
      // sampling must more than halve it.
      return Math.max(...middles.map(([x, y]) => Math.abs(Math.hypot(x, y) / 2 - 9)));
    };
    expect(stray(12)).toBeLessThan(stray(4) / 2);
  },
);

// The first curve has a period of 1/80 units, half a pixel here, so samples a whole number of
// periods apart all read the same height. Hundreds of points above 7 and below -7 show that the
// swing was found.
test.for<[latex: string, read: (point: Point) => number]>([
  ['y=9\\sin(2\\pi\\cdot80x)', ([, y]) => y],
  ['x=9\\sin(2\\pi\\cdot160y)', ([x]) => x],
  ['y=18\\sin(2\\pi\\cdot80x)^2-9', ([, y]) => y],
  ['r=9\\sin(1000\\theta)', (point) => Math.hypot(...point) * Math.sign(point[0])],
  ['(20t-10,9\\sin(2000\\pi t))', ([, y]) => y],
])('%s is no level line, though it is level at all regular samples', ([latex, read]) => {
  const heights = drawnLines(graph(latex)).flat().map(read);
  expect(heights.filter((height) => height > 7).length).toBeGreaterThan(300);
  expect(heights.filter((height) => height < -7).length).toBeGreaterThan(300);
});

test.for([
  ['a second for every hundred samples', 'y=\\sum_{n=1}^{10^6}\\frac{\\sin(nx)}{n}'],
  ['hours for each', 'y=\\sum_{n=1}^{10^{13}}\\sin(nx)'],
])('a curve that takes %s does not keep other rows waiting', ([, latex]) => {
  // The quick row must be answered in the same result in which the slow one is still marked as
  // unresolved.
  const { graphChanges, statusChanges } = answer([latex, '1+1']);
  expect(graphChanges['1']![0].resolved).toBe(false);
  expect(statusChanges['2'].zero_values).toEqual([{ val: 2 }]);
});

test.for([
  { latex: 'r=\\theta', polarDomain: { min: '50', max: '2' } },
  { latex: '(t,t)', parametricDomain: { min: '5', max: '2' } },
  { latex: '(t,t^2)', parametricDomain: { min: '5', max: '2' } },
])('a domain whose end lies before its start draws nothing: $latex', (row) => {
  // A missing branch and a branch without segments both count as drawing nothing.
  expect(graph(row)[0]?.segments ?? []).toEqual([]);
});

// The end is where the curve has closed: r=cos(θ) does so after half a turn, but its inequality is
// given a full one. r=θ never closes and stops after six turns, 12π or 2160 degrees. The step is a
// thousandth of a turn in either unit.
test.for<[latex: string, degreeMode: boolean, end: number, operator?: string]>([
  ['r=\\cos(\\theta)', false, Math.PI],
  ['r=1', false, 2 * Math.PI],
  ['r<\\cos(\\theta)', false, 2 * Math.PI],
  ['r=\\theta', false, 12 * Math.PI],
  ['r=\\cos(\\theta)', true, 180],
  ['r=\\theta', true, 2160],
  ['r=\\sin^2(\\theta)', true, 360],
])('%s is drawn once around (degrees: %s)', ([latex, degreeMode, end]) => {
  expect(graph(latex, { degreeMode })[0].sampledDomain).toEqual({
    min: 0,
    max: expect.closeTo(end, 9),
    step: expect.closeTo((degreeMode ? 360 : 2 * Math.PI) / 1000, 9),
  });
});

const binomial = '\\operatorname{binomialdist}(10,0.5)';
// Full points are the whole numbers from min to max, both included: 2.5 to 7.2 gives 3 to 7, and
// 2.2 to 2.8 gives none. An empty bound sets no limit. The Poisson points stop at 10, the edge of
// the paper.
test.for<[latex: string, min: string, max: string, full: number[], open: number[]]>([
  [binomial, '2.5', '7.2', [3, 4, 5, 6, 7], [0, 1, 2, 8, 9, 10]],
  [binomial, '', '4', [0, 1, 2, 3, 4], [5, 6, 7, 8, 9, 10]],
  [binomial, '9', '', [9, 10], [0, 1, 2, 3, 4, 5, 6, 7, 8]],
  [binomial, '', '', [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10], []],
  [binomial, '2.2', '2.8', [], [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10]],
  [binomial, '12', '', [], [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10]],
  ['\\operatorname{poissondist}(3)', '2', '5', [2, 3, 4, 5], [0, 1, 6, 7, 8, 9, 10]],
])(
  '%s from %s to %s has full points inside and open ones outside',
  ([latex, min, max, full, open]) => {
    const branches = graph({ latex, cdf: { show: true, min, max } });
    const points = (style: string) =>
      branches
        .filter((branch) => branch.graphMode === XYPOINT && branch.style === style)
        .flatMap((branch) => branch.poi?.defined?.x ?? []);
    expect(points('POINT')).toEqual(full);
    expect(points('OPEN')).toEqual(open);
    // Each full point has one stroke; when there are none, the branch may be missing altogether.
    const strokes = branches.find(({ graphMode }) => graphMode === PARAMETRIC)?.segments ?? [];
    expect(strokes).toHaveLength(full.length);
  },
);

test('the shaded part of a density reaches down to the axis', () => {
  const latex = '\\operatorname{normaldist}(0,1)';
  const branches = graph({ latex, cdf: { show: true, min: '-1', max: '1' } });
  expect(branches).toMatchObject([
    { graphMode: Y, boundingBox: { type: 'continuousDistribution', xmin: -2, xmax: 2, ymin: 0 } },
    { graphMode: POLYGONFILL },
  ]);
  // The outline starts on the curve at x=-1, where the density is e^(-1/2)/√(2π), about 0.24197.
  // It ends with the corners (1,0) and (-1,0), which close it along the axis.
  const [outline] = branches[1].segments as number[][];
  expect([...outline.slice(0, 2), ...outline.slice(-4)]).toEqual([
    -1,
    expect.closeTo(0.24197, 5),
    1,
    0,
    -1,
    0,
  ]);
});

// A thousand million whole numbers lie in this view from 0 up. The limit must still keep the
// start, where the probability of 0 is e^-3.
test('a discrete distribution in a huge view has a bounded number of points', () => {
  const viewport = { xmin: -1e9, xmax: 1e9, ymin: -1, ymax: 1 };
  const [{ segments }] = graph('\\operatorname{poissondist}(3)', {
    viewState: { ...paper, viewport },
  });
  expect(segments![0].length).toBeLessThanOrEqual(10000);
  expect(segments![0][0]).toEqual([0, expect.closeTo(Math.exp(-3), 12)]);
});

test('surfaces, curves and solids in space', () => {
  const inSpace = (latex: string) => graph(latex, { evaluationMode: 'graphing_3d' })[0];
  const { graphMode, meshData } = inSpace('z=x+2y');
  expect(graphMode).toBe(GraphMode.Z_3D);
  // The first vertex is the corner (-10,-10), where z = -10-20 = -30. A normal of z=x+2y points
  // along (-1,-2,1), so its x over its z is -1.
  expect([...meshData!.positions.slice(0, 3)]).toEqual([-10, -10, -30]);
  expect(meshData!.normals[0] / meshData!.normals[2]).toBeCloseTo(-1, 5);
  // A grid of 30 by 30 vertices has 29 by 29 squares, each of two triangles with three indices.
  expect(meshData!.faces).toHaveLength(3 * 2 * 29 * 29);
  const [curve] = inSpace('(t,t^2,2t)').segments as number[][];
  // The curve is a flat run of triples, and the last one is its point at t=1.
  expect(curve.slice(-3)).toEqual([1, 1, 2]);
  expect(inSpace('\\operatorname{cube}(1,2,3)')).toMatchObject({
    graphMode: GraphMode.OBJECT3D,
    segments: [[[1, 2, 3]]],
    objectName: 'cube',
  });
});
