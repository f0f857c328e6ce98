/*
 * Drives the scientific and the four-function calculator as a user would, with clicks on the
 * keypad and real key strokes, and reads the outcome from the state and the page. Calculators made
 * through keep() are destroyed after each test, before their hosts are removed. What is typed goes
 * to whatever has the focus, so the order of clicks, focus calls and key strokes matters
 * throughout. Results are evaluated with a delay and are therefore polled, while lines are read at
 * once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import 'virtual:icons.css';
import '#styles/main.css';
import FourFunctionCalculator, { type FourFunctionOptions } from './fourfunction';
import ScientificCalculator, { type ScientificOptions } from './scientific';

type Calculator = InstanceType<typeof ScientificCalculator>;

const calculators: Calculator[] = [];
beforeEach(() => {
  document.body.style.width = '1000px';
});
afterEach(() => {
  // Taking all entries out also empties the list, so that the next test does not destroy these
  // again.
  for (const calculator of calculators.splice(0)) calculator.destroy();
  document.body.replaceChildren();
  vi.restoreAllMocks();
});

function makeHost(width = 600, height = 600): HTMLElement {
  const host = document.body.appendChild(document.createElement('div'));
  host.style.cssText = `width: ${width}px; height: ${height}px`;
  return host;
}
function keep(calculator: Calculator): Calculator {
  calculators.push(calculator);
  return calculator;
}
const makeScientific = (options?: ScientificOptions) =>
  keep(ScientificCalculator(makeHost(), options));
const makeFourFunction = (options?: FourFunctionOptions) =>
  keep(new FourFunctionCalculator(makeHost(), options));

/**
 * Gives null when nothing matches, whatever the type says. Several tests rely on that to show that
 * an element is gone.
 */
const find = (calculator: Calculator, selector: string) =>
  calculator.rootElt.querySelector<HTMLElement>(selector)!;
const findAll = (calculator: Calculator, selector: string) => [
  ...calculator.rootElt.querySelectorAll<HTMLElement>(selector),
];
/**
 * Takes commands separated by blanks and clicks their keys one after another. A key that the
 * keypad does not show at that moment makes the click fail.
 */
async function press(calculator: Calculator, commands: string) {
  for (const command of commands.split(' ')) {
    await userEvent.click(find(calculator, `[lmr-command="${command}"]`));
  }
}
const readLines = (calculator: Calculator) =>
  calculator.getState().expressions.list.map(({ latex }) => latex);
/**
 * One entry for each line, without blanks, and an empty string where a line shows no value.
 */
const readValues = (calculator: Calculator) =>
  findAll(calculator, '.lmr-basic-expression').map((line) => {
    const value = line.querySelector('.lmr-basic-expression-value .lmr-mf');
    return value?.textContent?.replace(/\s/g, '') ?? '';
  });
const readAnswers = (calculator: Calculator) =>
  findAll(calculator, '.lmr-math-ans').map((place) => place.textContent);

test('keypad and keyboard write the same lines, which go on from each other', async () => {
  const calculator = makeFourFunction();
  await press(calculator, '7 * 3 enter ans + sqrt 4 enter');
  const pressed = readLines(calculator);
  expect(pressed).toEqual(['7\\times3', '\\operatorname{ans}+\\sqrt{4}', '']);
  // The second line is 21 + 2. Its answer sign is shown with the value 21.
  await expect.poll(() => readValues(calculator)).toEqual(['=21', '=23', '']);
  expect(readAnswers(calculator)).toEqual(['21']);

  calculator.setBlank();
  // Nothing is clicked first: the keys reach the calculator because clearing it has kept its
  // focus.
  await userEvent.keyboard('7*3{Enter}ans+sqrt4{Enter}');
  expect(readLines(calculator)).toEqual(pressed);

  // The answer follows the line above it.
  await userEvent.keyboard('{ArrowUp}{ArrowUp}{End}0');
  await expect.poll(() => readAnswers(calculator)).toEqual(['210']);
  // Four strokes take away 0, 3, the times sign and 7. The first line is then empty, and the
  // answer below has nothing left to refer to.
  await userEvent.keyboard('{Backspace}{Backspace}{Backspace}{Backspace}');
  await expect.poll(() => readAnswers(calculator)).toEqual(['']);
  expect(find(calculator, '.lmr-math-ans.lmr-invalid .lmr-icon-error')).not.toBeNull();
});

