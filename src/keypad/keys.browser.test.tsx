/*
 * Shows keys through view with a holder that records the dispatched actions and does not carry
 * them out. One test goes through the reference JSON and compares command, speech, content and
 * action of the keys in it; the others cover the symbol pairs and the disabled state.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { s } from '#lib/i18n';
import { MathFieldInterface } from '#lib/math-field';
import { createClass, mountToNode } from '#lmrview';
import reference from '../../tests/reference/keypad-keys.json';
import { type KeyName, type KeyOptions, type KeypadAction, view } from './keys';

/**
 * The optional fields are left out where they do not apply, and the comparison fills in their
 * defaults.
 */
interface Reference {
  command: string;
  speaks: string;
  /** What is typeset, from left to right. */
  latex?: string[];
  text?: string;
  icon?: string;
  /** The type of the action and what goes with it. */
  does: string[];
}

let host: HTMLElement;
let actions: KeypadAction[];
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  actions = [];
});
afterEach(() => host.remove());

/**
 * Gives the key a div of its own, so that the button found is the one just mounted even when one
 * test shows many keys.
 */
function show(name: KeyName, options?: KeyOptions) {
  const place = host.appendChild(document.createElement('div'));
  const holder = { s, dispatch: (action: KeypadAction) => void actions.push(action) };
  const shown = mountToNode(createClass({ template: () => view(holder, name, options)! }), place);
  return { shown, button: place.querySelector('[role=button]')! };
}

/**
 * Turns the LaTeX of the reference into markup with the math library itself, so the JSON need not
 * hold any HTML.
 */
function typeset(latex: string): string {
  const element = document.createElement('span');
  MathFieldInterface.makeStatic(element, {}).latex(latex);
  return element.innerHTML;
}

test('every key shows, says and does what it should', () => {
  for (const [name, expected] of Object.entries<Reference>(reference)) {
    const { button } = show(name as KeyName);
    const math = [...button.querySelectorAll('.lmr-static-math-view')];
    $(button).trigger('lmr-tap');
    // Only the values of an action are compared, so the order of its properties counts: pressing
    // Enter gives ["keypad/press-key", "Enter"]. A key that sends nothing fails too, as
    // Object.values throws on undefined. In the expected object, latex follows the spread because
    // the typeset markup must replace the raw strings.
    expect(
      {
        command: button.getAttribute('lmr-command'),
        speaks: button.getAttribute('aria-label'),
        latex: math.map((element) => element.innerHTML),
        text: math.length ? '' : button.textContent,
        icon: button.querySelector('i')?.className,
        does: Object.values(actions.pop()!),
      },
      name,
    ).toEqual({
      text: '',
      icon: undefined,
      ...expected,
      latex: expected.latex?.map(typeset) ?? [],
    });
  }
});

test.for([
  ['{}_left', '}'],
  ['{}_right', '{'],
  ['!%_left', '%'],
  ['!%_right', '!'],
] as const)('the key %s shows in grey what it does not type', ([name, grey]) => {
  expect(show(name).button.querySelector('.lmr-other-symbol')?.textContent).toBe(grey);
});

test('a disabled key swallows taps until it is enabled', () => {
  let disabled = true;
  const { shown, button } = show('next-point', { disabled: () => disabled });
  $(button).trigger('lmr-tap');
  expect(actions).toEqual([]);
  expect(button.getAttribute('aria-disabled')).toBe('true');
  disabled = false;
  // Without this update aria-disabled would still read "true", since the attribute's function is
  // asked again only then.
  shown.update();
  $(button).trigger('lmr-tap');
  expect(actions).toHaveLength(1);
  expect(button.getAttribute('aria-disabled')).toBe('false');
});
