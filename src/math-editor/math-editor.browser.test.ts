/*
 * Drives the math editor in a real browser and reads the outcome back as LaTeX, as clipboard text,
 * as spoken text or from the boxes on the page. A new host at a fixed font size is made for each
 * test, and makeField puts a field into it. Tests of raw input then send events to the focused
 * textarea, so the field needs the focus before they begin. Tests of presses and layout measure
 * elements first and derive their places from that, which works only once the fonts are loaded.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { type FieldOptions, type MathField, mathEditor } from '#math-editor';
import { makeRules } from './names';
import { readLatex } from './read';
import { render } from './render';

/**
 * Commands of the browser's debugging protocol can run a composition as an input method does,
 * which plain key presses cannot.
 */
const input = cdp() as unknown as { send(method: string, params: object): Promise<void> };
/**
 * Each field gets these names unless a test's options replace them. They are why "sin" becomes a
 * function and "p" with "i" becomes one symbol.
 */
const names = { autoOperatorNames: 'sin log', autoCommands: 'pi sqrt' };
let host: HTMLElement;
beforeEach(async () => {
  host = document.body.appendChild(document.createElement('div'));
  // Sizes in pixels are divided by this 40 further down to compare them with sizes in units of the
  // font.
  host.style.fontSize = '40px';
  // Both faces have to be there before anything is measured, or boxes would have the widths and
  // heights of a fallback font.
  await document.fonts.load('40px "Lumaro Math"');
  await document.fonts.load('italic 40px "Lumaro Math"');
});
// The fields of a test go with their host, so the focus and the queries of the next test cannot
// land on them.
afterEach(() => host.remove());

/**
 * The formula to begin with is handed over as the text of the element. Options come last in the
 * spread and so win over the common names.
 */
