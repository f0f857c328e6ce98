/*
 * Leads the user through three expressions in turn: a definition of f, a definition of g as its
 * derivative, and a derivative that does not use f. No progress is stored. A call searches the
 * expressions again and returns the step for the first one it misses, so deleting f brings the
 * first step back.
 */
import { BaseTour } from './base_tour';
import { DEFINE_F, DEFINE_G, INLINE_DERIVATIVE } from './derivatives_predicates';
import { headed, hint, math } from './markup';
import type { TourStep } from './tour_manager';

/** Graph a function, its derivative, and the derivative of an expression without a name. */
export class DerivativesTour extends BaseTour {
  protected findStep(): TourStep {
    // The container is added after the spread, so the steps need not set it themselves, the final
    // one included.
    return { ...this._findStep(), scrollContainer: this.expList() };
  }

  private _findStep(): TourStep {
    const f = this.getMatchingExpId(DEFINE_F);
    if (f === null) {
      const equation = math('f\\left(x\\right)=x\\sin \\left(x\\right)');
      return {
        content: headed(
          this.label('derivative-start-graph'),
          this.label('derivative-start-function', { equation }),
        ),
        sel: this.getAvailableExp(),
      };
    }
    const g = this.getMatchingExpId(DEFINE_G);
    if (g === null) {
      const equation = math('g\\left(x\\right)=\\frac{d}{dx}f\\left(x\\right)');
      return {
        content:
          this.label('derivative-graph-derivative', { equation }) +
          hint(this.label('derivative-hint-type-derivative')),
        sel: this.getAvailableExp([f]),
      };
    }
    // Asks for a selector instead of an id, because the closing step needs an element to point at.
    const inline = this.getMatchingExpSelector(INLINE_DERIVATIVE);
    if (!inline) {
      const equation = math('\\frac{d}{dx}\\ln \\left(x\\right)');
      return {
        content: this.label('derivative-one-more', { equation }),
        sel: this.getAvailableExp([f, g]),
      };
    }
    return { final: true, endingMsg: this.label('great-job'), sel: inline };
  }
}
