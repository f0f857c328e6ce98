import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import AbstractAPI from '#api/abstract';
import { withOptionalNew } from '#api/public-object';
import DOMChangeDetector from '#lib/dom-change-detector';
import { Class, createElement, type LMRView, mountToNode, unmountFromNode } from '#lmrview';

let host: HTMLElement;
let changes: string[];
let detector: DOMChangeDetector;
const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

beforeEach(() => {
  host = document.createElement('div');
  host.style.cssText = 'width:200px;height:100px';
  changes = [];
  detector = new DOMChangeDetector(host, ({ type, size, isOffscreen }) => {
    const place = isOffscreen ? 'unseen' : 'seen';
    changes.push([type, ...(size ? [size.width, size.height] : []), place].join(' '));
  });
});
afterEach(() => {
  detector.destroy();
  host.remove();
  vi.restoreAllMocks();
});

/** What the detector has told since the last look. */
async function look(change: () => void): Promise<string[]> {
  changes.length = 0;
  change();
  await nextFrame();
  await nextFrame();
  return [...changes];
}

test('an element is followed through its life on the page, one event for each change', async () => {
  expect(await look(() => detector.startWatching())).toEqual(['offscreen-noop unseen']);
  expect(await look(() => document.body.append(host))).toEqual(['added 200 100 seen']);
  expect(await look(() => {})).toEqual([]);
  const moveAway = () => {
    host.style.width = '150px';
    host.style.marginTop = '5000px';
  };
  expect(await look(moveAway)).toEqual(['resized 150 100 unseen']);
  expect(await look(() => host.style.removeProperty('margin-top'))).toEqual([
    'offscreen-noop seen',
  ]);
  expect(await look(() => host.remove())).toEqual(['removed unseen']);
  expect(await look(() => document.body.append(host))).toEqual(['added 150 100 seen']);
  expect(await look(() => detector.stopWatching())).toEqual([]);
  expect(await look(() => host.remove())).toEqual([]);
});

test('the content of a scaled element is laid out at its size on the screen', () => {
  const wrapper = document.createElement('div');
  wrapper.className = 'lmr-wrapper';
  host.append(wrapper);
  host.style.width = '200.4px';
  document.body.append(host);
  detector.checkForChanges();
  expect(wrapper.style.transform).toBe('');
  host.style.width = '200px';
  host.style.transform = 'scale(0.5)';
  detector.checkForChanges();
  expect(changes.at(-1)).toBe('resized 100 50 seen');
  const { transform, width, height } = wrapper.style;
  expect([transform, width, height]).toEqual(['scale(2, 2)', '50%', '50%']);
});

class Calculator extends AbstractAPI {
  sizes: number[] = [];

  constructor(element: HTMLElement) {
    super(element);
    this.setupDomChangeDetector(false);
  }

  onCreateView(): LMRView {
    return mountToNode(View, this.rootElt);
  }

  onResizeView({ width }: { width: number }) {
    this.sizes.push(width);
  }

  onDestroyView() {
    unmountFromNode(this.rootElt);
  }
}
class View extends Class {
  template() {
    return createElement('p');
  }
}

test('a public object has its view while its element is in the document', () => {
  document.body.append(host);
  const calculator = new Calculator(host);
  const { view } = calculator;
  expect([host.childElementCount, calculator.sizes]).toEqual([1, [200]]);
  host.remove();
  calculator.resize();
  expect([host.childElementCount, calculator.view]).toEqual([0, undefined]);
  document.body.append(host);
  calculator.resize();
  expect(calculator.view).not.toBe(view);
});

test('a destroyed public object leaves the element, and every later call only warns', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  document.body.append(host);
  const calculator = withOptionalNew(Calculator)(host);
  calculator.destroy();
  calculator.resize();
  calculator.destroy();
  expect([host.childElementCount, calculator.rootElt]).toEqual([0, undefined]);
  expect(warn.mock.calls).toEqual([
    ["You've destroyed this API instance. You can no longer call .resize()"],
  ]);
  expect(() => withOptionalNew(Calculator)(undefined as unknown as HTMLElement)).toThrow(
    'must pass an HTMLElement to the API',
  );
});

test('in a shadow root, where nothing works, it warns once', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const outer = document.createElement('div');
  outer.attachShadow({ mode: 'open' }).append(host);
  document.body.append(outer);
  expect(await look(() => detector.startWatching())).toEqual(['offscreen-noop unseen']);
  expect(warn.mock.calls).toEqual([[expect.stringContaining('shadow root')]]);
  outer.remove();
});
