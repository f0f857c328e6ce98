import { KeyHolderView } from '#keypad/lmrview-keypad';
import type GraphingController from '#main/controller';

/** The base of the views of this keypad. */
export abstract class LMRViewGraphing extends KeyHolderView<GraphingController> {}
