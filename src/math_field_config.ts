/** Sets up the math editor for the whole page, before the first field is made. */
import { IS_ANDROID, IS_IOS, IS_TOUCH, IS_WINDOWS } from '#browser';
import { alert } from '#lib/aria';
import { findFunction } from '#lib/foreign-functions';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { mathEditor } from '#math-editor';

mathEditor.configure({
  autoCommands: getAutoCommands(),
  autoOperatorNames: getAutoOperators(),
  findFunction: (letters) => findFunction(letters),
  makeInput: makeHiddenInput,
  announce: alert,
});

/** The element that holds the keyboard focus of a field. */
function makeHiddenInput(): HTMLElement {
  if (IS_IOS || IS_ANDROID) return makeFocusableSpan();
  const input = document.createElement('textarea');
  if (IS_WINDOWS && IS_TOUCH) openOnKeys(input);
  return input;
}

/** Takes the focus without bringing up the system's keyboard: phones have the keypad. */
function makeFocusableSpan(): HTMLElement {
  const span = document.createElement('span');
  span.className = 'lmr-math-input-span';
  span.tabIndex = 0;
  span.setAttribute('role', 'textbox');
  span.style.cssText = 'display:inline-block;height:1px;width:1px';
  return span;
}

/** Windows shows its touch keyboard for every writable input: it is one only while keys are used. */
function openOnKeys(input: HTMLTextAreaElement): void {
  input.readOnly = true;
  input.addEventListener('keydown', () => {
    if (!input.readOnly) return;
    input.readOnly = false;
    input.select();
  });
  input.addEventListener('blur', () => {
    input.readOnly = true;
  });
}