test('without variables, an x says times, however it is written', async () => {
  const calculator = makeFourFunction();
  calculator.focusFirstExpression();
  await userEvent.keyboard('7x3X5+');
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/plain', '2 x 4');
  const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
  document.activeElement!.dispatchEvent(paste);
  expect(readLines(calculator)).toEqual(['7\\times3\\times5+2\\times4']);
  calculator.setBlank();
  calculator.updateSettings({ brailleMode: 'ueb' });
  // In this code a number sign turns letters into digits, g into 7 and c into 3, so the x between
  // them must be read as times here too.
  await userEvent.keyboard('#gx#c');
  expect(readLines(calculator)).toEqual(['7\\times 3']);
});

test('a cleared calculator keeps the focus, and takes none from the host', async () => {
  const calculator = makeScientific();
  await press(calculator, '7');
  calculator.setBlank();
  await userEvent.keyboard('8');
  expect(readLines(calculator)).toEqual(['8']);
  const field = document.createElement('input');
  document.body.append(field);
  // With the focus in a field of the host, clearing must not pull it back into the calculator.
  field.focus();
  calculator.setBlank();
  expect(document.activeElement).toBe(field);
  field.remove();
});

test('a single line is cleared by key, too, and typing goes on there', async () => {
  const calculator = makeScientific({ singleExpression: true });
  await press(calculator, '7');
  // Clearing by Enter leaves the focus on the key unless the calculator moves it, and the 8 would
  // then be lost.
  find(calculator, '[lmr-command=clear]').focus();
  await userEvent.keyboard('{Enter}8');
  expect(readLines(calculator)).toEqual(['8']);
});

test('the line that has the focus after all is cleared by key is not named by an old result', async () => {
  const calculator = makeScientific();
  await press(calculator, '5 + 3');
  // The result has to be there before clearing; otherwise no old one could slip into the label.
  await expect.poll(() => readValues(calculator)).toEqual(['=8']);
  find(calculator, '[lmr-command=clearall]').focus();
  await userEvent.keyboard('{Enter}');
  expect(document.activeElement!.getAttribute('aria-label')).toBe('Expression 1');
});

test('a result changes between decimal and fraction, also where it is used', async () => {
  const calculator = makeScientific();
  await press(calculator, '. 5 enter ans * 3');
  await expect.poll(() => readValues(calculator)).toEqual(['', '=1.5']);
  await userEvent.click(find(calculator, '.lmr-basic-fraction-toggle'));
  // Numerator and denominator follow each other without a sign in the text, so "12" is one half.
  expect(find(calculator, '.lmr-basic-expression-value .lmr-mf-frac').textContent).toBe('12');
  expect(readAnswers(calculator)).toEqual(['1/2']);
  // The change of form counts as a step of its own that can be undone.
  calculator.undo();
  expect(readAnswers(calculator)).toEqual(['0.5']);
});

test('what is typed, undone and cleared in one calculator leaves its neighbour alone', async () => {
  const [first, second] = [makeScientific(), makeFourFunction()];
  await press(first, '1 2');
  await press(second, '3');
  await userEvent.keyboard('4');
  // The focus is in the second calculator by now, so the 5 does not go on with the 12 but begins a
  // new line.
  await press(first, '5');
  expect([readLines(first), readLines(second)]).toEqual([['12', '5'], ['34']]);
  // The clicked 3 and the typed 4 go together in a single step.
  await press(second, 'undo');
  await userEvent.click(findAll(first, '.lmr-basic-expression')[1]);
  await press(first, 'clear');
  expect([readLines(first), readLines(second)]).toEqual([['12', ''], ['']]);
  const countFocused = () =>
    [first, second].map((calculator) => findAll(calculator, '.lmr-focused').length);
  // Counts over both calculators: only the one used last may show a focused line.
  expect(countFocused()).toEqual([1, 0]);

  await press(first, 'settings');
  // Opening the second menu has to close the first, although it belongs to another calculator.
  await press(second, 'settings');
  const isOpen = (calculator: Calculator) => find(calculator, '.lmr-settings-dropdown') !== null;
  expect([isOpen(first), isOpen(second)]).toEqual([false, true]);
  await userEvent.keyboard('{Escape}');
  expect(isOpen(second)).toBe(false);
});

