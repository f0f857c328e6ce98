/** Two calculators in a page of someone else, which stands on another server. */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import type { ItemRecord } from '#api/expressions';
import type { GraphingCalculator } from '#api/graphing';
import { openPage, swipe } from './browser';

/**
 * The page declares these with `var`, which makes them properties of its window. Functions given
 * to `evaluate` run there and find them by these names, so the types are declared for them here.
 */
declare global {
  var first: GraphingCalculator;
  var second: GraphingCalculator;
}

const site = inject('site');

/**
 * With a = -10 the labelled point stands at (3, 3), where the tests take hold of it. The root in
 * the curve exists only from x = 0 on, so the paper around (-7, -7) is empty and can be dragged or
 * tapped.
 */
const list = [
  { type: 'expression', id: '1', latex: 'a=-10' },
  { type: 'expression', id: '2', latex: 'y=\\frac{x^2}{a}+\\sqrt{2x}', color: '#2d70b3' },
  { type: 'expression', id: '3', latex: '1+1' },
  { type: 'text', id: '4', text: 'مرحبا، بكم!' },
  { type: 'expression', id: '5', latex: '(3,a+13)', showLabel: true, color: '#c74440' },
];

/** What a page says of all its texts, and of all elements of a kind. */
const hostileStyles = `
html { font-size: 22px }
body { text-align: center; text-transform: uppercase; letter-spacing: 3px; word-spacing: 12px;
  text-indent: 30px; white-space: pre; font: italic bold 22px/2.5 serif; color: red; cursor: wait;
  text-shadow: 1px 1px blue; font-variant: small-caps; word-break: break-all; list-style: square }
main div { margin: 3px; padding: 2px } main span { padding: 4px; color: green }
main input, main textarea { width: 100%; height: 60px; border: 5px dashed; margin: 9px }
main a { display: block } main i { padding: 6px; font-size: 40px } main label { margin: 10px }
main svg { width: 100% } main canvas { max-width: 50%; border: 3px solid } main * { float: right }`;

/**
 * The doubled id outweighs the page's rules for elements in `main`, so both calculators keep the
 * same box under any styles. The paragraph far below makes the page long enough to scroll.
 */
const makePage = (attributes: string, styles: string) => `<!doctype html>
<html ${attributes}><meta charset="utf-8"><link rel="icon" href="data:,"><style>${styles}
  #main#main > div { position: absolute; margin: 0; padding: 0; width: 600px; height: 500px; top: 0 }
  #first { left: 0 } #second { left: 610px } #after { position: absolute; top: 3000px }
</style>
<main id="main"><div id="first"></div><div id="second"></div></main><p id="after">end</p>
<script src="${site}/api/calculator.js"></script>
<script>
  var state = { version: 9, graph: {}, expressions: { list: ${JSON.stringify(list)} } };
  var first = Lumaro.GraphingCalculator(document.getElementById('first'));
  var second = Lumaro.GraphingCalculator(document.getElementById('second'));
  first.setState(state); second.setState(state);
</script>`;

/** Scripts that find a module loader hand themselves to it, unless they know better. */
const loader = `<script>
  var taken = [], define = (...parts) => taken.push(parts), module = { exports: {} }, exports = module.exports;
  define.amd = {};
</script>`;

/**
 * The loader stands in front of the whole page, because `define` and `module` must exist before
 * the calculator's script runs and could look for them.
 */
const pages: Record<string, string> = {
  '/plain': makePage('', ''),
  '/loader': loader + makePage('', ''),
  '/hostile': makePage('dir="rtl" lang="ar"', hostileStyles),
  '/frame': '<!doctype html><input><iframe src="/plain" width="1250" height="500"></iframe>',
};
const host = createServer((request, response) => {
  response.setHeader('content-type', 'text/html');
  // The path must match a key exactly, and an unknown one gets an empty body.
  response.end(pages[request.url!]);
});
beforeAll(() => new Promise<void>((resolve) => host.listen(0, '127.0.0.1', resolve)));
afterAll(() => void host.close());

/**
 * The window is wide enough for both calculators, the second of which ends at 610 + 600 = 1210
 * pixels. Callers get the page once results are shown.
 */
async function openHost(): Promise<Page> {
  const { port } = host.address() as AddressInfo;
  const page = await openPage(`http://127.0.0.1:${port}/plain`, {
    viewport: { width: 1250, height: 550 },
  });
  await waitForResults(page);
  return page;
}

