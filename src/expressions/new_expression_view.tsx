/*
 * Draws a row with no model behind it. The number it shows is the index the controller would give
 * next, read inside a function so that it can change while the view stays mounted, and the tap
 * only dispatches an action.
 */
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';

/** Looks like the next row. A tap makes it one. */
export class NewExpressionView extends Class<{ controller: () => GraphingController }> {
  template() {
    const controller = this.props.controller();
    return (
      <div class="lmr-expressionitem lmr-new-expression lmr-opened">
        <div
          class="lmr-new-math-div lmr-do-not-blur lmr-action-newmath"
          onTap={() => controller.dispatch({ type: 'new-expression-at-end' })}
        >
          <span class="lmr-tab">
            <span class="lmr-num lmr-variable-index">{() => controller.getNextDisplayIndex()}</span>
          </span>
          <div class="lmr-new-expression-fade" />
        </div>
      </div>
    );
  }
}