test('Tab goes around in the settings menu, and Escape leads back to the lines', async () => {
  const calculator = makeScientific();
  await press(calculator, 'settings');
  const [button, last] = ['[lmr-command=settings]', '.lmr-reverse-contrast'].map((selector) =>
    find(calculator, selector),
  );
  last.focus();
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement).toBe(button);
  // Shift and Tab lead from the button back to the last entry, and the blank at the end presses
  // it, which inverts the colors.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift} ');
  expect(document.activeElement).toBe(last);
  expect(calculator.settings.getProperty('invertedColors')).toBe(true);
  // The 7 shows that the focus is back in a line, not just that the menu is closed.
  await userEvent.keyboard('{Escape}7');
  expect(find(calculator, '.lmr-settings-dropdown')).toBeNull();
  expect(readLines(calculator)).toEqual(['7']);
});

// Each row has the mode, the key that switches to it together with Alt, then 2+2 and one half as
// typed in that code, and the result =4 as it is read.
test.for([
  ['nemeth', 'n', '#2+2', '?1/2#', '.k #4'],
  ['ueb', 'u', '#b"6#b', '#a/b', '"7#d'],
] as const)('a line is typed and read in %s', async ([mode, key, sum, half, result]) => {
  const calculator = makeScientific();
  calculator.focusFirstExpression();
  await userEvent.keyboard(`{Alt>}${key}{/Alt}`);
  expect(calculator.settings.getProperty('brailleMode')).toBe(mode);
  await userEvent.keyboard(`${sum}{Enter}${half}`);
  expect(readLines(calculator)).toEqual(['2+2', '\\frac{1}{2}']);
  const readResult = () =>
    findAll(calculator, '.lmr-braille-evaluation-inner').map((it) =>
      (it as HTMLInputElement).value.trim(),
    );
  await expect.poll(() => readResult()[0]).toBe(result);
  // What comes from elsewhere is written in the same code.
  calculator.setState({ expressions: { list: [{ id: '1', latex: '\\frac{1}{2}' }] } });
  expect(find(calculator, 'input.lmr-braille-input')).toHaveProperty('value', half);
  // This button leads from the braille keypad back to the ordinary one, where the 7 can be found
  // again.
  await userEvent.click(find(calculator, '.lmr-braille-io-keypad [role=button]'));
  expect(find(calculator, '[lmr-command="7"]')).not.toBeNull();
});

test('settings take effect at once, and hosts can observe them', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The color name is refused with a warning. That accounts for the first of the two expected
  // below, as #F00 is accepted later.
  const calculator = makeScientific({ backgroundColor: 'red', invertedColors: true });
  const changes: string[] = [];
  const observed = 'functionDefinition backgroundColor fontSize';
  calculator.settings.observe(observed, (name) => changes.push(name));
  // Opens the letters, so that the change of their layout can be seen: without the qwerty order
  // the first key is a.
  await press(calculator, 'ABC');
  calculator.updateSettings({
    qwertyKeyboard: false,
    functionDefinition: false,
    backgroundColor: '#F00',
    textColor: '#12',
    fontSize: '20',
    typingAsteriskWritesTimesSymbol: true,
    language: undefined,
  });
  // Each observed setting is reported once. The refused `textColor` and the undefined `language`
  // must not get in the way of the others.
  expect(changes.join(' ')).toBe(observed);
  expect(warn.mock.calls.map(([text]) => String(text).split('.')[0])).toEqual([
    'Invalid backgroundColor',
    'Invalid textColor',
  ]);
  const first = find(calculator, '.lmr-basic-keypad [lmr-command]');
  expect(first.getAttribute('lmr-command')).toBe('a');
  // The filter inverts it with all the others.
  const { backgroundColor, fontSize } = getComputedStyle(find(calculator, '.lmr-calc-basic-main'));
  expect([backgroundColor, fontSize]).toEqual(['rgb(255, 0, 0)', '20px']);
  calculator.focusFirstExpression();
  await userEvent.keyboard('2*3');
  expect(readLines(calculator)).toEqual(['2\\times3']);
  calculator.updateSettings({ restrictedEditing: true });
  // Restricted editing takes away the shortcut as well as the key, so the line stays as it was.
  await userEvent.keyboard('{Control>}z{/Control}');
  expect(readLines(calculator)).toEqual(['2\\times3']);
  expect(find(calculator, '[lmr-command=undo]')).toBeNull();
});

