/** One number of an axis: its text, how much room it takes and how it is drawn. */
import type { ValueLabel } from '#core/lib/label';
import type { Rect } from '#core/math/recttransformation';
import { type DrawingContext, saveWithClass } from './drawing-context';
import { measureText } from './measure-text';
import type { Point } from './projection';

/** A text and its place, from the centre of the number. */
interface Part {
  text: string;
  size: number;
  width: number;
  x: number;
  y: number;
}

export class StepNumber {
  /** The mantissa before its exponent, where there is one. */
  private readonly _parts: Part[];
  private readonly _rect: Rect;

  constructor(
    private readonly _label: ValueLabel,
    private readonly _fontSize: number,
  ) {
    const { string, mantissa, superscript } = _label;
    if (mantissa === undefined || superscript === undefined) {
      const width = measure(string, _fontSize);
      this._parts = [{ text: string, size: _fontSize, width, x: 0, y: 0 }];
      this._rect = {
        left: -width / 2,
        right: width / 2,
        top: -_fontSize / 2,
        bottom: _fontSize / 2,
      };
      return;
    }
    const size = Math.round(0.8 * _fontSize);
    const baseWidth = measure(mantissa, _fontSize);
    const width = measure(superscript, size);
    const base = { text: mantissa, size: _fontSize, width: baseWidth, x: 0, y: _fontSize / 5 };
    const x = (baseWidth + width) / 2;
    const exponent = { text: superscript, size, width, x, y: -_fontSize / 4 };
    this._parts = [base, exponent];
    this._rect = {
      left: -baseWidth / 2,
      right: x + width / 2,
      top: exponent.y - size / 2,
      bottom: base.y + _fontSize / 2,
    };
  }

  /** The room of the number when it is centred at 0, 0. */
  getRect(): Rect {
    return this._rect;
  }

  getRectWhenCenteredAt({ x, y }: Point): Rect {
    const { left, right, top, bottom } = this._rect;
    return { left: left + x, right: right + x, top: top + y, bottom: bottom + y };
  }

  getWidth(): number {
    return this._rect.right - this._rect.left;
  }

  getHeight(): number {
    return this._rect.bottom - this._rect.top;
  }

  /** The nearest centre at which the number lies inside the rectangle. */
  clampBoundsWithinRect({ x, y }: Point, rectangle: Rect): Point {
    const { left, right, top, bottom } = this._rect;
    return {
      x: moveInside(x, left, right, rectangle.left, rectangle.right),
      y: moveInside(y, top, bottom, rectangle.top, rectangle.bottom),
    };
  }

  getValue(): number {
    return this._label.value;
  }

  /** What the minus sign adds to the width. */
  getMinusWidth(): number {
    if (!(this.getValue() < 0)) return 0;
    return measure('-1', this._fontSize) - measure('1', this._fontSize);
  }

  getString(): string {
    const { string, mantissa, superscript } = this._label;
    return superscript === undefined ? string : `${mantissa}^${superscript}`;
  }

  /** With the line and the colour of the context: first the halo, then the digits. */
  drawCenteredAt(ctx: DrawingContext, center: Point, className?: string) {
    if (className === undefined) ctx.save();
    else saveWithClass(ctx, className);
    // The lowest point of digits.
    const baseline = center.y + 0.272 * this._fontSize;
    ctx.textAlign = 'center';
    for (const method of ['strokeText', 'fillText'] as const) {
      for (const { text, size, x, y } of this._parts) {
        ctx.font = `${size}px Arial`;
        ctx[method](text, center.x + x, baseline + y);
      }
    }
    ctx.restore();
  }
}

function moveInside(center: number, start: number, end: number, min: number, max: number): number {
  if (center + start < min) return min - start;
  return center + end > max ? max - end : center;
}

function measure(text: string, fontSize: number): number {
  return measureText(text, `${fontSize}px Arial`);
}
