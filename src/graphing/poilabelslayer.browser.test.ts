/*
 * Tests the labels beside points in a real browser, because their size, side, colour and focus
 * come from layout and styles. A test plots branches on a new `TestPaper`, sets what a pointer or
 * finger would set on the layer, such as `hoveredPOI` or `traceInfo`, and calls `draw`. It then
 * reads the elements back from the page through `labels`. State on the layer outlives a `draw`, so
 * a test can draw several times and follow one label through changes of its graph. Tests that need
 * an item behind the graph add it with `addItem` before they draw.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '#styles/main.css';
import type { ExpressionState } from '#core/graphing-calc/json/expression';
import { POIType } from '#core/math/poi-type';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { TestController } from '#graphing-calc/models/test-controller';
import type { Action } from '#main/controller/actions';
import type { POI } from './poi';
import { line, TestPaper } from './test-paper';

let paper: TestPaper;
beforeEach(() => {
  // From -10 to 10 across, 20 pixels a unit
  paper = new TestPaper();
});
afterEach(() => paper.remove());

/** A plotted point with a label. */
function labelled(
  x: number,
  y: number,
  label = '',
  more: Partial<SketchBranch> = {},
): SketchBranch {
  // An empty `label` makes the layer show the coordinates instead. `more` is spread last, so a
  // test can replace any of these defaults, as the list with two points does with its segments and
  // colours.
  return {
    ...{ graphMode: GraphMode.XYPOINT, segments: [[[x, y]]], color: '#c74440', showPoint: true },
    ...{ showLabel: true, labels: [label], poi: { defined: { x: [x], y: [y] } } },
    ...more,
  };
}

/**
 * Without arguments the graphs stay as they are and only the layers are drawn again, which is how
 * a test shows the effect of a changed hover, trace or open point.
 */
function draw(...sketches: SketchBranch[][]) {
  if (sketches.length > 0) paper.plot(...sketches);
  paper.grapher.redrawAllLayers();
  paper.grapher.tick(0);
}

const layer = () => paper.grapher.poiLabelsLayer;
const labels = () => [...paper.root.querySelectorAll<HTMLElement>('.lmr-poi-label')];
/**
 * The exclamation marks mean that a missing sketch or type shows up only as an error further on in
 * the test.
 */
const getPOI = (id: string, type: POIType): POI =>
  paper.grapher
    .getGraphSketch(id)!
    .getPOI()
    .find((poi) => poi.type === type)!;

/** Thin blanks stand between the parts of a formula. */
const getText = (label: HTMLElement) => label.textContent!.replace(/[\u2005\u2006\u205f]/g, '');

// Only a closed pair of backticks makes a formula. A single one stays in the text as typed, even
// after a complete pair, as in the last row, which has one formula and a literal backtick.
test.for<[label: string, text: string, formulas: number]>([
  ['plain  <b>text</b>', 'plain  <b>text</b>', 0],
  ['`x^2`', 'x2', 1],
  ['area `x^2` of `y`.', 'area x2 of y.', 2],
  ['5` wide', '5` wide', 0],
  ['a `b` `c', 'a b `c', 1],
])('the label %s reads "%s"', ([label, text, formulas]) => {
  draw([labelled(1, 1, label)]);
  const [element] = labels();
  expect(getText(element)).toBe(text);
  expect(element.querySelectorAll('.lmr-mf')).toHaveLength(formulas);
});

