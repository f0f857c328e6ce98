/** The places of a label around its point: on each side and in each corner, or on the point. */
import { toPixels } from '../rects';
import { type LabelCandidate, LOYALTY, type StaticEnvGetter, scoreCandidates } from './score';

export interface PointLabelRequest {
  pt_x: number;
  pt_y: number;
  /** Of the point as it is drawn. */
  pt_radius: number;
  /** Of the label about the point, in radians. */
  rotation?: number;
  /** The label stands in place of the point. */
  nakedLabel: boolean;
  /** Of the label before it is turned. */
  width: number;
  height: number;
  /** The label stays on the side that it has. */
  keepOrientation: boolean;
  priorOrientation?: string;
  /** The side that the user wants. */
  enforceOrientation?: string;
}

/** Which way the label lies from its point: -1, 0 or 1 to the right, and the same downwards. */
type Side = readonly [orientation: string, x: number, y: number, matches: readonly string[]];

const SIDES: readonly Side[] = [
  ['center', 0, 0, ['default', 'center', 'center_auto', 'auto_center']],
  ['right', 1, 0, ['default', 'right', 'center_auto', 'auto_right']],
  ['left', -1, 0, ['default', 'left', 'center_auto', 'auto_left']],
  ['above', 0, -1, ['default', 'above', 'auto_center', 'above_auto']],
  ['tl', -1, -1, ['default', 'above_left', 'above_auto', 'auto_left']],
  ['tr', 1, -1, ['default', 'above_right', 'above_auto', 'auto_right']],
  ['below', 0, 1, ['default', 'below', 'auto_center', 'below_auto']],
  ['bl', -1, 1, ['default', 'below_left', 'below_auto', 'auto_left']],
  ['br', 1, 1, ['default', 'below_right', 'below_auto', 'auto_right']],
];

/** Beside the point a label needs more distance than above it, where its box has room of its own. */
const SIDE_GAP = 3;
const BASE_SCORE = 400;

export function generateCandidatesForPoint(
  getEnv: StaticEnvGetter,
  request: PointLabelRequest,
): LabelCandidate[] {
  const candidates = chooseSides(request).map((side) => placeBox(request, side));
  return scoreCandidates(getEnv, candidates);
}

function chooseSides({
  enforceOrientation,
  nakedLabel,
  keepOrientation,
  priorOrientation,
}: PointLabelRequest): readonly Side[] {
  if (enforceOrientation !== undefined && enforceOrientation !== 'default') {
    const matching = SIDES.filter(([, , , matches]) => matches.includes(enforceOrientation));
    // Graphs may ask for a side that nobody knows.
    if (matching.length > 0) return matching;
  }
  if (nakedLabel) return SIDES.filter(([orientation]) => orientation === 'center');
  if (keepOrientation && priorOrientation !== undefined) {
    return SIDES.filter(([orientation]) => orientation === priorOrientation);
  }
  return SIDES.filter(([orientation]) => orientation !== 'center');
}

function placeBox(request: PointLabelRequest, [orientation, x, y, matches]: Side): LabelCandidate {
  const { pt_x, pt_y, width, height, rotation = 0, nakedLabel, priorOrientation } = request;
  const radius = nakedLabel ? 0 : request.pt_radius;
  const corner = Math.round(radius / Math.SQRT2);
  const shiftX = x * (y === 0 ? radius + SIDE_GAP : corner);
  const shiftY = y * (x === 0 ? radius : corner);
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
  const fromPointX = (x * width) / 2 + shiftX;
  const fromPointY = (y * height) / 2 + shiftY;
  const centerX = pt_x + fromPointX * cos - fromPointY * sin;
  const centerY = pt_y + fromPointY * cos + fromPointX * sin;
  const halfWidth = (width * Math.abs(cos) + height * Math.abs(sin)) / 2;
  const halfHeight = (width * Math.abs(sin) + height * Math.abs(cos)) / 2;
  return {
    pt_x: Math.round(pt_x),
    pt_y: Math.round(pt_y),
    ...toPixels({
      left: centerX - halfWidth,
      right: centerX + halfWidth,
      top: centerY - halfHeight,
      bottom: centerY + halfHeight,
    }),
    transform: `translate(${getShift(x, shiftX)},${getShift(y, shiftY)})`,
    staticScore: BASE_SCORE - (orientation === priorOrientation ? LOYALTY : 0),
    orientation,
    matches,
  };
}

/** The corner of the element lies on the point. */
function getShift(side: number, pixels: number): string {
  return `calc(${50 * side - 50}% + ${pixels}px)`;
}
