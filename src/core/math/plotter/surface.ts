/** Surfaces z = f(x, y): a net of triangles over a fixed square. */
import type { MeshData } from '../sketch-branch';

const square = { xmin: -10, xmax: 10, ymin: -10, ymax: 10 };
/** Rows and columns of vertices. */
const size = 30;

/**
 * Every vertex costs three calls of fn: one for its height and two for its normal.
 */
export function meshSurface(fn: (x: number, y: number) => number, source: string): MeshData {
  const { xmin, xmax, ymin, ymax } = square;
  const stepX = (xmax - xmin) / size;
  const stepY = (ymax - ymin) / size;
  const positions = new Float32Array(3 * size * size);
  const normals = new Float32Array(3 * size * size);
  for (let i = 0; i < size; i++) {
    for (let j = 0; j < size; j++) {
      const x = xmin + i * stepX;
      const y = ymin + j * stepY;
      const z = fn(x, y);
      // Row i fixes x and column j fixes y, so vertex (1, 2) is number 32 and starts at 96.
      // listTriangles relies on the same numbering.
      const at = 3 * (size * i + j);
      positions.set([x, y, z], at);
      normals.set(normalAt(fn, x, y, z, stepX / 1000, stepY / 1000), at);
    }
  }
  return { cacheKey: cacheKey(source, square), positions, normals, faces: listTriangles() };
}

/** Tells graph papers whether they have drawn the same thing before. */
export function cacheKey(source: string, domain: object | undefined): string {
  // Without a domain the key ends in ":undefined".
  return `${source}:${JSON.stringify(domain)}`;
}

function normalAt(
  fn: (x: number, y: number) => number,
  x: number,
  y: number,
  z: number,
  dx: number,
  dy: number,
): [number, number, number] {
  const normalX = (fn(x + dx, y) - z) * dy;
  const normalY = (fn(x, y + dy) - z) * dx;
  // Never 0, so a level surface gets (0, 0, -1) and no division by 0. A height that is not finite
  // spoils the normal.
  const normalZ = -dx * dy;
  const length = Math.hypot(normalX, normalY, normalZ);
  return [normalX / length, normalY / length, normalZ / length];
}

function listTriangles(): Int16Array {
  const faces: number[] = [];
  // The last row and column start no cell, as corner + size + 1 must exist.
  for (let j = 0; j < size - 1; j++) {
    for (let i = 0; i < size - 1; i++) {
      const corner = size * i + j;
      faces.push(corner, corner + size, corner + 1, corner + size, corner + size + 1, corner + 1);
    }
  }
  // The highest index is 899. Int16 ends at 32767, so size can be 181 at most.
  return new Int16Array(faces);
}
