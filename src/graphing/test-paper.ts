/** For tests: a graph paper of its own on the page, and a hand on the mouse. */
import $ from 'jquery';
import { cdp } from 'vitest/browser';
import type { SketchBranch } from '#core/math/sketch-branch';
import { GraphMode } from '#core/types/graphmode';
import * as List from '#graphing-calc/models/list';
import { TestController } from '#graphing-calc/models/test-controller';
import type { Action } from '#main/controller/actions';
import { GraphSettings } from './graph-settings';
import { Grapher } from './grapher';
import type { PaperController } from './paper-controller';

export class TestPaper {
  readonly root = document.body.appendChild(document.createElement('div'));
  readonly settings = new GraphSettings();
  readonly actions: Action[] = [];
  /** The items that the graphs belong to, where a test needs them. */
  items = new TestController();
  readonly grapher: Grapher;
  /** What the calculator's layout gives the paper. */
  size: { width: number; height: number };

  /** At 400 by 300 pixels a graph unit has 20. */
  constructor({ width = 400, height = 300 } = {}) {
    this.size = { width, height };
    this.root.className = 'lmr-calculator-api-container';
    this.root.style.cssText = `position:absolute;left:10px;top:10px;width:${width}px;height:${height}px`;
    const element = this.root.appendChild(document.createElement('div'));
    element.className = 'lmr-grapher';
    this.settings.config.setProperties({ graphpaper: true, enableTabindex: true });
    const controller: PaperController = {
      dispatch: (action) => void this.actions.push(action),
      runAfterDispatch: (callback) => callback(),
      s: (messageId) => messageId,
      find$: (selector) => $(this.root).find(selector),
      computeMajorLayout: () => ({ grapher: { left: 0, top: 0, ...this.size } }),
      isTraceEnabled: () => true,
      getItemCount: () => List.getItemCount(this.items.list),
      getItemModelByIndex: (index) => List.getItemByIndex(this.items.list, index),
      getItemModel: (id) => this.items.getItemModel(id),
      getSelectedItem: () => this.items.getSelectedItem(),
      getFirstFullyVisibleItem: () => undefined,
      isItemSelectable: () => true,
      getAllModelsWithSliders: () => [],
      getPlayingSliders: () => [],
      getFocusLocation: () => undefined,
      getFocusedItem: () => undefined,
      focusGraphPaper() {},
      isListEnabled: () => true,
      shouldAudioTraceReverseExpressions: () => false,
      isItemSecret: (id) => List.isItemSecret(this.items.getItemModel(id)),
      getItemEditableLabelMode: () => undefined,
      isFocusLocationFocused: () => false,
      isKeypadEnabled: () => true,
      getCapExpressionSize: () => false,
      getDefaultStateViewport: () => undefined,
    };
    const evaluator = { notifyWhenSynced: (callback: () => void) => callback() };
    this.grapher = new Grapher(element, this.settings, controller, evaluator);
    this.settings.registerCallbacks(this.grapher);
    this.grapher.update();
    this.grapher.tick(0);
  }

  remove() {
    this.grapher.remove();
    this.root.remove();
  }

  /** Shows these graphs, each of its branches. */
  plot(...sketches: SketchBranch[][]) {
    const ids = sketches.map((_, index) => String(index + 1));
    for (const [index, branches] of sketches.entries()) {
      this.grapher.updateSketch(ids[index], branches);
    }
    this.grapher.setSketchOrder(ids);
    this.grapher.redrawAllLayers();
  }

  /** The colour at a point of the graph: red, green and blue, from 0 to 255. */
  getColorAt(x: number, y: number): number[] {
    const pixel = this.grapher.getProjection().map_pt({ x, y });
    const ratio = this.grapher.canvasLayer.devicePixelRatio;
    const [left, top] = [pixel.x, pixel.y].map((value) => Math.floor(value * ratio));
    const [red, green, blue, alpha] = this.grapher.getImageData(left, top, 1, 1).data;
    // The canvas is clear where the page shows through.
    return [red, green, blue].map((value) => Math.round(255 + (value - 255) * (alpha / 255)));
  }

  hasInkAt(x: number, y: number): boolean {
    return this.getColorAt(x, y).some((value) => value < 250);
  }

  getActionTypes(): string[] {
    return this.actions.map((action) => action.type);
  }
}

export function line(y: number, more: Partial<SketchBranch> = {}): SketchBranch {
  return { graphMode: GraphMode.Y, segments: [[-20, y, 20, y]], color: '#c74440', ...more };
}

export function polygon(points: number[], more: Partial<SketchBranch> = {}): SketchBranch {
  return { graphMode: GraphMode.POLYGONFILL, segments: [points], color: '#2d70b3', ...more };
}

/** Sends input as the browser gets it from the devices. */
const input = cdp() as unknown as { send(method: string, params: object): Promise<void> };

/** How the browser numbers a key, and what it says of the others while this one is held. */
const keys = { Enter: { code: 13, modifier: 0 }, Shift: { code: 16, modifier: 8 } };
type Key = keyof typeof keys;

/** A place of the page in the browser's window, in which the page of the test may stand scaled. */
function toWindow(x: number, y: number) {
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / window.innerWidth;
  return { x: frame.left + x * scale, y: frame.top + y * scale };
}

/** Positions are pixels from the corner of the test paper. */
export class Hand {
  private _position = { x: 0, y: 0 };
  private _held = 0;
  private _buttons = 0;

  async move(x: number, y: number) {
    this._position = toWindow(x + 10, y + 10);
    await this._sendMouse('mouseMoved');
  }

  async press(clickCount = 1) {
    this._buttons = 1;
    await this._sendMouse('mousePressed', { button: 'left', clickCount });
  }

  async release(clickCount = 1) {
    this._buttons = 0;
    await this._sendMouse('mouseReleased', { button: 'left', clickCount });
  }

  async turnWheel(deltaY: number) {
    await this._sendMouse('mouseWheel', { deltaX: 0, deltaY });
  }

  async hold(key: Key) {
    this._held |= keys[key].modifier;
    await this._sendKey('keyDown', key);
  }

  async letGo(key: Key) {
    this._held &= ~keys[key].modifier;
    await this._sendKey('keyUp', key);
  }

  /** All fingers that are on the paper. */
  async touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: [number, number][]) {
    const touchPoints = points.map(([x, y], id) => ({ id, ...toWindow(x + 10, y + 10) }));
    await input.send('Input.dispatchTouchEvent', { type, touchPoints });
  }

  private async _sendMouse(type: string, more: object = {}) {
    const { _buttons: buttons, _held: modifiers } = this;
    const event = { type, ...this._position, buttons, modifiers, ...more };
    await input.send('Input.dispatchMouseEvent', event);
  }

  private async _sendKey(type: string, key: Key) {
    const event = { type, key, windowsVirtualKeyCode: keys[key].code, modifiers: this._held };
    await input.send('Input.dispatchKeyEvent', event);
  }
}

export const nextFrame = () => new Promise(requestAnimationFrame);
