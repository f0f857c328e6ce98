/*
 * Shows clickable curves and images on a test paper and checks their Tab stops, labels, clicks by
 * key, and hover and press states. A new paper is made and monitored for touches before each test
 * and removed after it. `show` gives the paper its item models, answers for the curves, images and
 * plotted lines, and then ticks once. Only after that do the tests look for stops or ask the layer
 * how an object should be drawn.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import type { ImageModel } from '#graphing-calc/models/image';
import { TestController } from '#graphing-calc/models/test-controller';
import { monitor } from '#touchtracking';
import { Hand, line, TestPaper } from './test-paper';

let paper: TestPaper;
beforeEach(() => {
  paper = new TestPaper();
  monitor(paper.root);
});
afterEach(() => paper.remove());

const describe = (description: string) => ({
  clickableInfo: { enabled: true, description, rules: [] },
});

/** Two clickable curves, a plain one, and images that can be clicked. */
function show() {
  // The index sets the flags: 'Hidden' (2) must get no stop, while 'Secret' (3) still gets one.
  // The first image has an empty description and keeps an empty label, since images have no other
  // name to fall back on.
  const images = ['', 'Door', 'Hidden', 'Secret'].map((name, index) => ({
    ...{ type: 'image', id: `image ${name}`, image_url: '', ...describe(name) },
    ...{ hidden: index === 2, secret: index === 3 },
  }));
  // The ids are '1', '2' and '3'. The third curve has no `clickableInfo`, so it must be missing
  // from the stops.
  const curves = [describe('Up'), describe('Down'), {}].map((more, index) => ({
    ...{ type: 'expression', id: String(index + 1), ...more },
  }));
  paper.items = new TestController([...curves, ...images] as ItemState[]);
  for (const { id } of curves) paper.items.answer(id, { expression_type: 'X_OR_Y' });
  for (const { id } of images) {
    paper.grapher.graphImages.set(id, paper.items.getItemModel(id) as ImageModel);
  }
  paper.plot([line(1)], [line(-1)], [line(3)]);
  paper.grapher.tick(0);
}

const findStops = () => [...paper.root.querySelectorAll<HTMLElement>('[lmr-clickableobject-id]')];

test('every visible object is a Tab stop that says what it is and can be clicked by key', async () => {
  show();
  expect(findStops().map((stop) => [stop.ariaLabel, stop.tabIndex])).toEqual([
    ['Up', 0],
    ['Down', 0],
    ['', 0],
    ['Door', 0],
    ['Secret', 0],
  ]);
  // Focus alone is enough here: `hoveredId` is never set in this test.
  findStops()[1].focus();
  expect(paper.grapher.clickableObjectsLayer.shouldDrawHovered('2')).toBe(true);
  const hand = new Hand();
  await hand.hold('Enter');
  await hand.letGo('Enter');
  expect(paper.actions).toEqual([{ type: 'clickable-item-clicked', id: '2' }]);
  findStops()[1].blur();
  expect(paper.grapher.clickableObjectsLayer.shouldDrawHovered('2')).toBe(false);
});

test('while one object is pressed no other looks hovered, and what is no object any more loses both', () => {
  show();
  const { clickableObjectsLayer: layer, $ } = paper.grapher;
  layer.setHoveredId('1');
  expect([layer.shouldDrawHovered('1'), layer.shouldDrawPressed('1')]).toEqual([true, false]);
  // The pointer is still over '1', but a press on '2' takes the hovered look from it.
  layer.setPressedId('2');
  expect([layer.shouldDrawHovered('1'), layer.shouldDrawPressed('2')]).toEqual([false, true]);
  paper.grapher.tick(0);
  expect($.hasClass('lmr-mouse-over-clickable-object')).toBe(true);

  for (const id of ['1', '2']) paper.grapher.hide(id);
  paper.grapher.redrawAllLayers();
  paper.grapher.tick(0);
  expect([layer.hoveredId, layer.pressedId]).toEqual([undefined, undefined]);
  expect($.hasClass('lmr-mouse-over-clickable-object')).toBe(false);
});