/**
 * The second calculator gets its state last, so the result of its `1+1` is taken as the sign that
 * the page's script has run through and formulas are being evaluated.
 */
const waitForResults = (page: Page) =>
  page.waitForFunction(() => document.querySelector('#second .lmr-evaluation'));

/** The place and the look of every element of a calculator, and what its graph paper shows. */
const describeLook = (page: Page) =>
  page.evaluate(async () => {
    // The order matters: first the formulas are settled, then the paper is drawn from them.
    // Looking earlier would compare two moments instead of two styles.
    const { evaluator, grapher } = first._calc;
    await new Promise<void>((resolve) => evaluator.notifyWhenSynced(resolve));
    await new Promise<void>((resolve) => grapher.notifyAfterRedraw(resolve));
    // Running transitions would give boxes and colours halfway, so they are moved to their end
    // before anything is measured.
    for (const animation of document.getAnimations()) animation.finish();
    const calculator = document.querySelector('#first .lmr-calculator-api-container')!;
    const elements = [...calculator.querySelectorAll('*')].map((element) => {
      const { x, y, width, height } = element.getBoundingClientRect();
      const { color, direction, font } = getComputedStyle(element);
      // Whole pixels are compared, so that tiny fractions in the layout do not count as a
      // difference.
      const box = [x, y, width, height].map(Math.round).join();
      return `${element.localName} .${element.getAttribute('class')} ${box} ${color} ${direction} ${font}`;
    });
    return { elements, paper: first.screenshot() };
  });

/** Where a point of the second graph is in the window. */
const locate = (page: Page, x: number, y: number) =>
  page.evaluate(
    (point) => {
      const { left, top } = document.getElementById('second')!.getBoundingClientRect();
      const pixels = second.mathToPixels(point);
      return { x: left + pixels.x!, y: top + pixels.y! };
    },
    { x, y },
  );

async function drag(page: Page, from: { x: number; y: number }, across: number): Promise<void> {
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  await page.mouse.move(from.x + across, from.y, { steps: 3 });
  await page.mouse.up();
}

/** The formulas of both calculators, and where their graph papers begin. */
const readGraphs = (page: Page) =>
  page.evaluate(() =>
    [first, second].map((it) => [
      ...it.getExpressions().map((item) => (item as ItemRecord).latex),
      it.graphpaperBounds.mathCoordinates.left.toFixed(3),
    ]),
  );

test('a page that reads from right to left and has styles of its own changes nothing', async () => {
  const page = await openHost();
  // The menu is opened in both pages, so that its elements are among those compared.
  await page.click('#first .lmr-action-settings');
  const plain = await describeLook(page);
  await page.goto(new URL('/hostile', page.url()).href);
  await waitForResults(page);
  await page.click('#first .lmr-action-settings');
  const hostile = await describeLook(page);
  // Two empty lists would be equal as well, so this makes sure that there was something to
  // compare.
  expect(plain.elements.length).toBeGreaterThan(200);
  expect(hostile).toEqual(plain);
});

test('keys undo what was done last, and only in the calculator where it was done', async () => {
  const page = await openHost();
  const before = await readGraphs(page);
  // Each deed has to change the second calculator and leave the first alone. As the loop ends
  // every round at the starting state, the deeds can follow one another and share one `before`.
  const deeds: [name: string, run: () => Promise<void>][] = [
    ['a dragged point', async () => drag(page, await locate(page, 3, 3), 40)],
    ['a dragged paper', async () => drag(page, await locate(page, -7, -7), 40)],
    [
      'a dragged thumb',
      async () => {
        const thumb = await page.locator('#second .lmr-thumb').first().boundingBox();
        await drag(page, { x: thumb!.x + thumb!.width / 2, y: thumb!.y + thumb!.height / 2 }, 40);
      },
    ],
    [
      'Escape in a row',
      async () => {
        // The 7 turns `1+1` into another formula, and Escape then leaves the row. Undo has to work
        // although the field with the change no longer has the focus.
        await page.click('#second [expr-id="3"] .lmr-mf');
        await page.keyboard.press('7');
        await page.keyboard.press('Escape');
      },
    ],
    [
      'a tap on the paper',
      async () => {
        await page.click('#second [expr-id="3"] .lmr-mf');
        await page.keyboard.press('7');
        const { x, y } = await locate(page, -7, -7);
        await page.mouse.click(x, y);
      },
    ],
  ];
  // The name goes along as the message, so that a failure in the loop tells which deed it was.
  for (const [name, run] of deeds) {
    await run();
    const [other, changed] = await readGraphs(page);
    expect(other, name).toEqual(before[0]);
    expect(changed, name).not.toEqual(before[1]);
    // A row that closes hands its focus on a moment later.
    await page.waitForFunction(() => document.activeElement !== document.body);
    await page.keyboard.press('Control+z');
    // One press must be enough, and both calculators are compared, because the keys could also
    // have undone something in the other one.
    expect(await readGraphs(page), name).toEqual(before);
  }
});

