/*
 * Drives the page with mouse, touch and key input sent over the browser's debugging protocol, and
 * checks which tap events come out. Before a test, a fresh tree under `root` is monitored and the
 * tap events that bubble to it are written as short lines into `taps`; the tests compare those
 * lines. Helpers turn an element id and an offset into window coordinates for the input. The
 * listeners under test sit on the document and their press state outlives `root`, so a test has to
 * release what it presses, and some wait first so that an earlier touch does not count as half of
 * a double tap.
 */
import $ from 'jquery';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { monitor, type TapEvent } from '#touchtracking';

/** Sends input as the browser gets it from the devices. */
const input = cdp() as unknown as { send(method: string, params: object): Promise<void> };

let root: HTMLElement;
/**
 * Lines of kind, device and target id, such as "tapstart mouse inner", with " held" at the end
 * once the press has been a long hold.
 */
let taps: string[];
beforeEach(async () => {
  root = document.createElement('div');
  root.id = 'root';
  root.style.cssText = 'width:300px;height:300px';
  // `inner` fills only the top 40 of the 100 pixels of `outer`. So (10, 10) in `outer` hits
  // `inner`, while (10, 80) hits `outer` itself. Tests rely on these sizes.
  root.innerHTML = `
    <style>#root div { width: 200px; height: 40px }</style>
    <input id="text">
    <div id="outer" style="height:100px"><div id="inner" tabindex="0">inner</div></div>
    <div id="keys" class="lmr-do-not-blur">keys</div>
    <a id="link" ontap href="#there">link</a> <a id="plain" href="#plain">plain link</a>
    <div id="list" style="overflow:auto"><div id="long" style="height:900px">long</div></div>`;
  document.body.append(root);
  monitor(root);
  taps = [];
  // The handler looks up `taps` when an event comes, so a test may put a new array there in the
  // middle and go on recording.
  for (const name of ['tapstart', 'tapmove', 'tapend', 'tapcancel', 'tap', 'longhold']) {
    $(root).on(`lmr-${name}`, (event) => {
      const tap = event as unknown as TapEvent;
      taps.push(`${name} ${tap.device} ${tap.target.id}${tap.wasLongheld() ? ' held' : ''}`);
    });
  }
  // The cursor stays where the last test left it. The corner lies to the right of the 200 pixel
  // wide boxes, so every test starts with the mouse on nothing but `root`. The move can itself be
  // recorded, which is why `taps` is emptied once more.
  await moveMouse('root', 299, 299);
  taps = [];
});
afterEach(() => {
  $(root).off();
  root.remove();
});

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const find = (id: string) => document.getElementById(id)!;

/** The place in the browser's window, in which the page of the test may stand scaled. */
function place(id: string, dx = 10, dy = 10) {
  // The page stands in a frame, but input is aimed at the outer window. With a frame drawn 400
  // wide for an inner width of 800, the scale is 0.5: a box at 100 with `dx` 10 lands 55 to the
  // right of the frame's edge. Offsets are thus in pixels of the page, before scaling.
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / window.innerWidth;
  const box = find(id).getBoundingClientRect();
  return { x: frame.left + (box.left + dx) * scale, y: frame.top + (box.top + dy) * scale };
}
/**
 * `at` is spread last, so a caller can add `buttons: 1` to tell that the button is still down
 * during a move.
 */
const mouse = (type: string, at: object) =>
  input.send('Input.dispatchMouseEvent', { type, button: 'left', clickCount: 1, ...at });
/**
 * Names no pressed button. During a press the tracker takes such a move as a sign that the release
 * got lost, so drags must go through `mouse` with `buttons: 1`.
 */
const moveMouse = (id: string, dx?: number, dy?: number) =>
  input.send('Input.dispatchMouseEvent', { type: 'mouseMoved', ...place(id, dx, dy) });
async function click(id: string) {
  await mouse('mousePressed', place(id));
  await mouse('mouseReleased', place(id));
}
/**
 * `touchEnd` without points lifts all fingers that are still down. With several fingers, each
 * point needs an `id` that stays the same from start to end.
 */
const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: object[]) =>
  input.send('Input.dispatchTouchEvent', { type, touchPoints });
/**
 * Knows just two keys: 13 goes with Enter, and 32, the code of Space, with whatever else is named.
 */
const key = (type: 'keyDown' | 'keyUp', name: string, more = {}) =>
  input.send('Input.dispatchKeyEvent', {
    type,
    key: name,
    windowsVirtualKeyCode: name === 'Enter' ? 13 : 32,
    ...more,
  });

