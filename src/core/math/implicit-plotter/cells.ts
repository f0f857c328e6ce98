/** The cells into which a plot divides the view, and the cells into which these are divided. */
import type { Sample } from './samples';

/** The position of a cell in the lists. */
export type Cell = number;

export const mostLeaves = 2 ** 14;
/** Each split makes one leaf into four. */
const mostCells = 1 + (4 * (mostLeaves - 1)) / 3;

/** The cells of one plot, as plain lists of numbers like the samples. The first is the root. */
export class Cells {
  count = 0;
  readonly depths = new Uint8Array(mostCells);
  /** Four samples for each cell, clockwise from the top left. */
  readonly corners = new Int32Array(4 * mostCells);
  /** The first of the four children, which follow each other clockwise from the top left; 0 for a leaf. */
  readonly children = new Int32Array(mostCells);
  /** 1 for those that are not fine enough. */
  readonly areCoarse = new Uint8Array(mostCells);
  /** Only leaves need one. */
  readonly centers = new Int32Array(mostCells);

  add(
    depth: number,
    topLeft: Sample,
    topRight: Sample,
    bottomRight: Sample,
    bottomLeft: Sample,
  ): Cell {
    const at = 4 * this.count;
    this.depths[this.count] = depth;
    this.corners[at] = topLeft;
    this.corners[at + 1] = topRight;
    this.corners[at + 2] = bottomRight;
    this.corners[at + 3] = bottomLeft;
    return this.count++;
  }
}
