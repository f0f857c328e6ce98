/*
 * Draws graphs on a browser canvas and reads the pixels back, to check how inequalities, regions,
 * lines and points look. Each test gets a new paper in a shared variable, hands its branches to
 * one helper that draws a frame at once, then asks for ink or colour at graph coordinates or reads
 * raw image data. On the usual paper of 400 by 300 pixels, 0.05 of a unit is about one pixel,
 * which accounts for many odd coordinates. Spies have to be set before the drawing they affect,
 * and are undone after each test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import copyDefinedPOIs from '#core/math/copy-defined-pois';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { line, polygon, TestPaper } from './test-paper';

let paper: TestPaper;
beforeEach(() => {
  paper = new TestPaper();
  // Grid lines and axes would count as ink and disturb the sums and rows of pixels that the tests
  // measure.
  paper.settings.setProperties({ showGrid: false, showXAxis: false, showYAxis: false });
});
afterEach(() => {
  paper.remove();
  vi.restoreAllMocks();
});

function draw(...branches: SketchBranch[]) {
  paper.plot(branches);
  paper.grapher.tick(0);
}

/** How many pixels along a row or a column of the paper hold ink. */
function countInk(direction: 'row' | 'column', at: number): number {
  const { data } =
    direction === 'row'
      ? paper.grapher.getImageData(0, at, 400, 1)
      : paper.grapher.getImageData(at, 0, 1, 300);
  // Every fourth byte is the opacity. Counting from 128 of 255 on gives a soft edge about its
  // nominal width; white ink counts too, as colour is not looked at.
  return data.filter((value, index) => index % 4 === 3 && value > 127).length;
}

/**
 * Pairs of angle and radius, not of x and y: one full turn from 0 to 2π at radius 2.
 */
const circle = Array.from({ length: 101 }, (_, i) => [(i * Math.PI) / 50, 2]).flat();

describe('an inequality shades', () => {
  const diagonal = { graphMode: GraphMode.Y, segments: [[-20, -20, 20, 20]], color: '#2d70b3' };
  // The last two entries are a shaded and an unshaded point. For the circle, (1, 1) lies 1.41 from
  // the origin and (9, 7) lies 11.4 from it, on either side of radius 2.
  test.for([
    ['y > x', '>', diagonal, [-5, 5], [5, -5]],
    ['y ≤ x', '<=', diagonal, [5, -5], [-5, 5]],
    ['y < x at the lower edge', '<', diagonal, [5, -7.48], [-9, -7.48]],
    ['x < y', '<', { ...diagonal, graphMode: GraphMode.X }, [-5, 5], [5, -5]],
    ['r < 2', '<', { ...diagonal, graphMode: GraphMode.POLAR, segments: [circle] }, [1, 1], [9, 7]],
    ['r > 2', '>', { ...diagonal, graphMode: GraphMode.POLAR, segments: [circle] }, [9, 7], [1, 1]],
  ] as const)('%s on its side of the line', ([, operator, branch, inside, outside]) => {
    draw({ ...(branch as SketchBranch), operator });
    expect(paper.hasInkAt(inside[0], inside[1])).toBe(true);
    expect(paper.hasInkAt(outside[0], outside[1])).toBe(false);
  });
});