test('a mouse press and release on an element is a tap there', async () => {
  await click('inner');
  expect(taps).toEqual(['tapstart mouse inner', 'tapend mouse inner', 'tap mouse inner']);
});

// Both ends are held by `outer`, so it gets the tap although the press began on `inner`. With the
// boundary on `inner` the search may not climb out of it, and the `tapend` stays the last line.
test('a press that leaves the element taps what holds both ends, up to a tap boundary', async () => {
  const dragOut = async () => {
    taps = [];
    await mouse('mousePressed', place('inner'));
    await mouse('mouseReleased', place('outer', 10, 80));
    return taps.at(-1);
  };
  expect(await dragOut()).toBe('tap mouse outer');
  find('inner').setAttribute('tapboundary', 'true');
  expect(await dragOut()).toBe('tapend mouse outer');
});

test('half a second without a move is a long hold, and the tap after it knows', async () => {
  await mouse('mousePressed', place('inner'));
  await pause(550);
  await mouse('mouseReleased', place('inner'));
  expect(taps).toEqual([
    'tapstart mouse inner',
    'longhold mouse inner held',
    'tapend mouse inner held',
    'tap mouse inner held',
  ]);

  // Two pixels, from 10 to 12, are enough to call off the long hold. The release at the end is not
  // checked, but without it the next test would begin with a press under way.
  taps = [];
  await mouse('mousePressed', place('inner'));
  await mouse('mouseMoved', { ...place('inner', 12), buttons: 1 });
  await pause(550);
  expect(taps).toEqual(['tapstart mouse inner', 'tapmove mouse inner']);
  await mouse('mouseReleased', place('inner'));
});

// The pointer itself never moves here; only the content under it does. That alone has to rule out
// the tap.
test('a list that scrolls under a resting press gets no tap', async () => {
  await mouse('mousePressed', place('list'));
  find('list').scrollTop = 30;
  await mouse('mouseReleased', place('list'));
  expect(taps).toEqual(['tapstart mouse long', 'tapend mouse long']);
});

test('a handler can prevent the tap of its own press, not of the next', async () => {
  // `one` removes the handler after the first press, so the second click shows that the prevention
  // did not stick.
  $(root).one('lmr-tapstart', (event) => (event as unknown as TapEvent).preventTap());
  await click('inner');
  expect(taps).not.toContain('tap mouse inner');
  await click('inner');
  expect(taps.at(-1)).toBe('tap mouse inner');
});

test('Enter and Space tap what has the focus, once however long they are held', async () => {
  find('inner').focus();
  await key('keyDown', 'Enter');
  await key('keyDown', 'Enter', { autoRepeat: true });
  await key('keyUp', 'Enter');
  const tapsOfInner = ['tapstart keyboard inner', 'tapend keyboard inner', 'tap keyboard inner'];
  expect(taps).toEqual(tapsOfInner);

  // Browsers do not click a link on Space, so the single click counted must come from the tap. The
  // `ontap` attribute is what takes `link` out of the elements that handle keys themselves.
  taps = [];
  let clicks = 0;
  find('link').addEventListener('click', () => {
    clicks += 1;
  });
  find('link').focus();
  await key('keyDown', ' ');
  await key('keyUp', ' ');
  expect([taps.at(-1), clicks]).toEqual(['tap keyboard link', 1]);
});

// Both elements match `nativelyActive`, so the keydown listener returns before a press begins, and
// the keyup finds no keyboard press to end.
test.for(['text', 'plain'])('keys keep their own meaning on #%s', async (id) => {
  find(id).focus();
  await key('keyDown', 'Enter');
  await key('keyUp', 'Enter');
  expect(taps).toEqual([]);
});

// The first Enter gets no keyup. The second keydown is no repeat, so it begins a new press on
// `link`, and the one keyup belongs to that.
test('a key released outside the page does not send the next tap to the old element', async () => {
  find('inner').focus();
  await key('keyDown', 'Enter');
  find('link').focus();
  await key('keyDown', 'Enter');
  await key('keyUp', 'Enter');
  expect(taps.at(-1)).toBe('tap keyboard link');
});

