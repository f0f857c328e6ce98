/** The six colours offered for expressions, in the order of the menu. */
import { colors } from '#core/lib/color-helpers';

export const { RED, BLUE, GREEN, PURPLE, ORANGE, BLACK } = colors;
export const all = [RED, BLUE, GREEN, PURPLE, ORANGE, BLACK];
