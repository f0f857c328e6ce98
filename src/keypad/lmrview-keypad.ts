import { Class } from '#lmrview';

/** The base of views that work for the controller of a keypad, whichever calculator it is of. */
export abstract class LMRViewKeypad<Controller, Props extends object = object> extends Class<
  Props & { controller: () => Controller }
> {
  protected controller!: Controller;

  override init() {
    this.controller = this.props.controller();
  }
}
