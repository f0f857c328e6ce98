/** From version 8 to 9: labels at any angle and place, sizes of dot plots as point sizes. */

import { isRecord } from '#core/lib/is-record';
import { generateRandomSeed } from '#core/lib/random-seed';
import { quarterTurn, turned } from './label-rotation';
import { lateStep, type Old } from './old-state';

const pointSizes = new Map<unknown, string>([
  ['small', '9'],
  ['large', '20'],
]);

const changeItems = lateStep(8, 9, ({ graph }) => ({
  // The angle is a text that depends on the graph's degreeMode, so the rules are built for each
  // state.
  expression: (item) => migrateExpression(item, quarterTurn(graph)),
}));

export default function migrateState(state: Old): Old {
  return { ...changeItems(state), randomSeed: state.randomSeed || generateRandomSeed() };
}

function migrateExpression(item: Old, angle: string): Old {
  const { extendedLabelOrientation, vizProps, ...changed } = item;
  if (item.verticalLabel === true) {
    delete changed.verticalLabel;
    changed.labelAngle = angle;
    // Turning the label changes which side it is named by: above becomes right. A placement
    // without an entry, such as default, stays.
    changed.labelOrientation = turned.get(item.labelOrientation) ?? item.labelOrientation;
  }
  // This must follow the turn. The extended placement, as the back migration writes it, is already
  // in the layout of version 9 and must not be turned again.
  if (extendedLabelOrientation) changed.labelOrientation = extendedLabelOrientation;
  if (isRecord(vizProps)) {
    const { dotplotSize, ...rest } = vizProps;
    const size = pointSizes.get(dotplotSize);
    // A size other than small and large leaves pointSize alone, though dotplotSize is removed all
    // the same.
    if (size !== undefined) changed.pointSize = size;
    // vizProps is put back just when something besides dotplotSize remains in it.
    if (Object.keys(rest).length > 0) changed.vizProps = rest;
  }
  return changed;
}