// `inner` can take the focus, so the click gives it and the tap takes it away again. `keys` has
// the class `lmr-do-not-blur`: whatever had the focus before keeps it, be it a text field or not.
test('a tap takes the focus it gave, and leaves it where it is for a keypad', async () => {
  await click('inner');
  expect(document.activeElement).toBe(document.body);
  find('text').focus();
  await click('keys');
  expect(document.activeElement).toBe(find('text'));
  find('inner').focus();
  await click('keys');
  expect(document.activeElement).toBe(find('inner'));
});

test('what is under the mouse learns once that it is hovered and once that it is not', async () => {
  const hovers: string[] = [];
  $(root).on(
    'hovershow hoverhide',
    (event) => void hovers.push(`${event.type} ${event.target.id}`),
  );
  // `outer` stays hovered while the mouse is on `inner`, since it holds it, so no hide comes
  // between. The move within `inner` adds nothing. On leaving, the hides come from the outside in,
  // before the next show.
  await moveMouse('outer', 10, 80);
  await moveMouse('inner');
  await moveMouse('inner', 20);
  await moveMouse('keys');
  expect(hovers).toEqual([
    'hovershow outer',
    'hovershow inner',
    'hoverhide outer',
    'hoverhide inner',
    'hovershow keys',
  ]);
  expect(find('keys').className).toBe('lmr-do-not-blur lmr-hovered');
});

test('marks on a tap event show on the tap that follows from the same release', async () => {
  // Each tap adds a pair: whether it was marked "dragged", and whether it was handled without a
  // name given. The mark alone leaves the second answer false; `handleEvent` on the parent turns
  // it true.
  const seen: boolean[] = [];
  $(find('inner')).on('lmr-tapend', (event) => event.handle('dragged'));
  $(root).on('lmr-tap', (event) => void seen.push(event.wasHandled('dragged'), event.wasHandled()));
  await click('inner');
  find('outer').setAttribute('handleEvent', 'true');
  await click('inner');
  expect(seen).toEqual([true, false, true, true]);
});

test('a finger taps once: only a real mouse counts right after it', async () => {
  await touch('touchStart', place('inner'));
  await touch('touchMove', place('inner', 11));
  await touch('touchEnd');
  // Somebody else is at the mouse.
  await moveMouse('keys');
  // Browsers make them up for a touch, without pointer events.
  for (const type of ['mousemove', 'mousedown', 'mouseup']) {
    find('inner').dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true }));
  }
  expect(taps).toEqual([
    ...['tapstart touch inner', 'tapend touch inner', 'tap touch inner'],
    'tapmove mouse keys',
  ]);
  await click('keys');
  expect(taps.at(-1)).toBe('tap mouse keys');
});

// The move reports no button while the last mouse event had one, so `letGo` ends the press first.
// The same move is then sent on as an ordinary `tapmove`, hence the order.
test('a press whose release got lost ends without a tap, once the mouse moves without a button', async () => {
  await mouse('mousePressed', place('inner'));
  await moveMouse('inner', 60);
  expect(taps).toEqual(['tapstart mouse inner', 'tapend mouse inner', 'tapmove mouse inner']);
});

test('a key ends a press where it is, and counts no finger that has left', async () => {
  const seen: string[] = [];
  // Listens on `keys` alone, so the keyboard taps on `link` do not show up in `seen`. Each line
  // gives the distance from the left edge of `keys` and the number of touches still down.
  $(find('keys')).on('lmr-tapstart lmr-tapend', (event) => {
    const { type, changedTouches, touches } = event as unknown as TapEvent;
    const x = changedTouches[0].clientX - find('keys').getBoundingClientRect().left;
    seen.push(`${type} ${Math.round(x)} of ${touches.length}`);
  });
  const pressKey = async () => {
    find('link').focus();
    await key('keyDown', 'Enter');
    await key('keyUp', 'Enter');
  };
  await mouse('mousePressed', place('keys', 10));
  await mouse('mouseMoved', { ...place('keys', 50), buttons: 1 });
  await pressKey();
  // The key has already ended the press at 50, the last known place of the mouse, so this release
  // must add no second `tapend`. `splice(0)` hands over the lines and empties the array for the
  // part with fingers.
  await mouse('mouseReleased', place('keys', 50));
  expect(seen.splice(0)).toEqual(['lmr-tapstart 10 of 1', 'lmr-tapend 50 of 0']);
  await touch('touchStart', place('keys', 10));
  await pressKey();
  await touch('touchEnd');
  seen.length = 0;
  // Had the finger that the key cut short stayed in the tracker's map, this start would say "of
  // 2".
  await touch('touchStart', place('keys', 100));
  await touch('touchEnd');
  expect(seen).toEqual(['lmr-tapstart 100 of 1', 'lmr-tapend 100 of 0']);
});

