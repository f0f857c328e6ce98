/*
 * Checks in a browser how the braille field of a math row and the LaTeX of that row follow each
 * other. A list of two rows is opened and its first row clicked; then keys are typed as a user
 * would, while changes of focus location, mode or math are mostly dispatched to the controller.
 * The tests compare the text and caret of the input with the LaTeX that the list holds. The list
 * is closed after each test, so none sees the rows of another.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { closeList, openList } from '#expressions/test-list';

afterEach(closeList);

/** A list in which the user has come to the first row. */
async function openFirst(latex: string, options: object = {}) {
  const list = openList([latex, 'b'], { brailleMode: 'nemeth', ...options });
  const getInput = () => list.find('.lmr-mathitem .lmr-braille-input') as HTMLInputElement;
  // In the mode 'none' there is no braille input to find, so the click goes to the math field
  // instead.
  await userEvent.click(getInput() ?? list.find('.lmr-expression-math-field'));
  return { ...list, getInput };
}

test('braille stays as it was typed until the focus leaves, then it is written anew', async () => {
  const { controller, getInput, latexes } = await openFirst('');
  await userEvent.keyboard('x=?1/2');
  // The fraction can be read without its closing sign, and the field does not add it while the
  // user is typing.
  expect([latexes()[0], getInput().value]).toEqual(['x=\\frac{1}{2}', 'x=?1/2']);
  controller.dispatch({ type: 'set-focus-location', location: undefined });
  expect(getInput().value).toBe('x .k ?1/2#');
});

test('braille that is no math stays until the math changes from outside', async () => {
  const { controller, getInput, latexes } = await openFirst('x');
  // There is no Greek letter for J.
  await userEvent.keyboard('{End}.j+1');
  controller.dispatch({ type: 'set-focus-location', location: undefined });
  // The row keeps x. because that was the last text that could be read; from the j on, the owner
  // hears of nothing, though the field shows it all.
  expect([latexes()[0], getInput().value]).toEqual(['x.', 'x.j+1']);
  controller.dispatch({ type: 'set-item-latex', id: '1', latex: 'y' });
  expect(getInput().value).toBe('y');
});

test('the mode changes under the fingers, and the focus stays', async () => {
  const { controller, find, getInput, latexes } = await openFirst('x^{2}', { brailleMode: 'none' });
  controller.dispatch({ type: 'set-braille-mode', mode: 'nemeth' });
  // The focus was in the math field before, and must pass to the input that has just been made.
  expect([getInput().value, document.activeElement]).toEqual(['x~2', getInput()]);
  controller.dispatch({ type: 'set-braille-mode', mode: 'ueb' });
  await userEvent.keyboard('{End}"6a');
  expect([getInput().value, latexes()[0]]).toEqual(['x9#b"6a', 'x^{2}+a']);
  controller.dispatch({ type: 'set-braille-mode', mode: 'none' });
  const hasFocus = find('.lmr-expression-math-field').contains(document.activeElement);
  expect([getInput(), hasFocus]).toEqual([null, true]);
});

test('the cursor keeps its place in the formula when the mode changes', async () => {
  const { controller, getInput, latexes } = await openFirst('x^{2}+\\frac{12}{a}', {
    brailleMode: 'none',
  });
  const setMode = (mode: 'none' | 'nemeth' | 'ueb') => {
    controller.dispatch({ type: 'set-braille-mode', mode });
    const { selectionStart, value } = getInput() ?? { selectionStart: 0, value: '' };
    return `${value.slice(0, selectionStart!)}|${value.slice(selectionStart!)}`;
  };
  // Seven steps lead past x, into and out of the exponent, past the plus and into the numerator,
  // between 1 and 2.
  await userEvent.keyboard('{Home}{ArrowRight>7/}');
  expect(setMode('nemeth')).toBe('x~2"+?1|2/a#');
  expect(setMode('ueb')).toBe('x9#b"6(#a|b./a)');
  await userEvent.keyboard('{ArrowRight}');
  setMode('none');
  await userEvent.keyboard('y');
  // The step to the right in braille went past the 2, so the y lands after 12.
  expect(latexes()[0]).toBe('x^{2}+\\frac{12y}{a}');
});

test('the arrows go to the end of the row above and below', async () => {
  const { getInput } = await openFirst('ab');
  await userEvent.keyboard('{End}{ArrowDown}');
  const second = document.activeElement as HTMLInputElement;
  expect([second.value, second.selectionStart]).toEqual(['b', 1]);
  await userEvent.keyboard('{ArrowUp}');
  expect([document.activeElement, getInput().selectionStart]).toEqual([getInput(), 2]);
  // Nothing is above: the caret stays.
  await userEvent.keyboard('{ArrowLeft}{ArrowUp}');
  expect(getInput().selectionStart).toBe(1);
});

test('math that is too long is refused, and the text goes back', async () => {
  const { getInput, latexes, takeActions } = await openFirst('x'.repeat(99), {
    capExpressionSize: true,
  });
  await userEvent.keyboard('{End}xx');
  // The first x makes 100 characters, which is still allowed; the second would make 101, so
  // neither the math nor the text takes it.
  expect(latexes()[0]).toBe('x'.repeat(100));
  expect(getInput().value).toBe('x'.repeat(100));
  expect(takeActions().at(-1)).toEqual({ type: 'expression-size-exceeded' });
});

test('in six-key entry, keys pressed together enter one cell when the last is released', async () => {
  const { controller, getInput, latexes } = await openFirst('ab', { sixKeyInput: true });
  getInput().setSelectionRange(1, 1);
  // "B" has the dots 1 and 2, whatever the order; a key that comes later begins the next cell.
  await userEvent.keyboard('{f>}{d>}{/f}{/d}{d>}{f>}{/f}{/d}{f>}{/f}');
  // F is bit 0 and D is bit 1, so both give 1 + 2 = 3, the index of B, and F alone gives A. The
  // three cells move the caret from 1 to 4.
  expect([getInput().value, getInput().selectionStart]).toEqual(['aBBAb', 4]);
  expect(latexes()[0]).toBe('abbab');
  // A chord that the focus interrupts is forgotten.
  await userEvent.keyboard('{f>}');
  // Losing the focus clears the held dots, so the later release of F finds none to enter. With
  // Shift, D is no dot key and types its letter.
  getInput().blur();
  getInput().focus();
  await userEvent.keyboard('{/f}{Shift>}d{/Shift}');
  expect(getInput().value).toBe('abbabd');
  // So is the key of a shortcut that is released last.
  await userEvent.keyboard('{Alt>}{s>}{/Alt}{/s}');
  // S went down while Alt was held, so it was never added to the chord, and its release alone
  // enters nothing.
  expect(getInput().value).toBe('abbabd');
  controller.dispatch({ type: 'set-six-key-input', useSixKeyInput: false });
  await userEvent.keyboard('f');
  expect(getInput().value).toBe('abbabdf');
});
