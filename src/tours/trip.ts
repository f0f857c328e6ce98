/** The bubble of a guided tour, which points at one element of the page. */
import '#styles/popover.css';
import './trip.css';
import $ from 'jquery';
import { notify } from '#crash_reporter';
import { MathFieldInterface } from '#lib/math-field';
import { pointArrow, sides } from '#lib/place-beside';
import { closeFromOutside } from '#lmrview/close-from-outside';
import { scrollVisible } from '#scroll_helpers';
import { placeBubble } from './place-bubble';
import { describeSelection, rememberSelection } from './selection';
import type { TourStep } from './tour_manager';

interface TripSettings {
  /** The user closed the bubble, or its target has gone. */
  onTripStop(): void;
  getCloseLabel(): string;
}

/** How long a target may be missing, in milliseconds. */
const patience = 1000;

/**
 * The owner calls showTripBlock again and again to fill and place the bubble, and fadeInTripBlock
 * once for a tour to let it be seen. The element is built on first use and serves later tours too,
 * until cleanup removes it.
 */
export class Trip {
  readonly settings: TripSettings;
  /** When the target was first found missing. */
  __cachedMissingSelTime: number | undefined;

  private _block: HTMLElement | undefined;
  private _content = '';
  private _fadeTimer: ReturnType<typeof setTimeout> | undefined;
  private _ignoreEscape: (() => void) | undefined;

  constructor(settings: TripSettings) {
    this.settings = settings;
  }

  /** Puts the step beside its target. */
  showTripBlock(step: TourStep): void {
    const block = this.ensureTripBlock();
    const target = findTarget(step);
    // Scrolling moves the target, so it comes before the frame is measured.
    if (step.scrollContainer && target.length > 0) scrollVisible(target, step.scrollContainer, 0);
    // The text goes in before the bubble is placed, since its size decides where it fits. With no
    // target the text still changes, while the bubble keeps its last place.
    this._setContent(block, step.content ?? '');
    block.classList.toggle('trip-hidden', step.hidden === true);
    if (target.length === 0) {
      this._missTarget(step, target);
      return;
    }
    this.__cachedMissingSelTime = undefined;
    this._place(block, step.position, target[0].getBoundingClientRect());
  }

  fadeInTripBlock(): void {
    const block = this.ensureTripBlock();
    // Kept if already set, so that Escape is not handled twice. Other ways of closing from outside
    // are ignored.
    this._ignoreEscape ??= closeFromOutside(block.parentElement!, () => ({
      control: undefined,
      close: (by) => by === 'Escape' && this.stop(),
    }));
    // The timer is kept so that a stop in the same turn can still prevent the bubble from
    // appearing.
    this._fadeTimer = setTimeout(() => block.classList.add('trip-is-loaded'), 0);
  }

  hideTripBlock(): void {
    clearTimeout(this._fadeTimer);
    this._ignoreEscape?.();
    this._ignoreEscape = undefined;
    this._block?.classList.remove('trip-is-loaded');
  }

  stop(): void {
    this.hideTripBlock();
    // The tour manager answers by calling hideTripBlock again, which by then has nothing left to
    // undo.
    this.settings.onTripStop();
  }

  /** For an owner that goes away. */
  cleanup(): false {
    this.hideTripBlock();
    // With its layer.
    this._block?.parentElement?.remove();
    this._block = undefined;
    // Otherwise a new bubble that starts with the same text would stay empty, because _setContent
    // skips unchanged content.
    this._content = '';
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
    // In a host page only such elements have the styles of the calculator.
    const layer = document.createElement('div');
    layer.className = 'lmr-calculator-api-container';
    // The layer has no box of its own, so it lends its class without affecting the layout.
    layer.style.display = 'contents';
    layer.append(block);
    document.body.append(layer);
    $(block)
      .find('.trip-close')
      .attr('aria-label', this.settings.getCloseLabel())
      .on('lmr-tap', (event) => {
        event.preventDefault();
        this.stop();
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
    // Only the first miss sets the time; a target found in between clears it in showTripBlock.
    this.__cachedMissingSelTime ??= Date.now();
    if (Date.now() - this.__cachedMissingSelTime <= patience) return;
    this.__cachedMissingSelTime = undefined;
    // In a final step the tour ends without a report.
    if (step.final) this.stop();
    else this.exitTourBecauseOfError(step.content ?? '', target);
  }

  private _place(block: HTMLElement, position: string | undefined, target: DOMRect): void {
    const room = findRoom();
    // Set before the bubble is measured, so that styles that use it already count in its size.
    block.style.setProperty('--lmr-trip-room', `${room.height}px`);
    const { side, left, top, shift } = placeBubble(
      { width: block.offsetWidth, height: block.offsetHeight },
      target,
      room,
      sides.find((name) => name === position) ?? 'n',
    );
    pointArrow(block.querySelector('.trip-arrow')!, side, '50%');
    // The frame of the target is relative to the window and the bubble to the page: a top of 180
    // on a page scrolled by 300 gives 480px.
    block.style.left = `${left + window.scrollX}px`;
    block.style.top = `${top + window.scrollY}px`;
    const box = block.querySelector<HTMLElement>('.trip-interior')!;
    // The shift moves the inner box alone; the arrow lies outside it and stays on the target.
    box.style.translate = `${shift.x}px ${shift.y}px`;
  }
}

/** What the user sees of the page above the keypad. */
function findRoom(): DOMRect {
  const keypad = document.querySelector('.lmr-keys-container:not([aria-hidden])');
  const { clientWidth, clientHeight } = document.documentElement;
  // In a window 600 px high, a keypad whose top is at 400 leaves 400, and no keypad leaves 600.
  const bottom = Math.min(clientHeight, keypad?.getBoundingClientRect().top ?? clientHeight);
  return new DOMRect(0, 0, clientWidth, bottom);
}

/** The visible elements of the target, which the step then keeps. */
function findTarget(step: TourStep): JQuery {
  const found = typeof step.sel === 'string' ? $(step.sel) : (step.sel ?? $());
  const visible: JQuery = found.filter(':visible');
  // Filtering makes a new set, and selectors are remembered by object, so the text must be carried
  // over for the error report.
  rememberSelection(visible, typeof step.sel === 'string' ? step.sel : describeSelection(found));
  step.sel = visible;
  return visible;
}
