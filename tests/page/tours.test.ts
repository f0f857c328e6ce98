/** Every guided tour on the built site, from its first step to its last, with real keys and pointer. */
import { type Page, devices as phones } from 'playwright';
import { expect, test } from 'vitest';
import { openPage } from './browser';

const devices = {
  'in a low window': {},
  'on a phone': { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true },
};

type Action = (page: Page) => Promise<unknown>;
/** What the bubble says, and what the user then does. */
type Step = [says: string, ...actions: Action[]];

const click =
  (selector: string, index = 0): Action =>
  (page) =>
    page.locator(selector).nth(index).click();
const hold =
  (selector: string): Action =>
  (page) =>
    page.locator(selector).first().click({ delay: 900 });
/** Words in angle brackets are keys. */
const type =
  (text: string): Action =>
  async (page) => {
    for (const [index, keys] of text.split(/<([A-Z][\w+]+)>/).entries()) {
      // Every second part stood in brackets.
      if (index % 2 === 1) await page.keyboard.press(keys);
      else await page.keyboard.type(keys);
    }
  };
const dragSlider: Action = async (page) => {
  const { x, y } = (await page.locator('.lmr-thumb').first().boundingBox())!;
  await page.mouse.move(x + 10, y + 10);
  await page.mouse.down();
  await page.mouse.move(x + 50, y + 10, { steps: 4 });
  await page.mouse.up();
};
const pasteData: Action = (page) =>
  page.evaluate(() => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', '1\t0.8\n2\t2.7\n3\t3.9\n4\t4.6\n5\t5');
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
    document.activeElement!.dispatchEvent(paste);
  });

const columnIcon = '.lmr-table-header .lmr-circular-icon';
const tours: Record<string, Step[]> = {
  sliders: [
    ['Try typing', type('y=mx+b')],
    ['add the sliders', click('.lmr-slider-btn-container.lmr-all .lmr-btn-blue')],
    ['Drag this handle', dragSlider],
    ['Press play', click('.lmr-circular-icon', 1)],
    ['slider pro'],
  ],
  tables: [
    ['add a new item', click('.lmr-add-expression-btn')],
    ['choose a table', click('.lmr-action-newtable')],
    ['rest of this row', type('1')],
    ['Fill in this cell', type('<ArrowRight>2')],
    ['next row', type('<ArrowDown><ArrowLeft>2<ArrowRight>3')],
    ['pressing Enter', type('<Enter><ArrowLeft>3')],
    ['one more row', type('<ArrowRight>x+')],
    ['valid number', type('<Backspace><Backspace>5')],
    ['last trick', hold(columnIcon)],
    ['connect the dots', click('.lmr-toggle-switch', 1)],
    ['close this menu', click('.lmr-cell')],
    ['table whiz'],
  ],
  restrictions: [
    ['straight line', type('y=2x')],
    ['restrict the domain', type('{x<0')],
    ['another expression', click('.lmr-new-math-div')],
    ['graph a parabola', type('x^2')],
    ['left side', type('<Control+Home>y=')],
    ['move the parabola', type('<Control+End>-2')],
    ['restrict the range', type('{y<4')],
    ['restrictions star'],
  ],
  functiontable: [
    ['graph a function', type('y=sinx')],
    ['edit the list', click('.lmr-action-toggle-edit')],
    ['create a table', click('.lmr-action-createtable')],
    ['add a new column', (page) => page.mouse.click(200, 550)],
    ['options of this column', hold(columnIcon)],
    ['only show the dots', click('.lmr-toggle-switch', 1)],
    ['continue editing', click('.lmr-table-header', 1)],
    ['add a new column', type('<Tab>')],
    ['Try typing', type('cosx')],
    ['table wizard'],
  ],
  regressions: [
    ['sample data', pasteData],
    ['new item', click('.lmr-add-expression-btn')],
    ['choose an expression', click('.lmr-action-newexpression')],
    ['line of best fit', type('y1~mx1<ArrowRight>+b')],
    ['good model', click('.lmr-residual-suggestion')],
    [
      'better model',
      (page) =>
        page
          .locator('.lmr-expressionitem')
          .nth(1)
          .click({ position: { x: 110, y: 26 } }),
      type('<Control+a>y1~a(x1-h)^2<ArrowRight>+b'),
    ],
    ['keep exploring'],
  ],
  lists: [
    ['To begin', type('a=[1,2,3]')],
    ['put this list to work', type('<Enter>y=x^2<ArrowRight>+a')],
    ['longer list', type('<Enter>b=[0...8]')],
    ['count by fives', type('<Enter>c=[10,15,...95]')],
    ['make points', type('<Enter>(b,sin(b')],
    ['compute with a list', type('<Enter>total(c')],
    ['Great job'],
  ],
  folders: [
    ['make a folder', click('.lmr-add-expression-btn')],
    ['choose a folder', click('.lmr-action-newfolder')],
    ['Give your folder a name', type('One')],
    ['in your folder', type('<Enter>x+y=3')],
    ['close your folder', click('.lmr-caret-container')],
    ['hide everything', click('.lmr-circular-icon')],
    ['Great job'],
  ],
  derivatives: [
    ['Start with a function', type('f(x)=xsinx')],
    ['graph its derivative', type('<Enter>g(x)=d/dx<ArrowRight>f(x')],
    ['One more', type('<Enter>d/dx<ArrowRight>lnx')],
    ['Great job'],
  ],
};

