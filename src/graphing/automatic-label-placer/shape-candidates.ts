/** The places of labels that belong to a shape: beside a segment, in an angle, on a polygon. */
import { clamp } from '#core/lib/clamp';
import { toPixels } from '../rects';
import { type LabelCandidate, LOYALTY, type StaticEnvGetter, scoreCandidates } from './score';

interface ShapeLabelRequest {
  width: number;
  height: number;
  /** The label stays where it is. */
  keepOrientation: boolean;
  /**
   * A name that the same generator gave before, such as '2-a' for a segment or 'tl' for a polygon.
   */
  priorOrientation?: string;
}

export interface SegmentLabelRequest extends ShapeLabelRequest {
  pt_x1: number;
  pt_y1: number;
  pt_x2: number;
  pt_y2: number;
}

export interface AngleLabelRequest extends ShapeLabelRequest {
  /** The vertex. */
  pt_x: number;
  pt_y: number;
  /** In radians. */
  startAngle: number;
  endAngle: number;
  isRightAngle: boolean;
  /** Of the arc as it is drawn. */
  radius: number;
}

export interface PolygonLabelRequest extends ShapeLabelRequest {
  /** x0, y0, x1, y1 …; the last point is the first. */
  path: readonly number[];
}

interface Place {
  orientation: string;
  anchorX: number;
  anchorY: number;
  left: number;
  top: number;
  score: number;
}

const SEGMENT_GAP = 5;
const ANGLE_GAP = 4;
const POLYGON_GAP = 10;

/** How far along the segment a label may stand, the best place first. */
const ANCHORS: readonly (readonly [fraction: number, score: number])[] = [
  [0.5, 0],
  [0.4, 20],
  [0.6, 20],
  [0.2, 40],
  [0.8, 40],
];

export function generateCandidatesForSegment(
  getEnv: StaticEnvGetter,
  request: SegmentLabelRequest,
): LabelCandidate[] {
  const { pt_x1: x1, pt_y1: y1, pt_x2: x2, pt_y2: y2, height } = request;
  const normal = Math.atan2(y2 - y1, x2 - x1) + Math.PI / 2;
  const gapY = Math.abs(SEGMENT_GAP * Math.sin(normal));
  // The bounds matter for short, nearly level segments, where a wide label is pushed out further
  // than the line rises. From 0, 0 to 20, 1 with a label of 30 by 10, the upper box moves from
  // -15.24 to -14.99.
  const highest = Math.min(y1, y2) - gapY - height;
  const lowest = Math.max(y1, y2) + gapY;
  const places = ANCHORS.flatMap(([fraction, score], index) => {
    const anchorX = x1 + fraction * (x2 - x1);
    const anchorY = y1 + fraction * (y2 - y1);
    const [first, second] = getBoxesBesideLine(request, normal, anchorX, anchorY).map(
      ([left, top]) => ({ left, top: clamp(top, highest, lowest) }),
    );
    // A label keeps its side of the line when the line turns.
    const side = (x2 - x1) * (first.top - y1) - (y2 - y1) * (first.left - x1);
    // The sign tells on which side of the directed line the first box lies. The upper box of a
    // level segment is 'b' when drawn left to right, 'a' when the ends are swapped.
    const names = side > 0 ? ['a', 'b'] : ['b', 'a'];
    return [first, second].map((box, at) => ({
      orientation: `${index}-${names[at]}`,
      anchorX,
      anchorY,
      score,
      ...box,
    }));
  });
  return chooseAmong(getEnv, request, places);
}

/** The corners of two boxes, one on each side. */
function getBoxesBesideLine(
  { pt_x1, pt_y1, pt_x2, pt_y2, width, height }: SegmentLabelRequest,
  normal: number,
  x: number,
  y: number,
): [left: number, top: number][] {
  // A vertical segment gives an infinite slope and counts as steep. One without length gives NaN,
  // fails both tests below and is treated as slanting.
  const slope = (pt_y2 - pt_y1) / (pt_x2 - pt_x1);
  const gapX = SEGMENT_GAP * Math.cos(normal);
  const gapY = SEGMENT_GAP * Math.sin(normal);
  if (Math.abs(slope) >= 2) {
    // Within half the height of the box the line itself moves sideways, by 2.5 pixels for a slope
    // of 2 and a height of 10; the gap comes on top.
    const offset = Math.abs(height / 2 / slope) + Math.abs(gapX);
    return [
      [x + offset, y - height / 2],
      [x - offset - width, y - height / 2],
    ];
  }
  if (Math.abs(slope) <= 0.05) {
    const offset = Math.abs((slope * width) / 2) + Math.abs(gapY);
    return [
      [x - width / 2, y - offset - height],
      [x - width / 2, y + offset],
    ];
  }
  // The corner nearest the line is put at the gap from the anchor; the signs of the normal tell
  // which corner that is.
  return [
    [gapX > 0 ? x + gapX : x + gapX - width, gapY > 0 ? y + gapY : y + gapY - height],
    [gapX > 0 ? x - gapX - width : x - gapX, gapY > 0 ? y - gapY - height : y - gapY],
  ];
}

