/*
 * Builds labels in a real page and checks the drawing commands made from them, since the places
 * come from the browser's own layout. Most tests fill the shared `label` and call `convert`, which
 * measures it at that moment, so the content must be complete before the call. The outlines of
 * brackets are compared with what the browser itself fills, and `readPath` is also tried directly
 * on short paths.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import '#styles/main.css';
import { MathFieldInterface } from '#lib/math-field';
import { computeDrawingCommandsForDOMLabel } from './canvas-labels';
import { readPath } from './canvas-labels/outline';

let label: HTMLElement;
beforeEach(() => {
  label = document.createElement('div');
  label.style.cssText =
    'position: absolute; left: 20px; top: 30px; font-size: 20px; color: #123456';
  document.body.append(label);
});
afterEach(() => label.remove());

/**
 * Not at zero, so that a command which forgets to subtract the point is noticed.
 */
const place = { pointCenterX: 10, pointCenterY: 10, hasOutline: true };
const convert = () => computeDrawingCommandsForDOMLabel(label, place);

test('a fraction in brackets becomes two brackets, texts and a line between them', () => {
  MathFieldInterface.makeStatic(label).latex('\\left(\\frac{a}{\\sqrt{b}}\\right)');
  const commands = convert();
  const texts = commands.flatMap((it) => (it.type === 'text' ? [it] : []));
  expect(texts.map(({ text }) => text)).toEqual(['a', 'b']);
  expect(texts[0]).toMatchObject({ hasOutline: true, color: 'rgb(18, 52, 86)' });
  expect(texts[0].font).toMatch(/^italic 18px "Lumaro Math"/);
  // Two brackets, the root sign and its line, and the line of the fraction
  const shapes = commands.flatMap((it) => (it.type === 'path' ? [it] : []));
  expect(shapes).toHaveLength(5);
  const denominator = label.querySelector('.lmr-mf-den')!.getBoundingClientRect();
  // Commands follow the elements in depth: the left bracket comes first, then the top border of
  // the denominator, pushed before the root sign inside it.
  const line = shapes[1];
  expect(line.rect).toEqual({ left: denominator.left - 10, top: denominator.top - 10 });
  // `y` counts from the top of the text's box, so the sum is the baseline.
  const baselines = texts.map(({ rect, y }) => rect.top + y);
  expect(baselines[0]).toBeLessThan(line.rect.top);
  expect(baselines[1]).toBeGreaterThan(line.rect.top);
});

test('no line of the grid shows in the gaps of coordinates', () => {
  const math = label.appendChild(document.createElement('span'));
  math.className = 'lmr-static-math-view';
  MathFieldInterface.makeStatic(math).latex('(2,\\space 4)');
  // The white strip must come first, because commands are painted in order and it would otherwise
  // cover the text.
  const [ground, ...others] = convert();
  expect(ground).toMatchObject({ type: 'path', color: '#FFF' });
  expect(others.every(({ type }) => type === 'text')).toBe(true);
});

test.for(['\\left\\{', '\\left(', '\\left[', '\\left|'])(
  'the outline of %s encloses what the page fills',
  (bracket) => {
    MathFieldInterface.makeStatic(label).latex(`${bracket}\\frac{\\frac{1}{2}}{3}\\right.`);
    const svg = label.querySelector('svg')!;
    const path = svg.querySelector('path')!;
    const { width, height } = svg.viewBox.baseVal;
    const ctx = document.createElement('canvas').getContext('2d')!;
    // The outline comes in fractions of the viewBox, from 0 to 1, which is why the points are
    // divided by width and height below.
    for (const it of readPath(path.getAttribute('d')!, svg.getAttribute('viewBox')!)) {
      if (it.type === 'ellipse') {
        const { centerX, centerY, radiusX, radiusY, rotation, startAngle, endAngle } = it;
        const angles = [rotation, startAngle, endAngle] as const;
        ctx.ellipse(centerX, centerY, radiusX, radiusY, ...angles, it.anticlockwise);
      } else {
        // The types `moveTo` and `lineTo` are also the names of the canvas methods.
        ctx[it.type](it.x, it.y);
      }
    }
    const found = { both: 0, one: 0 };
    for (let x = 5.5; x < width; x += 9) {
      for (let y = 5.5; y < height; y += 31) {
        const isFilled = path.isPointInFill(new DOMPoint(x, y));
        const isEnclosed = ctx.isPointInPath(x / width, y / height);
        if (isFilled && isEnclosed) found.both += 1;
        else if (isFilled || isEnclosed) found.one += 1;
      }
    }
    expect(found.both).toBeGreaterThan(300);
    // A few points close to the edge may differ, as the outline need not match the path exactly.
    expect(found.one).toBeLessThan(5);
  },
);

test('words have places of their own, unless digits and marks depend on the line', () => {
  const getTexts = (text: string) => {
    label.textContent = text;
    return convert().map((it) => it.type === 'text' && it.text);
  };
  expect(getTexts('at (3, 4) ')).toEqual(['at', '(3,', '4)']);
  // With right-to-left letters the line stays whole, between marks that isolate its direction;
  // only blanks at its ends are dropped.
  expect(getTexts('at הנקודה!')).toEqual(['\u2066at הנקודה!\u2069']);
  label.dir = 'rtl';
  // Here the direction of the element alone is enough, although the text has only digits and
  // marks.
  expect(getTexts(' (3, 4)')).toEqual(['\u2067(3, 4)\u2069']);
});

test('what has no size, and outlines without a size of their own, are left out', () => {
  label.innerHTML =
    '<span></span><span style="display: none">hidden</span> <b style="border-top: 2px solid red"></b>';
  // The hidden text has an empty box, and the border belongs to an element without width.
  expect(convert()).toEqual([]);
  expect(readPath('M0 0L1 1', '0 0 10')).toEqual([]);
  // The relative line and the curve are skipped, while the absolute commands around them are kept
  // and divided by 10.
  expect(readPath('M5 5l1 1Q1 1 2 2L10 10', '0 0 10 10')).toEqual([
    { type: 'moveTo', x: 0.5, y: 0.5 },
    { type: 'lineTo', x: 1, y: 1 },
  ]);
});
