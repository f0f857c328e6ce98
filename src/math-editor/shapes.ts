/**
 * Brackets and root signs of any height, drawn as filled outlines.
 *
 * Their proportions follow the font: strokes grow a little with the height, slants and serifs stay.
 * Screenshots read these outlines again: a `path` with absolute M, L and A only, in a box whose top
 * left corner is 0 0. Coordinates are thousandths of an em, y runs downwards.
 */

/** Draws an opening bracket, or its mirror image. `width` is set before the first point. */
class Pen {
  width = 0;
  path = '';

  constructor(private readonly _mirrored: boolean) {}

  move(x: number, y: number): void {
    this._add('M', this._x(x), y);
  }

  line(x: number, y: number): void {
    this._add('L', this._x(x), y);
  }

  /** The shorter way round an ellipse to a point. */
  arc(radiusX: number, radiusY: number, clockwise: boolean, x: number, y: number): void {
    const sweep = clockwise === this._mirrored ? 0 : 1;
    this._add('A', radiusX, radiusY, 0, 0, sweep, this._x(x), y);
  }

  private _x(x: number): number {
    return this._mirrored ? this.width - x : x;
  }

  private _add(command: string, ...numbers: number[]): void {
    this.path += command + numbers.map(Math.round).join(' ');
  }
}

type Drawing = (pen: Pen, half: number) => void;

/** Each drawing with its brackets: the closing one is the mirror image. */
const BRACKETS: [draw: Drawing, open: string, close?: string][] = [
  [parenthesis, '(', ')'],
  [square(true, true), '[', ']'],
  [brace, '\\{', '\\}'],
  [angle, '\\langle', '\\rangle'],
  [square(false, true), '\\lfloor', '\\rfloor'],
  [square(true, false), '\\lceil', '\\rceil'],
  [bars(1), '|'],
  [bars(2), '\\|'],
];

const shapes = new Map<string, string>();

/**
 * A bracket or bar as an `svg` element that reaches `half` em above and below the axis. Few shapes
 * serve all formulas: heights come in steps.
 */
export function bracketShape(bracket: string, half: number, axis: number): string {
  return shape(`${bracket} ${half}`, half * 2, axis - half, () => {
    const [draw, , close] = BRACKETS.find((entry) => entry.includes(bracket))!;
    const pen = new Pen(bracket === close);
    draw(pen, half * 1000);
    return pen;
  });
}

/** The hook of a root that reaches from `bottom` to `top` em above the baseline. */
export function rootShape(top: number, bottom: number): string {
  return shape(`√ ${top} ${bottom}`, top - bottom, bottom, () => {
    const pen = new Pen(false);
    hook(pen, (top - bottom) * 1000);
    return pen;
  });
}

function shape(key: string, height: number, bottom: number, draw: () => Pen): string {
  let html = shapes.get(key);
  if (html === undefined) {
    const { width, path } = draw();
    const style = `width:${em(width / 1000)};height:${em(height)};vertical-align:${em(bottom)}`;
    const box = `0 0 ${Math.round(width)} ${Math.round(height * 1000)}`;
    html = `<svg style="${style}" viewBox="${box}"><path d="${path}"/></svg>`;
    // Ordinary formulas need a few dozen; only made-up ones could fill the memory.
    if (shapes.size > 2000) shapes.clear();
    shapes.set(key, html);
  }
  return html;
}

export function em(length: number): string {
  return `${Math.round(length * 1000) / 1000}em`;
}

function parenthesis(pen: Pen, half: number): void {
  const stroke = 70 + half * 0.026;
  const left = 45 + half * 0.02;
  const right = left + 215 + half * 0.15;
  pen.width = right + 30;
  // Each side is the part of an ellipse between the angles whose cosine is .45.
  const outer = right - 20 - left;
  const inner = right - left - stroke;
  pen.move(right - 20, 0);
  pen.arc(outer / 0.55, half / 0.893, false, right - 20, half * 2);
  pen.line(right, half * 2 - 25);
  pen.arc(inner / 0.55, (half - 25) / 0.893, true, right, 25);
}

function square(top: boolean, foot: boolean): Drawing {
  return (pen, half) => {
    const left = 90 + half * 0.02;
    const stroke = left + 68 + half * 0.025;
    const right = left + 190 + half * 0.06;
    const serif = 30 + half * 0.012;
    pen.width = right + 50;
    pen.move(left, 0);
    pen.line(top ? right : stroke, 0);
    pen.line(top ? right : stroke, serif);
    pen.line(stroke, serif);
    pen.line(stroke, half * 2 - serif);
    pen.line(foot ? right : stroke, half * 2 - serif);
    pen.line(foot ? right : stroke, half * 2);
    pen.line(left, half * 2);
  };
}

function brace(pen: Pen, half: number): void {
  const stroke = 68 + half * 0.025;
  const tip = 30;
  const left = tip + 75 + half * 0.03;
  const right = left + stroke + 105 + half * 0.03;
  const bend = Math.min(half * 0.4, 260 + half * 0.1);
  const neck = 27;
  pen.width = right + 20;
  pen.move(right, 0);
  pen.arc(right - left, bend, false, left, bend);
  pen.line(left, half - neck - bend);
  pen.arc(left - tip, bend, true, tip, half - neck);
  pen.line(tip, half + neck);
  pen.arc(left - tip, bend, true, left, half + neck + bend);
  pen.line(left, half * 2 - bend);
  pen.arc(right - left, bend, false, right, half * 2);
  pen.line(right, half * 2 - 34);
  pen.arc(right - left - stroke, bend - 34, true, left + stroke, half * 2 - bend);
  pen.line(left + stroke, half + bend);
  pen.arc(left + stroke - tip - 60, bend, false, tip + 60, half);
  pen.arc(left + stroke - tip - 60, bend, false, left + stroke, half - bend);
  pen.line(left + stroke, bend);
  pen.arc(right - left - stroke, bend - 34, true, right, 34);
}

function angle(pen: Pen, half: number): void {
  const right = 230 + half * 0.14;
  pen.width = right + 40;
  pen.move(right - 60, 0);
  pen.line(40, half);
  pen.line(right - 60, half * 2);
  pen.line(right, half * 2 - 20);
  pen.line(115, half);
  pen.line(right, 20);
}

function bars(count: number): Drawing {
  return (pen, half) => {
    pen.width = 100 + count * 165;
    for (let bar = 0; bar < count; bar++) {
      const left = 104 + bar * 165;
      pen.move(left, 0);
      pen.line(left + 58, 0);
      pen.line(left + 58, half * 2);
      pen.line(left, half * 2);
      pen.line(left, 0);
    }
  };
}

/** How high the tick of a root's hook stands above its foot; all in em. */
export function tickHeight(height: number): number {
  return 0.682 * hookSize(height);
}

function hookSize(height: number): number {
  return Math.min(1.25, 0.6 + height * 0.27);
}

/** The tick and the thick stroke keep their size; the thin stroke rises to the bar. */
function hook(pen: Pen, height: number): void {
  const size = hookSize(height / 1000);
  const x = (value: number) => value * size;
  const y = (value: number) => height - value * size;
  const right = 560 + height * 0.06;
  pen.width = right;
  pen.move(0, y(572));
  pen.line(x(16), y(544));
  pen.line(x(110), y(584));
  pen.line(x(320), y(0));
  pen.line(x(362), y(0));
  pen.line(right, 0);
  pen.line(right - 50, 0);
  pen.line(x(347), y(172));
  pen.line(x(343), y(172));
  pen.line(x(167), y(682));
  pen.line(x(147), y(682));
}