function makeField(latex = '', options: FieldOptions = {}): MathField {
  const el = host.appendChild(document.createElement('div'));
  el.textContent = latex;
  return mathEditor.makeField(el, { ...names, ...options });
}
/** What a browser does for typed text. */
function enter(text: string, inputType: string): void {
  // The text goes to whatever has the focus. Its value changes before the event is sent, because a
  // browser has already changed the textarea when "input" fires.
  const area = document.activeElement as HTMLTextAreaElement;
  // One blank stands before the text. An area that is emptied altogether, without even this blank,
  // stands for a deletion in a later test.
  area.value = ` ${text}`;
  area.dispatchEvent(new InputEvent('input', { inputType }));
}
/**
 * Waits for one turn of the timers, so that work put off until after the current events can be
 * done.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve));

test('keys, shortcuts and composed text arrive once each', async () => {
  const field = makeField();
  field.focus();
  await userEvent.keyboard('sin(x)');
  expect(field.latex()).toBe('\\sin\\left(x\\right)');
  // The shortcut selects the sine, "y" replaces it, and Backspace takes back no more than the "1".
  await userEvent.keyboard('{Control>}a{/Control}y1{Backspace}');
  expect(field.latex()).toBe('y');
  // A dead key shows its accent before the next key settles what it becomes.
  const compose = (text: string) =>
    input.send('Input.imeSetComposition', { text, selectionStart: 1, selectionEnd: 1 });
  await compose('^');
  // Text that is still being composed already shows: "^" opens an empty exponent. The "^2" that
  // comes next has to replace it and not open a second one.
  expect(field.latex()).toBe('y^{}');
  await compose('^2');
  // This settles the text that the composition has already shown, so the "2" must not arrive
  // twice.
  await input.send('Input.insertText', { text: '^2' });
  expect(field.latex()).toBe('y^{2}');
  // The arrow leads out of the exponent, so "+p" stands on the line. The composed "i" must join
  // the typed "p" to give one symbol.
  await userEvent.keyboard('{ArrowRight}+p');
  await compose('i');
  await input.send('Input.insertText', { text: 'i' });
  expect(field.latex()).toBe('y^{2}+\\pi');
});

// The second column is the data of the first "compositionend", the third what is entered before
// the second one, which ends with "^2" in each case. An empty text in the third column is sent as
// a deletion.
test.for<[what: string, ends: string, inputs: string[]]>([
  ['before its final text', '^', ['^2']],
  ['with a text that is entered once more', '^2', ['^2']],
  ['without text, which is deleted first', '', ['', '^2']],
  ['with one more event behind it', '^2', ['']],
])('a composition that ends twice, first %s, is entered once', async ([, ends, inputs]) => {
  const field = makeField('x');
  field.focus();
  const area = document.activeElement as HTMLTextAreaElement;
  area.dispatchEvent(new CompositionEvent('compositionstart'));
  // So far the field has seen just "^". Whatever order the rest comes in, that has to become one
  // exponent with one "2".
  enter('^', 'insertCompositionText');
  area.dispatchEvent(new CompositionEvent('compositionend', { data: ends }));
  for (const text of inputs) enter(text, text ? 'insertText' : 'deleteCompositionText');
  area.dispatchEvent(new CompositionEvent('compositionend', { data: '^2' }));
  expect(field.latex()).toBe('x^{2}');
  // The "3" comes at once, the "4" after a turn of the timers and without a keydown. Both are new
  // text and no echo of the composition, so the exponent grows from 2 to 234.
  area.dispatchEvent(new KeyboardEvent('keydown', { key: '3' }));
  enter('3', 'insertText');
  await pause();
  enter('4', 'insertText');
  expect(field.latex()).toBe('x^{234}');
});

test('what a phone types right behind a composed letter stands behind it, however busy the page is', () => {
  const field = makeField();
  field.focus();
  const area = document.activeElement as HTMLTextAreaElement;
  for (const text of 'x+xx') {
    // Phones report this name and code while an input method handles the key, so the character is
    // known only from the events that follow.
    area.dispatchEvent(new KeyboardEvent('keydown', { key: 'Unidentified', keyCode: 229 }));
    // Letters are composed and the "+" is plain input. The loop never waits, so no timer can run
    // between two characters, and the second of two equal letters must not pass for a repetition
    // of the first.
    if (text === 'x') {
      area.dispatchEvent(new CompositionEvent('compositionstart'));
      enter(text, 'insertCompositionText');
      area.dispatchEvent(new CompositionEvent('compositionend', { data: text }));
    } else enter(text, 'insertText');
  }
  expect(field.latex()).toBe('x+xx');
});

test.for([true, false])(
  'what a dead key has raised begins an exponent, composed: %s',
  (isComposed) => {
    const field = makeField('x');
    field.focus();
    const area = document.activeElement as HTMLTextAreaElement;
    const press = (key: string) => area.dispatchEvent(new KeyboardEvent('keydown', { key }));
    // "¹" and "⁻" follow a dead key, so their exponents stay open for the "0" and the "x". No dead
    // key precedes "²", so "z" goes on behind the finished power.
    for (const text of '^¹0+y²z^⁻x') {
      if (text !== '^') {
        enter(text, 'insertText');
        press(text);
        continue;
      }
      press('Dead');
      // Without a composition, the keydown is all that the field learns about the dead key.
      if (!isComposed) continue;
      area.dispatchEvent(new CompositionEvent('compositionstart'));
      enter('^', 'insertCompositionText');
      // The composition showed "^" but ends without text. The result still has to be the same as
      // when the key came alone.
      area.dispatchEvent(new CompositionEvent('compositionend', { data: '' }));
    }
    expect(field.latex()).toBe('x^{10}+y^{2}z^{-x}');
  },
);

test('characters made with AltGr are text, and keyboards without key names can delete', () => {
  const keys: string[] = [];
  const field = makeField('x+1', {
    // The hook notes the name of a key and hands it back to the field, whose own handling then
    // deletes the "1".
    takeKeystroke: (key, event) => {
      keys.push(key);
      field.keystroke(key, event);
    },
  });
  field.focus();
  const area = document.activeElement as HTMLTextAreaElement;
  const press = (init: KeyboardEventInit) =>
    area.dispatchEvent(new KeyboardEvent('keydown', { ...init, cancelable: true }));
  // dispatchEvent returns false once a listener has prevented the default, so true means that the
  // browser may still type the "[".
  expect(press({ key: '[', ctrlKey: true, altKey: true, modifierAltGraph: true })).toBe(true);
  // The same two modifiers without AltGraph make a shortcut, which arrives under its name.
  press({ key: 'e', ctrlKey: true, altKey: true });
  press({ key: 'Unidentified', keyCode: 229 } as KeyboardEventInit);
  // The keydown before had no usable name. The emptied textarea and the type of the input are what
  // tell of a Backspace.
  area.value = '';
  area.dispatchEvent(new InputEvent('input', { inputType: 'deleteContentBackward' }));
  expect(keys).toEqual(['Ctrl-Alt-E', 'Backspace']);
  expect(field.latex()).toBe('x+');
});

test('the clipboard holds LaTeX, and an owner can still refuse a paste', async () => {
  const log: string[] = [];
  const field = makeField('\\frac{1}{2}', {
    // Both hooks run after the change: the cut logs an empty formula, and the paste logs the
    // fraction that is back.
    onCut: () => log.push(`cut ${field.latex()}`),
    onPaste: () => log.push(`paste ${field.latex()}`),
  });
  field.focus();
  field.select();
  await userEvent.cut();
  await userEvent.paste();
  await pause();
  const refuse = (event: Event) => event.preventDefault();
  // The event bubbles from the textarea up to the host, where this listener cancels it. The field
  // has to respect that even though the listener sits further out.
  host.addEventListener('paste', refuse);
  await userEvent.paste();
  // A paste that was merely put off would arrive during this pause, so the log with just two
  // entries shows that none came.
  await pause();
  expect(log).toEqual(['cut ', 'paste \\frac{1}{2}']);
  expect(field.latex()).toBe('\\frac{1}{2}');
});

// A result loses its "=" and writes a power of ten with "e", so -1.5\times10^{-16} becomes
// -1.5e-16. The fraction stays LaTeX.
test.for([
  ['\\frac{1}{2}', '\\frac{1}{2}'],
  ['=-12345.5', '-12345.5'],
  ['=-1.5\\times10^{-16}', '-1.5e-16'],
])('copying a piece of the static math %s gives %s', ([latex, copied]) => {
  const el = host.appendChild(document.createElement('span'));
  mathEditor.makeStatic(el).latex(latex);
  expect(copyAllOf(el)).toBe(copied);
});

test('results are copied as their values, and what stands between them as text', () => {
  const list = host.appendChild(document.createElement('div'));
  list.className = 'lmr-calculator-api-container';
  list.innerHTML =
    '<div><span>=2</span></div><div>and</div><div><span>=3\\times10^{16}</span></div>';
  for (const el of list.querySelectorAll('span')) mathEditor.makeStatic(el);
  // Each div gives a line of its own, and the text between the two results is kept as it is.
  expect(copyAllOf(list)).toBe('2\nand\n3e16');
});

/**
 * Selects the content of an element and sends a copy event with a clipboard of its own, which
 * listeners fill and the real clipboard never sees. The event bubbles, so that a listener further
 * out is reached too. Without one that writes text, the result is empty.
 */