test.for([
  ['area `x` (3)', 'ltr'],
  ['השטח `x` (3)', 'rtl'],
])('%s is read as %s, with a blank on both sides of the formula', ([label, direction]) => {
  draw([labelled(1, 1, label)]);
  const [first, formula, last] = labels()[0].querySelectorAll('.lmr-label-content > span > span');
  // An element's own box would not show where its blank lies, so a range around the single
  // character at `at` is measured.
  const measureBlank = ({ firstChild: text }: Element, at: number) => {
    const range = document.createRange();
    range.setStart(text!, at);
    range.setEnd(text!, at + 1);
    return range.getBoundingClientRect();
  };
  // Both first words have four letters, so the blank is at index 4 of the first part and at index
  // 0 of the last.
  const blanks = [measureBlank(first, 4), measureBlank(last, 0)];
  // Read from right to left, the first part stands to the right of the formula, so the two blanks
  // swap their places on the screen.
  const [left, right] = direction === 'ltr' ? blanks : blanks.reverse();
  const { left: start, right: end } = formula.getBoundingClientRect();
  // A blank that had collapsed or moved to the wrong end of its part would leave a distance other
  // than 0 here.
  expect([left.right - start, right.left - end].map(Math.round)).toEqual([0, 0]);
});

test('without a text the label shows the coordinates, as exact as the paper', () => {
  // At 20 pixels a unit, 2e-9 is far below a pixel and shows as 0, while a multiple of π keeps its
  // symbol.
  draw([labelled(Math.SQRT2, -1 / 3)], [labelled(2 * Math.PI, 0)], [labelled(1, 2e-9)]);
  expect(labels().map(getText)).toEqual(['(1.414,−0.333)', '(2π,0)', '(1,0)']);
});

test('a trace shows, legibly, the value that belongs to the number shown, or that there is none', () => {
  // The hole at 0 is the case where there is no value to show.
  const fn = (x: number) => (x === 0 ? Number.NaN : 2 * x);
  draw([line(0, { compiled: { fn } as never })]);
  const sketch = paper.grapher.getGraphSketch('1')!;
  const trace = (x: number) => {
    // The true value at 1.00049 is 2.00098. The label shortens x to 1 and has to show 2, which is
    // the value at the number shown.
    layer().traceInfo = { sketch, branch: 0, pt: { x, y: 2 * x } };
    draw();
    const [label] = labels();
    return [getText(label), label.classList.contains('lmr-hole')];
  };
  expect(trace(1.00049)).toEqual(['(1,2)', false]);
  expect(trace(0)).toEqual(['(0,undefined)', true]);

  const { color, opacity } = getComputedStyle(labels()[0]);
  // The text is translucent grey on white, so the grey that is seen is 255 - opacity * (255 -
  // grey). Black at an opacity of 0.5 would give 127.5, which is above the limit of 0x77 = 119 and
  // too light.
  const [grey] = color.match(/\d+/g)!.map(Number);
  // Lighter greys have a contrast of less than 4.5 to the white behind them.
  expect(255 - Number(opacity) * (255 - grey)).toBeLessThan(0x77);
  layer().traceInfo = undefined;
  draw();
  expect(labels()).toEqual([]);
});

test('where a trace stops at a zero, its label says 0', () => {
  draw([line(0, { compiled: { fn: (x: number) => x * x - 2 } as never })]);
  const sketch = paper.grapher.getGraphSketch('1')!;
  // In floating point the square of `Math.SQRT2` less 2 is about 4.4e-16. The type `ZERO` tells
  // the label that the point is a zero all the same.
  layer().traceInfo = { sketch, branch: 0, pt: { x: Math.SQRT2, y: 0 }, type: POIType.ZERO };
  draw();
  expect(labels().map(getText)).toEqual(['(1.414,0)']);
});

test('while a finger traces, the label stands above it', () => {
  draw([line(0)]);
  const sketch = paper.grapher.getGraphSketch('1')!;
  layer().traceInfo = { sketch, branch: 0, pt: { x: 0, y: 0 }, isUnderFinger: true };
  draw();
  const [label] = labels();
  const [point, text] = [label, label.querySelector('.lmr-label')!];
  const { bottom } = text.getBoundingClientRect();
  // The element of the label sits at the point itself, so this is the free space between the point
  // and the lower edge of the text.
  expect(point.getBoundingClientRect().top - bottom).toBeGreaterThan(30);
});

