/** Affine maps of the plane: (x, y) becomes (ax + cy + e, bx + dy + f). */
export type Matrix = readonly [a: number, b: number, c: number, d: number, e: number, f: number];

export const IDENTITY: Matrix = [1, 0, 0, 1, 0, 0];

/** The map that does the second, then the first. */
export function multiply([a, b, c, d, e, f]: Matrix, second: Matrix): Matrix {
  const [a2, b2, c2, d2, e2, f2] = second;
  return [
    a * a2 + c * b2,
    b * a2 + d * b2,
    a * c2 + c * d2,
    b * c2 + d * d2,
    a * e2 + c * f2 + e,
    b * e2 + d * f2 + f,
  ];
}

/** Undefined for a map that flattens the plane. */
export function invert([a, b, c, d, e, f]: Matrix): Matrix | undefined {
  const area = a * d - b * c;
  if (!Number.isFinite(1 / area)) return undefined;
  return [d / area, -b / area, -c / area, a / area, (c * f - d * e) / area, (b * e - a * f) / area];
}

/** What an ellipse becomes. Its angle is in radians. */
export function mapEllipse(
  [a, b, c, d]: Matrix,
  radiusX: number,
  radiusY: number,
  angle: number,
): { radiusX: number; radiusY: number; angle: number } {
  // The ellipse is a map of the unit circle. Every such map turns the circle, which shows nothing,
  // then stretches it along the axes and turns it again.
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const p = (a * cos + c * sin) * radiusX;
  const q = (b * cos + d * sin) * radiusX;
  const r = (c * cos - a * sin) * radiusY;
  const s = (d * cos - b * sin) * radiusY;
  const turning = Math.hypot((p + s) / 2, (q - r) / 2);
  const mirroring = Math.hypot((p - s) / 2, (q + r) / 2);
  return {
    radiusX: turning + mirroring,
    radiusY: Math.abs(turning - mirroring),
    angle: (Math.atan2(q + r, p - s) + Math.atan2(q - r, p + s)) / 2,
  };
}