function copyAllOf(el: Element): string {
  document.getSelection()!.selectAllChildren(el);
  const clipboardData = new DataTransfer();
  el.dispatchEvent(new ClipboardEvent('copy', { clipboardData, bubbles: true, cancelable: true }));
  return clipboardData.getData('text/plain');
}

test('a press puts the cursor where it lands, and keeps what the focus selects', async () => {
  const field = makeField('\\frac{345}{6}+7');
  // Index 1 is the "4" of 345. A press two pixels from its left edge puts the cursor before it,
  // hence 3x45.
  const digit = field.el().querySelectorAll('.lmr-mf-num > span')[1];
  await userEvent.click(digit, { position: { x: 2, y: 10 } });
  await userEvent.keyboard('x');
  expect(field.latex()).toBe('\\frac{3x45}{6}+7');
  field.blur();
  expect(field.el().querySelector('.lmr-mf-cursor')).toBeNull();
  // This selects everything as soon as the press brings the focus. The same press must not put a
  // cursor in place of that selection, so "y" replaces the whole formula.
  field.el().addEventListener('focusin', () => field.select());
  // Typing and blurring may have drawn the formula anew. If the digit is no longer on the page,
  // the field itself is pressed.
  await userEvent.click(digit.isConnected ? digit : field.el());
  await userEvent.keyboard('y');
  expect(field.latex()).toBe('y');
});