test('labels have the colours of their points and go with them', () => {
  const list = labelled(1, 1, '', {
    ...{
      color: ['#112233', '#445566'],
      labels: ['a', 'b'],
      segments: [
        [
          [1, 1],
          [2, 2],
        ],
      ],
    },
    poi: { defined: { x: [1, 2], y: [1, 2] } },
  });
  // 15 and 25 pixels beside the paper
  draw([list], [labelled(10.75, 0, 'near')], [labelled(11.25, 0, 'far')]);
  // The paper ends at x = 10. The margin around it keeps the label that is 15 pixels outside and
  // drops the one that is 25 pixels outside.
  expect(labels().map(getText)).toEqual(['a', 'b', 'near']);
  const colors = labels().map((label) => getComputedStyle(label).color);
  expect(colors.slice(0, 2)).toEqual(['rgb(17, 34, 51)', 'rgb(68, 85, 102)']);
  // Both labels of the list belong to graph 1 and must vanish together.
  paper.grapher.hide('1');
  draw();
  expect(labels().map(getText)).toEqual(['near']);
});

test('the outline of a label has the colour of the paper', () => {
  paper.settings.config.setProperty('backgroundColor', '#123456');
  draw([labelled(1, 1, 'a')]);
  const colors = getComputedStyle(labels()[0]).textShadow.match(/rgb\([^)]*\)/g);
  // The outline consists of several shadows, and the set reduces them to their distinct colours,
  // of which there may be just one.
  expect(new Set(colors)).toEqual(new Set(['rgb(18, 52, 86)']));
});

test('the coordinates of a point show while it is hovered or open and its graph is there', () => {
  const zeros = { x: [1, 3], y: [0, 0] };
  draw([line(2, { poi: { zeros } })]);
  const [first, second] = paper.grapher.getGraphSketch('1')!.getPOI();
  const show = () => {
    draw();
    // The pattern stops at the next hyphen, so the class `lmr-mouse-over-closed-poi` is reported
    // as `lmr-mouse-over-closed`.
    const cursor = paper.grapher.$[0].className.match(/lmr-mouse-over-\w+/)?.[0];
    return [
      ...labels().map((label) => `${getText(label)} ${label.matches('.lmr-opened')}`),
      cursor,
    ];
  };
  layer().openPOI(first);
  layer().hoveredPOI = second;
  expect(show()).toEqual(['(1,0) true', '(3,0) false', 'lmr-mouse-over-closed']);
  // A point that is both open and hovered must have one label, not two.
  layer().hoveredPOI = first;
  expect(show()).toEqual(['(1,0) true', 'lmr-mouse-over-opened']);
  layer().hoveredPOI = second;
  paper.grapher.hide('1');
  // Without its graph no label and no cursor class remain. The drawing also forgets that the point
  // was open, so showing the graph again would not open it.
  expect(show()).toEqual([undefined]);
  expect(layer().isOpenPOI(first)).toBe(false);
});

test('under a pointer that rests, coordinates follow their point as long as there is one', () => {
  const drawZeros = (...x: number[]) =>
    draw([line(2, { poi: { zeros: { x, y: x.map(() => 0) } } })]);
  drawZeros(0.5, 1);
  layer().hoveredPOI = paper.grapher.getGraphSketch('1')!.getPOI()[1];
  // The hovered zero starts at 1 and is followed to 1.2 and then to 1.4. In the last step 1.8 is
  // the nearest zero left, but it was there before as a different point, so the label goes.
  const shown = [
    [0.6, 1.2],
    [0.7, 1.4, 1.8],
    [0.7, 1.8],
  ].map((zeros) => {
    drawZeros(...zeros);
    return labels().map(getText);
  });
  expect(shown).toEqual([['(1.2,0)'], ['(1.4,0)'], []]);
});

test('a label that opens on demand is hidden until then', () => {
  draw([labelled(1, 1, 'secret', { interactiveLabel: true })]);
  expect(labels()).toEqual([]);
  layer().openPOI(getPOI('1', POIType.LABEL));
  draw();
  expect(labels().map(getText)).toEqual(['secret']);
});

