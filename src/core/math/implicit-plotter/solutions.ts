/**
 * Where an equation in one variable holds: mostly at single places, which are found far more exactly along one axis
 * than in the plane.
 */
import { mean } from '../distance';
import type { SamplingDomain } from '../plotter/domain';
import { sampleXY } from '../plotter/explicit';
import { type Borders, leaveOutGaps } from '../plotter/gaps';
import { bisectChange, bisectZero, type Callable, flatCenter } from '../poi';
import { isNoise } from '../rounding-noise';
import type { Polyline } from '../sketch-branch';

/** Of the numbers in the view: only smaller values can be what rounding leaves of 0. */
const precision = 1e-9;
/** More are those of waves so fine that some are missed. */
const mostPlaces = 250;
/** Of a place: so near beside the end of a stretch the function has grown, unless it only fades away. */
const besideEnd = 1e-4;

/** Where the function is 0. Where that is so all along a stretch, its ends. */
export function findSolutions(
  fn: Callable,
  domain: SamplingDomain,
  borders?: Borders,
): { places: number[]; resolved: boolean } {
  const faint = precision * Math.max(-domain.min, domain.max);
  const silent = (t: number) => {
    const value = fn(t);
    return Math.abs(value) < faint && isNoise(fn, value, t) ? 0 : value;
  };
  const exactly = { ...domain, ytolerance: faint };
  const { poi, segments, resolved } = sampleXY(fn, exactly);
  if (!resolved) return { places: segments.flatMap(findCrossings), resolved };
  const touches = poi.extrema.x.filter((t) => silent(t) === 0);
  const x = [...poi.zeros.x, ...touches, ...findZerosInJumps(segments, domain.step, fn)];
  const found = { x, y: x.map(() => 0) };
  const singles = borders ? leaveOutGaps(found, fn, borders, exactly).x : x;
  const stretches = findStretches(silent, exactly);
  const isOutside = (t: number) => stretches.every(({ start, end }) => t < start || t > end);
  const lines = stretches.flatMap((stretch) => stretch.lines);
  // Rounding can part what is one.
  const places = [...singles.filter(isOutside), ...lines]
    .sort((a, b) => a - b)
    .filter((t, index, all) => !(t - all[index - 1] < domain.step));
  return { places, resolved: places.length <= mostPlaces };
}

/** The single places between the polylines at which the function is 0, as sign(x) is. */
function findZerosInJumps(segments: readonly Polyline[], step: number, fn: Callable): number[] {
  return segments.slice(1).flatMap(([end, valueAtEnd], index) => {
    const [start, valueAtStart] = segments[index].slice(-2);
    const before = start - step;
    const zero =
      valueAtStart === 0
        ? flatCenter(before, fn(before), start, 0, end, valueAtEnd, fn)
        : bisectZero(start, valueAtStart, end, valueAtEnd, fn);
    return zero?.[1] === 0 ? [zero[0]] : [];
  });
}

/** Where a polyline is 0, for functions that are too slow for more. */
function findCrossings(segment: Polyline): number[] {
  const places: number[] = [];
  for (let index = 2; index < segment.length; index += 2) {
    const [x0, y0, x1, y1] = segment.slice(index - 2, index + 2);
    if (y0 < 0 !== y1 < 0) places.push(x0 + (y0 / (y0 - y1)) * (x1 - x0));
  }
  return places;
}

interface Stretch {
  /** Infinite where it goes on, or the function ends. */
  start: number;
  end: number;
  /** The ends, except where the function only fades away. Where it does so on both sides, it touches 0 between them. */
  lines: number[];
}

/** Where the function is 0 all along. */
function findStretches(
  fn: Callable,
  { min, max, step, ytolerance: faint = 0 }: SamplingDomain,
): Stretch[] {
  const stretches: Stretch[] = [];
  const findEnd = (inside: number, outside: number) => {
    const [place = 0, value = Number.NaN] =
      bisectChange(outside, fn(outside), inside, 0, fn, (y) => y !== 0) ?? [];
    return Number.isNaN(value) ? (outside - inside) / 0 : place;
  };
  const count = Math.ceil((max - min) / step);
  const placeOf = (index: number) => min + index * step;
  for (let first = 0; first < count; first++) {
    if (fn(placeOf(first)) !== 0) continue;
    let last = first;
    while (last < count && fn(placeOf(last + 1)) === 0) last++;
    const start = findEnd(placeOf(first), placeOf(first - 1));
    const end = findEnd(placeOf(last), placeOf(last + 1));
    const ends = [start, end].filter(Number.isFinite);
    const lines = ends.filter((place) => {
      const way = Math.min((end - start) / 8, besideEnd * (Math.abs(place) + step));
      const value = Math.abs(fn(place));
      const next = Math.abs(fn(place === start ? place - way : place + way));
      return value >= faint || next > 8 * value;
    });
    const isContact = ends.length === 2 && lines.length === 0;
    if (last > first) stretches.push({ start, end, lines: isContact ? [mean(start, end)] : lines });
    first = last;
  }
  return stretches;
}
