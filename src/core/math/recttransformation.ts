/**
 * Maps that scale and shift each axis by itself: between graph units and pixels, and, in pixel
 * space, every pan and zoom of the graph paper. A map never changes.
 */

interface Point {
  x: number;
  y: number;
}

export interface Rect {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

export class RT {
  constructor(
    readonly tx = 0,
    readonly ty = 0,
    readonly sx = 1,
    readonly sy = sx,
  ) {}

  static scale(sx: number, sy = sx): RT {
    return new RT(0, 0, sx, sy);
  }

  /** The shift by a point, or by the way from one point to another. */
  static translate(from: Point, to?: Point): RT {
    return new RT().translate(from, to);
  }

  /** Scales about a point, which stays where it is. */
  static scaleAtPoint(point: Point, sx: number, sy = sx): RT {
    return new RT(point.x * (1 - sx), point.y * (1 - sy), sx, sy);
  }

  /** The map that carries one rectangle onto another, side to side. */
  static fromRects(from: Rect, to: Rect): RT {
    const sx = (to.right - to.left) / (from.right - from.left);
    const sy = (to.top - to.bottom) / (from.top - from.bottom);
    return new RT(to.left - sx * from.left, to.bottom - sy * from.bottom, sx, sy);
  }

  static fromJSON({ tx, ty, sx, sy }: ReturnType<RT['toJSON']>): RT {
    return new RT(tx, ty, sx, sy);
  }

  mapX(x: number): number {
    return this.sx * x + this.tx;
  }

  mapY(y: number): number {
    return this.sy * y + this.ty;
  }

  mapPoint({ x, y }: Point): Point {
    return { x: this.mapX(x), y: this.mapY(y) };
  }

  mapRect({ left, right, bottom, top }: Rect): Rect {
    return {
      left: this.mapX(left),
      right: this.mapX(right),
      bottom: this.mapY(bottom),
      top: this.mapY(top),
    };
  }

  /** First the other map, then this one. */
  compose(first: RT): RT {
    const { tx, ty, sx, sy } = this;
    return new RT(sx * first.tx + tx, sy * first.ty + ty, sx * first.sx, sy * first.sy);
  }

  /** This map, then a shift by a point or by the way from one point to another. */
  translate(from: Point, to?: Point): RT {
    const [dx, dy] = to ? [to.x - from.x, to.y - from.y] : [from.x, from.y];
    return new RT(this.tx + dx, this.ty + dy, this.sx, this.sy);
  }

  scale(sx: number, sy = sx): RT {
    return RT.scale(sx, sy).compose(this);
  }

  scaleAtPoint(point: Point, sx: number, sy = sx): RT {
    return RT.scaleAtPoint(point, sx, sy).compose(this);
  }

  inverse(): RT {
    const { tx, ty, sx, sy } = this;
    return new RT(-tx / sx, -ty / sy, 1 / sx, 1 / sy);
  }

  /** The map that gives this one when the other is applied before it. */
  div(b: RT): RT {
    const { tx, ty, sx, sy } = this;
    return new RT(
      (tx * b.sx - sx * b.tx) / b.sx,
      (ty * b.sy - sy * b.ty) / b.sy,
      sx / b.sx,
      sy / b.sy,
    );
  }

  /** What this map does, seen in the coordinates that the other map leads to. */
  conjugate(b: RT): RT {
    const { tx, ty, sx, sy } = this;
    return new RT(tx * b.sx + b.tx * (1 - sx), ty * b.sy + b.ty * (1 - sy), sx, sy);
  }

  /** This map applied so many times; fractions are steps on the way. */
  pow(times: number): RT {
    const { tx, ty, sx, sy } = this;
    return new RT(
      tx * sumOfPowers(sx, times),
      ty * sumOfPowers(sy, times),
      sx ** times,
      sy ** times,
    );
  }

  toJSON() {
    return { tx: this.tx, ty: this.ty, sx: this.sx, sy: this.sy };
  }
}

/** 1 + s + … + s^(count - 1), continued to any real count. */
function sumOfPowers(s: number, count: number): number {
  const d = s - 1;
  // The quotient loses its digits where the scale hardly differs from 1.
  if (1 + d ** 3 !== 1) return (s ** count - 1) / d;
  return count * (1 + d * (count - 1) * (1 / 2 + (d * (count - 2)) / 6));
}