test('a label keeps its side until the graph has settled, then it leaves the curves', () => {
  const getSide = () => {
    const [label] = labels();
    const box = label.querySelector('.lmr-label')!.getBoundingClientRect();
    const point = label.getBoundingClientRect();
    // The label is on the left when its middle lies to the left of the point.
    return (box.left + box.right) / 2 < point.left ? 'left' : 'right';
  };
  // Without grid and axes, no line of the paper can influence the choice of side.
  paper.settings.setProperties({ showGrid: false, showXAxis: false, showYAxis: false });
  draw([labelled(5, 5, 'label')]);
  expect(getSide()).toBe('right');
  // The polygon starts at 5.2, four pixels to the right of the point, and so lies under a label on
  // the right.
  const polygon = { graphMode: GraphMode.POLYGONFILL, segments: [[5.2, 0, 9, 0, 9, 9, 5.2, 9]] };
  draw([labelled(5, 5, 'label')], [{ ...polygon, fillOpacity: 1, color: '#000' }]);
  expect(getSide()).toBe('right');
  layer().markLabelsDirty();
  draw();
  // The label glides to its new place.
  return vi.waitFor(() => expect(getSide()).toBe('left'));
});

function addItem(more: Partial<ExpressionState>) {
  paper.items = new TestController([{ type: 'expression', id: '1', ...more }]);
  // An editable label is dropped when its item is known not to be a single point, so the item
  // needs this answer.
  paper.items.answer('1', { expression_type: 'SINGLE_POINT' });
}

test.for([
  ['MATH', '`x`', '+1/2', '`x+\\frac{1}{2}`'],
  ['TEXT', 'x', ' and y', 'x and y'],
] as const)('a label in mode %s is edited on the paper', async ([mode, label, typed, result]) => {
  addItem({ label, editableLabelMode: mode });
  const { controller } = paper.grapher;
  let isFocused = false;
  // These stand in for the program around the paper: the field learns from them whether it has the
  // focus, and typed text reaches the item only through `dispatch`.
  Object.assign(controller, {
    getItemEditableLabelMode: () => mode,
    isFocusLocationFocused: () => isFocused,
    dispatch: (action: Action) => {
      paper.actions.push(action);
      if (action.type === 'set-focus-location') isFocused = true;
      if (action.type === 'blur-focus-location') isFocused = false;
      const item = paper.items.getItemModel('1');
      if (action.type === 'set-item-label' && item?.type === 'expression')
        item.label = action.label;
    },
  });
  draw([labelled(2, 2, label, { editableLabel: true })]);
  const field = paper.root.querySelector('.lmr-editable-label-border')!;
  const box = field.getBoundingClientRect();
  const place = { x: (box.left + box.right) / 2 - 10, y: (box.top + box.bottom) / 2 - 10 };
  expect(layer().getInteractiveLabelUnderPoint(place)?.type).toBe('editable-label');
  await userEvent.click(field.querySelector('input, .lmr-math-field')!);
  // The End key puts the cursor behind the existing text, so that the typed characters are
  // appended.
  await userEvent.keyboard(`{End}${typed}`);
  expect(paper.items.getItemModel('1')).toMatchObject({ label: result });
  const location = { type: 'editable-label', id: '1' };
  expect(paper.actions).toContainEqual({ type: 'set-focus-location', location });
});

test('the label of a hidden point that can be dragged takes hold of it', () => {
  addItem({ hidden: true, label: 'drag me' });
  // Dragging by the label is offered only for an item that is hidden and can be dragged, hence
  // both settings.
  Object.assign(paper.items.getItemModel('1')!, { reconciledDragMode: 'XY' });
  draw([labelled(2, 3, 'drag me', { nakedLabel: true, showPoint: false })]);
  const point = paper.grapher.getProjection().map_pt({ x: 2, y: 3 });
  expect(layer().getInteractiveLabelUnderPoint(point)).toMatchObject({
    type: 'draggable-label',
    label: { x: 2, y: 3 },
  });
  // The place of the point itself is inside the box of its label, and 60 pixels to the right is
  // beyond it.
  expect(layer().getInteractiveLabelUnderPoint({ x: point.x + 60, y: point.y })).toBeUndefined();
});