test('fingers touch what lies behind an element for the mouse', async () => {
  const handle = document.createElement('div');
  handle.id = 'handle';
  handle.setAttribute('mouseonly', 'true');
  // The negative margin equals the height of `keys`, so the handle covers it exactly, and the
  // position puts it on top.
  handle.style.cssText = 'position: relative; margin-top: -40px';
  find('keys').after(handle);
  await touch('touchStart', place('keys'));
  await touch('touchEnd');
  expect(taps.at(-1)).toBe('tap touch keys');
  await click('keys');
  expect(taps.at(-1)).toBe('tap mouse handle');
});

test('a small control is tapped on its unseen edge, too', async () => {
  const style = root.appendChild(document.createElement('style'));
  style.textContent =
    '#keys { position: relative } #keys::after { content: ""; position: absolute; inset: -9px }';
  // Five pixels above the box of `keys`, but within the nine that its `::after` reaches out.
  await touch('touchStart', place('keys', 10, -5));
  await touch('touchEnd');
  expect(taps.at(-1)).toBe('tap touch keys');
});

test('a fingertip presses a small icon beside it', async () => {
  find('keys').innerHTML = '<i id="icon" tabindex="0">i</i>';
  // The centre is 12 pixels from the left edge of the icon, and the radius of 12 reaches back just
  // to that edge.
  await touch('touchStart', { ...place('icon', 12, 8), radiusX: 12, radiusY: 12 });
  await touch('touchEnd');
  expect(taps[0]).toBe('tapstart touch icon');
});

test('after a finger, a pen that touches as fingers do still reaches a text field', async () => {
  await touch('touchStart', place('inner'));
  await touch('touchEnd');
  const field = find('text');
  // Without `cancelable`, `dispatchEvent` would answer true whatever the handlers do. If the pen's
  // press were not noted, `inner` would still count as last pressed, and the `touchend` on the
  // field would be prevented.
  const options = { bubbles: true, cancelable: true };
  field.dispatchEvent(new PointerEvent('pointerdown', { ...options, pointerType: 'pen' }));
  // Unless it is prevented, the mouse events follow that give the focus.
  expect(field.dispatchEvent(new TouchEvent('touchend', options))).toBe(true);
});

test('a finger that scrolls a list taps nothing in it', async () => {
  await touch('touchStart', place('list', 20, 35));
  for (const dy of [25, 15, 5, -20]) await touch('touchMove', place('list', 20, dy));
  await touch('touchEnd');
  expect(find('list').scrollTop).toBeGreaterThan(0);
  expect(taps[0]).toBe('tapstart touch long');
  expect(taps).not.toContain('tap touch long');
});

test('two fingers are no tap, also when one of them stays longer', async () => {
  // Keeps the browser from taking the two fingers for a pinch or a scroll of its own, which would
  // cancel them before they are lifted.
  find('inner').style.touchAction = 'none';
  const [one, two] = [
    { ...place('inner'), id: 1 },
    { ...place('inner', 90), id: 2 },
  ];
  await touch('touchStart', one);
  await touch('touchStart', one, two);
  // The points of this event are those that are lifted.
  await touch('touchEnd', two);
  await touch('touchMove', { ...place('inner', 20), id: 1 });
  await touch('touchEnd');
  const sent = taps.map((tap) => tap.split(' ')[0]);
  expect(sent).toEqual(['tapstart', 'tapstart', 'tapend', 'tapmove', 'tapend']);
});

// The two fingers press different elements, so neither cancels the other as two on the same
// element would.
test('a finger that rests elsewhere leaves the taps of others alone, and presses on', async () => {
  const resting = { ...place('keys'), id: 1 };
  const other = { ...place('inner'), id: 2 };
  const isPressed = (id: string) => find(id).matches('.lmr-depressed');
  await touch('touchStart', resting);
  await touch('touchStart', resting, other);
  await touch('touchEnd', other);
  expect(taps.at(-1)).toBe('tap touch inner');
  expect([isPressed('keys'), isPressed('inner')]).toEqual([true, false]);
  await touch('touchEnd');
  expect(taps.at(-1)).toBe('tap touch keys');
});