test('where all texts of the page are selected, the paper follows the mouse to the end', async () => {
  const page = await openHost();
  await page.evaluate(() => {
    second.setExpression({ id: '5', label: 'name' });
    // Pressing on selected text and moving makes a browser drag the text itself, and the page then
    // gets no more mouse moves. With everything selected, both drags below run into that unless it
    // is prevented.
    getSelection()!.selectAllChildren(document.body);
  });
  const label = (await page.locator('#second').getByText('name').boundingBox())!;
  const start = await locate(page, -7, -7);
  await drag(page, start, 50);
  // The label was measured before the first drag, which took it 50 pixels along with the paper.
  // The second drag starts on its text, and the two add up to 50 + 70 = 120.
  await drag(page, { x: label.x + 50 + label.width / 2, y: label.y + label.height / 2 }, 70);
  expect((await locate(page, -7, -7)).x).toBeCloseTo(start.x + 120);
});

test('a field around the frame of a calculator takes the focus from it', async () => {
  const page = await openHost();
  await page.goto(new URL('/frame', page.url()).href);
  // The focus is put into a field inside the frame, then the click goes to the outer document. If
  // the calculator took its focus back, the letters would land in its row.
  await page.frameLocator('iframe').locator('#first [expr-id="3"] textarea').focus();
  await page.click('input');
  await page.keyboard.type('abc');
  expect(await page.inputValue('input')).toBe('abc');
});

test('languages and help come from the server of the script', async () => {
  const page = await openHost();
  // The texts are fetched before the setting asks for them. `evaluate` waits for the promise, so
  // the language is there when the next line switches to it.
  await page.evaluate(() => second.fetchLanguage('de'));
  await page.evaluate(() => second.updateSettings({ language: 'de', brailleMode: 'nemeth' }));
  // Only the second calculator is in German, so this name finds its button and shows at the same
  // time that the language has arrived.
  await page.getByRole('button', { name: 'Einstellungen des Graphen' }).click();
  const link = page.locator('#second .lmr-six-key-info');
  // The address has to be a full one on `site`. A relative path would lead to the server of the
  // host page, which has no such page.
  expect(await link.getAttribute('href')).toBe(new URL('/accessibility#braille', site).href);
  // What opens in one calculator closes for a tap anywhere in another.
  await page.click('#first .lmr-action-settings');
  expect(await link.count()).toBe(0);
});

test('pictures that fill regions come from there too, so that screenshots may show them', async () => {
  const page = await openHost();
  // The wait starts before the new calculator is made, since that is what sends the request.
  const answer = page.waitForResponse(/april-fools/);
  await page.evaluate(() => {
    // In this file the class is imported as a type only and does not exist in the page, so the
    // constructor is taken from the living object. The old calculator is destroyed first, because
    // the new one goes into the same element.
    const Calculator = second.constructor as typeof GraphingCalculator;
    second.destroy();
    second = new Calculator(document.getElementById('second')!, { plaidMode: true });
  });
  const picture = await answer;
  expect([new URL(picture.url()).origin, picture.status()]).toEqual([new URL(site).origin, 200]);
  // A plain image request has the mode `no-cors`, and a canvas that draws such a picture from
  // another origin can no longer be read. With `cors` the screenshot stays possible.
  expect(await picture.request().headerValue('sec-fetch-mode')).toBe('cors');
});

