/*
 * Checks where labels end up on a small artificial screen, from the generators that list candidate
 * boxes to computePositions, which picks one box per label. Ink and controls are given as
 * rectangles, so expected sides and coordinates can be worked out by hand. The summed picture that
 * prices the ink is also tested by itself.
 */
import { expect, test } from 'vitest';
import type { Rect } from '#core/math/recttransformation';
import { LabelOrientation } from '#core/types/label-orientations';
import {
  computePositions,
  generateCandidatesForAngle,
  generateCandidatesForPoint,
  generateCandidatesForPolygon,
  generateCandidatesForSegment,
} from './automatic-label-placer';
import { IntegralImage } from './integral-image';

const SIZE = 200;

/** A screen of 200 by 200 pixels, with opaque ink in these rectangles. */
function makeEnv(ink: Rect[] = [], domObstructions: Rect[] = []) {
  // One cell stands for 2 by 2 pixels, the half scale at which scoring looks up ink; the 100s
  // below are half of SIZE and must change with it.
  const data = new Float64Array((SIZE / 2) ** 2);
  for (const { left, right, top, bottom } of ink) {
    // Ink needs even edges: a top of 97 would start at row 48.5, and y * 100 would then be 50
    // columns off.
    for (let y = top / 2; y < bottom / 2; y++)
      data.fill(255, y * 100 + left / 2, y * 100 + right / 2);
  }
  const env = {
    domObstructions,
    viewport: { left: 0, right: SIZE, top: 0, bottom: SIZE },
    integralImage: new IntegralImage({ width: 100, height: 100, data }),
  };
  return () => env;
}

const label = {
  ...{ pt_x: 100, pt_y: 100, pt_radius: 10, width: 40, height: 20 },
  ...{ nakedLabel: false, keepOrientation: false },
};

function place(env: ReturnType<typeof makeEnv>, ...requests: Partial<typeof label>[]) {
  const lists = requests.map((it) => generateCandidatesForPoint(env, { ...label, ...it }));
  return computePositions(lists);
}

test('any rectangle of a picture is summed up as if pixel by pixel', () => {
  const [width, height] = [7, 5];
  const values = Array.from({ length: width * height }, (_, i) => (i * 37) % 11);
  const image = new IntegralImage({ width, height, data: [...values] });
  // From -1 to beyond the far edges, some rectangles lie partly or wholly outside the picture,
  // which counts as 0.
  for (let left = -1; left <= width; left++) {
    for (let top = -1; top <= height; top++) {
      for (const [right, bottom] of [
        [left + 3, top + 2],
        [width + 4, height],
      ]) {
        const inside = values.filter((_, i) => {
          const [x, y] = [i % width, Math.floor(i / width)];
          return x >= left && x < right && y >= top && y < bottom;
        });
        const sum = inside.reduce((a, b) => a + b, 0);
        // A pixel covered in part counts in full: for left 2 and right 5, the edges 2.4 and 4.4
        // must still take in columns 2 to 4.
        expect(image.getSum({ left: left + 0.4, right: right - 0.6, top, bottom })).toBe(sum);
      }
    }
  }
});

const allOver = { left: 0, right: SIZE, top: 0, bottom: SIZE };
const onTheRight = { left: 112, right: 160, top: 60, bottom: 140 };

// Equal costs go to the side listed first, hence 'right' on clear paper. Ink under the whole right
// box costs about 1,000, far more than the 20 that loyalty is worth. At pt_x 185 that box has 760
// pixels off the screen at 10 each, so even full ink at the left is cheaper.
test.for<[what: string, ink: Rect[], request: object, orientation: string]>([
  ['right of its point on clear paper', [], {}, 'right'],
  ['away from a curve at its right', [onTheRight], {}, 'left'],
  ['on its side while that costs little more', [], { priorOrientation: 'bl' }, 'bl'],
  [
    'on another side when its own is drawn over',
    [onTheRight],
    { priorOrientation: 'right' },
    'left',
  ],
  [
    'on its side over a curve until it may move',
    [onTheRight],
    { priorOrientation: 'right', keepOrientation: true },
    'right',
  ],
  ['inside the screen, even on ink', [allOver], { pt_x: 185 }, 'left'],
  ['on a point that is not drawn', [], { nakedLabel: true }, 'center'],
  ['above when the user wants it there', [allOver], { enforceOrientation: 'above' }, 'above'],
  [
    'on the best of the sides that the user allows',
    [{ ...onTheRight, top: 96 }],
    { enforceOrientation: 'auto_right' },
    'tr',
  ],
  ['by itself when the user wants what nobody knows', [], { enforceOrientation: 'north' }, 'right'],
])('a label stands %s', ([, ink, request, orientation]) => {
  expect(place(makeEnv(ink), request)[0].orientation).toBe(orientation);
});

