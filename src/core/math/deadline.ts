/** When work has to be done: handed down with the work, and divided where that has several parts. */

/** So many milliseconds are divided even when none are left, so that every part can do something. */
const least = 100;

export class Deadline {
  readonly end: number;

  /** So many milliseconds from now; never, if none are given. */
  constructor(milliseconds = Number.POSITIVE_INFINITY) {
    this.end = performance.now() + milliseconds;
  }

  /** Whether there is time for what takes so many milliseconds. */
  hasTime(milliseconds = 0): boolean {
    return performance.now() + milliseconds < this.end;
  }

  /** For work that may take a share of the time that is left. */
  divide(share: number): Deadline {
    return new Deadline(share * Math.max(least, this.end - performance.now()));
  }
}
