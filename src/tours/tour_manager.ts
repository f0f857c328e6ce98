/**
 * Runs a guided tour: asks it several times a second for the step that fits the state of the
 * calculator, and shows that step in a bubble.
 *
 * The delays of a step keep the bubble from flickering while the user is typing. The last step counts
 * down and closes the tour.
 */
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { Trip } from './trip';

export interface TourStep {
  /** The side of the target on which the bubble stands; "n" for anything else. */
  position?: string;
  /** HTML. Steps with the same content are the same step. Elements with the class `trip-math` hold LaTeX. */
  content?: string;
  /** The target. The bubble replaces a selector by what it selects. */
  sel?: string | JQuery;
  /** How long the step must be asked for before it shows, in milliseconds. */
  delayBeforeEnter?: number;
  /** How long another step must be asked for before this one gives way, in milliseconds. */
  delayBeforeExit?: number;
  /** The tour is complete. */
  final?: boolean;
  /** HTML, shown with the countdown of a final step. */
  endingMsg?: string;
  /** Leaves the bubble as it is. */
  doNotUpdate?: boolean;
  /** Puts the bubble in place, unseen. */
  hidden?: boolean;
  /** Scrolled until the target can be seen. */
  scrollContainer?: JQuery;
}

export interface Tour {
  /** The step to show now; none leaves the bubble as it is. */
  update(): TourStep | undefined;
}

/** All in milliseconds, but for the countdown. */
const updateInterval = 200;
const second = 1000;
const countdownStart = 5;

export class TourManager {
  currentTour: Tour | undefined;
  currentStep: TourStep | undefined;
  running = false;
  /** When the current enter or exit delay began. */
  throttleTimer: number | undefined;
  readonly tripManager = new Trip({
    onTripStop: () => this.stopTour(),
    getCloseLabel: () => this._s('shared-button-close-dialog', {}),
  });

  /** Of the loop, or of the countdown: never both. */
  private _timer: ReturnType<typeof setTimeout> | undefined;

  /** Takes the message lookup of the calculator. */
  constructor(private readonly _s: (id: string, vars: MessageVars) => string) {}

  /** Does nothing while a tour runs. */
  startTour(tour: Tour): void {
    if (this.running) return;
    this.currentTour = tour;
    this.currentStep = undefined;
    this.throttleTimer = undefined;
    this.running = true;
    this._tripLoop();
    // The very first step may have ended the tour.
    if (this.currentTour) this.tripManager.fadeInTripBlock();
  }

  /** Ends the tour, also while it counts down. */
  stopTour(): void {
    clearTimeout(this._timer);
    this.running = false;
    this.currentStep = undefined;
    this.currentTour = undefined;
    this.tripManager.hideTripBlock();
  }

  /** Asks for the step at once. */
  updateNow(): void {
    this._advanceTrip();
  }

  finishTour(step: TourStep, seconds: number): void {
    clearTimeout(this._timer);
    this.running = false;
    if (seconds < 0) {
      this.tripManager.stop();
      return;
    }
    if (step.endingMsg !== undefined) step.content = this.closingMsg(step.endingMsg, seconds);
    // Before the step is shown, since a missing target stops the countdown.
    this._timer = setTimeout(() => this.finishTour(step, seconds - 1), second);
    this.tripManager.showTripBlock(step);
  }

  /** The HTML of the countdown. */
  closingMsg(endingMsg: string, seconds: number): string {
    return `<b>${endingMsg}</b><br>${this._s('graphing-tours-label-self-destruct', { seconds })}`;
  }

  /** For a calculator that goes away. */
  destroy(): void {
    this.stopTour();
    this.tripManager.cleanup();
  }

  private _tripLoop(): void {
    clearTimeout(this._timer);
    if (!this.running) return;
    this._advanceTrip();
    if (this.running) this._timer = setTimeout(() => this._tripLoop(), updateInterval);
  }

  private _advanceTrip(): void {
    const next = this.currentTour?.update();
    const shown = this.currentStep;
    if (next && shown && next.content !== shown.content) {
      if (shown.delayBeforeExit) {
        if (this.throttleTimer === undefined) {
          this.throttleTimer = Date.now();
          return;
        }
        if (this._isThrottled(shown.delayBeforeExit)) return;
      }
      if (next.delayBeforeEnter) {
        this.currentStep = next;
        this.throttleTimer = Date.now();
      }
    }
    const isSame = next !== undefined && this.currentStep?.content === next.content;
    if (isSame && this._isThrottled(this.currentStep?.delayBeforeEnter)) return;
    this.throttleTimer = undefined;
    if (!next || next.doNotUpdate) return;
    this.currentStep = next;
    if (next.final) this.finishTour(next, countdownStart);
    else this.tripManager.showTripBlock(next);
  }

  private _isThrottled(delay = 0): boolean {
    return this.throttleTimer !== undefined && Date.now() - this.throttleTimer < delay;
  }
}
