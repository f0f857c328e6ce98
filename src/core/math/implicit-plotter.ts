/**
 * Draws a function of x and y: the curve on which it is zero, and around the region in which it is
 * positive.
 *
 * The view is divided into cells, finer where the function or its zeros bend. The cells are covered
 * with triangles, and the boundary of the region is walked from one triangle to the next.
 */
import { type ComparatorInfo, table } from './comparators';
import { type Contours, traceContours } from './implicit-plotter/contours';
import { buildQuadTree, type QuadTree } from './implicit-plotter/quad-tree';
import type { Samples, Surface } from './implicit-plotter/samples';
import { type Triangles, triangulate } from './implicit-plotter/triangles';
import type { SamplingRegion } from './plotter/domain';
import type { Polyline } from './sketch-branch';

export { traceContours } from './implicit-plotter/contours';
export { buildQuadTree } from './implicit-plotter/quad-tree';
export { triangulate } from './implicit-plotter/triangles';

/** Around the view, as a share of its size: how far the boundaries are followed, and the cells go. */
const margin = 2 ** -5;

export function sampleImplicit(
  fn: Surface,
  domain: SamplingRegion,
  comparator?: ComparatorInfo,
): { segments: Polyline[]; fillSegments: Polyline[]; resolved: boolean } {
  const { contours, quadTree } = sampleImplicitDiagnostic(fn, domain, comparator);
  const { strokeSegments, fillSegments } = contours;
  return { segments: strokeSegments, fillSegments, resolved: quadTree.resolved };
}

/** Every stage of the work. */
export function sampleImplicitDiagnostic(
  fn: Surface,
  domain: SamplingRegion,
  /** Tells whether the places where the function is 0 count, of which there may be many. */
  comparator: ComparatorInfo = table['='],
): {
  paddedDomain: SamplingRegion;
  rootDomain: SamplingRegion;
  quadTree: QuadTree;
  triangles: Triangles;
  contours: Contours;
} {
  const paddedDomain = grow(domain, margin);
  const rootDomain = grow(domain, 2 * margin);
  const quadTree = buildQuadTree(fn, paddedDomain, rootDomain, comparator);
  const triangles = triangulate(quadTree);
  const contours = traceContours(triangles, quadTree.samples);
  return { paddedDomain, rootDomain, quadTree, triangles, contours };
}

/** The outline of each triangle, for a picture of the cells. */
export function displayTriangles({ corners }: Triangles, { xs, ys }: Samples): Polyline[] {
  return Array.from({ length: corners.length / 3 }, (_, index) => {
    const [a, b, c] = corners.slice(3 * index, 3 * index + 3);
    return [a, b, c, a].flatMap((sample) => [xs[sample], ys[sample]]);
  });
}

function grow(domain: SamplingRegion, share: number): SamplingRegion {
  const { xmin, xmax, ymin, ymax } = domain;
  return {
    ...domain,
    xmin: (1 + share) * xmin - share * xmax,
    xmax: (1 + share) * xmax - share * xmin,
    ymin: (1 + share) * ymin - share * ymax,
    ymax: (1 + share) * ymax - share * ymin,
  };
}
