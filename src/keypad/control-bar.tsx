/** The bar above a keypad. Its owner puts the buttons, the switches and the gaps into it. */
import './control-bar.css';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { LMRViewKeypad } from './lmrview-keypad';

interface Messages {
  s(key: string, vars?: MessageVars): string;
}

export class KeypadControlBar extends LMRViewKeypad<Messages> {
  template() {
    return (
      <div
        class="lmr-keypad-control-bar lmr-do-not-blur"
        role="group"
        aria-label={() => this.controller.s('shared-calculator-narration-keypad-controlbar')}
      >
        <div class="lmr-keypad-control-bar-contents">{this.children}</div>
      </div>
    );
  }
}
