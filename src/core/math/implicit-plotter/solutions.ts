/**
 * Where an equation in one variable holds: mostly at single places, which are found far more exactly along one axis
 * than in the plane.
 */
import type { SamplingDomain } from '../plotter/domain';
import { sampleXY } from '../plotter/explicit';
import { type Borders, leaveOutGaps } from '../plotter/gaps';
import { bisectChange, bisectZero, type Callable } from '../poi';
import { faintShare, isNoise } from '../rounding-noise';
import type { Polyline } from '../sketch-branch';

/** Of a place: over no longer stretch rounding hides how closely the function touches 0. */
const longestContact = 0.01;
/** At a place where the function touches 0 it is smaller than this share of its values beyond such a stretch. */
const touchShare = 1e-9;
/** More are those of waves so fine that some are missed. */
const mostPlaces = 250;
/** Of a place: so near beside the end of a stretch the function has grown, unless it only fades away. */
const besideEnd = 1e-5;

/** Where the function is 0. Where that is so all along a stretch, its ends. */
export function findSolutions(
  fn: Callable,
  domain: SamplingDomain,
  borders?: Borders,
): { places: number[]; resolved: boolean } {
  const faint = faintShare * Math.max(-domain.min, domain.max);
  const silent = (t: number) => {
    const value = fn(t);
    return Math.abs(value) < faint && isNoise(fn, value, faint, t) ? 0 : value;
  };
  const exactDomain = { ...domain, ytolerance: faint };
  const { poi, segments, resolved } = sampleXY(fn, exactDomain);
  if (!resolved) return { places: segments.flatMap(findCrossings), resolved };
  const isContact = (t: number) => {
    const reach = Math.max(domain.step, longestContact * Math.abs(t));
    return [-reach, reach].some((way) => Math.abs(fn(t)) <= touchShare * Math.abs(fn(t + way)));
  };
  const touches = poi.extrema.x.filter(isContact);
  const x = joinContacts(
    [...poi.zeros.x, ...touches, ...findZerosInJumps(segments, fn)],
    isContact,
  );
  const found = { x, y: x.map(() => 0) };
  const singles = borders ? leaveOutGaps(found, silent, borders, domain).x : x;
  const stretches = findStretches(silent, exactDomain);
  const isInside = (t: number) => stretches.some(([start, end]) => start < t && t < end);
  const ends = stretches.flat().filter(Number.isFinite);
  const places = [...singles.filter((t) => !isInside(t)), ...ends];
  return { places, resolved: places.length <= mostPlaces };
}

/** The places, but of all those in one contact only the middle. */
function joinContacts(places: readonly number[], isContact: (t: number) => boolean): number[] {
  const contacts: [first: number, last: number][] = [];
  for (const t of [...places].sort((a, b) => a - b)) {
    const latest = contacts.at(-1);
    if (latest && isContact((latest[1] + t) / 2)) latest[1] = t;
    else contacts.push([t, t]);
  }
  return contacts.map(([first, last]) => (first + last) / 2);
}

/** The single places between the polylines at which the function is 0, as sign(x) is. */
function findZerosInJumps(segments: readonly Polyline[], fn: Callable): number[] {
  return segments.slice(1).flatMap(([end, valueAtEnd], index) => {
    const [start, valueAtStart] = segments[index].slice(-2);
    const zero = bisectZero(start, valueAtStart, end, valueAtEnd, fn);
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

/** Where the function is 0 all along. An end is infinite where that goes on, or the function ends. */
function findStretches(
  fn: Callable,
  { min, max, step, ytolerance = 0 }: SamplingDomain,
): [number, number][] {
  const stretches: [start: number, end: number][] = [];
  const findEnd = (inside: number, outside: number) => {
    const value = fn(outside);
    const change = bisectChange(outside, value, inside, 0, fn, (y) => y !== 0);
    if (!change) return (outside - inside) / 0;
    const [end, valueAtEnd] = change;
    const beside = fn(end + Math.sign(outside - inside) * besideEnd * (Math.abs(end) + step));
    const isEnd = Math.abs(valueAtEnd) >= ytolerance || Math.abs(beside) > 8 * Math.abs(valueAtEnd);
    return isEnd ? end : (outside - inside) / 0;
  };
  const count = Math.ceil((max - min) / step);
  const placeOf = (index: number) => min + index * step;
  for (let first = 0; first < count; first++) {
    if (fn(placeOf(first)) !== 0) continue;
    let last = first;
    while (last < count && fn(placeOf(last + 1)) === 0) last++;
    const start = findEnd(placeOf(first), placeOf(first - 1));
    const end = findEnd(placeOf(last), placeOf(last + 1));
    const longest = longestContact * Math.min(Math.abs(start), Math.abs(end));
    if (last > first && end - start > longest) stretches.push([start, end]);
    first = last;
  }
  return stretches;
}
