/*
 * Walks through six tasks: list a, a graph using a, list b, list c, a graph using b, and a
 * computation with c. Nothing is remembered between calls; the first task without a matching
 * expression gives the step. Shortening a to two elements therefore returns the user to the
 * beginning, even with all the rest in place. The ids found on the way are passed to
 * getAvailableExp for choosing the next target.
 */
import { BaseTour } from './base_tour';
import { A_DEP, A_LIST, ANY_LIST, B_DEP, B_LIST, C_DEP, C_LIST } from './list_predicates';
import { bold, headed, hint, math } from './markup';
import { select } from './selection';
import type { TourStep } from './tour_manager';

/** Define lists, graph with them and compute with them. */
export class ListsTour extends BaseTour {
  protected override readonly subject = ANY_LIST;

  protected findStep(): TourStep {
    return { ...this._findStep(), scrollContainer: this.expList() };
  }

  private _findStep(): TourStep {
    // Needs at least three elements under the name a, as in the suggested list.
    const a = this.getMatchingExpId(A_LIST);
    if (a === null) {
      const equation = math('a=\\left[1,2,3\\right]');
      return {
        content: headed(
          this.label('lists-are-powerful'),
          this.label('lists-begin-equation', { equation }) + hint(this.label('lists-hint-abc')),
        ),
        sel: this.getAvailableExp(),
        delayBeforeExit: 600,
      };
    }
    const graphOfA = this.getMatchingExpId(A_DEP);
    if (graphOfA === null) {
      // These suggestions go into the hint as they are, not through math, so the superscript is
      // written as HTML.
      const suggestions = { suggestion1: 'y=x^2+a', suggestion2: 'a<sup>2</sup>' };
      return {
        content: `${bold(this.label('lists-put-to-work'))} ${this.label('lists-graph-equation', {
          equation: math('y=x^2+a'),
        })}${hint(this.label('lists-hint-superscript', suggestions))}`,
        sel: this.getAvailableExp([a]),
      };
    }
    // The range 0...8 has nine elements, and five would be enough.
    const b = this.getMatchingExpId(B_LIST);
    if (b === null) {
      const equation = math('b=\\left[0...8\\right]');
      return {
        content: `${bold(this.label('awesome'))} ${this.label('lists-create-range', { equation })}`,
        sel: this.getAvailableExp([a, graphOfA]),
        delayBeforeExit: 600,
      };
    }
    const c = this.getMatchingExpId(C_LIST);
    if (c === null) {
      const equation = math('c=\\left[10, 15, ..., 95\\right]');
      return {
        content: this.label('lists-count-by', { equation }),
        sel: this.getAvailableExp([a, b, graphOfA]),
        delayBeforeExit: 600,
      };
    }
    // Comes after c, although it uses only b; the user defines both lists before plotting points.
    const graphOfB = this.getMatchingExpId(B_DEP);
    if (graphOfB === null) {
      const equation = math('\\left(b, sin\\left(b\\right)\\right)');
      return {
        content: `${bold(this.label('lists-graph-points'))} ${this.label('lists-point-equation', {
          equation,
        })}${hint(this.label('lists-hint-plot-points'))}`,
        sel: this.getAvailableExp([a, b, graphOfA, c]),
      };
    }
    // Kept as an element rather than an id, because the final step searches this row for its
    // evaluation.
    const total = this.getMatchingExpSelector(C_DEP);
    if (!total) {
      const equation = math('total\\left(c\\right)');
      return {
        content: `${bold(this.label('last-thing'))} ${this.label('list-computation', { equation })}`,
        sel: this.getAvailableExp([a, b, graphOfA, c, graphOfB]),
        delayBeforeExit: 600,
      };
    }
    return {
      final: true,
      endingMsg: this.label('great-job'),
      sel: select('.lmr-evaluation', total),
    };
  }
}