test('list, paper and pointer can be turned off and on again', async () => {
  const page = await openHost();
  const update = (settings: object) =>
    page.evaluate((given) => second.updateSettings(given as never), settings);
  await page.evaluate(() => {
    const options = { graphpaper: false, expressions: false };
    const Calculator = second.constructor as typeof GraphingCalculator;
    second.destroy();
    // Formulas are set while neither list nor paper exists, so turning both on later must bring up
    // a row and a sketch for what is already there.
    second = new Calculator(document.getElementById('second')!, options);
    second.setExpression({ id: 'p', latex: 'p=3' });
    second.setExpression({ id: 'dot', latex: '(p,3)' });
  });
  await update({ graphpaper: true, expressions: true });
  await page.locator('#second [expr-id="dot"]').waitFor();
  // The drag needs the point on the paper, and a visible row does not yet mean that it has been
  // drawn.
  await page.waitForFunction(() => second._calc.grapher.getGraphSketch('dot'));
  await drag(page, await locate(page, 3, 3), 40);
  const graphs = await readGraphs(page);
  // The point is (p, 3), so pulling it to the right changes the number in the formula for p, the
  // first in the list.
  expect(graphs[1][0]).not.toBe('p=3');
  await page.click('#second [expr-id="dot"] .lmr-mf');
  await page.click('#second .lmr-show-keypad');
  await update({ expressions: false });
  // The keypad was opened for a field of the list, and has to go when the list does.
  expect(await page.evaluate(() => second.controller.isKeypadOpen())).toBe(false);
  await update({ disableMouseInteractions: true });
  await drag(page, await locate(page, -5, -5), 40);
  // The wheel turns where the last drag left the pointer, over the paper of the second calculator,
  // where it would otherwise zoom.
  await page.mouse.wheel(0, 100);
  expect(await readGraphs(page)).toEqual(graphs);
});

test('a calculator stays in its place, and its paper where it says', async () => {
  const page = await openHost();
  const places = await page.evaluate(() => {
    const wrapper = document.querySelector('#first .lmr-wrapper')!;
    // Places are measured from the wrapper and not from the window, because the calls below may
    // also scroll the page itself.
    const measure = (selector: string) => {
      const { left, top } = wrapper.querySelector(selector)!.getBoundingClientRect();
      const outer = wrapper.getBoundingClientRect();
      return [left - outer.left, top - outer.top];
    };
    const before = measure('.lmr-grapher canvas');
    // This scrolls any ancestor that can move, even one that hides its overflow and has no
    // scrollbar. A layer that is larger than its box would be shifted for good.
    for (const element of wrapper.querySelectorAll('*')) element.scrollIntoView();
    const { left, top } = first.graphpaperBounds.pixelCoordinates;
    return { before, after: measure('.lmr-grapher canvas'), told: [left, top] };
  });
  expect(places.after).toEqual(places.before);
  // The position that the calculator reports is the one that a host uses to place things over the
  // paper, so it must agree with the measured one.
  expect(places.told).toEqual(places.before);
});

test('a module loader of the page gets nothing of the script, which finds its own parts', async () => {
  const page = await openHost();
  await page.goto(new URL('/loader', page.url()).href);
  await waitForResults(page);
  await page.click('#first [expr-id="3"] .lmr-mf');
  await page.evaluate(() => {
    const clipboardData = new DataTransfer();
    // Tabs divide the columns and line breaks the rows, so this is a table of three rows and two
    // columns, as a spreadsheet would copy it.
    clipboardData.setData('text/plain', '1\t2\n3\t4\n5\t6');
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(paste);
  });
  await page.locator('#first .lmr-expressiontable').waitFor();
  // The expression is a string because these globals are known to the page but not to the types.
  // No call of `define` and an untouched `exports` mean that the script passed both by.
  expect(await page.evaluate('[taken, module.exports]')).toEqual([[], {}]);
});

/** Loads items into the second calculator, with a simulation that counts `a` up. */
const loadCounter = (page: Page, latex: string) =>
  page.evaluate((definition) => {
    // Each tick replaces a by a + 1, so the formula of `a` tells how far the simulation has come.
    // The empty row `last` gives other tests a place to type.
    const rules = [{ id: '1', assignment: 'a', expression: 'a+1' }];
    const items = [
      { type: 'expression', id: 'a', latex: definition },
      { type: 'simulation', id: 'clock', clickableInfo: { enabled: true, rules } },
      { type: 'expression', id: 'last', latex: '' },
    ];
    second.setState({ version: 9, graph: {}, expressions: { list: items } } as never);
  }, latex);
