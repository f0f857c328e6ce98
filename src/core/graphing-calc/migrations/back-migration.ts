/** From version 9 back to 8, the layout in which states are stored and handed out. */
import { quarterTurn, turnedBack } from './label-rotation';
import { has, lateStep, type Old } from './old-state';

/**
 * The reverse of pointSizes in the step to version 9. The keys are texts, so a pointSize that is
 * the number 9 finds no entry.
 */
const dotplotSizes = new Map<unknown, string>([
  ['9', 'small'],
  ['20', 'large'],
]);

export default lateStep(9, 8, ({ graph }) => ({
  expression: (item) => migrateExpression(item, quarterTurn(graph)),
}));

function migrateExpression(item: Old, angle: string): Old {
  const changed = { ...item };
  if (has(item, 'labelOrientation')) {
    // The full placement is kept beside the coarse one, so that the way forward can restore it:
    // above_left is stored as extended above_left and plain above.
    changed.extendedLabelOrientation = item.labelOrientation;
    changed.labelOrientation = mainDirection(item.labelOrientation);
  }
  // The angle has to match the quarter turn as a text; a label at another angle keeps its
  // labelAngle.
  if (item.labelAngle === angle) {
    delete changed.labelAngle;
    changed.verticalLabel = true;
    // This needs the coarse placement set above, as the table knows just the four sides:
    // auto_right first becomes right, then above.
    changed.labelOrientation = turnedBack.get(changed.labelOrientation) ?? changed.labelOrientation;
  }
  const dotplotSize = dotplotSizes.get(item.pointSize);
  // Spreading a missing vizProps adds nothing, so the record may be created here. The pointSize
  // itself stays on the item.
  if (dotplotSize !== undefined) changed.vizProps = { ...item.vizProps, dotplotSize };
  return changed;
}

/** One of the five placements that version 8 knows. */
function mainDirection(orientation: unknown): string | undefined {
  switch (orientation) {
    case 'default':
    case 'center':
    case 'center_auto':
    case 'auto_center':
      return 'default';
    case 'above':
    case 'above_auto':
    case 'above_left':
    case 'above_right':
      return 'above';
    case 'below':
    case 'below_auto':
    case 'below_left':
    case 'below_right':
      return 'below';
    case 'left':
    case 'auto_left':
      return 'left';
    case 'right':
    case 'auto_right':
      return 'right';
    default:
      // A placement not listed here has no coarse form, but extendedLabelOrientation still holds
      // it.
      return undefined;
  }
}
