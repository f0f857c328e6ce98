/** Bounds for what may be tried only so often, such as passwords. One process, so in memory. */
import { Refusal } from './refusal';

export class Limit {
  /** In the order of their ends, since all last equally long. */
  private _periods = new Map<string, { count: number; end: number }>();
  private _length: number;

  constructor(
    private _count: number,
    minutes: number,
  ) {
    this._length = minutes * 60_000;
  }

  /** Counts one more try of somebody, or refuses it. */
  take(key: string): void {
    this._dropEnded();
    const period = this._periods.get(key) ?? { count: 0, end: Date.now() + this._length };
    if (period.count >= this._count) throw new Refusal(429, 'too-many-attempts');
    period.count += 1;
    this._periods.set(key, period);
  }

  forget(key: string): void {
    this._periods.delete(key);
  }

  private _dropEnded() {
    for (const [key, { end }] of this._periods) {
      if (end > Date.now()) return;
      this._periods.delete(key);
    }
  }
}
