/*
 * Checks how points are drawn, focused, spoken and hovered on a real page. Each test gets a fresh
 * paper, plots branches on it and ticks the grapher once, then reads the tabbable elements, the
 * alert text, the classes or the pixels. Drawing again on the same paper replaces the branches but
 * keeps focus and hover, which several tests rely on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { TestPaper } from './test-paper';

let paper: TestPaper;
beforeEach(() => {
  paper = new TestPaper();
});
afterEach(() => paper.remove());

const movable = (points: [number, number][], more: Partial<SketchBranch> = {}): SketchBranch => ({
  graphMode: GraphMode.XYPOINT_MOVABLE,
  segments: [points],
  color: '#6042a6',
  ...more,
});
const findStops = () => [...paper.root.querySelectorAll<HTMLElement>('.lmr-tabbable-point')];
const listStops = () => findStops().map((element) => element.getAttribute('lmr-mp-id'));
const getSpokenText = () => document.querySelector('.lmr-aria-alert')?.textContent;

function draw(...branches: SketchBranch[]) {
  paper.plot(branches);
  paper.grapher.tick(0);
}

test('points near the paper are drawn and can be reached by Tab, those farther out only while focused', () => {
  // The two outer places are 215 and 225 pixels from the origin, so the limit has to fall between
  // them.
  const at = (x: number) => movable([[x, 0]]);
  // Ten graph units are 200 pixels.
  draw(at(10.75));
  expect(listStops()).toEqual(['movable:[1,0]']);
  expect(findStops()[0].tabIndex).toBe(0);
  draw(at(11.25));
  expect(listStops()).toEqual([]);

  // The point must first be near the paper, or there would be no element to focus.
  draw(at(9));
  findStops()[0].focus();
  draw(at(11.25));
  expect(findStops()[0].ariaLabel).toContain('movable-point-off-screen-prompt');
});

test('a focused point tells its place once, and then every new one', () => {
  draw(movable([[1, 2]], { labels: ['P'] }));
  findStops()[0].focus();
  paper.grapher.tick(0);
  expect(findStops()[0].ariaLabel).toBe('P. X: 1. Y: 2.');
  // The first place is in the label of the focused element, so the alert stays empty and nothing
  // is said twice.
  expect(getSpokenText()).toBe('');
  draw(movable([[1, 2.5]], { labels: ['P'] }));
  expect(getSpokenText()).toBe('X: 1. Y: 2.5.');
  // Only what has changed is spoken: the new name, without the old place.
  draw(movable([[1, 2.5]], { labels: ['Q'] }));
  expect(getSpokenText()).toBe('Q');
});

test('the cursor tells along which axis a point of a table can be moved', () => {
  const { grapher } = paper;
  const drag = (dragX: boolean, dragY: boolean) => {
    draw(movable([[1, 2]], { tableId: '7', movablePointInfo: [{ index: 0, dragX, dragY }] }));
    return grapher.$.attr('class');
  };
  expect(drag(true, false)).not.toContain('mouse-over');
  // The hovered id is set once and outlasts the redraws, so only the allowed directions change the
  // class.
  grapher.movablePointsLayer.setHoveredId('movable:[1,0]');
  expect(drag(true, false)).toContain('lmr-mouse-over-movable-point-ew');
  expect(drag(false, true)).toContain('lmr-mouse-over-movable-point-ns');
  // Once the point is gone the class goes too, though nobody has reset the hovered id.
  draw();
  expect(grapher.$.attr('class')).not.toContain('mouse-over');
});

test('the core of a point grows under the pointer, faster and faster, and then rests', () => {
  vi.useFakeTimers();
  draw(movable([[0.5, 0.5]]));
  let redraws = 0;
  paper.grapher.events.observeEvent('redraw', () => redraws++);
  paper.grapher.movablePointsLayer.setHoveredId('movable:[1,0]');
  // Twenty frames are more than the growth needs, so the count below also shows that the redraws
  // stop.
  for (let frame = 0; frame < 20; frame++) {
    paper.grapher.tick(0);
    vi.advanceTimersByTime(17);
  }
  // The one that notices the pointer, and five that grow.
  expect(redraws).toBe(6);
  const { sx } = paper.grapher.getProjection().mathToPixels;
  // Nine pixels right of the centre the colour is that of the branch, #6042a6, so the grown core
  // reaches at least that far.
  expect(paper.getColorAt(0.5 + 9 / sx, 0.5)).toEqual([0x60, 0x42, 0xa6]);
  vi.useRealTimers();
});

test('labelled fixed points are only read, and hidden with the paper', () => {
  draw({
    graphMode: GraphMode.XYPOINT,
    segments: [[[1, 2]]],
    showLabel: true,
    labels: ['A'],
    poi: { defined: { x: [1], y: [2] } },
  });
  const [stop] = findStops();
  expect([stop.ariaRoleDescription, stop.ariaLabel]).toEqual(['point', 'A. X: 1. Y: 2.']);
  paper.settings.config.setProperty('graphpaper', false);
  paper.grapher.redrawAllLayers();
  paper.grapher.tick(0);
  // The element stays on the page but is hidden from screen readers and left out of the Tab order.
  expect([findStops()[0].ariaHidden, findStops()[0].tabIndex]).toEqual(['true', -1]);
});
