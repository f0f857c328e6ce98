/*
 * Mounts the switch under an owner that flips a variable on each tap, and follows the label, the
 * live announcement and the command through two taps.
 */
import $ from 'jquery';
import { expect, test } from 'vitest';
import { s } from '#lib/i18n';
import { createClass, mountToNode } from '#lmrview';
import { KeypadControlToggle } from './control-toggle';

test('a switch says what is chosen and announces what it changes to', () => {
  const host = document.body.appendChild(document.createElement('div'));
  let toggled = false;
  const commands: string[] = [];
  const view = mountToNode(
    createClass({
      template: () => (
        <KeypadControlToggle
          controller={{ s, getBackgroundColor: () => '#ffffff' }}
          command="degrees"
          toggled={() => toggled}
          defaultOption="rad"
          toggledOption="deg"
          defaultAriaLabel="Radians"
          toggledAriaLabel="Degrees"
          onTap={(command) => {
            commands.push(command);
            toggled = !toggled;
          }}
        />
      ),
    }),
    host,
  );
  const button = host.firstElementChild!;
  const tap = () => {
    $(button).trigger('lmr-tap');
    // The variable is a plain one, so the label is read only after an update has asked the
    // functions again.
    view.update();
    return [button.getAttribute('aria-label'), document.querySelector('[aria-live]')?.textContent];
  };
  // From false, the first tap must announce Degrees, the state being entered, and the second must
  // lead back to Radians.
  expect(tap()).toEqual(['Degrees selected. Press Enter to switch to Radians.', 'Degrees']);
  expect(tap()).toEqual(['Radians selected. Press Enter to switch to Degrees.', 'Radians']);
  expect(commands).toEqual(['degrees', 'degrees']);
  host.remove();
});
