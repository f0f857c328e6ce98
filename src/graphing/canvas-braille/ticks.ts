/** Chooses the numbers of an axis so that their braille finds room. */
import { numberToDecimalString } from '#core/lib/number-to-latex';
import type { BrailleFont } from './text';

export interface Axis {
  min: number;
  max: number;
  /** From the graph to pixels. */
  map: (value: number) => number;
}

/** `mantissa` times a power of ten. */
interface Step {
  mantissa: number;
  exponent: number;
}

const mostTicks = 15;

export function chooseStep({ min, max, map }: Axis, font: BrailleFont): Step {
  const largest = Math.ceil(Math.log10(max - min)) - 1;
  let chosen = { mantissa: 5, exponent: largest };
  for (let exponent = largest; exponent >= largest - 3; exponent--) {
    for (const mantissa of [5, 2, 1]) {
      const step = { mantissa, exponent };
      const size = multiple(step, 1);
      const first = Math.floor(min / size) + 1;
      const last = Math.ceil(max / size) - 1;
      const room = Math.abs(map(size) - map(0)) - font.cellWidth;
      const widths = [first, last].map((index) => font.measure(label(multiple(step, index), font)));
      if (room < Math.max(...widths) || last - first >= mostTicks) return chosen;
      chosen = step;
    }
  }
  return chosen;
}

/** All multiples of the step on the axis. */
export function getTicks({ min, max }: Axis, step: Step): number[] {
  const size = multiple(step, 1);
  const first = Math.ceil(min / size);
  const count = Math.floor(max / size) - first + 1;
  return Array.from({ length: Math.max(count, 0) }, (_, index) => multiple(step, first + index));
}

export function label(value: number, font: BrailleFont): string {
  return font.translate(numberToDecimalString(value));
}

/** Division by a power of ten gives the decimals exactly, multiplication by its inverse does not. */
function multiple({ mantissa, exponent }: Step, count: number): number {
  const whole = count * mantissa;
  return exponent < 0 ? whole / 10 ** -exponent : whole * 10 ** exponent;
}
