/** From a branch of a graph to the samples of the sweep that plays its visible part. */
import type { ViewportState } from '#core/graphing-calc/json/state';
import type { PointPairs, Polyline, SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import { clipStrokeEdges } from '../clipping';
import {
  type AxisRanges,
  computePan,
  getAxisRanges,
  makeVoice,
  mixIn,
  type Stereo,
  sing,
} from './voice';

/** How long a single point sounds, in seconds. */
export const POINT_DURATION = 0.075;

/** The visible part of a branch, with the independent coordinate first in each pair. */
export interface Sweep {
  segments: Polyline[];
  /** The independent coordinates where it starts and ends. */
  start: number;
  end: number;
  ranges: AxisRanges;
  /** The independent coordinates of the intersections with other curves. */
  marks: readonly number[];
}

/** None when nothing of the branch can be seen. A sweep over the whole view takes `seconds`. */
export function makeSweep(
  branch: SketchBranch,
  view: ViewportState,
  seconds: number,
): Sweep | undefined {
  const { graphMode, poi } = branch;
  const ranges = getAxisRanges(view, graphMode);
  const { independentMin: xmin, independentMax: xmax } = ranges;
  const { dependentMin: ymin, dependentMax: ymax } = ranges;
  const segments = listSegments(branch, ((xmax - xmin) * POINT_DURATION) / seconds)
    .map((segment) => clipStrokeEdges(segment, { xmin, xmax, ymin, ymax }))
    .filter((segment) => segment.length >= 4);
  const last = segments[segments.length - 1];
  if (!last) return undefined;
  const intersections = poi?.intersections;
  const marks =
    (graphMode === GraphMode.Y && intersections?.x) ||
    (graphMode === GraphMode.X && intersections?.y) ||
    [];
  return { segments, start: segments[0][0], end: last[last.length - 2], ranges, marks };
}

/** In seconds. */
export function getDuration({ start, end, ranges }: Sweep, seconds: number): number {
  return (seconds * (end - start)) / (ranges.independentMax - ranges.independentMin);
}

/** Computes every sample. The channels have at least two frames. */
export function fillSweep(
  channels: Stereo,
  { segments, start, end, ranges, marks }: Sweep,
  sampleRate: number,
  markSound?: Float32Array,
) {
  const { left, right } = channels;
  const last = left.length - 1;
  const voice = makeVoice();
  let current = 0;
  let segment: Polyline | undefined = segments[0];
  let point = 0;
  for (let frame = 0; frame <= last; frame++) {
    const place = ((last - frame) / last) * start + (frame / last) * end;
    while (segment && segment[point] < place) {
      point += 2;
      if (point < segment.length) continue;
      segment = segments[++current];
      point = 0;
    }
    let value = NaN;
    let timeLeft = 0;
    if (segment && point > 0) {
      const from = segment[point - 2];
      const along = (place - from) / (segment[point] - from);
      value = segment[point - 1] + along * (segment[point + 1] - segment[point - 1]);
      const toGo = segment[segment.length - 2] - place;
      timeLeft = (toGo * last) / (sampleRate * (end - start));
    }
    sing(voice, place, value, ranges, sampleRate, timeLeft);
    const leftGain = Math.cos(computePan(place, ranges));
    left[frame] = voice.amplitude * leftGain;
    // The sine, but quicker: a long sweep has hundreds of thousands of samples.
    right[frame] = voice.amplitude * Math.sqrt(1 - leftGain * leftGain);
  }
  if (!markSound) return;
  for (const mark of marks) {
    const frame = Math.round(((mark - start) / (end - start)) * last);
    mixIn(channels, markSound, frame, computePan(mark, ranges));
  }
}

/** The tone of one place of a graph. */
export function fillPoint(
  channels: Stereo,
  independent: number,
  dependent: number,
  ranges: AxisRanges,
  sampleRate: number,
) {
  const { left, right } = channels;
  const voice = makeVoice();
  const pan = computePan(independent, ranges);
  for (let frame = 0; frame < left.length; frame++) {
    const timeLeft = (left.length - 1 - frame) / sampleRate;
    sing(voice, independent, dependent, ranges, sampleRate, timeLeft);
    left[frame] = voice.amplitude * Math.cos(pan);
    right[frame] = voice.amplitude * Math.sin(pan);
  }
}

/** Each point of a list becomes a short level line, no longer than half the way to its neighbours. */
function listSegments({ graphMode, segments = [] }: SketchBranch, pointWidth: number): Polyline[] {
  if (graphMode === GraphMode.X || graphMode === GraphMode.Y) return segments as Polyline[];
  const points = (segments[0] as PointPairs)
    .filter(([x, y]) => Number.isFinite(x) && Number.isFinite(y))
    .sort(([a], [b]) => a - b);
  return points.map(([x, y], index) => {
    const previous = points[index - 1]?.[0] ?? -Infinity;
    const next = points[index + 1]?.[0] ?? Infinity;
    const from = Math.max(x - pointWidth / 2, (previous + x) / 2);
    return [from, y, Math.min(x + pointWidth / 2, (x + next) / 2), y];
  });
}
