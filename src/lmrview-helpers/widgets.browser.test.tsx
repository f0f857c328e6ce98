/*
 * Drives the slider, the check box and the download button in a real browser page with made-up
 * mouse, pointer and key events. Before each test a fresh host of fixed place and width goes into
 * the body and is monitored for taps. The slider's callbacks write into one list, which shows what
 * was told and in which order, while its owner stores the value and redraws. Expected values
 * follow from the width of 200 pixels: pixel 100 on a track from 0 to 10 is 5.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createClass, type LMRElement, type LMRView, mountToNode, unmountFromNode } from '#lmrview';
import { monitor } from '#touchtracking';
import { Checkbox } from './checkbox';
import { DownloadButton } from './download-button';
import SliderWidget from './slider';

let host: HTMLElement;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  host.className = 'lmr-calculator-api-container';
  host.style.cssText = 'position: absolute; left: 50px; top: 50px; width: 200px';
  monitor(host);
});
afterEach(() => host.remove());

function mount(build: () => LMRElement | LMRView): LMRView {
  return mountToNode(createClass({ template: build }), host);
}
const find = (selector: string) => host.querySelector<HTMLElement>(selector)!;
/**
 * Frame callbacks run in the order in which they were requested, so a drag update that already
 * waits for the frame has been told when this resolves.
 */
const nextFrame = () => new Promise(requestAnimationFrame);

/** A mouse event at so many pixels from the left edge of the host. */
function mouse(type: string, x: number, target = document.elementFromPoint(50 + x, 66)!) {
  const place = { clientX: 50 + x, clientY: 66, bubbles: true, cancelable: true };
  target.dispatchEvent(new MouseEvent(type, place));
}

/** A slider whose owner takes every value that it is told. */
function mountSlider(props: { min: number; max: number; value: number; step?: number }) {
  const told: (number | string)[] = [];
  const tell = (name: string) => () => told.push(name);
  const view = mount(() => (
    <SliderWidget
      min={() => props.min}
      max={() => props.max}
      step={() => props.step}
      value={() => props.value}
      ariaLabel="a"
      onGrab={tell('grab')}
      onDrop={tell('drop')}
      onUpPress={tell('up pressed')}
      onKeyboardUpdate={(adjustment) => told.push(adjustment)}
      onDragUpdate={(value) => {
        told.push(value);
        props.value = value;
        view.update();
      }}
    />
  ));
  return { view, told, props };
}

test('a drag of the thumb starts at its value and tells one value a frame', async () => {
  const { told } = mountSlider({ min: 0, max: 1, value: 0.25 });
  // At 0.25 the thumb stands at pixel 50, so it is grabbed 5 pixels beside its place. The drag
  // keeps that distance: moving to 105 puts the thumb at 100, which is 0.5 rather than 0.525.
  mouse('mousedown', 55);
  expect(find('.lmr-thumb').className).toContain('lmr-down');
  for (const x of [60, 70, 105]) mouse('mousemove', x);
  expect(told).toEqual(['grab']);
  await nextFrame();
  expect(told).toEqual(['grab', 0.5]);
  expect(find('.lmr-thumb').style.left).toBe('50%');
  // The point may lie outside the window, where `elementFromPoint` finds nothing, so the body is
  // the target. The release comes before the next frame, yet 1 is told just once and ahead of the
  // drop.
  mouse('mousemove', 900, document.body);
  mouse('mouseup', 900, document.body);
  await nextFrame();
  expect(told).toEqual(['grab', 0.5, 1, 'drop']);
  expect(find('.lmr-thumb').className).not.toContain('lmr-down');
});

