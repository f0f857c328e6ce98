/** Bounds for what may be done only so often, such as trying passwords. One process, so in memory. */
import { Refusal } from './refusal';
import { hashToken } from './secrets';

/** In milliseconds, by a clock that nobody puts back. */
const getTime = () => performance.now();

/** More would fill the memory. Their keys may cost nothing, such as addresses without an account. */
const MOST_PERIODS = 1e6;

interface Period {
  amount: number;
  end: number;
}

export class Limit {
  /**
   * By hashes of the keys, which visitors make as long as they like. In the order of their ends, since
   * all last equally long.
   */
  private _periods = new Map<string, Period>();
  private _length: number;

  constructor(
    private _most: number,
    minutes: number,
  ) {
    this._length = minutes * 60_000;
  }

  /** Counts what somebody is about to do, or refuses it and tells how long to wait. */
  take(key: string, amount = 1): void {
    this.check(key, amount);
    const name = hashToken(key);
    const period = this._periods.get(name) ?? { amount: 0, end: getTime() + this._length };
    period.amount += amount;
    this._periods.set(name, period);
  }

  /** How much was counted. */
  getAmount(key: string): number {
    this._dropEnded();
    return this._periods.get(hashToken(key))?.amount ?? 0;
  }

  isReached(key: string, amount = 1): boolean {
    const counted = this.getAmount(key);
    return counted > 0 && counted + amount > this._most;
  }

  /** Refuses what `take` would refuse, and counts nothing. */
  check(key: string, amount = 1): void {
    if (!this.isReached(key, amount)) return;
    const period = this._periods.get(hashToken(key))!;
    const minutes = Math.ceil((period.end - getTime()) / 60_000);
    throw new Refusal(429, 'too-many-attempts', { minutes });
  }

  /** For what was counted and then came to nothing. */
  giveBack(key: string): void {
    const period = this._periods.get(hashToken(key));
    if (period && period.amount > 0) period.amount -= 1;
  }

  forget(key: string): void {
    this._periods.delete(hashToken(key));
  }

  private _dropEnded() {
    for (const [name, { end }] of this._periods) {
      if (end > getTime() && this._periods.size < MOST_PERIODS) return;
      this._periods.delete(name);
    }
  }
}
