import { Class } from '#lmrview';
import type { KeyHolder } from './keys/builders';

/** The base of views that work for the controller of a keypad, whichever calculator it is of. */
export abstract class LMRViewKeypad<Controller, Props extends object = object> extends Class<
  Props & { controller: () => Controller }
> {
  protected controller!: Controller;

  override init() {
    this.controller = this.props.controller();
  }
}

/** The base of views that hold keys. These act and speak for the controller. */
export abstract class KeyHolderView<
  Controller extends KeyHolder,
  Props extends object = object,
> extends LMRViewKeypad<Controller, Props> {
  dispatch!: Controller['dispatch'];
  s!: Controller['s'];

  override init() {
    super.init();
    this.dispatch = this.controller.dispatch;
    this.s = this.controller.s;
  }
}