test.for([
  '\\sqrt[3]{x}+1',
  '\\frac{ab}{2}x^{3}_{4}',
  'x^{\\frac{2}{3}}',
  '\\sum_{n=1}^{9}n',
  '\\int_{0}^{7}x',
  '\\left(\\frac{1}{\\sqrt{2}}\\right)',
])('a press on the left half of any character of %s puts the cursor before it', (latex) => {
  const field = makeField(latex);
  // Takes the innermost spans that hold a letter or digit. Signs such as "+" and the large
  // operators are left out, and so is the cursor.
  const findCharacters = () =>
    [...field.el().querySelectorAll('.lmr-mf-block span:not(.lmr-mf-big, .lmr-mf-cursor)')].filter(
      (it) => it.childElementCount === 0 && /\w/.test(it.textContent!),
    );
  // Typing can replace the elements, so each round looks them up again and finds its character by
  // index.
  for (const [index, { textContent }] of findCharacters().entries()) {
    const { left, top, width, height } = findCharacters()[index].getBoundingClientRect();
    field.clickAt(left + width / 4, top + height / 2);
    field.typedText('Z');
    // Empty braces are dropped first, as they could stand between the "Z" and the character that
    // it was typed before.
    expect(field.latex().replace(/\{\}/g, '')).toContain(`Z${textContent}`);
    // Without taking the "Z" back, the indices of the characters behind it would be off by one in
    // the next round.
    field.keystroke('Backspace');
  }
});

// The number is the distance in pixels from the left edge of the sign, and "!" marks where typing
// has to land. Six pixels left of the "n" still mean the limit, but 14 right of the edge of the
// exponent mean the place behind the power.
test.for([
  ['\\sum_{n=1}^{9}x', 'n', -6, '\\sum_{!n=1}^{9}x'],
  ['2\\sum_{n=1}^{9}x', '1', 9, '2\\sum_{n=1!}^{9}x'],
  ['\\sqrt[3]{x}', '3', -6, '\\sqrt[!3]{x}'],
  ['x^{2}', '2', 14, 'x^{2}!'],
  ['\\left(x\\right)+1', 'x', -9, '!\\left(x\\right)+1'],
] as const)(
  'in %s a finger beside the %s means what is nearest',
  ([latex, sign, way, expected]) => {
    const field = makeField(latex);
    const signs = [...field.el().querySelectorAll('.lmr-mf-block span')];
    const box = signs.find((it) => it.textContent === sign)!.getBoundingClientRect();
    field.clickAt(box.left + way, box.bottom - 3);
    field.typedText('!');
    expect(field.latex()).toBe(expected);
  },
);

test.for([
  ['\\sum_{n=1}^{9}x', '9', '\\sum_{n=1}^{9!}x'],
  ['\\sum_{n=1}^{9}x', '1', '\\sum_{n=1!}^{9}x'],
  ['\\int_{0}^{12}x', '0', '\\int_{0!}^{12}x'],
  ['f\\left(x\\right)+1', 'x', 'f\\left(x!\\right)+1'],
] as const)('in %s a press right behind the %s goes on with that', ([latex, sign, expected]) => {
  const field = makeField(latex);
  const signs = [...field.el().querySelectorAll('.lmr-mf-block span')];
  const { right, top, height } = signs
    .find((it) => it.textContent === sign)!
    .getBoundingClientRect();
  // Two pixels past the right edge lie outside the box of the sign, yet the cursor has to stay in
  // its block and not go to the row around it.
  const place = { clientX: right + 2, clientY: top + height / 2 };
  field.el().dispatchEvent(new MouseEvent('mousedown', { ...place, detail: 1 }));
  field.typedText('!');
  expect(field.latex()).toBe(expected);
});

test('a double press on either half of a bracket selects the whole of it', () => {
  const field = makeField('2\\left(x+1\\right)');
  const { left, right, top, height } = field
    .el()
    .querySelector('.lmr-mf-block > :last-child')!
    .getBoundingClientRect();
  for (const clientX of [left + 1, left + 4, right - 4, right - 1]) {
    const place = { clientX, clientY: top + height / 2 };
    // A detail of 2 marks the second click of a double press. Places one and four pixels from
    // either edge must all give the same selection.
    field.el().dispatchEvent(new MouseEvent('mousedown', { ...place, detail: 2 }));
    expect(field.selectedLatex()).toBe('\\left(x+1\\right)');
  }
});

