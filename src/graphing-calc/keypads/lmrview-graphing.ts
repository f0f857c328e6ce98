import { LMRViewKeypad } from '#keypad/lmrview-keypad';
import type GraphingController from '#main/controller';

/** The base of the views of this keypad. Keys in them act and speak for the calculator. */
export abstract class LMRViewGraphing extends LMRViewKeypad<GraphingController> {
  dispatch!: GraphingController['dispatch'];
  s!: GraphingController['s'];

  override init() {
    super.init();
    this.dispatch = this.controller.dispatch;
    this.s = this.controller.s;
  }
}