const readLatex = (page: Page, id: string) =>
  page.evaluate((wanted) => {
    const items = second.getExpressions() as ItemRecord[];
    return items.find((item) => item.id === wanted)?.latex;
  }, id);

test('a simulation goes on from what the host and the user set, and undo ends before it', async () => {
  const page = await openHost();
  await loadCounter(page, 'a=1');
  // The prefix `a=` is cut off, so `a=12` gives 12. A missing formula becomes NaN, which no
  // comparison accepts, and the poll goes on.
  const readValue = async () => Number(String(await readLatex(page, 'a')).slice(2));
  const play = page.locator('#second [expr-id="clock"] .lmr-circular-icon-container');
  await play.click();
  await expect.poll(readValue).toBeGreaterThan(5);
  await page.evaluate(() => second.setExpression({ id: 'a', latex: 'a=-1000' }));
  await expect.poll(readValue).toBeGreaterThan(-990);
  // The old count was above 5 and would pass the poll as well. A negative number shows that the
  // simulation went on from the -1000 of the host.
  expect(await readValue()).toBeLessThan(0);
  await play.click();
  await page.keyboard.press('Control+z');
  // A tick that was still on its way would change the value after the undo. The pause lets it show
  // before the single look.
  await page.waitForTimeout(100);
  expect(await readValue()).toBe(1);
});

test('calls of the host leave its fields and the row of the user alone', async () => {
  const page = await openHost();
  await page.evaluate(() => document.body.append(document.createElement('input')));
  await page.focus('body > input');
  // The list is folded away and brought back by the host, and neither may pull the focus out of
  // the host's own field.
  for (const expressionsCollapsed of [true, false]) {
    await page.evaluate((settings) => second.updateSettings(settings), { expressionsCollapsed });
    expect(await page.evaluate(() => document.activeElement?.localName)).toBe('input');
  }

  await loadCounter(page, 'a=1');
  await page.click('#second [expr-id="last"] .lmr-mf');
  // The new row is added while the caret is in another one. The letters typed next must still go
  // to `last`.
  await page.evaluate(() => second.setExpression({ id: 'b', latex: 'b=2' }));
  await page.keyboard.type('y=3');
  expect(await readLatex(page, 'last')).toBe('y=3');

  const table = { id: 'table', type: 'table', columns: [{ values: ['1', '2'] }, { latex: 'y_1' }] };
  await page.evaluate((record) => {
    second.setBlank();
    second.setExpression(record);
  }, table);
  await page.locator('#second [expr-id="table"] td').nth(1).click();
  await page.keyboard.type('42');
  // The caret now stands between the 4 and the 2, which makes its place visible in what is typed
  // later.
  await page.keyboard.press('ArrowLeft');
  // The first column gets a third value, while the empty record for the second gives none and must
  // leave the typed 42 in place.
  table.columns = [{ values: ['5', '6', '7'] }, {}] as typeof table.columns;
  await page.evaluate((record) => second.setExpression(record), table);
  await page.keyboard.type('0');
  const columns = await page.evaluate(() => second.getExpressions().at(-1));
  // The 0 went in at the old caret, so 42 became 402 although the host changed the table in
  // between. The second column is filled up with empty cells to the three rows of the first.
  expect(columns).toMatchObject({
    columns: [{ values: ['5', '6', '7'] }, { values: ['402', '', ''] }],
  });
});

test('undo after a button of the host takes back all that the button did, and no more', async () => {
  const page = await openHost();
  await page.evaluate(() => {
    const button = document.body.appendChild(document.createElement('button'));
    button.style.cssText = 'position: absolute; top: 510px';
    // All five calls happen within one press, so they have to come back with one undo, the bounds
    // and the angle mode included.
    button.onclick = () => {
      second.setExpression({ id: '1', latex: 'a=5' });
      second.setExpression({ id: 'new', latex: 'y=a' });
      second.removeExpression({ id: '5' });
      second.setMathBounds({ left: 0, right: 1, bottom: 0, top: 9 });
      second.updateSettings({ degreeMode: true });
    };
  });
  await page.click('#second [expr-id="3"] .lmr-mf');
  // This change comes before the button, and `before` is read after it. An undo that went too far
  // would take the 7 away and fail the comparison.
  await page.keyboard.type('7');
  const readAll = async () => [
    await readGraphs(page),
    await page.evaluate(() => second.settings.getProperty('degreeMode')),
  ];
  const before = await readAll();
  const button = page.locator('button').last();
  // The button is pressed once by mouse and once by key, as the two reach the page through
  // different events. The undo of the first round restores the start of the second.
  for (const press of [() => button.click(), () => button.press('Enter')]) {
    await press();
    expect(await readAll()).not.toEqual(before);
    await page.evaluate(() => second.undo());
    expect(await readAll()).toEqual(before);
  }
});