test('a double press selects a lower limit also where that reaches under the integral sign', () => {
  const field = makeField('\\int_{1}^{2}x');
  const { left, top } = field.el().querySelector('.lmr-mf-under')!.getBoundingClientRect();
  // This point is just inside the top left of the limit, where the integral sign may claim it too.
  // The limit has to win, so "1" is selected and not the integral.
  const place = { clientX: left + 1, clientY: top + 6 };
  field.el().dispatchEvent(new MouseEvent('mousedown', { ...place, detail: 2 }));
  expect(field.selectedLatex()).toBe('1');
});

test('a press beside the formula puts the cursor by its column, also where it has scrolled', () => {
  const field = makeField('abcd');
  const [, , c] = field.el().querySelectorAll('.lmr-mf-block > span');
  // The place is measured once, before the first "!" moves the "c". The second press uses the old
  // column, and its "!" ends up next to the first.
  const { left, top, bottom } = c.getBoundingClientRect();
  for (const y of [top - 10, bottom + 10]) {
    field.clickAt(left + 1, y);
    field.typedText('!');
  }
  expect(field.latex()).toBe('ab!!cd');
});

// The last column shows with "!" where the cursor has to be after the change: at the end of what
// differs, as behind the "y" of xy+1, or in the block that has become empty.
test.for([
  ['\\frac{1}{2}', '\\frac{1}{}', '\\frac{1}{!}'],
  ['x+1', 'xy+1', 'xy!+1'],
  ['x^{2}+1', 'x^{}+1', 'x^{!}+1'],
  ['\\frac{a}{b}+1', 'a+1', 'a!+1'],
])('when %s changes to %s, typing goes on where they differ', ([before, after, typed]) => {
  const field = makeField(before);
  field.changeTo(after);
  field.typedText('!');
  expect(field.latex()).toBe(typed);
});

test('an owner brings back what was selected before a key of a keypad', async () => {
  const field = makeField('2x');
  await pause();
  field.keystroke('Shift-Left');
  field.write('\\sin');
  field.typedText('(');
  // Taken after the keys of the keypad, the states still include the one before them, with "x"
  // selected.
  const states = field.getStates();
  field.changeTo('2x');
  // changeTo restores the formula alone. The selection comes from the state that belongs to "2x".
  field.bringBackCursor(states);
  expect(field.selectedLatex()).toBe('x');
});

test.for([
  ['(x+1', ')', '\\frac{\\left(x+1\\right)}{2}'],
  ['x^3', 'Right', '\\frac{x^{3}}{2}'],
])('after undo and redo of %s and %s, typing goes on as before', ([text, last, typed]) => {
  const field = makeField('');
  field.focus();
  field.typedText(text);
  const states = field.getStates();
  if (last === ')') field.typedText(last);
  else field.keystroke(last);
  const latex = field.latex();
  // Emptying the field and setting the same LaTeX again is what undo and redo do to it. The LaTeX
  // says nothing about where the cursor was.
  field.changeTo('');
  field.changeTo(latex);
  field.bringBackCursor(states);
  // The slash takes what stands before the cursor as its numerator. That the whole bracket or
  // power ends up there shows that the cursor is back behind it.
  field.typedText('/2');
  expect(field.latex()).toBe(typed);
});

test('a selection made before the focus comes survives it, and the cursor waits at the end after', () => {
  const field = makeField('x+1');
  field.select();
  field.focus();
  field.typedText('a');
  expect(field.latex()).toBe('a');
  field.select();
  expect(field.el().querySelector('.lmr-mf-selection')!.textContent).toBe('a');
  field.latex('x+1');
  // Home puts the cursor at the start, but leaving the field and coming back puts it at the end,
  // so the "2" lands behind the "1".
  field.keystroke('Home');
  field.blur();
  field.focus();
  field.typedText('2');
  expect(field.latex()).toBe('x+12');
});

