/*
 * Supplies multiplication to the inherited loop, and replaces the loop by a power where the body
 * is constant.
 */
import { countTerms, RepeatedOperator } from './repeatedoperator';

export class Product extends RepeatedOperator {
  override get starting_value(): number {
    return 1;
  }

  override get in_place_operator(): string {
    return '*=';
  }

  override update(accumulator: number, value: number): number {
    return accumulator * value;
  }

  override evaluateConstant([lower, upper, value]: [number, number, number]): number {
    const count = countTerms(lower, upper);
    // Bounds 2 and 4 with value 5 give 5 ** 3 = 125; bounds 4 and 2 count -1 and give 1.
    return count > 0 ? value ** count : this.starting_value;
  }
}