describe('regions', () => {
  const left = [-4, -4, 1, -4, 1, 4, -4, 4];
  const right = [-1, -4, 4, -4, 4, 4, -1, 4];

  // The regions share x from -1 to 1, so (0, 0) lies in both and (3, 0) in one. Both outlines run
  // the same way round; in opposite directions they would cancel out under the canvas's default
  // fill rule and leave a hole.
  test('of one branch are filled together and no darker where they overlap', () => {
    const fill = vi.spyOn(paper.grapher.canvasLayer.ctx, 'fill');
    draw(polygon([], { segments: [left, right], fillOpacity: 0.5 }));
    expect(paper.getColorAt(0, 0)).toEqual(paper.getColorAt(3, 0));
    expect(fill).toHaveBeenCalledTimes(1);
  });

  test.for([1, 0.8])('reach all edges of a paper with %s dots per pixel', (ratio) => {
    vi.spyOn(window, 'devicePixelRatio', 'get').mockReturnValue(ratio);
    // The paper from the setup was built with the real ratio, so another is built under the mocked
    // one. At 0.8, 404 pixels are 323.2 dots; 324 whole dots span 405 pixels.
    paper.remove();
    // The last dots of the screen reach a pixel beyond it.
    paper = new TestPaper({ width: 404, height: 304 });
    paper.settings.setProperties({ showGrid: false, showXAxis: false, showYAxis: false });
    const { xmin, xmax, ymin, ymax } = paper.grapher.getProjection().viewport;
    draw(polygon([xmin, ymin, xmax, ymin, xmax, ymax, xmin, ymax]));
    const { width, height } = paper.grapher.canvasLayer.canvas_node;
    const { data } = paper.grapher.getImageData(0, 0, width, height);
    // Partly covered dots along an edge would add a second opacity to the set.
    expect(new Set(data.filter((_, index) => index % 4 === 3)).size).toBe(1);
  });

  // The border at 1.02 falls inside a pixel. Filled separately, shares of 0.9 and 0.1 would leave
  // 0.1 × 0.9, or 9%, of that pixel clear. The inequality comes first because groupFills ends a
  // group at a branch that is no X or Y graph.
  test('of several branches show no line where they meet', () => {
    const x = 1.02;
    const side = polygon([-20, -20, x, -20, x, 20, -20, 20], { fillOpacity: 1 });
    const under = {
      ...line(5),
      segments: [[x, 5, 20, 5]],
      operator: '<',
      fillOpacity: 1,
      lineWidth: 0,
    };
    draw({ ...under, color: side.color }, side);
    const { data } = paper.grapher.getImageData(0, 148, 400, 1);
    expect(Math.min(...data.filter((_, index) => index % 4 === 3))).toBe(255);
  });

  test('keep their borders where these leave the paper', () => {
    const segments = [[-10, -1000, 10, 1000]];
    const look = { lineWidth: 0, fillOpacity: 1, color: '#000000' };
    draw({ graphMode: GraphMode.Y, segments, operator: '<', ...look });
    // The line x = 0 runs through the middle of a pixel.
    expect(paper.getColorAt(-0.025, 0)[0]).toBeCloseTo(127, -1);
  });

  // The first turn has radius 2 and the second 4, so (1, 1) lies in both and (2, 2), at 2.83, only
  // in the second. The empty polygon adds no region, but must not share the curve's group:
  // fillBranches goes by the last branch of a group and would then fill both turns as one path.
  test('of a polar curve that turns twice are darker where they overlap', () => {
    const twice = Array.from({ length: 201 }, (_, i) => [(i * Math.PI) / 50, i < 100 ? 2 : 4]);
    const polar = { graphMode: GraphMode.POLAR, segments: [twice.flat()], color: '#000000' };
    draw({ ...polar, operator: '<' }, polygon([]));
    const [[inner], [outer]] = [paper.getColorAt(1, 1), paper.getColorAt(2, 2)];
    expect(inner).toBeLessThan(outer);
  });

  test.for([
    ['without an opacity', undefined, 0.4],
    ['with too much of it', 2, 1],
    ['with a negative one', -1, 0],
  ] as const)('%s are held to a sensible one', ([, fillOpacity, opacity]) => {
    draw(polygon(left, { fillOpacity, color: '#000000' }));
    // Black at 0.4 over white gives 153. A precision of -0.5 allows a difference of about 1.6
    // levels, enough for rounding.
    expect(paper.getColorAt(-2, 0)[0]).toBeCloseTo(255 * (1 - opacity), -0.5);
  });

  test('react to the pointer when the graph can be clicked', () => {
    vi.spyOn(paper.grapher.clickableObjectsLayer, 'shouldDrawHovered').mockReturnValue(true);
    draw(polygon(left, { fillOpacity: 0.5, color: '#000000' }));
    // Hovering raises the opacity from 0.5 to 0.6, which leaves 102 of 255 instead of about 128.
    expect(paper.getColorAt(-2, 0)[0]).toBeCloseTo(255 * 0.4, -0.5);
  });
});

