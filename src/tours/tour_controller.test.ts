/*
 * Checks when a tour must move to a page of its own and which names start one. Each test builds a
 * controller with the given expressions but replaces the tour manager by spies, so only the calls
 * made to it are seen.
 */
import { expect, test, vi } from 'vitest';
import { makeCalculator } from '#main/controller/test-calculator';
import { TourController } from './tour_controller';

function make(latexes: string[]) {
  const items = latexes.map((latex, i) => ({ type: 'expression' as const, id: `${i + 1}`, latex }));
  const { controller } = makeCalculator(items);
  // Without a page, no row is in view.
  for (const item of controller.getAllItemModels()) item.renderShell = false;
  const tourManager = { currentTour: undefined, startTour: vi.fn(), stopTour: vi.fn() };
  const calculator = { controller, grapher: controller.grapher, tourManager };
  return { tourManager, tours: new TourController({ _calc: calculator } as never) };
}

test('a graph with much work in it, or with what the tour is about, is left alone', () => {
  const popups = (latexes: string[]) =>
    ['lists', 'restrictions', 'derivatives', 'constructor'].filter((name) =>
      make(latexes).tours.shouldPopupTour(name),
    );
  expect(popups(['y=x'])).toEqual([]);
  expect(popups(['a=\\left[1,2\\right]', 'y=x\\left\\{x<0\\right\\}'])).toEqual([
    'lists',
    'restrictions',
  ]);
  // Four items exceed the limit of three, which is tested before the name is looked up, so even
  // the unknown "constructor" counts.
  expect(popups(['1', '2', '3', '4']).length).toBe(4);
});

test('only tours that exist are started, and one that runs gives way', () => {
  const { tours, tourManager } = make(['y=x']);
  for (const name of [undefined, '', 'constructor', '__proto__']) tours.startTour(name, 'url');
  expect(tourManager.startTour).not.toHaveBeenCalled();
  // A running tour must be stopped first, because the tour manager ignores a start while one runs.
  Object.assign(tourManager, { currentTour: {} });
  tours.startTour('sliders', 'help');
  expect(tourManager.stopTour).toHaveBeenCalledBefore(tourManager.startTour);
});
