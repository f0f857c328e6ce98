/** Sets up the math editor for the whole page, before the first field is made. */
import { IS_ANDROID, IS_IOS } from '#browser';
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
  return IS_IOS || IS_ANDROID ? makeFocusableSpan() : document.createElement('textarea');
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
