import { Class } from '#lmrview';

/** Its children share its width: keys, gaps and boxes of keys. */
export class KeypadRow extends Class {
  template() {
    return <div class="lmr-keypad-row">{this.children}</div>;
  }
}
