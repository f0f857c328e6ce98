/*
 * Supplies addition to the inherited loop, and replaces the loop by one multiplication where the
 * body is constant.
 */
import { countTerms, RepeatedOperator } from './repeatedoperator';

export class Sum extends RepeatedOperator {
  override get starting_value(): number {
    return 0;
  }

  override get in_place_operator(): string {
    return '+=';
  }

  override update(accumulator: number, value: number): number {
    return accumulator + value;
  }

  override evaluateConstant([lower, upper, value]: [number, number, number]): number {
    const count = countTerms(lower, upper);
    // Bounds 2 and 4 with value 5 give 3 * 5 = 15; without the guard, bounds 5 and 2 would give
    // -10.
    return count > 0 ? count * value : this.starting_value;
  }
}
