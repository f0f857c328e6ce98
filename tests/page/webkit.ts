/**
 * Debian's WebKit, the engine of Safari, driven through plain WebDriver calls.
 * It draws into a screen of its own, in memory.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, readdirSync } from 'node:fs';
import { createServer } from 'node:net';
import type { Readable } from 'node:stream';
import { findOnPath } from '../../tools/chromium.mjs';

/** The small browser that comes with the engine. */
const miniBrowser = (existsSync('/usr/lib') ? readdirSync('/usr/lib') : [])
  .map((machine) => `/usr/lib/${machine}/webkit2gtk-4.1/MiniBrowser`)
  .find(existsSync);
/**
 * All three programs are needed: the browser, the driver that steers it and the screen it draws
 * into.
 */
export const hasWebKit = Boolean(
  miniBrowser && findOnPath('WebKitWebDriver') && findOnPath('Xvfb'),
);

/** Names of keys in WebDriver's private characters. */
const KEYS = { Enter: '\uE007', Control: '\uE009', ArrowRight: '\uE014', Escape: '\uE00C' };
/**
 * The WebDriver standard fixes this name: an element comes back as an object that holds its
 * reference under this key.
 */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';
type Point = [x: number, y: number];

export interface WebKitPage {
  /** Runs a function in the page, which gets the values given as JSON. */
  evaluate<Values extends unknown[], Result>(
    script: (...values: Values) => Result,
    ...values: Values
  ): Promise<Awaited<Result>>;
  click(selector: string): Promise<void>;
  /** Presses the button at the first place and lets it go at the last. */
  drag(...path: Point[]): Promise<void>;
  type(text: string): Promise<void>;
  /**
   * Takes a name from KEYS, or Control with a single character, as in 'Control+z'.
   */
  press(key: keyof typeof KEYS | `Control+${string}`): Promise<void>;
  close(): Promise<void>;
}

export async function openInWebKit(url: string): Promise<WebKitPage> {
  // With -displayfd, Xvfb picks a free display itself and writes its number to descriptor 3, the
  // fourth entry of stdio.
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x900x24'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  // The number arrives once the screen can be used, so the driver must not start before. A line
  // with 99 becomes DISPLAY ':99', trimmed of its line break.
  const [display] = await once(screen.stdio[3] as Readable, 'data');
  const port = await findFreePort();
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    env: { ...process.env, DISPLAY: `:${String(display).trim()}` },
    stdio: 'ignore',
  });
  const address = `http://127.0.0.1:${port}/session`;
  const options = { binary: miniBrowser, args: ['--automation'] };
  const { sessionId } = await startSession(address, driver, {
    capabilities: { alwaysMatch: { 'webkitgtk:browserOptions': options } },
  });
  const call = (path: string, body: object) => send(`${address}/${sessionId}/${path}`, body);
  const act = (source: object) => call('actions', { actions: [source] });
  const pointer = (actions: object[]) => act({ type: 'pointer', id: 'mouse', actions });
  const keys = (actions: object[]) => act({ type: 'key', id: 'keyboard', actions });
  // WebDriver wants whole pixels, while the middle of an element may lie at 100.5, which becomes
  // 101.
  const moveTo = ([x, y]: Point) => ({
    type: 'pointerMove',
    x: Math.round(x),
    y: Math.round(y),
    duration: 50,
  });
  const stroke = (value: string) => [
    { type: 'keyDown', value },
    { type: 'keyUp', value },
  ];
  await call('url', { url });

  return {
    // The function travels as its source text, so it cannot use variables around it. What it needs
    // must be among the values, which it gets as its arguments.
    evaluate: (script, ...values) =>
      call('execute/sync', { script: `return (${script})(...arguments)`, args: values }),
    async click(selector) {
      // Looks the element up at each click, so no reference grows stale between calls. If nothing
      // matches, send throws.
      const element = await call('element', { using: 'css selector', value: selector });
      await call(`element/${element[ELEMENT]}/click`, {});
    },
    async drag(start, ...path) {
      // One call holds the whole gesture. A path a, b, c becomes: move to a, press, move to b,
      // move to c, let go.
      await pointer([
        moveTo(start),
        { type: 'pointerDown', button: 0 },
        ...path.map(moveTo),
        { type: 'pointerUp', button: 0 },
      ]);
    },
    async type(text) {
      await keys([...text].flatMap(stroke));
    },
    async press(key) {
      // 'Control+z' gives Control and z. 'Enter' does not match, so the empty array leaves held
      // undefined and the key is looked up in KEYS.
      const [, held, letter] = /^(Control)\+(.)$/.exec(key) ?? [];
      if (!held) return void (await keys(stroke(KEYS[key as keyof typeof KEYS])));
      const [down, up] = stroke(KEYS.Control);
      // Control goes down before the letter and up after it. Left down, it would turn later typing
      // into shortcuts.
      await keys([down, ...stroke(letter), up]);
    },
    async close() {
      // The session ends first, while the driver can still close the browser. The screen goes
      // last, since the browser draws into it.
      await fetch(`${address}/${sessionId}`, { method: 'DELETE' });
      driver.kill();
      screen.kill();
    },
  };
}

/** The driver listens a moment after it has started. */
async function startSession(address: string, driver: ChildProcess, body: object) {
  for (;;) {
    try {
      return await send(address, body);
    } catch (error) {
      // fetch throws a TypeError while nobody listens on the port, and that alone is worth another
      // try. An error that the driver itself sent, or a driver that has exited, ends the loop.
      if (!(error instanceof TypeError) || driver.exitCode !== null) throw error;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
}

async function send(address: string, body: object) {
  const answer = await fetch(address, { method: 'POST', body: JSON.stringify(body) });
  // The driver wraps results and errors alike in value. For an error it holds the message that is
  // thrown.
  const { value } = await answer.json();
  if (!answer.ok) throw new Error(value.message);
  return value;
}

async function findFreePort(): Promise<number> {
  // Port 0 asks the system for any free port. The address has to be read before the server closes,
  // as it is gone afterwards.
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const address = server.address();
  server.close();
  return typeof address === 'object' && address ? address.port : 0;
}
