/** A button that brings the graph of an item into view, shown while most of it lies outside. */
import './suggested-zoom-view.css';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { Tooltip } from '#lib/tooltip';
import { If } from '#lmrview';
import { ItemPartView } from './item-part-view';

export class SuggestedZoomView extends ItemPartView<ItemModel> {
  template() {
    const { controller, id, model } = this;
    // One text serves as the tooltip and as the name for screen readers, since the icon has no
    // text of its own.
    const label = this.say('graphing-calculator-text-zoom-fit');
    // The predicate and the content are both functions: the controller can be asked again as the
    // graph moves, and the button is built only once it is wanted.
    return (
      <If predicate={() => controller.shouldExpressionZoomFit(model)}>
        {() => (
          <div class="lmr-suggested-zoom-view lmr-do-blur" handleevent="true">
            <Tooltip tooltip={label} gravity="e">
              <i
                class="lmr-icon-zoom-fit"
                role="button"
                aria-label={label}
                onTap={() => controller.dispatch({ type: 'expression-zoom-fit', id })}
              />
            </Tooltip>
          </div>
        )}
      </If>
    );
  }
}
