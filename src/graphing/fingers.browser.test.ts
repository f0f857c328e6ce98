/*
 * Drags on a test paper while a second finger rests elsewhere on the page, and checks that this
 * one neither moves nor ends anything. The same gesture runs twice, first from a movable point and
 * then from bare paper, so the point must be let go before the paper can be panned.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { GraphMode } from '#core/types/graphmode';
import { Hand, TestPaper } from './test-paper';

let paper: TestPaper;
beforeEach(() => {
  paper = new TestPaper();
});
afterEach(() => paper.remove());

test('a finger elsewhere on the page leaves a point, and then the paper, to the one that drags it', async () => {
  const { grapher } = paper;
  const hand = new Hand();
  const point = { x: [2], y: [1] };
  paper.plot([
    {
      ...{ graphMode: GraphMode.XYPOINT_MOVABLE, segments: [[[2, 1]]], color: '#000' },
      ...{ showPoint: true, poi: { defined: point } },
    },
  ]);
  grapher.tick(0);
  const elsewhere: [number, number] = [100, 330];
  /** The other finger is there first, moves, and leaves first. */
  const drag = async (x: number, y: number) => {
    await hand.touch('touchStart', elsewhere);
    await hand.touch('touchStart', elsewhere, [x, y]);
    await hand.touch('touchMove', [150, 330], [x + 20, y]);
    await hand.touch('touchEnd', [150, 330]);
    grapher.tick(0);
    await hand.touch('touchMove', [150, 330], [x + 40, y]);
    grapher.tick(0);
    await hand.touch('touchEnd');
  };
  // A graph unit has 20 pixels, and the origin is at 200, 150.
  await drag(240, 130);
  // The point at 2, 1 lies at pixel 240, 130. The list must match in length too, so an extra
  // action caused by the other finger would fail.
  expect(paper.actions).toMatchObject([
    { type: 'start-moving-point' },
    { type: 'on-move-point', screenPt: { x: 260, y: 130 } },
    { type: 'on-move-point', screenPt: { x: 280, y: 130 } },
    { type: 'stop-moving-point' },
  ]);
  await drag(100, 50);
  // 40 pixels to the right are two units, so both bounds fall by 2, from -10 and 10.
  expect(grapher.getCurrentViewport()).toMatchObject({ xmin: -12, xmax: 8 });
});
