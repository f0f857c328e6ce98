/*
 * Drags rows through a real controller with simulated mouse events, and checks the order, the
 * place of the floating row and the scrolling. The page is built by hand: on each change of the
 * controller the boxes are made anew from the item models, so what the drag code measures follows
 * the list it has just reordered. A test opens a list, drags, looks at the state in between if it
 * needs to, and then drops. Since all rows are equally high and the list starts at the window's
 * top, each expected result can be worked out from the pixels.
 */
import { afterEach, expect, test } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { makeCalculator } from '#main/controller/test-calculator';
import '#touchtracking';

afterEach(() => document.querySelector('.test-root')?.remove());

/** So high are all rows; pixels, as all positions. */
const ROW = 100;

/** A list that shows its items as empty boxes. */
function open(items: ItemState[], panelHeight = 2000) {
  const calculator = makeCalculator(items);
  const { controller } = calculator;
  const root = document.createElement('div');
  root.className = 'test-root';
  root.style.cssText = 'position:fixed;top:0;left:0';
  root.innerHTML = `
    <div class="lmr-exppanel" style="width:200px;height:${panelHeight}px;overflow-y:auto">
      <div class="lmr-expressionlist" style="position:relative"></div>
    </div>`;
  document.body.append(root);
  const [panel] = root.getElementsByClassName('lmr-exppanel');
  const [list] = root.getElementsByClassName('lmr-expressionlist');
  const box = (className: string) => {
    const element = document.createElement('div');
    element.className = className;
    element.style.height = `${ROW}px`;
    return element;
  };
  controller.subToChanges(() => {
    const rows = controller.getAllItemModels().flatMap((item) => {
      // An item inside a collapsed folder must not keep the view from an earlier pass, since a
      // drag takes an item with a view for one that can be measured.
      item.lmrView = undefined;
      if (item.isHiddenFromUI) return [];
      const row = box('lmr-expressionitem');
      // Only the lookup of the root node is provided, which is enough for measuring; the cast
      // hides that the rest of a view is absent.
      item.lmrView = { findRootNode: () => row } as never;
      return [row];
    });
    // Exchanging the rows can move the scroll position, so it is read before and written back at
    // the end.
    const { scrollTop } = panel;
    list.replaceChildren(...rows);
    if (controller.isDragDropActive()) {
      const floating = box('lmr-drag-container');
      // Out of the flow, the floating box takes no room among the rows and does not push them
      // down.
      floating.style.position = 'absolute';
      list.append(floating);
    }
    panel.scrollTop = scrollTop;
  });
  controller.setRootElt(root);
  controller.dispatch({ type: 'render' });

  const mouse = (type: string, clientY: number) =>
    panel.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX: 10, clientY }));
  /** Takes the row in its middle and moves it by so many pixels. */
  const drag = (id: string, ...ways: number[]) => {
    const { top } = controller.getItemRootNodeById(id)!.getBoundingClientRect();
    // The grab point lies half a row below the upper edge, so the pointer is always 50 pixels
    // under the edge that is compared with other rows.
    const start = top + ROW / 2;
    mouse('mousedown', start);
    controller.dispatch({ type: 'start-dragdrop', id, grabY: start, mouseY: start });
    // Each way counts from the grab point and not from the step before: 60, 20, 0 goes down and
    // returns to the start.
    for (const way of ways) mouse('mousemove', start + way);
    return start + ways.at(-1)!;
  };
  const drop = (y: number) => mouse('mouseup', y);
  // Writes a row in a folder as folder/row, so one text shows both order and membership.
  const getOrder = () =>
    controller
      .getAllItemModels()
      .map((item) => ('folderId' in item && item.folderId ? `${item.folderId}/` : '') + item.id)
      .join(' ');
  return { ...calculator, panel, drag, drop, getOrder };
}

const row = (id: string, folderId = ''): ItemState => ({ type: 'expression', id, folderId });
const folder = (id: string, collapsed = false): ItemState => ({ type: 'folder', id, collapsed });
const inFolder = [row('a'), folder('f'), row('b', 'f'), row('c', 'f'), row('d')];

