/** An on-screen keypad that a host page puts on any element, for math fields of its own. */
import { const as constant, mountToNode, unmountFromNode } from '#lmrview';
import { type HostMathField, PillowKeypadController } from '#pillow-keypad/controller';
import { PillowKeypadView } from '#pillow-keypad/main';
import AbstractAPI from './abstract';
import { withOptionalNew } from './public-object';

/** Triggers "render" after every action, and "enter" and "hide-keypad" for the host to act on. */
class PillowKeypad extends AbstractAPI {
  controller = new PillowKeypadController();

  constructor(rootElt: HTMLElement) {
    super(rootElt);
    this.controller.onEventEmitted = (name) => {
      if (name === 'render') this.updateView();
      this.triggerEvent(name);
    };
    this.setupDomChangeDetector(true);
  }

  /** The keys type into this field from now on. */
  setActiveMathField(mathField?: HostMathField) {
    this.controller.dispatch({ type: 'set-active-math-field', mathField });
  }

  onCreateView() {
    return mountToNode(PillowKeypadView, this.rootElt, { controller: constant(this.controller) });
  }

  onDestroyView() {
    unmountFromNode(this.rootElt);
  }

  onResizeView() {}
}

export default withOptionalNew(PillowKeypad);
