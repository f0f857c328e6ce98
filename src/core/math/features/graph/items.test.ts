/*
 * Feeds small sets of rows to a new Context and checks the branches that come back. `graphs` does
 * the work: it turns rows into statements, processes them as one change set with the common view,
 * and returns the graphs by id. `plot` narrows that to one formula, and `tableGraphs` to one table
 * beside a row that gives `a` a value. No state passes from one case to the next. Computed
 * coordinates are compared with a tolerance where rounding can show.
 */
import { expect, test } from 'vitest';
import type { VizProps } from '#core/graphing-calc/json/expression';
import { DEFAULTS as imageDefaults } from '#core/graphing-calc/json/image';
import { COLUMN_DEFAULTS, type ParsableTableColumn } from '#core/graphing-calc/json/table';
import { GraphMode } from '#core/types/graphmode';
import { Context } from '../../context';
import { type Row, statementsOf } from '../../context/test-calculator';
import type { SketchBranch } from '../../sketch-branch';

/**
 * All cases share this view, in which one pixel is 0.2 units wide and high.
 */
const viewState = {
  viewport: { xmin: -10, xmax: 10, ymin: -10, ymax: 10 },
  screen: { width: 100, height: 100 },
};

/** The graphs by statement, or by column of a table. */
function graphs(rows: readonly Row[]): Record<string, SketchBranch[] | undefined> {
  // A new Context for each call keeps definitions such as `w=4` out of the other cases.
  return new Context().processChangeSet({ statements: statementsOf(rows), viewState }).graphChanges;
}

function plot(latex: string, vizProps: Partial<VizProps> = {}): SketchBranch[] {
  // A lone row is found under '1'. The assertion only satisfies the types: a formula without a
  // graph makes the calling test fail when it reads the branches.
  return graphs([{ latex, vizProps: vizProps as VizProps }])['1']!;
}

// With width 2 and density, the four values scale by 1 / (4 * 2) = 0.125, so the three in the bin
// from 1 to 3 reach 0.375. In the case with width 0.1, 0.3 / 0.1 comes out just below 3 and must
// still open the third bin. The last case drops what is not finite, also from the count.
test.for<[data: string, options: Partial<VizProps>, bars: number[][]]>([
  [
    '[1,1,2,5]',
    {},
    [
      [0.5, 1.5, 2],
      [1.5, 2.5, 1],
      [4.5, 5.5, 1],
    ],
  ],
  [
    '[1,1,2,5]',
    { binAlignment: 'left' },
    [
      [1, 2, 2],
      [2, 3, 1],
      [5, 6, 1],
    ],
  ],
  [
    '[1,1,2,5],2',
    { histogramMode: 'density' },
    [
      [1, 3, 0.375],
      [5, 7, 0.125],
    ],
  ],
  [
    '[1,1,2,5]',
    { histogramMode: 'relative' },
    [
      [0.5, 1.5, 0.5],
      [1.5, 2.5, 0.25],
      [4.5, 5.5, 0.25],
    ],
  ],
  [
    '[0.1,0.2,0.3],0.1',
    { binAlignment: 'left' },
    [
      [0.1, 0.2, 1],
      [0.2, 0.3, 1],
      [0.3, 0.4, 1],
    ],
  ],
  ['[0/0,3,1/0]', {}, [[2.5, 3.5, 1]]],
])('the bars of histogram(%s) with %o', ([data, options, bars]) => {
  const [{ segments }] = plot(`\\operatorname{histogram}(${data})`, options);
  // A bar is the flat list min, 0, min, height, max, height, max, 0, so positions 0, 3 and 4 hold
  // all that is compared.
  const drawn = (segments as number[][]).map(([min, , , height, max]) => [min, max, height]);
  expect(drawn).toEqual(bars.map((bar) => bar.map((value) => expect.closeTo(value, 12))));
});

test('a bar shares its side with the next one if that is as high', () => {
  const [, { segments }] = plot('\\operatorname{histogram}([1,1,2,5])');
  // The first six numbers of a stroke go up the left side and along the top; the rest is the right
  // side. The bar of height 2 goes down only to its neighbour's 1, while the other two go down to
  // 0 because the next bin is empty.
  expect((segments as number[][]).map((stroke) => stroke.slice(6))).toEqual([
    [1.5, 1],
    [2.5, 0],
    [5.5, 0],
  ]);
});

// 1.2 falls into the bin around 1, so it is stacked second, at its own place or at the centre. The
// choice matters only if some value lies off its centre, which the steps of 0.1 do not, apart from
// rounding.
test.for<
  [
    data: string,
    dotplotXMode: VizProps['dotplotXMode'],
    dots: [number, number][],
    hasChoice: boolean,
  ]