/** Nobody pastes a sheet there: the tour has the user make the table. */
const phoneRegressions: Step[] = [
  ['enter some data', click('.lmr-add-expression-btn')],
  ['choose a table', click('.lmr-action-newtable')],
  [
    'Fill in',
    type('1<ArrowRight>0.8<Enter><ArrowLeft>2<ArrowRight>2.7<Enter><ArrowLeft>3<ArrowRight>3.9'),
    type('<Enter><ArrowLeft>4<ArrowRight>4.6<Enter><ArrowLeft>5<ArrowRight>5'),
  ],
  ...tours.regressions.slice(1),
];

const phoneOnItsSide = {
  ...phones['iPhone 13'],
  defaultBrowserType: undefined,
  viewport: { width: 844, height: 290 },
};
const plays = [
  ...Object.entries(tours).flatMap(([name, steps]) =>
    Object.entries(devices).map(([place, options]) => [name, place, steps, options] as const),
  ),
  [
    'regressions',
    'in the browser of a phone',
    phoneRegressions,
    { ...phones['iPhone 13'], defaultBrowserType: undefined },
  ] as const,
  [
    'regressions',
    'on a phone held sideways, where the keypad leaves no room for the bar of the list',
    [['Hide Keypad', click('.lmr-minimize-keypad')], ...phoneRegressions],
    phoneOnItsSide,
  ] as const,
  ['lists', 'on a phone held sideways, above the keypad', tours.lists, phoneOnItsSide] as const,
];

test.concurrent.for(plays)(
  'the tour "%s" %s',
  { timeout: 60_000 },
  async ([name, , steps, options]) => {
    const page = await openPage(`/calculator?tour=${name}`, options);
    const bubble = page.locator('.trip-is-loaded .trip-content');
    for (const [says, ...actions] of steps) {
      await bubble.filter({ hasText: says }).waitFor({ timeout: 15_000 });
      await page.waitForFunction(isWithinWindow, undefined, { timeout: 5000 });
      for (const act of actions) await act(page);
    }
    expect(await bubble.textContent()).toContain('self-destruct');
    await page.close();
  },
);

/** The whole bubble can be seen, above the keypad if there is one, and every key can be pressed. */
function isWithinWindow(): boolean {
  const box = document.querySelector('.trip-interior')!.getBoundingClientRect();
  const keypad = document.querySelector('.lmr-keys-container:not([aria-hidden])');
  const bottom = keypad?.getBoundingClientRect().top ?? innerHeight;
  const isFree = [...(keypad?.querySelectorAll('[lmr-command]') ?? [])].every((key) => {
    const { left, top } = key.getBoundingClientRect();
    return !document.elementFromPoint(left + 3, top + 3)?.closest('.trip-block');
  });
  const isSeen = box.left >= 0 && box.top >= 0 && box.right <= innerWidth && box.bottom <= bottom;
  return isSeen && isFree;
}
