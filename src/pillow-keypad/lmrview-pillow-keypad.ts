import { KeyHolderView } from '#keypad/lmrview-keypad';
import type { PillowKeypadController } from './controller';

/** The base of the views of this keypad. */
export abstract class LMRViewPillowKeypad extends KeyHolderView<PillowKeypadController> {}
