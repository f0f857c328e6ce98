/**
 * The audio trace: exploring graphs without seeing them. Keys move a point along the selected
 * curve; each stop is heard as a tone and spoken, and whole curves can be played.
 */

import { IS_APPLE } from '#browser';
import { clamp } from '#core/lib/clamp';
import { lookupChar } from '#keys';
import { alert, clear, queue } from '#lib/aria';
import { enterAudioTrace } from './audiograph/enter';
import { consume, handleKeyInTrace, type KeyPress } from './audiograph/keys';
import type { PointProperty } from './audiograph/narration';
import { SliderTrace } from './audiograph/slider-trace';
import type AudioGraphNavigator from './audiographnavigator';
import type { Grapher } from './grapher';
import type { PaperController } from './paper-controller';
import ToneGenerator, { canPlayBranch, canPlaySketch } from './tonegenerator';

/** How fast a curve can be played; the speed is the time for the whole view in tenths of a second. */
export const audioSpeedOptions = [
  { speed: 150, displayedSpeed: '1/4 x' },
  { speed: 100, displayedSpeed: '1/2 x' },
  { speed: 50, displayedSpeed: '1 x' },
  { speed: 30, displayedSpeed: '2 x' },
  { speed: 16, displayedSpeed: '4 x' },
];

interface ReportOptions {
  propToSpeak?: PointProperty;
  playSound?: boolean;
}

export class AudioGraph extends SliderTrace {
  /** The mode is on. */
  audioTraceActive = false;
  /** The whole graph is being played. */
  isTracing = false;
  /** An item of the list had the focus when the mode was entered, and gets it back. */
  wasFocusInExpressionsView = false;
  lastSelectedId?: string;
  audioSpeedIndex = 2;
  readonly tonegen: ToneGenerator;

  constructor(controller: PaperController, grapher: Grapher) {
    super(controller, grapher);
    const { agNavigator } = this;
    this.tonegen = new ToneGenerator({
      audioPointMove: (branch, independent) =>
        agNavigator.drawTrace(agNavigator.getPoint(branch, independent)),
      animationFinished: () => this._onPlaybackEnd(),
    });
  }

  /** The calculator goes away. */
  remove() {
    this.audioTraceActive = false;
    this.isTracing = false;
    this.tonegen.suspend();
  }

  canAudioTraceCurrentExp(): boolean {
    const item = this.agNavigator.getSelectedItem();
    if (item?.type === 'table') return this.agNavigator.getCurrentSketch() !== undefined;
    return item !== undefined && this.agNavigator.canTrace(item);
  }

  isFocusInExpressionsView(): boolean {
    return this.controller.getFocusedItem() !== undefined;
  }

  getIsTracing(): boolean {
    return this.isTracing;
  }

  /** An index of `audioSpeedOptions`. */
  getAudioSpeedIndex(): number {
    return this.audioSpeedIndex;
  }

  // The mode

  handleKeydown(event: KeyPress) {
    const { altKey = false, ctrlKey = false, metaKey = false, shiftKey = false } = event;
    const char = lookupChar(event);
    const isPlainAlt = altKey && !ctrlKey && !metaKey && !shiftKey;
    // AltGr, which types characters, is Ctrl with Alt on Windows.
    const isZoom = IS_APPLE ? ctrlKey && !metaKey && !altKey : (altKey || metaKey) && !ctrlKey;
    if (isPlainAlt && char === 'S') {
      const canDescribe = this.audioTraceActive || this.isFocusInExpressionsView();
      if (!canDescribe || !this.agNavigator.getSelectedItem()) return;
      consume(event);
      this.describeCurve();
    } else if (isPlainAlt && char === 'T') {
      consume(event);
      this.toggleAudioTrace();
    } else if (isZoom && [61, 107, 171, 187].includes(event.keyCode ?? 0)) {
      this._zoom(event, 'in');
    } else if (isZoom && !shiftKey && (char === '-' || [173, 189].includes(event.keyCode ?? 0))) {
      this._zoom(event, 'out');
    } else if (isZoom && !shiftKey && (char === '0' || event.code === 'Digit0')) {
      this._zoom(event, 'default');
    } else if (this.audioTraceActive) {
      handleKeyInTrace(this, event);
    }
  }

  toggleAudioTrace() {
    if (this.audioTraceActive) this.exitAudioTrace();
    else this.enterAudioTrace();
  }

  /** Also goes over to the selected curve when the mode is on already. */
  enterAudioTrace({ fromKeypad = false }: { fromKeypad?: boolean } = {}) {
    enterAudioTrace(this, fromKeypad);
  }

  exitAudioTrace(message = this.controller.s('graphing-calculator-text-audio-trace-off')) {
    if (!this.audioTraceActive) return;
    const { controller, agNavigator, grapher } = this;
    this.audioTraceActive = false;
    if (controller.isKeypadEnabled()) controller.dispatch({ type: 'keypad/123' });
    controller.dispatch({ type: 'toast/close' });
    // A control that the user has focused meanwhile keeps the focus.
    if (this.wasFocusInExpressionsView && !controller.getFocusLocation()) this._focusItem();
    this.wasFocusInExpressionsView = false;
    this.focusedCell = undefined;
    this.stopAnimations();
    this.sliderTraceActive = false;
    this.sliderIndex = 0;
    this.tonegen.suspend();
    agNavigator.reset();
    this.lastSpokenBranch = 1;
    grapher.traceLayer.traceInfo = undefined;
    grapher.redrawAllLayers();
    alert(message);
    this.resumeAnimations();
  }