// Each row has the options, the keys expected in the first row and the number of warnings. Of
// three functions the first two are kept, with a warning for the third. An unknown name such as
// "cube" makes the whole list give way to the default, sqrt. The exponent button wins over a list
// that is given with it.
test.for<[FourFunctionOptions, keys: string, warnings: number]>([
  [{}, '( ) sqrt /', 0],
  [{ additionalFunctions: 'percent' }, '( ) % /', 0],
  [{ additionalFunctions: ['sqrt', 'exponent', 'percent'] }, '( ) sqrt a^b /', 1],
  [{ additionalFunctions: ['percent', 'cube'] }, '( ) sqrt /', 1],
  [{ additionalFunctions: 'percent', exponentButtonForSquareRoot: true }, '( ) a^b /', 1],
  [{ additionalFunctions: ['sqrt', 'fraction'], singleExpression: true }, '( ) a/b', 0],
])('with %j the first keys are %s', ([options, keys, warnings]) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const calculator = makeFourFunction(options);
  const row = findAll(calculator, '.lmr-keypad-row:first-child [lmr-command]');
  expect(row.map((key) => key.getAttribute('lmr-command')).join(' ')).toBe(keys);
  expect(warn).toHaveBeenCalledTimes(warnings);
});

test('the first result is explained until the user goes on', async () => {
  const calculator = makeFourFunction();
  const hint = () => find(calculator, '.lmr-answer-hint')?.textContent;
  await press(calculator, '1 + 1');
  await expect.poll(hint).toBe('Your answers show up on this side.');
  await press(calculator, 'enter');
  expect(hint()).toBeUndefined();
  // Deletes the empty second line. The calculator is then back at a single line with a result, and
  // the hint still must not return.
  await press(calculator, 'backspace');
  expect([readLines(calculator), hint()]).toEqual([['1+1'], undefined]);
});

/** Whether a finger on the element moves the page. */
function mayScroll(element: HTMLElement): boolean {
  // dispatchEvent returns false once a listener has prevented a cancelable event, which is how a
  // blocked touchmove shows. The touchstart comes first for listeners that follow a touch from its
  // beginning, and the touchend completes it for the next call.
  const touches = [new Touch({ identifier: 1, target: element })];
  const options = { touches, changedTouches: touches, bubbles: true, cancelable: true };
  const send = (type: string) => element.dispatchEvent(new TouchEvent(type, options));
  send('touchstart');
  const isFree = send('touchmove');
  send('touchend');
  return isFree;
}

test('a destroyed calculator leaves its element, and only warns', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Not passed to keep(), because the test destroys it itself and the cleanup would do so again.
  const calculator = ScientificCalculator(makeHost());
  const { rootElt } = calculator;
  const heard = vi.fn();
  calculator.observeEvent('render change', heard);
  calculator.setState({ expressions: { list: [{ id: '1', latex: '1+1' }] } });
  rootElt.setAttribute('disablescroll', '');
  expect(mayScroll(rootElt)).toBe(false);
  calculator.destroy();
  expect(mayScroll(rootElt)).toBe(true);
  // Forgets what was heard before the end. The wait below then gives an evaluation that was still
  // under way the time to report, which it must not do.
  heard.mockClear();
  calculator.setState({});
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([rootElt.childElementCount, heard.mock.calls]).toEqual([0, []]);
  expect(warn.mock.calls).toEqual([
    ["You've destroyed this API instance. You can no longer call .setState()"],
  ]);
});
