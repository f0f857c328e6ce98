import { Class } from '#lmrview';
import type GraphingController from '#main/controller';

/** The base of the keypad's views. Keys placed in them speak and act for the calculator. */
export abstract class LMRViewGraphing extends Class<{ controller: () => GraphingController }> {
  controller!: GraphingController;
  dispatch!: GraphingController['dispatch'];
  s!: GraphingController['s'];

  override init() {
    this.controller = this.props.controller();
    this.dispatch = this.controller.dispatch;
    this.s = this.controller.s;
  }
}
