/** The handles by which an image is moved and resized on the graph paper. */
import { GraphMode } from '#core/types/graphmode';
import { Constant, Image, OrderedPair } from '#parsenodes';
import copyDefinedPOIs from '../../copy-defined-pois';
import type { Base } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import type { PointPairs, SketchBranch } from '../../sketch-branch';

/**
 * Gives no branch at all unless the centre is a pair and every number has been reduced to a
 * constant.
 */
export function graphImage(this: Base, policy: GraphingPolicy, image: Base): SketchBranch[] {
  if (!(image instanceof Image)) return [];
  const { parts, moveStrategy } = image;
  const { center, radianAngle, width, height, opacity } = parts;
  if (!(center instanceof OrderedPair)) return [];
  const numbers = [...center.args, radianAngle, width, height, opacity];
  if (!numbers.every((number) => number instanceof Constant)) return [];
  const [x, y, angle, fullWidth, fullHeight] = numbers.map((number) => Number(number.asValue()));
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)];
  // The strategy holds four parts in this order. Without a strategy nothing can be dragged, and
  // the branch below has no points.
  const [resizesX, resizesY, movesX, movesY] = [0, 1, 2, 3].map(
    (part) => moveStrategy !== undefined && moveStrategy[part].type !== 'none',
  );

  const points: PointPairs = [];
  const scaleFactors: [number, number][] = [];
  for (const right of [-1, 0, 1]) {
    for (const up of [-1, 0, 1]) {
      const isCenter = right === 0 && up === 0;
      // A corner needs resizing in both directions, the middle of a side only in its own. If just
      // the width can change, the left and right middles remain.
      const isHandle = isCenter
        ? movesX || movesY
        : (right === 0 || resizesX) && (up === 0 || resizesY);
      if (!isHandle) continue;
      const alongX = (right * fullWidth) / 2;
      const alongY = (up * fullHeight) / 2;
      // A positive angle turns the handles clockwise: with centre (0, 0), width 4 and a quarter
      // turn, the right middle lands at (0, -2).
      points.push([x + alongX * cosine + alongY * sine, y - alongX * sine + alongY * cosine]);
      // Kept in step with the points: the same index gives the side to which a handle belongs.
      scaleFactors.push([right, up]);
    }
  }
  return [
    {
      graphMode: GraphMode.XYPOINT_MOVABLE,
      segments: [points],
      scaleFactors: [scaleFactors],
      color: this.getGraphInfo(policy, image).color,
      poi: copyDefinedPOIs(points),
      movablePointInfo: [],
      pointOpacity: 1,
    },
  ];
}
