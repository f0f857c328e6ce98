/**
 * The drawing surface of the graph paper: a canvas as fine as the screen, drawn in CSS pixels, in
 * an element that tells screen readers what the paper shows.
 */
import $ from 'jquery';
import { IS_APPLE, IS_IN_IFRAME, IS_IOS, IS_SAFARI } from '#browser';
import type { PackedVars } from '#core/lib/worker-i18n';
import type { Grapher } from './grapher';

export class CanvasLayer {
  readonly $: JQuery<HTMLElement>;
  readonly canvas_node = document.createElement('canvas');
  /** Of the screen and the browser's zoom, when the canvas got its size. */
  devicePixelRatio = getPixelRatio();
  ctx = this._getContext();
  /** The size in CSS pixels. */
  width?: number;
  height?: number;

  constructor(readonly grapher: Grapher) {
    this.canvas_node.className = 'lmr-graph-inner';
    this.canvas_node.style.position = 'relative';
    this.canvas_node.style.display = 'block';
    this.$ = $('<div class="lmr-graph-outer" role="img"/>');
    this.$.attr('aria-roledescription', this.s('graphing-calculator-narration-graphpaper-label'));
    if (IS_IOS && IS_IN_IFRAME) this._keepSharpInFrames();
    this.$.append(this.canvas_node);
  }

  /** The page has come to another screen, or its zoom has changed. */
  isBlurred(): boolean {
    return getPixelRatio() !== this.devicePixelRatio;
  }

  /** Gives the canvas a new size, which clears it; the same size again changes nothing. */
  resize(width: number, height: number, ratio = getPixelRatio()) {
    if (width === this.width && height === this.height && ratio === this.devicePixelRatio) return;
    this.width = width;
    this.height = height;
    this.devicePixelRatio = ratio;
    const { canvas_node: canvas } = this;
    // Whole pixels of the screen: a fraction more or less would blur every line.
    canvas.width = Math.ceil(width * ratio);
    canvas.height = Math.ceil(height * ratio);
    canvas.style.width = `${canvas.width / ratio}px`;
    canvas.style.height = `${canvas.height / ratio}px`;
    this.ctx = this._getContext();
    this.ctx.scale(ratio, ratio);
  }

  updateAria(isVisible: boolean, graphCount: number) {
    const { config } = this.grapher.settings;
    const isShown = isVisible && Boolean(config.getProperty('graphpaper'));
    const isTabStop = isShown && config.getProperty('enableTabindex') && graphCount > 0;
    this.$.attr({
      'aria-hidden': String(!isShown),
      tabindex: isTabStop ? 0 : -1,
      'aria-label': this.getAriaLabel(graphCount),
    });
  }

  getAriaLabel(graphCount: number): string {
    if (graphCount === 0) return this.s('graphing-calculator-narration-empty-graphpaper');
    const text =
      graphCount === 1
        ? this.s('graphing-calculator-narration-graphpaper-one-graph')
        : this.s('graphing-calculator-narration-graphpaper-multiple-graphs', { count: graphCount });
    return this._canStartAudioTrace() ? `${text} ${this.s(audioTraceHint)}` : text;
  }

  s(messageId: string, variables?: PackedVars): string {
    return this.grapher.controller.s(messageId, variables);
  }

  private _getContext(): CanvasRenderingContext2D {
    return this.canvas_node.getContext('2d')!;
  }

  private _canStartAudioTrace(): boolean {
    const { audioGraph } = this.grapher;
    if (!audioGraph || audioGraph.audioTraceActive) return false;
    const options = { selectAssociatedExpression: false };
    return audioGraph.agNavigator.getFirstTraceableSketch(options) !== undefined;
  }

  /** Without these the canvas is blurred there. */
  private _keepSharpInFrames() {
    this.$.css('transform', 'translate3d(0,-.25px,0)');
    const strut = $('<div aria-hidden="true">text</div>');
    strut.css({ width: '1px', height: '0.5px', pointerEvents: 'none', opacity: 0 });
    this.$.append(strut);
  }
}

/** How many dots of the screen a pixel of the page has. */
function getPixelRatio(): number {
  const ratio = window.devicePixelRatio || 1;
  // Safari does not count how far the page is enlarged, but then fewer pixels fill the window.
  if (!IS_SAFARI || IS_IOS || IS_IN_IFRAME) return ratio;
  return ratio * Math.max(1, window.outerWidth / window.innerWidth);
}

const audioTraceHint = IS_APPLE
  ? 'graphing-calculator-narration-audio-instructions-enter-audio-trace-mac'
  : 'graphing-calculator-narration-audio-instructions-enter-audio-trace-windows';
