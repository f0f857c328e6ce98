/** Starts the guided tours of the desktop page: from its address and from the help menu. */
import type { Calculator } from '#api/calculator';
import { getParameter } from '#lib/urlparser';
import type CalcEmbed from '#main/calc_embed';
import { allTours } from './all_tours';
import type { TourManager } from './tour_manager';

/** More items than these are work that a tour must not disturb. */
const mostItems = 3;
/** In milliseconds. */
const checkInterval = 100;

export class TourController {
  readonly tourManager: TourManager;
  Calc: CalcEmbed;

  constructor(api: InstanceType<typeof Calculator>) {
    this.Calc = api._calc;
    this.tourManager = api._calc.tourManager;
  }

  setCalc(calculator: CalcEmbed): void {
    this.Calc = calculator;
  }

  /** Whether the tour must run on a page of its own. */
  shouldPopupTour(name: string): boolean {
    if (this.Calc.controller.getItemCount() > mostItems) return true;
    const entry = allTours.get(name);
    return entry !== undefined && new entry.tour(this.Calc).shouldPopup();
  }

  /** Any tour that runs gives way. An unknown name does nothing. */
  startTour(name: string | undefined, _source: 'url' | 'help'): void {
    const entry = allTours.get(name ?? '');
    if (!entry) return;
    const tour = new entry.tour(this.Calc);
    if (this.tourManager.currentTour) this.tourManager.stopTour();
    this.tourManager.startTour(tour);
  }

  /** Starts the tour that the address names, once the list shows its rows. */
  startTourFromUrl(): void {
    if (document.querySelectorAll('.lmr-expressionitem').length < 2) {
      setTimeout(() => this.startTourFromUrl(), checkInterval);
      return;
    }
    this.startTour(getParameter(location.search, 'tour'), 'url');
  }
}
