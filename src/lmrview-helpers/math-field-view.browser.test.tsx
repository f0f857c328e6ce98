/*
 * Mounts a math field in a small page and checks both what it reports and what it shows. The
 * object `state` plays the owner: the props read from it, and the callbacks write to `log` and
 * then back to `state` through `change`, which updates the view. So a typed character travels from
 * the field to the callback, into `state` and back to the field. Each test has to call `mount`
 * before anything else, since that sets `view`; host, log and state are made anew before every
 * test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { createClass, type LMRView, mountToNode, unmountFromNode } from '#lmrview';
import MathFieldView from './math-field-view';
import '#touchtracking';

let host: HTMLElement;
let log: string[];
/** What the owner of the field keeps. */
let state: {
  latex: string;
  isFocused: boolean;
  isCapped: boolean;
  selectOnFocus: boolean;
  placeholder: string;
};
let view: LMRView;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  host.className = 'lmr-calculator-api-container';
  log = [];
  state = { latex: '', isFocused: false, isCapped: true, selectOnFocus: false, placeholder: '' };
});
afterEach(() => {
  unmountFromNode(host);
  host.remove();
});

/**
 * Derived from the constructor, because the module of the view does not export the type of its
 * props.
 */
type Props = ConstructorParameters<typeof MathFieldView>[0];

/** A field whose owner takes over every change; `more` replaces some of its props. */
function mount(more: Partial<Props> = {}) {
  // The state has to be written before the update, because the props are functions that read it
  // during the update.
  const change = (next: Partial<typeof state>) => {
    Object.assign(state, next);
    view.update();
  };
  const Page = createClass({
    template: () => (
      <p>
        <input class="other" />
        <MathFieldView
          config={{}}
          latex={() => state.latex}
          isFocused={() => state.isFocused}
          capExpressionSize={() => state.isCapped}
          selectOnFocus={() => state.selectOnFocus}
          placeholder={() => state.placeholder}
          getAriaLabel="Expression 1"
          getAriaPostLabel=""
          hasError={false}
          onFocusedChanged={(isFocused) => {
            // The view calls this only when the real focus disagrees with `state.isFocused`, so a
            // focus that `change` asked for leaves no entry in the log.
            log.push(isFocused ? 'focused' : 'blurred');
            change({ isFocused });
          }}
          onUserChangedLatex={(latex) => {
            log.push(latex);
            change({ latex });
          }}
          onExpressionSizeExceeded={() => log.push('too long')}
          {...more}
        />
      </p>
    ),
  });
  view = mountToNode(Page, host);
  return change;
}

const element = () => host.querySelector<HTMLElement>('.lmr-math-field')!;
const other = () => host.querySelector<HTMLElement>('.other')!;
/**
 * Holds a field only while one has the focus; the `!` hides the `undefined` that comes otherwise.
 */
const field = () => MathFieldView.getFocusedMathField()!;
/**
 * A dispatched key event runs the listeners but types nothing by itself, so whatever happens comes
 * from the code under test.
 */
const press = (key: string, modifiers: object = {}) =>
  document.activeElement!.dispatchEvent(
    new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...modifiers }),
  );

test('typing and the focus reach the owner, and the field follows the owner', async () => {
  const change = mount();
  change({ latex: 'x' });
  expect(MathFieldView.getFocusedMathField()).toBeUndefined();
  change({ isFocused: true });
  // Math and focus that come from the owner are not reported back to it.
  expect(log).toEqual([]);
  await userEvent.keyboard('+1');
  expect(log).toEqual(['x+', 'x+1']);
  expect(element().className).toContain('lmr-focus');
  // The state still says focused here, so the loss of the focus counts as the user's doing and is
  // reported.
  other().focus();
  expect(log.pop()).toBe('blurred');
  change({ isFocused: true, latex: 'y' });
  expect(field().latex()).toBe('y');
  change({ isFocused: false });
  expect(element().contains(document.activeElement)).toBe(false);
});

test('a field that gets the focus can start with everything selected, once', async () => {
  const change = mount();
  change({ latex: '12', selectOnFocus: true });
  // This needs an update of its own: when the math changes in the same update that brings the
  // focus, the view does not select.
  change({ isFocused: true });
  await userEvent.keyboard('34');
  // The 3 replaces the selected 12, and the 4 goes behind it. Selecting again at the update after
  // the 3 would have given 3 and then 4.
  expect(log).toEqual(['3', '34']);
});

