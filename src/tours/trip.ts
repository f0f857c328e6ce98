/** The bubble of a guided tour, which points at one element of the page. */
import './trip.css';
import $ from 'jquery';
import { notify } from '#crash_reporter';
import { ESCAPE, lookup } from '#keys';
import { MathFieldInterface } from '#lib/math-field';
import { scrollVisible } from '#scroll_helpers';
import { describeSelection, rememberSelection } from './selection';
import type { TourStep } from './tour_manager';

interface TripSettings {
  /** The user closed the bubble, or its target has gone. */
  onTripStop(): void;
}

/** Between the bubble and its target, in pixels. */
const gap = 10;
/** How long a target may be missing, in milliseconds. */
const patience = 1000;
const sides = ['trip-n', 'trip-s', 'trip-e', 'trip-w'];

let instanceCount = 0;

export class Trip {
  readonly settings: TripSettings;
  /** When the target was first found missing. */
  __cachedMissingSelTime: number | undefined;

  private readonly _namespace = `.trip-${instanceCount++}`;
  private _block: HTMLElement | undefined;
  private _content = '';

  constructor(settings: TripSettings) {
    this.settings = settings;
  }

  /** Puts the step beside its target. */
  showTripBlock(step: TourStep): void {
    const block = this.ensureTripBlock();
    const target = findTarget(step);
    if (step.scrollContainer && target.length > 0) scrollVisible(target, step.scrollContainer, 0);
    this._setContent(block, step.content ?? '');
    block.classList.toggle('trip-hidden', step.hidden === true);
    const offset = target.offset();
    if (!offset) {
      this._missTarget(step, target);
      return;
    }
    this.__cachedMissingSelTime = undefined;
    this._place(block, step.position, {
      ...offset,
      width: target.outerWidth() ?? 0,
      height: target.outerHeight() ?? 0,
    });
  }

  fadeInTripBlock(): void {
    const block = this.ensureTripBlock();
    setTimeout(() => block.classList.add('trip-is-loaded'), 0);
  }

  hideTripBlock(): void {
    this._block?.classList.remove('trip-is-loaded');
  }

  stop(): void {
    this.hideTripBlock();
    this.settings.onTripStop();
  }

  /** For an owner that goes away. */
  cleanup(): false {
    $(document).off(this._namespace);
    this.hideTripBlock();
    return false;
  }

  exitTourBecauseOfError(content: string, target: JQuery): void {
    this.stop();
    notify('TourError: could not find $sel.offset()', {
      metaData: { message: content, selector: describeSelection(target) },
    });
  }

  ensureTripBlock(): HTMLElement {
    if (this._block) return this._block;
    const block = document.createElement('div');
    block.className = 'trip-block';
    block.innerHTML = `
      <div class="trip-interior">
        <a class="trip-close" role="button" tabindex="0" ontap="">×</a>
        <div class="trip-content" aria-live="polite"></div>
      </div>
      <div class="trip-arrow"></div>`;
    document.body.append(block);
    $(block)
      .find('.trip-close')
      .on('lmr-tap', (event) => {
        event.preventDefault();
        this.stop();
      });
    $(document).on(`keydown${this._namespace}`, (event) => {
      if (lookup(event) === ESCAPE) this.stop();
    });
    this._block = block;
    return block;
  }

  /** A step is placed several times a second: its links and its math stay the same elements. */
  private _setContent(block: HTMLElement, content: string): void {
    if (content === this._content) return;
    this._content = content;
    const text = block.querySelector('.trip-content')!;
    text.innerHTML = content;
    for (const math of text.querySelectorAll<HTMLElement>('.trip-math')) {
      MathFieldInterface.makeStatic(math);
    }
  }

  private _missTarget(step: TourStep, target: JQuery): void {
    this.__cachedMissingSelTime ??= Date.now();
    if (Date.now() - this.__cachedMissingSelTime <= patience) return;
    this.__cachedMissingSelTime = undefined;
    if (step.final) this.stop();
    else this.exitTourBecauseOfError(step.content ?? '', target);
  }

  private _place(
    block: HTMLElement,
    position: string | undefined,
    target: { left: number; top: number; width: number; height: number },
  ): void {
    const { offsetWidth: width, offsetHeight: height } = block;
    const middle = target.top - (height - target.height) / 2;
    const center = target.left + (target.width - width) / 2;
    let [left, top, shift] = [center, target.top - gap - height, 0];
    if (position === 'e') {
      [left, top] = [target.left + target.width + gap, middle];
    } else if (position === 'w') {
      [left, top] = [target.left - gap - width, middle];
    } else if (position === 's') {
      top = target.top + target.height + gap;
      // Only the box keeps within the window; the arrow still points at the target.
      const overlap = left + width - (($(window).width() ?? 0) - 1);
      if (overlap > 0) shift = -overlap;
      if (left < 1) shift = 1 - left;
    }
    const side = `trip-${position === 'e' || position === 'w' || position === 's' ? position : 'n'}`;
    block.classList.remove(...sides);
    block.classList.add(side);
    block.style.left = `${left}px`;
    block.style.top = `${top}px`;
    block.querySelector<HTMLElement>('.trip-interior')!.style.left = `${shift}px`;
  }
}

/** The visible elements of the target, which the step then keeps. */
function findTarget(step: TourStep): JQuery {
  const found = typeof step.sel === 'string' ? $(step.sel) : (step.sel ?? $());
  const visible: JQuery = found.filter(':visible');
  rememberSelection(visible, typeof step.sel === 'string' ? step.sel : describeSelection(found));
  step.sel = visible;
  return visible;
}
