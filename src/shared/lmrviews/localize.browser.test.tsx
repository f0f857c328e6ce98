import { afterEach, beforeEach, expect, test } from 'vitest';
import * as i18n from '#lib/i18n';
import { type Child, createClass, type LMRElement, type LMRView, mountToNode } from '#lmrview';
import { Localize } from './localize';

let host: HTMLElement;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
});
// Takes the whole host away, so that a test never finds the markup of the one before.
afterEach(() => host.remove());

function mount(build: () => LMRElement | LMRView): LMRView {
  return mountToNode(createClass({ template: build }), host);
}

let message: string;
/**
 * Ignores the key and answers with `message`, filling in the values as a catalogue would. Localize
 * passes placeholders as values, so '{ $email }' comes out as '{$email}', which it then replaces
 * with the live value.
 */
const translation = {
  s: (_: string, vars: Record<string, string> = {}) =>
    message.replace(/\{ \$(\w+) \}/g, (_, name) => vars[name]),
};

test('a translation places the elements, values and views of the English children', () => {
  let email = 'a@b.org';
  message = 'Feedback? Email <1>{ $email }</1>.';
  const view = mount(() => (
    <Localize i18n={translation} key="feedback">
      Feedback? Email <a class="mail">{Localize.variable('email', () => email)}</a>
      <b>now</b>{' '}
      {Localize.subview('field', () => (
        <input />
      ))}
    </Localize>
  ));
  const shown = (next: string) => {
    message = next;
    view.update();
    return host.innerHTML;
  };
  // The English children as rendered, which is also what a message gets that fails the validation.
  // The space after </b> comes from the explicit {' '}.
  const english = '<div>Feedback? Email <a class="mail">a@b.org</a><b>now</b> <input></div>';
  // The first three fall back to English: one lacks <2>, one lacks the value and one is empty. A
  // missing view causes no fallback, as the last case shows; there the unknown tags become empty
  // spans, without their text or attributes.
  const cases = {
    'lacks an element': [message, english],
    'lacks the value': ['<1>x</1><2>y</2>', english],
    'cannot be formatted': ['', english],
    'in another order': [
      '<2>jetzt</2><field/> an <1>{ $email }</1>, { $email }',
      '<div><b>jetzt</b><input> an <a class="mail">a@b.org</a>, a@b.org</div>',
    ],
    'without the view, with unknown tags': [
      '<2>{ $email }</2><1/><script>alert(1)</script><img src="x" onerror="alert(1)"/>',
      '<div><b>a@b.org</b><a class="mail"></a><span></span><span></span></div>',
    ],
  };
  for (const [name, [next, html]] of Object.entries(cases)) expect(shown(next), name).toBe(html);
  // Held from the last case, whose message puts the address inside <b>.
  const link = host.querySelector('b')!;
  email = '<i>c</i>';
  view.update();
  // The message did not change, so the element has to stay and only its text be replaced. The new
  // address shows its tags as plain characters, as a value is never parsed as markup.
  expect(link.isConnected).toBe(true);
  expect(link.textContent).toBe('<i>c</i>');
});

test('the English catalogue fits the children that it was written for', () => {
  mount(() => (
    <Localize i18n={i18n} key="graphing-calculator-heading-keypad-audio-trace-point-of-interest">
      <span class="first">Point</span>
      <span class="second">of Interest</span>
    </Localize>
  ));
  expect(host.innerHTML).toBe(
    '<div><span class="first">Point</span><span class="second">of Interest</span></div>',
  );
});

test('a message without a translation can be left out', () => {
  message = 'text';
  // Read through hasTranslation at each update, so setting it to true later lets the same view
  // appear.
  let isTranslated = false;
  const view = mount(() => (
    <Localize
      i18n={{ ...translation, hasTranslation: () => isTranslated }}
      key="a"
      options={{ hideUntranslatedView: true }}
    >
      text
    </Localize>
  ));
  expect(host.textContent).toBe('');
  isTranslated = true;
  view.update();
  expect(host.textContent).toBe('text');
});

test('names are made unique, and wrong ones are refused', () => {
  // Calls the constructor directly, which is enough for the template string and for the errors:
  // both arise while the children are serialized, before anything is drawn.
  const localize = (...children: Child[]) =>
    new Localize({ i18n: () => translation, key: () => 'a' }, children);
  const value = (name: string) => Localize.variable(name, () => 1);
  const subview = (name: string) => Localize.subview(name, () => <br />);
  // A repeated name gets a number, so the second 'ab' becomes 'ab-1' and the second 'x' becomes
  // 'x-1'. The plain getter has no name and is called 'v0'.
  expect(
    localize(value('ab'), value('ab'), () => 2, subview('x'), subview('x')).templateString,
  ).toBe('{$ab}{$ab-1}{$v0}<x/><x-1/>');
  // Wrapped in a function, as the error is thrown during construction and `expect` has to make the
  // call itself to catch it.
  expect(() => localize(value('a'))).toThrow('Invalid <Localize> variable: {$a}.');
  expect(() => localize(subview('!'))).toThrow('Invalid <Localize> subview identifier: !.');
  expect(() =>
    localize(
      (
        <Localize i18n={translation} key="b">
          b
        </Localize>
      ) as never,
    ),
  ).toThrow('Bare LMRViews are not allowed inside <Localize>. Use Localize.subview().');
});
