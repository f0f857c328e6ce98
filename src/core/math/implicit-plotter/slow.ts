/** Functions of x and y that take so long that there is no time for a whole plot. */
import { clamp } from '#core/lib/clamp';
import type { Deadline } from '../deadline';
import type { SamplingRegion } from '../plotter/domain';
import type { Surface } from './samples';

/** A simple plot needs so many calls. */
const callsOfPlot = 30_000;
/** Fewer calls than this tell little about the time of the others. */
const fewCalls = 16;

/**
 * The function itself, or a fast one in its place: its values on a net, as fine as it gets before the deadline, and
 * straight lines between them.
 */
export function replaceIfSlow(fn: Surface, region: SamplingRegion, deadline: Deadline): Surface {
  let net: Surface = () => Number.NaN;
  for (let size = 2; ; size *= 2) {
    const start = performance.now();
    const values = evaluateNet(fn, region, size, deadline);
    if (!values) return net;
    const duration = (performance.now() - start) / values.length;
    if (values.length >= fewCalls && deadline.hasTime(callsOfPlot * duration)) return fn;
    net = interpolate(values, region, size);
  }
}

/** Row by row; undefined when the time ends before. */
function evaluateNet(
  fn: Surface,
  { xmin, xmax, ymin, ymax }: SamplingRegion,
  size: number,
  deadline: Deadline,
): Float64Array | undefined {
  const values = new Float64Array((size + 1) ** 2);
  for (let index = 0; index < values.length; index++) {
    if (!deadline.hasTime()) return undefined;
    const column = index % (size + 1);
    const row = (index - column) / (size + 1);
    const x = xmin + (column / size) * (xmax - xmin);
    values[index] = fn(x, ymin + (row / size) * (ymax - ymin));
  }
  return values;
}

function interpolate(
  values: Float64Array,
  { xmin, xmax, ymin, ymax }: SamplingRegion,
  size: number,
): Surface {
  return (x, y) => {
    const across = (size * (x - xmin)) / (xmax - xmin);
    const up = (size * (y - ymin)) / (ymax - ymin);
    const column = clamp(Math.floor(across), 0, size - 1);
    const row = clamp(Math.floor(up), 0, size - 1);
    const corner = row * (size + 1) + column;
    const [right, above] = [across - column, up - row];
    const below = values[corner] * (1 - right) + values[corner + 1] * right;
    const next = corner + size + 1;
    return below * (1 - above) + (values[next] * (1 - right) + values[next + 1] * right) * above;
  };
}