test('a long formula scrolls inside the field to show the cursor', () => {
  const field = makeField('1'.repeat(200));
  const block = field.el().querySelector('.lmr-mf-block')!;
  field.focus();
  field.keystroke('End');
  field.typedText('2');
  const cursor = () => field.el().querySelector('.lmr-mf-cursor')!.getBoundingClientRect();
  const { left, right } = block.getBoundingClientRect();
  expect(cursor().right).toBeLessThan(right);
  expect(block.scrollLeft).toBeGreaterThan(100);
  field.keystroke('Home');
  expect(cursor().right).toBeGreaterThan(left);
  field.keystroke('End');
  field.blur();
  // Without the focus the formula shows its beginning again. The host must not have scrolled
  // either, or the page would have moved instead of the field.
  expect([block.scrollLeft, host.scrollLeft]).toEqual([0, 0]);
});

test('a long list that nobody edits is a handful of elements, and a press lands where it is seen', () => {
  const field = makeField(`\\left[${'12,'.repeat(100)}3\\right]`);
  const block = field.el().querySelector('.lmr-mf-block')!;
  // The list has 301 characters between its brackets, so fewer than ten elements means that they
  // are not drawn one by one.
  expect(block.querySelectorAll('*').length).toBeLessThan(10);
  const { scrollWidth } = block;
  const { left, top } = block.getBoundingClientRect();
  field.focus();
  field.clickAt(left + 100, top + 20);
  const cursor = block.querySelector('.lmr-mf-cursor')!.getBoundingClientRect();
  // The cursor can stand only between characters, so it may be some pixels away from the press.
  expect(Math.abs(cursor.left - left - 100)).toBeLessThan(15);
  // Each element's width is rounded up, to a 64th of a pixel.
  expect(block.scrollWidth).toBeCloseTo(scrollWidth, -1);
});

test.for([
  'x',
  'x_{1}^{2}',
  'e^{-x^{2}}',
  'e^{\\frac{x}{2}}',
  '\\frac{1}{2}+x',
  '\\frac{\\frac{1}{2}}{3}',
  '\\left(\\frac{a}{b}\\right)^{2}',
  '\\left|\\frac{\\frac{a}{b}}{c}\\right|_{1}',
  '\\sqrt{\\frac{x}{2}}',
  '\\sqrt[3]{x}',
  '\\sum_{n=1}^{10}n',
  '\\int_{0}^{x^{2}}t',
])('%s takes the room on the page that was computed for it', (latex) => {
  const el = host.appendChild(document.createElement('div'));
  mathEditor.makeStatic(el).latex(latex);
  // An element without height stands on the baseline.
  const foot = document.createElement('span');
  foot.style.display = 'inline-block';
  const block = el.querySelector('.lmr-mf-block')!;
  block.append(foot);
  const { top, bottom } = block.getBoundingClientRect();
  const baseline = foot.getBoundingClientRect().bottom;
  const { height, depth } = render(readLatex(latex, makeRules('', '')), false);
  // Dividing by the font size of 40 pixels gives the unit that render uses. The tolerance of .03
  // is 1.2 pixels.
  expect(Math.abs((baseline - top) / 40 - height)).toBeLessThan(0.03);
  expect(Math.abs((bottom - baseline) / 40 - depth)).toBeLessThan(0.03);
  const [left, content, right] = [...block.querySelectorAll('svg, .lmr-mf-frac')].map((it) =>
    it.getBoundingClientRect(),
  );
  // The third element is asked only whether it exists, because in a nested fraction it need not be
  // the right bracket. The first two are compared: the bracket has to cover the fraction, give or
  // take four pixels.
  if (right && latex.startsWith('\\left')) {
    expect(left.height).toBeGreaterThan(content.height * 0.9);
    expect(left.top).toBeLessThan(content.top + 4);
    expect(left.bottom).toBeGreaterThan(content.bottom - 4);
  }
});