test('every side that can be asked for has a place', () => {
  for (const enforceOrientation of Object.values(LabelOrientation)) {
    expect(place(makeEnv(), { enforceOrientation } as object)).toHaveLength(1);
  }
});

test('labels keep clear of controls and of each other', () => {
  const control = { left: 110, right: 200, top: 0, bottom: 200 };
  // The first label takes 'tl' rather than 'left', as it overlaps less of the boxes that the
  // second may still choose: 569 / 8 against 912 / 8. The second then finds 'left' free.
  const [first, second] = place(makeEnv([], [control]), { pt_y: 95 }, { pt_y: 105 });
  expect(first.right).toBeLessThanOrEqual(110);
  expect(second.right).toBeLessThanOrEqual(110);
  const isApart = first.bottom <= second.top || second.bottom <= first.top;
  expect(isApart || first.right <= second.left || second.right <= first.left).toBe(true);
});

test('a label turns about its point', () => {
  // The label of 40 by 20 becomes 20 wide and 40 high, with its middle 10 + 3 + 20 = 33 below the
  // point.
  const [box] = place(makeEnv(), { rotation: Math.PI / 2, enforceOrientation: 'right' } as object);
  // A quarter turn clockwise takes the right side to below: 13 pixels from the point.
  expect(box).toMatchObject({ left: 90, right: 110, top: 113, bottom: 153 });
});

test('the surroundings are not read when no label has a choice', () => {
  const fail = () => {
    throw new Error('The canvas was read.');
  };
  // Keeping a prior side leaves one candidate, and scoring returns before it asks for the
  // surroundings.
  const request = { ...label, keepOrientation: true, priorOrientation: 'left' };
  expect(computePositions([generateCandidatesForPoint(fail, request)])[0].orientation).toBe('left');
});

const shape = { width: 30, height: 10, keepOrientation: false };

test.for<[slope: string, x2: number, y2: number, a: [number, number], b: [number, number]]>([
  // The left and top of the two boxes at the middle, 5 pixels from the line
  ['level', 160, 100, [85, 85], [85, 105]],
  ['steep', 100, 160, [105, 125], [65, 125]],
])('the label of a %s segment stands beside its middle', ([, x2, y2, ...expected]) => {
  const segment = { pt_x1: x2 === 100 ? 100 : 40, pt_y1: 100, pt_x2: x2, pt_y2: y2 };
  const candidates = generateCandidatesForSegment(makeEnv(), { ...shape, ...segment });
  expect(candidates.slice(0, 2).map(({ left, top }) => [left, top])).toEqual(expected);
  // Five anchors with two sides each; the names must differ, since a prior place is found again by
  // its name.
  expect(new Set(candidates.map(({ orientation }) => orientation)).size).toBe(10);
});

test('a slanting segment has its labels on its two sides', () => {
  const segment = { pt_x1: 50, pt_y1: 50, pt_x2: 150, pt_y2: 150 };
  const [first, second] = generateCandidatesForSegment(makeEnv(), { ...shape, ...segment });
  // The gap of 5 along the normal is 3.54 on each axis, so the nearest corners are at 96.46,
  // 103.54 and 103.54, 96.46 before rounding.
  expect([first.right, first.top]).toEqual([96, 104]);
  expect([second.left, second.bottom]).toEqual([104, 96]);
});

test('the labels of an angle and of a polygon stand inside', () => {
  const angle = {
    ...{ pt_x: 100, pt_y: 100, startAngle: 0, endAngle: Math.PI / 2 },
    ...{ isRightAngle: true, radius: 10 },
  };
  const [inAngle] = generateCandidatesForAngle(makeEnv(), { ...shape, ...angle });
  expect(inAngle.left).toBeGreaterThan(100);
  expect(inAngle.top).toBeGreaterThan(100);
  // The first corner is repeated at the end; counted twice, it would pull the middle away from
  // 100, 100.
  const path = [50, 50, 150, 50, 150, 150, 50, 150, 50, 50];
  const polygon = generateCandidatesForPolygon(makeEnv(), { ...shape, path });
  expect(computePositions([polygon])[0]).toMatchObject({
    left: 85,
    right: 115,
    top: 95,
    bottom: 105,
  });
});
