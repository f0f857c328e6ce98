/** For tests: the keypad of a calculator on the page, open and with an expression in focus. */
import 'virtual:icons.css';
import '#styles/main.css';
import { mountToNode } from '#lmrview';
import { makeCalculator } from '#main/controller/test-calculator';
import { monitor } from '#touchtracking';
import { GraphingKeypadContainer } from './main';

/**
 * Does nothing until a keypad is open, so closeKeypad may be called at any time, also twice in a
 * row.
 */
let close = () => {};

/** The size of the calculator is that of the window unless given. */
export function openKeypad(
  options: object = {},
  size = { width: innerWidth, height: innerHeight },
) {
  // Only one keypad is on the page at a time: opening another first removes the earlier one and
  // its subscription.
  closeKeypad();
  const { controller, grapher } = makeCalculator([{ type: 'expression', id: '1' }], options);
  /** What the audio trace answers. */
  const audio = { volume: 0.5, speed: 2, isTracing: false, canMove: true };
  const canMove = () => audio.canMove;
  // These functions read the audio record when they are called, so a test can change
  // audio.isTracing or audio.canMove after opening. The two plain values, audioTraceActive and the
  // false of canAudioTraceCurrentExp, do not follow it.
  Object.assign(grapher.audioGraph, {
    audioTraceActive: false,
    canAudioTraceCurrentExp: () => false,
    getIsTracing: () => audio.isTracing,
    getAudioSpeedIndex: () => audio.speed,
    tonegen: { getAudioVolume: () => audio.volume },
    agNavigator: {
      ...{ canMoveToPoint: canMove, canMoveToPOI: canMove, canMoveToCurve: canMove },
    },
  });
  const calculator = document.body.appendChild(document.createElement('div'));
  calculator.className = 'lmr-calculator-api-container';
  const host = calculator.appendChild(document.createElement('div'));
  host.className = 'lmr-container';
  host.style.cssText = 'position: fixed; inset: 0; overflow: hidden; font-size: 16px';
  monitor(host);
  // Size, focus and the open state are set before mounting, so the first drawing already shows the
  // open keypad. The id is that of the expression made above.
  controller.dispatch({ type: 'ui/container-resized', size });
  controller.dispatch({ type: 'set-focus-location', location: { type: 'expression', id: '1' } });
  controller.dispatch({ type: 'keypad/set-minimized', minimized: false });
  const view = mountToNode(GraphingKeypadContainer, host, { controller: () => controller });
  // Draws the view again after each change of the controller; without it a tap would leave the
  // page as it was.
  const unsubscribe = controller.subToChanges(() => view.update());
  // The subscription ends before the nodes go, so no later change updates a view that has left the
  // page.
  close = () => {
    unsubscribe();
    calculator.remove();
  };
  // Looks only inside this calculator and gives null for what is not mounted, which is how a test
  // sees that a button is absent.
  const find = (selector: string) => host.querySelector<HTMLElement>(selector);
  const findKey = (command: string) => find(`[lmr-command="${command}"]`);
  return { controller, grapher, audio, host, find, findKey };
}

export function closeKeypad() {
  close();
  close = () => {};
}
