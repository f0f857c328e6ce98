import { LMRViewKeypad } from '#keypad/lmrview-keypad';
import type { PillowKeypadController } from './controller';

/** The base of the views of this keypad. */
export abstract class LMRViewPillowKeypad extends LMRViewKeypad<PillowKeypadController> {
  dispatch!: PillowKeypadController['dispatch'];
  s!: PillowKeypadController['s'];

  override init() {
    super.init();
    this.dispatch = this.controller.dispatch;
    this.s = this.controller.s;
  }
}