  /** Called after every action. */
  checkIfSelectedItemChanged(id: string | undefined) {
    if (id === this.lastSelectedId) return;
    this.lastSelectedId = id;
    if (!this.audioTraceActive) return;
    if (id === undefined) {
      this.exitAudioTrace();
      return;
    }
    queue(this.getExpressionAriaLabel(id));
    this.exitSliderTrace();
    this.agNavigator.reset();
    this.agNavigator.computeStepSizes();
    this.lastSpokenBranch = 1;
    this.agNavigator.moveToOrigin();
    this.reportAudioTrace();
    alert();
  }

  /** The graphs or the view may have changed. */
  recomputePoints() {
    if (!this.audioTraceActive || this.tonegen.isAnimating()) return;
    const { agNavigator } = this;
    agNavigator.updatePOI();
    agNavigator.updateSampledPoints();
    agNavigator.updateCurrentPoint();
    agNavigator.resetTracePoint();
    agNavigator.computeStepSizes();
  }

  // Reports

  /** Plays and speaks the current point. */
  reportAudioTrace({ propToSpeak, playSound = true }: ReportOptions = {}) {
    const point = this.agNavigator.getCurrentPoint();
    if (!point) return;
    this.tonegen.stop();
    if (playSound) this.playCurrentPoint();
    this.queueCoordinates(point, propToSpeak);
    setTimeout(() => alert(), propToSpeak ? 0 : 100);
  }

  playCurrentPoint() {
    const point = this.agNavigator.getCurrentPoint();
    if (point) this.tonegen.playPoint(point, this.grapher.getCurrentViewport());
  }

  /** Goes to another place and tells where it is. */
  reportMove(move: (navigator: AudioGraphNavigator) => void) {
    clear();
    move(this.agNavigator);
    this.reportAudioTrace();
    this.controller.dispatch({ type: 'render' });
  }

  reportProperty(propToSpeak: PointProperty) {
    clear();
    this.reportAudioTrace({ propToSpeak, playSound: false });
  }

  describePoint() {
    clear();
    this.reportAudioTrace({ playSound: false });
    alert();
  }

  // Playback

  hearGraph() {
    clear();
    if (!this.tonegen.playbackSupported) {
      alert(this.say('unable-to-play-audio'));
      return;
    }
    this.tonegen.stop();
    const sketch = this.agNavigator.getCurrentSketch();
    if (sketch && canPlaySketch(sketch)) {
      this.isTracing = true;
      this.tonegen.playSketch(sketch, this.grapher.getCurrentViewport());
    } else {
      alert(this.say('unable-to-trace-this-expression'));
    }
  }

  stopGraph() {
    if (this.tonegen.playbackSupported) this.tonegen.stop();
  }

  /** Plays the branch that users know by this number. */
  hearBranch(branch: number) {
    clear();
    this.tonegen.stop();
    const sketch = this.agNavigator.getCurrentSketch();
    if (!sketch) {
      alert(this.say('no-graph-selected'));
      return;
    }
    const found = sketch.branches.filter(canPlayBranch)[branch - 1];
    if (!found) {
      alert(this.say('branch-not-found', { branch }));
    } else if (!this.tonegen.playbackSupported) {
      alert(this.say('unable-to-play'));
    } else {
      const index = sketch.branches.indexOf(found);
      this.tonegen.playBranchByIndex(sketch, index, this.grapher.getCurrentViewport());
    }
  }

  /** Takes an index of `audioSpeedOptions`; others change nothing. */
  adjustPlaybackSpeed(index: number) {
    const option = audioSpeedOptions[index];
    if (!option) return;
    this.audioSpeedIndex = index;
    this.tonegen.audioSpeed = option.speed;
    alert(this.say('playback-speed', { speed: option.displayedSpeed }));
  }

  adjustVolume(direction: 'up' | 'down') {
    clear();
    const step = direction === 'up' ? 0.1 : -0.1;
    const wanted = Math.round(100 * (this.tonegen.getAudioVolume() + step));
    const volume = clamp(wanted, 0, 100);
    this.tonegen.setAudioVolume(volume / 100);
    this.playCurrentPoint();
    alert(this.say('volume', { volume }));
  }

  private _zoom(event: KeyPress, direction: 'in' | 'out' | 'default') {
    if (this.grapher.settings.config.getProperty('lockViewport')) return;
    consume(event);
    this.grapher.viewportController.zoom(direction);
  }

  private _onPlaybackEnd() {
    this.recomputePoints();
    if (!this.isTracing) return;
    this.isTracing = false;
    // The keypad may have stopped the sound with an action that is still under way.
    this.controller.runAfterDispatch(() => this.controller.dispatch({ type: 'render' }));
  }

  private _focusItem() {
    const { controller, focusedCell } = this;
    const traced = this.agNavigator.getSelectedItem();
    const canFocus = traced && controller.isItemSelectable(traced.id);
    const item = canFocus ? traced : controller.getFirstFullyVisibleItem();
    if (!item || !controller.isItemSelectable(item.id)) return;
    const where =
      item.type === 'table' && focusedCell
        ? ({ location: 'cell', ...focusedCell.location } as const)
        : 'end';
    controller.dispatch({ type: 'move-focus-to-item', id: item.id, where });
  }
}