// The floating edge lies 2 pixels below the pure movement. Row b, at 100, moved by -40 has its
// edge at 62, still below the middle of a at 50, and stays; by -60 it is at 42 and takes the place
// of a.
test.for<[items: ItemState[], id: string, way: number | number[], order: string]>([
  [[row('a'), row('b'), row('c')], 'b', -40, 'a b c'],
  [[row('a'), row('b'), row('c')], 'b', -60, 'b a c'],
  [[row('a'), row('b'), row('c')], 'a', 160, 'b c a'],
  [inFolder, 'a', 60, 'f f/a f/b f/c d'],
  [inFolder, 'd', -60, 'a f f/b f/d f/c'],
  [inFolder, 'd', -20, 'a f f/b f/c f/d'],
  [inFolder, 'c', 8, 'a f f/b f/c d'],
  [inFolder, 'c', [60, 20, 0], 'a f f/b f/c d'],
  [inFolder, 'c', 60, 'a f f/b d c'],
  [inFolder, 'b', [60, 105], 'a f f/c f/b d'],
  [[row('a'), folder('f', true), row('b', 'f'), row('c')], 'a', 60, 'f f/b a c'],
  [[folder('f', true), row('a', 'f'), row('b'), row('c')], 'c', -100, 'f f/a c b'],
  [[row('a'), folder('f'), row('b', 'f')], 'b', -60, 'a b f'],
  [[row('a'), folder('f'), row('b')], 'a', [60, 140], 'f f/a b'],
  [[row('a'), folder('f'), row('b')], 'a', [60, 20], 'a f b'],
  [[row('a'), folder('f')], 'a', [60, 160], 'f a'],
  [[folder('f'), row('a')], 'a', [-20, -60], 'f f/a'],
  [[folder('f'), row('a')], 'a', 20, 'f a'],
  [[folder('f'), row('a'), row('b')], 'b', -200, 'f f/b a'],
  [[row('a'), row('b'), folder('f'), row('c')], 'a', 200, 'b f f/a c'],
  [[row('a'), folder('f'), row('b')], 'b', -148, 'a b f'],
  [[folder('f'), row('a', 'f'), row('b')], 'f', 60, 'b f f/a'],
  [[folder('g'), row('x'), ...inFolder], 'g', 260, 'g x a f f/b f/c d'],
])('in %j, row %s moved by %s pixels gives %s', ([items, id, way, order]) => {
  const { controller, drag, drop, getOrder } = open(items);
  drop(drag(id, ...[way].flat()));
  expect(getOrder()).toBe(order);
  expect([controller.isDragDropActive(), controller.getSelectedItem()?.id]).toEqual([false, id]);
});

test('the floating row stays with the list', () => {
  const { controller, drag, drop } = open([row('a'), row('b'), row('c')]);
  const getTop = () => controller.getRawDragState()?.itemTop;
  drag('b', 10);
  // The row starts at 100, is moved by 10 and gets the 2 pixels of offset.
  expect(getTop()).toBe(112);
  drop(drag('b', -900));
  drag('b', -900);
  expect(getTop()).toBe(-ROW / 2);
  drop(drag('b', 900));
  drag('b', 900);
  // The lower limit is the list's height less one row, 300 - 100; the upper one lets half a row
  // stick out.
  expect(getTop()).toBe(2 * ROW);
  drop(0);
});

test('the list scrolls while the pointer is beyond its edge, and rows in view are found', async () => {
  const items = Array.from({ length: 30 }, (_, index) => row(String(index)));
  const { controller, panel, drag, drop } = open(items, 450);
  const getView = () => [
    controller.findFirstVisibleItem()?.id,
    controller.getFirstFullyVisibleItem()?.id,
    controller.findLastVisibleItem()?.id,
  ];
  expect(getView()).toEqual(['0', '0', '4']);
  panel.scrollTop = 1040;
  // Rows 10 and 14 are cut by the edges of the view from 1040 to 1490, so the first full one is
  // 11.
  expect(getView()).toEqual(['10', '11', '14']);
  // More than the panel can scroll; the browser stops at 3000 - 450 = 2550.
  panel.scrollTop = 30 * ROW;
  expect(getView()).toEqual(['25', '26', '29']);

  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve));
  await frame();
  const y = drag('27', -400);
  const start = panel.scrollTop;
  await frame();
  // Row 27 is grabbed at 200, so the pointer ends at -200, and one frame scrolls by 200 * 450 /
  // 900 = 100 pixels.
  expect(start - panel.scrollTop).toBeCloseTo((-y * 450) / 900, 0);
  drop(y);
  const end = panel.scrollTop;
  await frame();
  // A frame that was still scheduled at the drop must not scroll any more.
  expect(panel.scrollTop).toBe(end);
});

test('the list stays where it is when another finger selects something on the paper', () => {
  const items = Array.from({ length: 30 }, (_, index) => row(String(index)));
  const { controller, panel, drag, drop } = open(items, 450);
  const y = drag('1', 10);
  // Row 20 lies at 2000, far below the view, while the pointer at 160 is too far from the edges to
  // scroll by itself.
  controller.dispatch({ type: 'set-selected-id', id: '20' });
  expect(panel.scrollTop).toBe(0);
  drop(y);
});
