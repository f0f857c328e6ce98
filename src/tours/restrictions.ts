/*
 * Runs two phases one after the other, each choosing its step from the expressions present. The
 * line phase lasts until there is a restricted line and a further expression beside it; it then
 * advances phaseOn and hands over to the parabola phase within the same call. That phase ends the
 * tour when it finds a restricted parabola. An expression with an error, as may occur halfway
 * through typing, yields a step that only says not to update.
 */
import {
  EXP_NOT_RESTRICTED_LINE,
  FOCUSED_EXP,
  FOCUSED_OR_EMPTY_EXP,
  HAS_DEPENDENT_Y,
  HAS_ERROR,
  NONCONSTANT_LINE,
  PARABOLA,
  RESTRICTED,
  RESTRICTED_LINE,
  SHIFTED_PARABOLA,
} from '#predicates/common';
import { BaseTour } from './base_tour';
import { headed, italic, lineBreak, math } from './markup';
import type { TourStep } from './tour_manager';

/** Restrict the domain of a line, then the range of a parabola. */
export class RestrictionsTour extends BaseTour {
  protected override readonly usesEditListMode = true;
  /** Never goes back to the line. */
  phaseOn = 0;
  /**
   * Arrow functions keep "this" on the tour; methods called straight from the array would get the
   * array instead.
   */
  readonly phases = [() => this.restrictedLineTour(), () => this.restrictedParabolaTour()];

  protected override readonly subject = RESTRICTED;

  protected findStep(): TourStep {
    return this.phases[this.phaseOn]();
  }

  restrictedLineTour(): TourStep {
    if (this.getMatchingExpId(RESTRICTED_LINE) !== null) {
      // A restricted line alone is not enough: the next phase needs another expression to work on.
      if (this.getMatchingExpId(EXP_NOT_RESTRICTED_LINE) !== null) {
        // Set before the hand-over, so later calls start with the parabola even if the line is
        // deleted.
        this.phaseOn = 1;
        return this.restrictedParabolaTour();
      }
      return {
        content: headed(this.label('brilliant'), this.label('restrictions-new-expression')),
        sel: '.lmr-new-math-div',
      };
    }
    const free = this.getMatchingExpModel(FOCUSED_OR_EMPTY_EXP);
    const sel = free && this.getSelectorById(free.id);
    if (!sel) return this._addExpression();
    // Comes before the test for a line, so unfinished input doesn't switch the text back to the
    // start.
    if (this.expMatches(free, HAS_ERROR)) return { doNotUpdate: true };
    if (this.expMatches(free, NONCONSTANT_LINE)) {
      const sample_expression = math('\\left\\{x<0\\right\\}');
      return {
        content: headed(
          this.label('awesome'),
          this.label('restrictions-domain', { sample_expression }) +
            lineBreak +
            italic(this.label('restrictions-abc', { buttons: '{ }' })),
        ),
        sel,
      };
    }
    return {
      content: headed(
        this.label('restrictions-start'),
        this.label('restrictions-straight-line', { sample_expression: math('y=2x') }),
      ),
      sel,
    };
  }

  restrictedParabolaTour(): TourStep {
    // Tested first, since the tour may end whichever expression is focused.
    if (this.getMatchingExpId([RESTRICTED, PARABOLA]) !== null) {
      return {
        final: true,
        endingMsg: this.label('restrictions-star'),
        sel: '.lmr-exppanel-container',
      };
    }
    const selected = this.getMatchingExpModel([EXP_NOT_RESTRICTED_LINE, FOCUSED_EXP]);
    const sel = selected && this.getSelectorById(selected.id);
    if (!sel) return this._addExpression();
    if (this.expMatches(selected, HAS_ERROR)) return { doNotUpdate: true };
    // Passes the test as a function bound to the selected expression, so the choice of text needs
    // to know nothing else about it.
    return {
      content: this._describeParabola((p) => this.expMatches(selected, p)),
      sel,
    };
  }

  /**
   * Names the first thing the expression still lacks: being a parabola, a dependent y, a shift,
   * and finally the restriction. The samples build on each other, from y=x^2 to y=x^2-2 and then
   * the added condition y<4.
   */
  private _describeParabola(matches: (predicate: typeof PARABOLA) => boolean): string {
    if (!matches(PARABOLA)) {
      return (
        this.label('restrictions-graph-parabola', { sample_expression: math('y=x^2') }) +
        lineBreak +
        italic(
          this.label('restrictions-typing-hint', {
            suggestion1: 'y=x^2',
            suggestion2: math('a^2'),
          }),
        )
      );
    }
    if (!matches(HAS_DEPENDENT_Y)) {
      return headed(
        this.label('restrictions-dont-forget'),
        this.label('restrictions-type-all', { sample_expression: math('y=x^2') }),
      );
    }
    if (!matches(SHIFTED_PARABOLA)) {
      return headed(
        this.label('restrictions-move-parabola'),
        this.label('restrictions-change-equation', { sample_expression: math('y=x^2-2') }),
      );
    }
    // No test for the restriction is needed here, because the caller has already looked for a
    // restricted parabola.
    return headed(
      this.label('nice'),
      this.label('restrictions-range', { sample_expression: math('\\left\\{y<4\\right\\}') }),
    );
  }

  /**
   * Shared by both phases for when no suitable expression, or no row for it, is found.
   */
  private _addExpression(): TourStep {
    return {
      content: this.label('restrictions-blank-expression'),
      sel: '.lmr-new-math-div',
    };
  }
}