test.for([false, true])('keys of the host type into the field (touched: %s)', async (hasTouch) => {
  // The first button prevents the default of `mousedown`, which keeps the focus in the field; the
  // Delete button does not. The backslashes are halved twice, by this template and by the string
  // in the page, so the command is a single `\sqrt`.
  const page = await openPage('/keys', {
    host: `<div id="element" style="height: 400px"></div>
      <button onmousedown="event.preventDefault()" onclick="calculator.focusedMathField.cmd('\\\\sqrt')">
      </button><button onclick="calculator.removeSelected()">Delete</button>
      <script src="${site}/api/calculator.js"></script>
      <script>calculator = Lumaro.GraphingCalculator(element)</script>`,
    hasTouch,
  });
  const press = (selector: string) => page[hasTouch ? 'tap' : 'click'](selector);
  await press('.lmr-expression-math-field');
  // The second root goes where the first left the caret, under its sign, and so does the 2 typed
  // afterwards.
  for (let time = 0; time < 2; time++) await press('button');
  await page.keyboard.type('2');
  // What lets the focus go ends the selection before it acts.
  await press('text=Delete');
  const items = await page.evaluate('calculator.getExpressions()');
  // The expression is still there, because the focus had gone to the button and nothing was
  // selected any more when `removeSelected` ran.
  expect(items).toMatchObject([{ latex: '\\sqrt{\\sqrt{2}}' }]);
});

test('in a label of the host, a click reaches the row under it', async () => {
  const page = await openHost();
  await page.evaluate(() => {
    const label = document.createElement('label');
    const main = document.getElementById('main')!;
    main.before(label);
    // A browser passes a click inside a label on to the first field in it, here one of the first
    // calculator. The calculators must keep such a click for the row that was hit.
    label.append(main);
  });
  await page.click('#second [expr-id="3"] .lmr-mf');
  // The click may put the caret anywhere in `1+1`, so it is sent to the end first.
  await page.keyboard.press('End');
  await page.keyboard.type('7');
  expect(await readLatex(page, '3')).toBe('1+17');
});

test.for([
  ['a locked graph', 'GraphingCalculator(element, { lockViewport: true, expressions: false })'],
  ['a list with nothing to scroll', 'GraphingCalculator(element, { graphpaper: false })'],
  ['a scientific calculator', 'ScientificCalculator(element)'],
])('on a phone a swipe over %s scrolls the page', async ([, calculator]) => {
  // The calculator fills the window and the paragraph is as tall again, so the page can scroll by
  // a whole screen, but only if the swipe is not swallowed.
  const page = await openPage('/phone', {
    host: `<div id="element" style="height: 100vh"></div><p style="height: 100vh">more</p>
      <script src="${site}/api/calculator.js"></script><script>Lumaro.${calculator}</script>`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
  });
  await page.locator('.lmr-tap-container').first().waitFor();
  await swipe(page, [100, 500], [100, 300]);
  // The finger travels 200 pixels, and half of that is enough here, since the start of a swipe may
  // be used up before scrolling begins.
  expect(await page.evaluate(() => window.scrollY)).toBeGreaterThan(100);
});

test('a swipe that scrolls the page, perhaps to the keypad, leaves the focus in the field', async () => {
  const page = await openPage('/phone', {
    host: `<p style="height: 300px">text</p><div id="element" style="height: 600px"></div>
      <script src="${site}/api/calculator.js"></script><script>Lumaro.GraphingCalculator(element)</script>`,
    viewport: { width: 740, height: 500 },
    hasTouch: true,
  });
  await page.tap('.lmr-expression-math-field');
  await swipe(page, [100, 250], [100, 50]);
  expect(await page.evaluate(() => window.scrollY)).toBeGreaterThan(100);
  // The focus could also be lost a little after the finger has left, so the look comes half a
  // second later.
  await page.waitForTimeout(500);
  expect(await page.locator('.lmr-expression-math-field :focus').count()).toBe(1);
});