>([
  [
    '[1,1.2]',
    'exact',
    [
      [1, 1],
      [1.2, 2],
    ],
    true,
  ],
  [
    '[1,1.2]',
    'bin',
    [
      [1, 1],
      [1, 2],
    ],
    true,
  ],
  [
    '[0,0.1...0.5],0.1',
    'bin',
    [
      [0, 1],
      [0.1, 1],
      [0.2, 1],
      [0.3, 1],
      [0.4, 1],
      [0.5, 1],
    ],
    false,
  ],
])('the dots of dotplot(%s) at %s places', ([data, dotplotXMode, dots, hasChoice]) => {
  const [branch] = plot(`\\operatorname{dotplot}(${data})`, { dotplotXMode });
  const expected = dots.map((dot) => dot.map((value) => expect.closeTo(value, 12)));
  expect(branch.segments).toEqual([expected]);
  expect(branch).toMatchObject({ pointSize: 14, needsDotplotXMode: hasChoice });
});

// The quartiles are 2.5, 4.5 and 6.5, so values up to 6.5 + 1.5 * 4 = 12.5 belong to the box plot.
// Only 100 is an outlier, and the upper whisker ends at 7, the last value inside.
test('a box plot stands upright on the y axis, with its outliers apart', () => {
  const [box, outliers] = plot('\\operatorname{boxplot}([1,2,3,4,5,6,7,100])', {
    alignedAxis: 'y',
  });
  // Each pair has its place across the box first and the data second, since the plot is aligned to
  // y. The box spans 0.5 to 1.5 and the caps 0.9 to 1.1.
  expect(box.segments).toEqual([
    [0.5, 2.5, 0.5, 6.5, 1.5, 6.5, 1.5, 2.5, 0.5, 2.5],
    [0.5, 4.5, 1.5, 4.5],
    [1, 2.5, 1, 1],
    [1, 6.5, 1, 7],
    [0.9, 1, 1.1, 1],
    [0.9, 7, 1.1, 7],
  ]);
  expect(outliers).toMatchObject({ segments: [[[1, 100]]], style: 'OPEN' });
  // Both ends lie as far away as they may, but for rounding.
  expect(plot('\\operatorname{boxplot}([-0.8,0.1,0.2,0.6,0.7,1.6])')).toHaveLength(1);
});

test('a polar curve that is a very fast wave does not drown in points', () => {
  // The wave gets faster without bound as the angle grows, so sampling that refines until it is
  // smooth would hardly end.
  const [{ segments }] = plot('r=\\sin(\\theta^{\\theta})');
  expect(segments!.flat().length).toBeLessThan(1e5);
});

test('each inequality of a list has its region behind its borders, with which it is filled', () => {
  const modes = graphs(['x^2+y^2\\ge[1,4]'])['1']!.map(({ graphMode }) => graphMode);
  const { Y, POLYGONFILL } = GraphMode;
  // Two elements give two groups of five: four borders, then the region between the middle two.
  expect(modes).toEqual([Y, Y, Y, Y, POLYGONFILL, Y, Y, Y, Y, POLYGONFILL]);
});

/**
 * `options` is spread last, so that it can override the defaults. The table id has to agree with
 * the one in `tableGraphs`.
 */
function column(id: string, latex: string, values: string[], options = {}): ParsableTableColumn {
  return { ...COLUMN_DEFAULTS, tableId: '1', id, latex, values, ...options };
}

function tableGraphs(columns: ParsableTableColumn[]) {
  return graphs([{ type: 'table', id: '1', columns }, 'a=3']);
}

test('each column is drawn over the first, as data or as a curve', () => {
  const drawn = tableGraphs([
    column('2', 'x_1', ['1', '2', '', '4', '', '6', '7']),
    column('3', 'y_1', ['1', 'a', '3', '4', '5', '6', '7'], { lines: true, dragMode: 'XY' }),
    column('4', 'x_1^2', [], { lines: true }),
    column('5', 'z_1', ['1'], { hidden: true }),
  ]);
  // Rows 2 and 4 have no x and are left out, but the others keep their row numbers. The cell `a`
  // has a value without being a literal, so its point moves only along x. The point at 4 stands
  // between two gaps and joins no line.
  expect(drawn['3']).toMatchObject([
    {
      graphMode: GraphMode.XYPOINT_MOVABLE,
      segments: [
        [
          [1, 1],
          [2, 3],
          [4, 4],
          [6, 6],
          [7, 7],
        ],
      ],
      movablePointInfo: [
        { index: 0, dragX: true, dragY: true },
        { index: 1, dragX: true, dragY: false },
        { index: 3 },
        { index: 5 },
        { index: 6 },
      ],
    },
    {
      graphMode: GraphMode.PARAMETRIC,
      segments: [
        [1, 1, 2, 3],
        [6, 6, 7, 7],
      ],
      tableId: '1',
    },
  ]);
  // The values of `x_1^2` are computed, so its points cannot be dragged, and its line is the curve
  // itself.
  expect(drawn['4']).toMatchObject([{ graphMode: GraphMode.XYPOINT }, { graphMode: GraphMode.Y }]);
  expect(drawn['2']).toBeUndefined();
  expect(drawn['5']).toBeUndefined();
});

