/** A colour by its red, green and blue parts. */
import { ScalarExpression } from './expression';

export class RGBColor extends ScalarExpression {
  asArray(): [number, number, number] {
    const [red, green, blue] = this.args.map((part) => Number(part.asValue()));
    return [red, green, blue];
  }

  override asValue(): [number, number, number] {
    return this.asArray();
  }

  override scalarEvalExpression(operands: string[]): string {
    return `[${operands.join(', ')}]`;
  }
}