test('a capped field takes no more than 100 characters from the user', () => {
  const change = mount();
  change({ latex: '1'.repeat(98), isFocused: true });
  const paste = (text: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', text);
    const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    // `dispatchEvent` gives false when a listener prevented the default, so true means that the
    // paste was let through.
    return document.activeElement!.dispatchEvent(event);
  };
  // 98 + 2 = 100 still fits, while 98 + 3 = 101 is refused and told to the owner. The accepted
  // paste has not changed the math by then, so every count here starts from 98.
  expect([paste('23'), log]).toEqual([true, []]);
  expect([paste('234'), log]).toEqual([false, ['too long']]);
  expect(['23', '234'].map((text) => MathFieldView.canAcceptText(field(), true, text))).toEqual([
    true,
    false,
  ]);
  // A selection makes room.
  field().select();
  // With all 98 characters selected nothing is kept, so the whole 100 are free: 0 + 100 fits and 0
  // + 101 does not.
  expect([paste('2'.repeat(100)), paste('2'.repeat(101))]).toEqual([true, false]);
  // Field and owner never show different math.
  const long = '5'.repeat(101);
  // The cap holds for typed and pasted text; LaTeX from the owner is shown at any length.
  change({ latex: long });
  expect(field().latex()).toBe(long);
});

test('keys reach an owner that takes them, with the held modifiers in their names', () => {
  const pressed: string[] = [];
  // With this prop the view hands the keys over instead of applying them, which is why the math is
  // still x after the Backspace below.
  const change = mount({ onUserPressedKey: (key) => pressed.push(key) });
  change({ latex: 'x', isFocused: true });
  press('ArrowLeft', { shiftKey: true });
  press('ArrowUp', { shiftKey: true, altKey: true, ctrlKey: true });
  press('Escape', { metaKey: true });
  press('Enter');
  MathFieldView.simulateKeypress(field(), 'Backspace');
  // The modifiers come in a fixed order, whatever order the event lists them in, and the arrow
  // keys lose their prefix.
  expect(pressed).toEqual(['Shift-Left', 'Ctrl-Alt-Shift-Up', 'Meta-Esc', 'Enter', 'Backspace']);
  expect(field().latex()).toBe('x');
});

test('keys that lead out of the field are told apart from those that act in it', () => {
  const change = mount();
  change({ latex: 'x+1', isFocused: true });
  const leads = (key: string) => MathFieldView.handleKeystrokeAndDecideIfSpecialEvent(field(), key);
  // The cursor starts behind the 1, so Right has nowhere to go. Three times Left passes 1, + and
  // x; the fourth finds the cursor at the start, and Up finds no row above.
  expect(['Right', 'Left', 'Left', 'Left', 'Left', 'Up'].map(leads)).toEqual([
    true,
    false,
    false,
    false,
    true,
    true,
  ]);
  field().select();
  // Down on a full selection clears it and leads out, and Enter leads out without reaching the
  // field. Ctrl-A acts in the field and selects everything again, so the first Backspace below
  // empties it and the second finds it empty.
  expect([leads('Down'), leads('Enter'), leads('Ctrl-A')]).toEqual([true, true, false]);
  expect([leads('Backspace'), leads('Backspace'), field().latex()]).toEqual([false, true, '']);
});

test('the placeholder shows while the field is empty and unfocused', () => {
  const change = mount();
  const placeholder = () => host.querySelector('.lmr-math-field-placeholder')?.textContent;
  change({ placeholder: '10' });
  expect(placeholder()).toBe('10');
  // The focus alone hides the placeholder, with the math still empty; further down the math alone
  // hides it, without the focus.
  change({ isFocused: true });
  expect(placeholder()).toBeUndefined();
  change({ isFocused: false, latex: '3' });
  expect(placeholder()).toBeUndefined();
});

test('a touch places the cursor, and the mouse events that follow it do not move it', async () => {
  const change = mount();
  change({ latex: '123456' });
  const { left, right, top, height } = element()
    .querySelector('.lmr-mf-block')!
    .getBoundingClientRect();
  const clientY = top + height / 2;
  // The touch lands near the left edge, before the 1. The mouse events below aim at the right
  // edge, so a cursor that followed them would give 1234569.
  const touch = { clientX: left + 3, clientY, pointerType: 'touch', bubbles: true };
  for (const type of ['pointerdown', 'pointerup']) {
    element().dispatchEvent(new PointerEvent(type, touch));
  }
  // Hides the key helper of the same name within this test; here it is the data of the mouse
  // events.
  const press = { clientX: right - 1, clientY, bubbles: true, cancelable: true };
  element().dispatchEvent(new MouseEvent('mousedown', press));
  element().dispatchEvent(new MouseEvent('mouseup', press));
  await userEvent.keyboard('9');
  expect(log).toEqual(['focused', '9123456']);
});

test('keypad input goes through the owner of the focused field', () => {
  const change = mount();
  change({ latex: '12', isFocused: true });
  MathFieldView.simulateKeypress(field(), 'Backspace');
  // Called on the field itself, this changes the math without a report. The 13 reaches the log
  // only through the next line.
  field().typedText('3');
  MathFieldView.simulateUserChangedLatex(field());
  expect(log).toEqual(['1', '13']);
  // Taken before unmounting, because afterwards no field holds the focus. The unmounted view has
  // dropped its field, so the key adds nothing to the log.
  const kept = field();
  unmountFromNode(host);
  MathFieldView.simulateKeypress(kept, 'Backspace');
  expect(log).toEqual(['1', '13']);
  // Gives the cleanup after the test a page to unmount again.
  mount();
});