test('the colours of a column belong to its rows, also beside an empty one', () => {
  const colorLatex = '\\operatorname{rgb}([0,255,0,9],0,0)';
  const drawn = tableGraphs([
    column('2', 'x_1', ['1', '', '3', '4', '5']),
    column('3', 'y_1', ['1', '2', '3', '4', '5'], { colorLatex }),
  ]);
  // The four colours limit the drawing to four rows, which leaves out x = 5. Row 1 has no x, and
  // its colour must go with it, or 3 would be drawn in 255 red.
  expect(drawn['3']).toMatchObject([
    {
      segments: [
        [
          [1, 1],
          [3, 3],
          [4, 4],
        ],
      ],
      color: ['#000000', '#000000', '#090000'],
    },
  ]);
});

// A side can be dragged if its size is a plain variable. Both give eight handles; the sum `2+0`
// fixes the height and leaves the two at the sides.
test.for<[size: string, height: string, scaleFactors: [number, number][]]>([
  [
    'w',
    'h',
    [
      [-1, -1],
      [-1, 0],
      [-1, 1],
      [0, -1],
      [0, 1],
      [1, -1],
      [1, 0],
      [1, 1],
    ],
  ],
  [
    'w',
    '2+0',
    [
      [-1, 0],
      [1, 0],
    ],
  ],
])(
  'an image of size %s by %s has handles where it can be resized',
  ([width, height, scaleFactors]) => {
    const image = {
      ...imageDefaults,
      type: 'image',
      id: '1',
      guid: '',
      index: 0,
      color: '#000000',
      shouldGraph: true,
      showPoints: true,
      center: '(1+0,2+0)',
      angle: '\\frac{\\pi}{2}',
      width,
      height,
    } as const;
    const [{ segments, scaleFactors: factors }] = graphs([image, 'w=4', 'h=2'])['1']!;
    expect(factors).toEqual([scaleFactors]);
    // The angle turns the image against the clock.
    const right = (segments as number[][][])[0][
      scaleFactors.findIndex(([x, y]) => x === 1 && y === 0)
    ];
    // The right edge lies 2 from the centre (1, 2), and a quarter turn carries it straight above,
    // to (1, 4).
    expect(right).toEqual([expect.closeTo(1), expect.closeTo(4)]);
  },
);

test.for([
  'y=x^2',
  'x=2y',
  'r=\\theta',
  'x^3+y^3=1',
  'xy=0',
  '(t,t^2)',
  'y\\le x^2',
  'r<2',
  'x^3+y^3>1',
  '1<y<4-x',
  '[(1,2),(3,4)]',
  '\\operatorname{polygon}((0,0),(1,2),(3,0))',
  '\\operatorname{normaldist}(0,1)',
  'table',
])('the lines of %s look as the user wants them', (latex) => {
  const look = { lines: true, color: '#123456', lineStyle: 'DASHED' as const };
  const formulas = { lineWidth: '7', lineOpacity: '0.3' };
  const columns = [
    column('2', 'x_1', ['1', '2']),
    column('3', 'y_1', ['3', '5'], { ...look, ...formulas }),
    column('4', 'x_1^2', [], { ...look, ...formulas }),
  ];
  const row = { latex, ...look, ...formulas };
  const drawn = latex === 'table' ? tableGraphs(columns) : graphs([row]);
  const { XYPOINT, XYPOINT_MOVABLE, POLYGONFILL } = GraphMode;
  // Points and fills have no line look to compare. Ids that a case does not use add nothing.
  const lines = ['1', '3', '4']
    .flatMap((id) => drawn[id] ?? [])
    .filter(({ graphMode }) => ![XYPOINT, XYPOINT_MOVABLE, POLYGONFILL].includes(graphMode as 3));
  // Without this, a formula that draws no line at all would pass the loop below.
  expect(lines.length).toBeGreaterThan(0);
  for (const { color, style, lineWidth, lineOpacity } of lines) {
    expect([color, style, lineWidth, lineOpacity]).toEqual(['#123456', 'DASHED', 7, 0.3]);
  }
});
