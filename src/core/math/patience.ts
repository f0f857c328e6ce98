/**
 * How long the curves of one answer may keep their calculator waiting. Slow ones share this time: each
 * gets half of what is left, so that a page full of them is answered almost as soon as one of them.
 */
const total = 3000;
/** Each curve gets this much at least. In milliseconds, as all times here. */
const least = 50;

export class Patience {
  private readonly _end = performance.now() + total;

  /** When the next curve has to be done. */
  getNextEnd(): number {
    const now = performance.now();
    return now + Math.max(least, (this._end - now) / 2);
  }
}