describe('lines', () => {
  /** Pixels drawn and left out in turn, along the line y = 0.05. */
  function measureDashes(branch: Partial<SketchBranch>): number[] {
    draw(line(0.05, { lineOpacity: 1, ...branch }));
    const { data } = paper.grapher.getImageData(0, 148, 400, 1);
    const row = Array.from({ length: 400 }, (_, x) => (data[4 * x + 3] > 127 ? '1' : '0')).join('');
    // The first and last runs are cut by the edges of the paper and dropped. A solid line is a
    // single run, so it gives an empty list.
    return (row.match(/1+|0+/g) ?? []).slice(1, -1).map((run) => run.length);
  }

  test('dashes are 11 pixels with their round ends beside, and gaps 7 without', () => {
    const points = Array.from({ length: 401 }, (_, i) => [i / 10 - 20, 0.05]).flat();
    const straight = [-20, 0.05, 20, 0.05];
    // Also where the two solutions of an equation lie on one another.
    for (const segments of [[straight], [points], [straight, straight]]) {
      const runs = measureDashes({ style: 'DASHED', segments });
      expect(runs.length).toBeGreaterThan(40);
      // Adds each run to the one before it, a dash and a gap in either order: 11 + 7 = 18, give or
      // take a pixel.
      const periods = runs.slice(1).map((run, index) => run + runs[index]);
      expect(periods.every((period) => Math.abs(period - 18) <= 1)).toBe(true);
    }
  });

  test('dots stay where they are while their line is highlighted', () => {
    const steep = line(0, { segments: [[-20, -40, 20, 40]], style: 'DOTTED', lineWidth: 10 });
    const places = Array.from({ length: 600 }, (_, i) => i / 200 - 1.5);
    const findGaps = () => {
      draw(steep);
      return places.filter((x) => !paper.hasInkAt(x, 2 * x));
    };
    const gaps = findGaps();
    paper.settings.setProperty('highlight', true);
    const smallerGaps = findGaps();
    expect(smallerGaps.length).toBeGreaterThan(0);
    // Thicker dots may only shrink the gaps. If the pattern moved, a gap would open where a dot
    // had been, and that place would be missing from the first list.
    expect(gaps).toEqual(expect.arrayContaining(smallerGaps));
  });

  test('the border of a strict inequality is dashed, whatever the style', () => {
    expect(measureDashes({ operator: '<', fillOpacity: 0 }).length).toBeGreaterThan(40);
    expect(measureDashes({ operator: '<=', style: 'DASHED', fillOpacity: 0 })).toEqual([]);
  });

  test.for([
    ['its own', { lineWidth: 8 }, 8],
    ['none', { lineWidth: 0 }, 0],
    ['an impossible one', { lineWidth: Number.NaN }, 0],
  ] as const)('have %s width', ([, branch, width]) => {
    // An even width fills whole rows only if its middle lies between two of them, hence 0.025,
    // half a pixel above 0.
    draw(line(0.025, { lineOpacity: 1, ...branch }));
    expect(countInk('column', 100)).toBe(width);
  });

  test('of one graph have colours of their own', () => {
    const colors = { '#ff0000': [255, 0, 0], '#0000ff': [0, 0, 255] };
    draw(
      ...Object.keys(colors).map((color, y) => line(y, { color, lineWidth: 8, lineOpacity: 1 })),
    );
    expect([0, 1].map((y) => paper.getColorAt(0, y))).toEqual(Object.values(colors));
  });

  // Each of the 999 strokes is about 280 pixels high, far beyond the 14,000 pixels at which
  // isDense sets in here. Laid over the graph once, half opacity gives 128; two strokes on top of
  // each other would give about 191.
  test('that cover the paper many times over are nowhere darker than others', () => {
    const wave = Array.from({ length: 1000 }, (_, i) => [i / 50 - 10, i % 2 === 0 ? 7 : -7]).flat();
    draw(line(0, { segments: [wave], lineOpacity: 0.5 }));
    const { data } = paper.grapher.getImageData(0, 0, 400, 300);
    const opacities = data.filter((_, index) => index % 4 === 3);
    expect(Math.max(...opacities)).toBe(128);
  });

  // By the measure of isDense a turn is 8 radii of 100 pixels, so twelve make 9,600 and stay below
  // its limit of 14,000. Edge pixels painted once per turn would grow darker and raise the sum of
  // opacities.
  test('have edges as fine after a dozen turns as after one', () => {
    const measureInk = (turns: number) => {
      const angles = Array.from({ length: 100 * turns + 1 }, (_, i) => (Math.PI * i) / 50);
      draw(line(0, { segments: [angles.flatMap((t) => [5 * Math.cos(t), 5 * Math.sin(t)])] }));
      const { data } = paper.grapher.getImageData(0, 0, 400, 300);
      return data.reduce((sum, value, index) => (index % 4 === 3 ? sum + value : sum), 0);
    };
    expect(measureInk(12) / measureInk(1)).toBeCloseTo(1, 1);
  });

  test('as short as the single powers of a negative base do not show', () => {
    // Still a different number from -5, as doubles there are about 1e-15 apart. The line at y = 5
    // proves that the branch was drawn at all.
    const end = -5 + 1e-14;
    draw(
      line(0, {
        segments: [
          [-10, 5, 10, 5],
          [-5, 0, end, 0],
        ],
      }),
    );
    expect([5, 0].map((y) => paper.hasInkAt(-5, y))).toEqual([true, false]);
  });

  describe('that form a circle', () => {
    // Both halves run from (-5, 0) to (5, 0), so joinHalves has to turn the second round before
    // adding it.
    const half = (sign: number, look: Partial<SketchBranch>): SketchBranch => {
      const angles = Array.from({ length: 101 }, (_, i) => (Math.PI * i) / 100);
      const points = angles.flatMap((t) => [-5 * Math.cos(t), sign * 5 * Math.sin(t)]);
      return line(0, { segments: [points], ...look });
    };

    test('are nowhere darker than others', () => {
      draw(...[1, -1].map((sign) => half(sign, { lineWidth: 10, lineOpacity: 0.5 })));
      expect(paper.getColorAt(5, 0)).toEqual(paper.getColorAt(0, 5));
      expect(paper.getColorAt(-5, 0)).toEqual(paper.getColorAt(0, 5));
    });

    test('have dashes of one length all around', () => {
      draw(...[1, -1].map((sign) => half(sign, { style: 'DASHED' })));
      const inked = Array.from({ length: 1000 }, (_, i) => {
        // Starts 0.1 past the place where the halves meet, so that neither meeting point falls
        // into the first or last run, which are dropped. A sample is about 0.63 pixels, so the
        // allowed difference is some 3 pixels.
        const angle = (Math.PI * i) / 500 + 0.1;
        return paper.hasInkAt(5 * Math.cos(angle), 5 * Math.sin(angle)) ? '1' : '0';
      });
      const runs = inked.join('').match(/1+|0+/g)!.slice(1, -1);
      const dashes = runs.filter((run) => run.startsWith('1')).map((run) => run.length);
      expect(dashes.length).toBeGreaterThan(30);
      expect(Math.max(...dashes) - Math.min(...dashes)).toBeLessThan(5);
    });
  });

  // Left where it is, a line at y = 0.01 would spread over two rows, about 80% and 20%. One opaque
  // pixel in the column shows that it was moved onto a row.
  test('of one pixel along an axis are sharp wherever they lie', () => {
    for (const y of [0, 0.01, 0.02, 0.035]) {
      draw(line(y, { lineWidth: 1, lineOpacity: 1 }));
      const { data } = paper.grapher.getImageData(100, 0, 1, 300);
      expect(data.filter((value, index) => index % 4 === 3 && value > 0)).toEqual(
        new Uint8ClampedArray([255]),
      );
    }
  });
});