export function generateCandidatesForAngle(
  getEnv: StaticEnvGetter,
  request: AngleLabelRequest,
): LabelCandidate[] {
  const { pt_x, pt_y, width, height, startAngle, endAngle, isRightAngle, radius } = request;
  // From 3π/2 to π/2 the end becomes 5π/2 and the middle 2π, to the right; without the added turn
  // the label would stand on the opposite side.
  const end = endAngle < startAngle ? endAngle + 2 * Math.PI : endAngle;
  const middle = (startAngle + end) / 2;
  const reach = isRightAngle ? radius * Math.SQRT2 : radius + ANGLE_GAP;
  const distance = reach + Math.hypot(width, height) / 2;
  // Half the diagonal is more than a wide label needs straight above or below the vertex. With an
  // arc of radius 10 and a label of 30 by 10 straight below, the middle is 19 down instead of
  // 29.8.
  const furthest = reach + height / 2;
  const offset = clamp(distance * Math.sin(middle), -furthest, furthest);
  const place = {
    orientation: '0-a',
    anchorX: pt_x,
    anchorY: pt_y,
    score: 0,
    left: pt_x + distance * Math.cos(middle) - width / 2,
    top: pt_y + offset - height / 2,
  };
  // A single place is returned unscored, so the label of an angle does not cause the canvas to be
  // read.
  return chooseAmong(getEnv, request, [place]);
}

export function generateCandidatesForPolygon(
  getEnv: StaticEnvGetter,
  request: PolygonLabelRequest,
): LabelCandidate[] {
  const { width, height, path } = request;
  // The last point repeats the first and is left out, so the anchor is the mean of the corners,
  // not the centre of the area.
  const count = path.length / 2 - 1;
  let anchorX = 0;
  let anchorY = 0;
  for (let i = 0; i < count; i++) {
    anchorX += path[2 * i] / count;
    anchorY += path[2 * i + 1] / count;
  }
  const corner = Math.round(POLYGON_GAP / Math.SQRT2);
  const beside = POLYGON_GAP + 3;
  // Offsets from the anchor. With no prior place, the lead of 50 keeps the label in the middle
  // until it covers about 40 opaque pixels more there than elsewhere.
  const places: [orientation: string, left: number, top: number, score: number][] = [
    ['center', -width / 2, -height / 2, 0],
    ['right', beside, -height / 2, 50],
    ['left', -width - beside, -height / 2, 50],
    ['top', -width / 2, -height - POLYGON_GAP, 50],
    ['tl', -width - corner, -height - corner, 50],
    ['tr', corner, -height - corner, 50],
    ['bottom', -width / 2, POLYGON_GAP, 50],
    ['bl', -width - corner, corner, 50],
    ['br', corner, corner, 50],
  ];
  return chooseAmong(
    getEnv,
    request,
    places.map(([orientation, left, top, score]) => ({
      orientation,
      anchorX,
      anchorY,
      score,
      left: anchorX + left,
      top: anchorY + top,
    })),
  );
}

function chooseAmong(
  getEnv: StaticEnvGetter,
  { width, height, keepOrientation, priorOrientation }: ShapeLabelRequest,
  places: Place[],
): LabelCandidate[] {
  const candidates = places.map((place): LabelCandidate => {
    const { left, top, orientation } = place;
    return {
      pt_x: Math.round(place.anchorX),
      pt_y: Math.round(place.anchorY),
      ...toPixels({ left, right: left + width, top, bottom: top + height }),
      staticScore: place.score - (orientation === priorOrientation ? LOYALTY : 0),
      orientation,
      matches: [orientation],
    };
  });
  // When the prior name is not among the candidates, all of them stay; an empty list would leave
  // computePositions without a box for the label.
  const prior = keepOrientation
    ? candidates.filter(({ orientation }) => orientation === priorOrientation)
    : [];
  return scoreCandidates(getEnv, prior.length > 0 ? prior : candidates);
}
