import './keypad.css';
import { LMRViewKeypad } from './lmrview-keypad';

/** The frame around the rows of a keypad. Presses inside it leave the focus where it is. */
export class Keypad extends LMRViewKeypad<unknown> {
  template() {
    return (
      <div class="lmr-basic-keypad lmr-do-not-blur" multitap="true">
        {this.children}
      </div>
    );
  }
}