test('a press on the track sets the value when it ends, never beyond the ends', () => {
  const { told, props } = mountSlider({ min: 0, max: 9.99, value: 0 });
  mouse('mousedown', 100);
  expect(told).toEqual(['grab']);
  mouse('mouseup', 100);
  // No frame has passed: the release itself tells the value. Pixel 100 is 4.995, and 5 is the
  // shortest number within one pixel, or 0.04995, of it.
  expect(told).toEqual(['grab', 5, 'drop']);
  mouse('mousedown', 199);
  mouse('mouseup', 300, document.body);
  expect(props.value).toBe(9.99);
  props.max = Math.PI;
  mouse('mousedown', 100);
  mouse('mouseup', 300, document.body);
  expect(props.value).toBe(Math.PI);
});

test('keys on the thumb ask for changes', () => {
  const { told } = mountSlider({ min: 0, max: 1, value: 0 });
  const pressed = [
    'ArrowLeft',
    'ArrowRight',
    'PageUp',
    'PageDown',
    'Home',
    'End',
    'ArrowUp',
    'ArrowDown',
  ];
  // `dispatchEvent` returns false once a handler has called `preventDefault`, so the filter keeps
  // the keys that the slider leaves to the page. ArrowDown is one, because `mountSlider` passes no
  // `onDownPress`.
  const kept = pressed.filter((key) =>
    find('.lmr-thumb').dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true })),
  );
  expect(told).toEqual(['down', 'up', 'bigup', 'bigdown', 'min', 'max', 'up pressed']);
  expect(kept).toEqual(['ArrowDown']);
});

test('tick marks and the zero marker appear where they help', () => {
  const { view, props } = mountSlider({ min: 0, max: 10, value: 0, step: 1 });
  const shown = (next: Partial<typeof props>) => {
    Object.assign(props, next);
    view.update();
    const zero = host.querySelector<HTMLElement>('.lmr-zeroMarker')?.style.left;
    return [host.querySelectorAll('.lmr-tick').length, zero];
  };
  // A step of 1 in 10 gives marks from 10% to 90%, which makes nine. A step of 0.1 would put them
  // 1% apart, below the least distance of 3%, and with a step of 10 the first would already stand
  // at the end. Props that a call leaves out keep their last value.
  expect([
    shown({}),
    shown({ step: 0.1 }),
    shown({ step: 10 }),
    shown({ step: undefined }),
    shown({ min: -5, max: 5, step: 2.5 }),
    shown({ min: 1, max: 9 }),
  ]).toEqual([
    [9, '0%'],
    [0, '0%'],
    [0, '0%'],
    [0, '0%'],
    [3, '50%'],
    [3, undefined],
  ]);
  // Marks are counted from the left end, not from zero: 100 * 2.5 / 8 is 31.25.
  expect(find('.lmr-tick').style.left).toBe('31.25%');
  shown({ min: 1, max: 1 });
  expect(find('.lmr-slider-interior').className).toContain('lmr-disable-slider');
});

test('a check box asks for the other state, unless it is disabled or a link was tapped', () => {
  const asked: boolean[] = [];
  let isDisabled = false;
  const view = mount(() => (
    <Checkbox
      checked={true}
      ariaLabel="terms"
      disabled={() => isDisabled}
      onChange={(checked) => asked.push(checked)}
    >
      I accept the <a href="#terms">terms</a>
    </Checkbox>
  ));
  const tap = (selector: string) => {
    const target = find(selector);
    const { left, top, width, height } = target.getBoundingClientRect();
    for (const type of ['mousedown', 'mouseup']) {
      const place = { clientX: left + width / 2, clientY: top + height / 2, bubbles: true };
      target.dispatchEvent(new MouseEvent(type, place));
    }
  };
  tap('.lmr-checkbox');
  tap('a');
  // The one request comes from the box: `checked` stays true, so the other state is false. The tap
  // on the link adds nothing.
  expect(asked).toEqual([false]);
  isDisabled = true;
  view.update();
  tap('.lmr-checkbox');
  expect(asked).toEqual([false]);
  expect(find('[role=checkbox]').ariaDisabled).toBe('true');
});

