import { KeyHolderView } from '#keypad/lmrview-keypad';
import type { BasicController } from './controller';
import type { BasicModel } from './model';

/** The base of all views of a basic calculator. */
export abstract class LMRViewBasic<Props extends object = object> extends KeyHolderView<
  BasicController,
  Props
> {
  protected model!: BasicModel;

  override init() {
    super.init();
    this.model = this.controller.model;
  }
}
