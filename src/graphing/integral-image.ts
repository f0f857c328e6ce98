/** A picture whose every rectangle can be summed up in four reads, however large it is. */
import { clamp } from '#core/lib/clamp';
import type { Rect } from '#core/math/recttransformation';

interface ImageValues {
  width: number;
  height: number;
  /** Row by row. */
  data: Uint32Array | Float64Array | number[];
}

export class IntegralImage {
  /** Takes the values over: each becomes the sum of all that lie above and left of it, and its own. */
  constructor(readonly imageData: ImageValues) {
    const { width, height, data } = imageData;
    for (let x = 1; x < width; x++) data[x] += data[x - 1];
    for (let y = 1, at = width; y < height; y++) {
      let row = 0;
      for (let x = 0; x < width; x++, at++) {
        row += data[at];
        data[at] = row + data[at - width];
      }
    }
  }

  /** The sum over all pixels that the rectangle touches. */
  getSum({ left, right, top, bottom }: Rect): number {
    const { width, height } = this.imageData;
    const x1 = clamp(Math.floor(left), 0, width);
    const x2 = clamp(Math.ceil(right), 0, width);
    const y1 = clamp(Math.floor(top), 0, height);
    const y2 = clamp(Math.ceil(bottom), 0, height);
    if (x1 >= x2 || y1 >= y2) return 0;
    return this._sumTo(x2, y2) - this._sumTo(x1, y2) - this._sumTo(x2, y1) + this._sumTo(x1, y1);
  }

  private _sumTo(right: number, bottom: number): number {
    const { width, data } = this.imageData;
    return right === 0 || bottom === 0 ? 0 : data[right - 1 + (bottom - 1) * width];
  }
}
