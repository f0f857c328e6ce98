import { LMRViewKeypad } from '#keypad/lmrview-keypad';
import type { BasicController } from './controller';
import type { BasicModel } from './model';

/** The base of all views of a basic calculator. Keys in them act and speak for the calculator. */
export abstract class LMRViewBasic<Props extends object = object> extends LMRViewKeypad<
  BasicController,
  Props
> {
  protected model!: BasicModel;
  dispatch!: BasicController['dispatch'];
  s!: BasicController['s'];

  override init() {
    super.init();
    this.model = this.controller.model;
    this.dispatch = this.controller.dispatch;
    this.s = this.controller.s;
  }
}