test('screenshots can rebuild a formula from its texts, lines and outlines', () => {
  const el = host.appendChild(document.createElement('div'));
  mathEditor.makeStatic(el).latex('\\left(\\frac{x}{2}\\right)^{3}+\\sum_{n=1}^{7}\\sqrt{n}');
  const elements = [...el.querySelectorAll<HTMLElement>('.lmr-mf-block *')];
  // Lines are drawn as top borders, so each belongs to what stands under it: the "2" under the
  // fraction line and the "n" under the root.
  const lines = elements.filter((it) => getComputedStyle(it).borderTopWidth !== '0px');
  expect(lines.map((it) => it.textContent)).toEqual(['2', 'n']);
  const outlines = [...el.querySelectorAll('svg')];
  // Two brackets and the root sign are outlines; the sum sign is not among them.
  expect(outlines).toHaveLength(3);
  for (const outline of outlines) {
    expect(outline.getAttribute('viewBox')).toMatch(/^0 0 \d+ \d+$/);
    // Whoever redraws a path needs to know just moves, lines and arcs, with whole numbers as
    // coordinates.
    expect(outline.firstElementChild!.getAttribute('d')).toMatch(/^M[-\d ]+([MLA][-\d ]+)+$/);
  }
  // The baseline of a text lies .228 of its size above the bottom of its box.
  const texts = document.createTreeWalker(el, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    const range = document.createRange();
    range.selectNode(text);
    const { bottom } = range.getBoundingClientRect();
    const foot = document.createElement('span');
    foot.style.display = 'inline-block';
    // The empty foot stands on the baseline of this text and inherits its font size. It is removed
    // before the walker goes on, so the next text is measured in an unchanged layout.
    text.after(foot);
    const size = Number.parseFloat(getComputedStyle(foot).fontSize);
    const baseline = foot.getBoundingClientRect().bottom;
    foot.remove();
    expect(Math.abs(bottom - 0.228 * size - baseline)).toBeLessThan(1);
  }
});

test.for([
  '<img src=x onerror="window.attacked=1">',
  '\\text{</span><script>window.attacked=1</script>}',
  '\\operatorname{<b onclick="x">}_{"}^{\'}',
  '\\href{javascript:window.attacked=1}{x}',
  '{'.repeat(10_000),
  '\\frac{'.repeat(10_000),
  '\\left('.repeat(10_000),
  '('.repeat(2000) + ')'.repeat(2000),
  'x^'.repeat(2000),
  '}\\right)\\',
  '\u202e12\u2066\u0000\ud800',
])('hostile text %# shows something harmless', (text) => {
  // The text takes three ways in: as the formula to begin with, as typed keys, and through
  // latex(). Typing is limited to the first 100 characters.
  const field = makeField(text);
  field.focus();
  field.typedText(text.slice(0, 100));
  field.latex(text);
  const el = host.appendChild(document.createElement('div'));
  mathEditor.makeStatic(el).latex(text);
  const tags = new Set([...host.querySelectorAll('.lmr-mf *')].map((it) => it.localName));
  // Just the elements that the editor draws with may appear; the textarea is the one that takes
  // the input. A tag from the text itself would show up in this list.
  expect([...tags].filter((tag) => !['span', 'svg', 'path', 'textarea'].includes(tag))).toEqual([]);
  // Attributes are collected from the static formula alone, which has no textarea for input.
  const attributes = new Set([...el.querySelectorAll('*')].flatMap((it) => it.getAttributeNames()));
  expect(
    [...attributes].filter((it) => !['class', 'style', 'aria-hidden', 'd', 'viewBox'].includes(it)),
  ).toEqual([]);
  // Scripts and handlers in the texts set this property if the page runs them.
  expect('attacked' in window).toBe(false);
});

test('an answer that was asked for is not spoken once more when the user rests, or moves on', async () => {
  const spoken: string[] = [];
  mathEditor.configure({ announce: (text) => spoken.push(text) });
  const field = makeField('');
  field.focus();
  field.typedText('x_1');
  // The label would be spoken after 50 milliseconds of rest. The shortcut below asks for it
  // sooner, which has to use up the waiting one.
  field.setAriaPostLabel('equals 2', 50);
  const key = { key: '=', ctrlKey: true, altKey: true };
  document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', key));
  field.keystroke('Right');
  // Twice the delay of the label passes here, so a second announcement would have come by now.
  await new Promise((resolve) => setTimeout(resolve, 100));
  // The setting belongs to the editor and not to the field, so it is silenced again for whatever
  // runs later.
  mathEditor.configure({ announce() {} });
  expect(spoken).toEqual(['subscript', 'equals 2', 'out of subscript']);
});