test.for([
  ['goes nowhere', '', 'inner next'],
  ['on the keys of a keypad is meant', '1', 'inner next next'],
])('a second tap when another control has come under the finger %s', async (given) => {
  const [, command, tapped] = given;
  await pause(400);
  const button = find('inner');
  if (command) button.setAttribute('lmr-command', command);
  // The clone is made after the command is set, so in the second case both the old and the new
  // control are keys.
  const next = button.cloneNode(true) as HTMLElement;
  button.tabIndex = next.tabIndex = 0;
  next.id = 'next';
  $(button).one('lmr-tap', () => button.replaceWith(next));
  // Taken before the first tap: afterwards `inner` is gone from the page and could not be found.
  const at = place('inner');
  // The second touch follows after 50 ms and the third after 400 more. A plain control loses the
  // second, which leaves "inner next"; keys of a keypad get all three.
  for (const wait of [50, 400, 0]) {
    await touch('touchStart', at);
    await touch('touchEnd');
    await pause(wait);
  }
  const heard = taps.filter((tap) => tap.startsWith('tap '));
  expect(heard.map((tap) => tap.replace('tap touch ', '')).join(' ')).toBe(tapped);
});

test('who goes on tapping means each control that comes', async () => {
  await pause(400);
  // The clone keeps its id, so `place('inner')` finds the new control each time. Of five taps only
  // the second is dropped, which makes four.
  $(root).on('lmr-tap', ({ target }) => target.replaceWith(target.cloneNode(true)));
  for (let tap = 0; tap < 5; tap++) {
    await touch('touchStart', place('inner'));
    await touch('touchEnd');
  }
  // The second one is the other half of a double tap.
  expect(taps.filter((tap) => tap.startsWith('tap '))).toHaveLength(4);
});

test('quick taps beside each other are both meant, and programs may click after a stray one', async () => {
  await pause(400);
  find('outer').tabIndex = 0;
  const tap = async (at: object) => {
    await touch('touchStart', at);
    await touch('touchEnd');
  };
  // The offsets 35 and 45 lie on both sides of the lower edge of `inner`, at 40. Nothing was
  // replaced between the taps, so their closeness in time and place does not matter.
  await tap(place('inner', 10, 35));
  await tap(place('inner', 10, 45));
  expect(taps.filter((sent) => sent.startsWith('tap '))).toEqual([
    'tap touch inner',
    'tap touch outer',
  ]);

  const link = find('plain');
  let clicks = 0;
  $(link).on('click', () => {
    clicks += 1;
  });
  find('inner').remove();
  $(root).one('lmr-tap', () => find('outer').removeAttribute('tabindex'));
  await tap(place('outer'));
  await tap(place('outer'));
  // A click made by a program has no press before it, and must get through even right after two
  // quick touches.
  link.click();
  expect([taps.at(-1), clicks]).toEqual(['tap touch outer', 1]);
});

test('on a keypad every finger taps by itself, in the order in which they came', async () => {
  await pause(400);
  const keys = find('outer');
  keys.setAttribute('multitap', 'true');
  const [one, two] = [
    { ...place('inner'), id: 1 },
    { ...place('outer', 10, 80), id: 2 },
  ];
  await touch('touchStart', one);
  // The arrival of the second finger already ends the first press with its tap. The `touchEnd` of
  // the first finger then finds nothing to lift, so `inner` is not tapped twice.
  await touch('touchStart', one, two);
  await touch('touchEnd', one);
  await touch('touchEnd');
  expect(taps.filter((tap) => tap.startsWith('tap '))).toEqual([
    'tap touch inner',
    'tap touch outer',
  ]);
});

test('a failing handler leaves the next press alone', async () => {
  const failures: string[] = [];
  // Preventing the default keeps the expected error from being reported as an uncaught one. The
  // listener is removed right after the touch, so that it hides no other failure.
  const keepFailure = (event: ErrorEvent) => {
    failures.push(event.message);
    event.preventDefault();
  };
  window.addEventListener('error', keepFailure);
  // The last test has tapped here, too: this is no double tap.
  await pause(400);
  $(root).one('lmr-tapend', () => {
    throw new Error('broken handler');
  });
  await touch('touchStart', place('inner'));
  await touch('touchEnd');
  window.removeEventListener('error', keepFailure);
  expect(failures).toEqual([expect.stringContaining('broken handler')]);
  taps = [];
  // Had the failure left the first press open, this one would not come through as a plain tap on
  // `outer`.
  await touch('touchStart', place('outer', 10, 80));
  await touch('touchEnd');
  expect(taps.at(-1)).toBe('tap touch outer');
});
