/** The six colours offered for expressions. */
import { offeredColors } from '#core/lib/color-helpers';

export const { RED, BLUE, GREEN, PURPLE, ORANGE, BLACK } = offeredColors;
export const all = Object.values(offeredColors);
