/** Functions of whole numbers, such as the probabilities of a discrete distribution. */
import type { Callable, Sample } from '../poi';
import type { SamplingDomain } from './domain';

/** More points than this show no more, and would fill the memory in a wide view. */
const mostPoints = 10000;

/** The points at the whole numbers from 0 to the largest one; in a wide view not at all of them. */
export function sampleIntegers(
  fn: Callable,
  { min, max }: SamplingDomain,
  largest = Number.POSITIVE_INFINITY,
): Sample[] {
  const first = Math.floor(Math.max(min, 0));
  const last = Math.ceil(Math.min(max, largest));
  const step = Math.max(1, (last - first) / (mostPoints - 1));
  const points: Sample[] = [];
  for (let index = 0; first + Math.round(index * step) <= last; index++) {
    const k = first + Math.round(index * step);
    const value = fn(k);
    if (Number.isFinite(value)) points.push([k, value]);
  }
  return points;
}