describe('points', () => {
  const at = (points: [number, number][], more: Partial<SketchBranch> = {}): SketchBranch => ({
    graphMode: GraphMode.XYPOINT,
    segments: [points],
    poi: copyDefinedPOIs(points),
    showPoint: true,
    color: '#388c46',
    ...more,
  });

  test.for([
    ['as large as they are told', 18, 'POINT', 18],
    ['open, with a white middle', 18, 'OPEN', 19.6],
    ['hidden without a size', 0, 'POINT', 0],
  ] as const)('are %s', ([, pointSize, style, width]) => {
    draw(at([[0, 0]], { pointSize, style, pointOpacity: 1 }));
    // The white middle of an open point is opaque and counts as ink, so the row is measured right
    // across it, outline included.
    expect(Math.abs(countInk('row', 149) - width)).toBeLessThanOrEqual(1);
    if (style === 'OPEN') expect(paper.getColorAt(-0.025, 0.025)).toEqual([255, 255, 255]);
  });

  // Looks are found by the index in the whole list. If the point without a place were dropped
  // first, the one at -3 would take opacity 0 and vanish, and the one at 3 would take size 9 and
  // show.
  test('of a list have colours and sizes of their own, also behind one without a place', () => {
    const color = ['#000000', '#ff0000', '#0000ff'];
    const points: [number, number][] = [
      [Number.NaN, 0],
      [-3, 0],
      [3, 0],
    ];
    draw(at(points, { color, pointSize: [30, 9, 0], pointOpacity: [0, 1, 1] }));
    expect(paper.getColorAt(-3.025, 0.025)).toEqual([255, 0, 0]);
    expect(paper.hasInkAt(3, 0)).toBe(false);
  });
});