test('a download link always holds the latest file and leaves none behind', async () => {
  const released = vi.spyOn(URL, 'revokeObjectURL');
  let data: Blob | undefined = new Blob(['first']);
  const view = mount(() => (
    <DownloadButton enabled={true} data={() => data} filename="graph.svg" text="Download" />
  ));
  const link = find('a') as HTMLAnchorElement;
  const read = async () => (await fetch(link.href)).text();
  expect([await read(), link.download]).toEqual(['first', 'graph.svg']);
  data = new Blob(['second']);
  view.update();
  expect(await read()).toBe('second');
  data = undefined;
  view.update();
  expect(link.hasAttribute('href')).toBe(false);
  data = new Blob(['third']);
  view.update();
  unmountFromNode(host);
  // Three files were offered, so three object URLs have to be released, the last of them by
  // unmounting. The spy still calls the real function, so the reads above also show that the
  // current URL was not released too early.
  expect(released).toHaveBeenCalledTimes(3);
  released.mockRestore();
});

// After a finger, made-up mouse events count for nothing for a while: others stand above.

test('each of two fingers moves its own slider, and lifting one leaves the other', () => {
  const values = [0, 0];
  mount(() => (
    <div>
      {values.map((_, index) => (
        <SliderWidget
          min={() => 0}
          max={() => 10}
          step={() => undefined}
          value={() => values[index]}
          ariaLabel="a"
          onKeyboardUpdate={() => {}}
          onDragUpdate={(value) => {
            values[index] = value;
          }}
        />
      ))}
    </div>
  ));
  const touch = (type: string, index: number, x: number) => {
    const pointer = { pointerId: 5 + index, pointerType: 'touch', clientX: 50 + x, clientY: 66 };
    const track = host.querySelectorAll('.lmr-track')[index];
    track.dispatchEvent(new PointerEvent(type, { ...pointer, bubbles: true }));
  };
  for (const index of [0, 1]) touch('pointerdown', index, 20);
  for (const index of [0, 1]) touch('pointermove', index, 60 + 60 * index);
  touch('pointerup', 0, 60);
  // The second slider has moved to 120, but its value still waits for a frame. Lifting the first
  // finger tells only the value of its own drag, 60 / 200 * 10 = 3.
  expect(values).toEqual([3, 0]);
  touch('pointermove', 1, 160);
  touch('pointerup', 1, 160);
  expect(values).toEqual([3, 8]);
});

// A finger's press waits until it has moved 8 pixels or ends. The tap never moves, so its end
// starts the drag at pixel 100. Moving 30 across and 4 down starts the drag at once, and later
// vertical movement no longer matters. Moving 2 across and 10 up drops the press for good, so
// going on to 160 changes nothing.
test.for([
  ['that taps sets the value', [[100, 66]], 'pointerup', 5],
  [
    'that moves sideways sets the value',
    [
      [130, 70],
      [160, 90],
    ],
    'pointerup',
    8,
  ],
  [
    'that moves up scrolls the list',
    [
      [102, 56],
      [160, 20],
    ],
    'pointerup',
    1,
  ],
  [
    'that the browser stops leaves the value',
    [
      [130, 70],
      [160, 66],
    ],
    'pointercancel',
    1,
  ],
] as const)('a finger on the track %s', async ([, way, end, value]) => {
  const { props } = mountSlider({ min: 0, max: 10, value: 1 });
  const track = find('.lmr-track');
  const touch = (type: string, [x, clientY]: readonly [number, number]) => {
    const pointer = { pointerId: 2, pointerType: 'touch', clientX: 50 + x, clientY };
    track.dispatchEvent(new PointerEvent(type, { ...pointer, bubbles: true }));
  };
  touch('pointerdown', [100, 66]);
  // Waiting after each move lets the drag tell its values, so the cancelled case has a changed
  // value to take back.
  for (const place of way) {
    touch('pointermove', place);
    await nextFrame();
  }
  // A cancelled drag returns to the value at the grab. The place [0, 0] would give 0, so the
  // expected 1 shows that the position is not used.
  touch(end, end === 'pointerup' ? way[way.length - 1] : [0, 0]);
  expect(props.value).toBe(value);
});
