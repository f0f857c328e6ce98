/** A button that brings the graph of an item into view, shown while most of it lies outside. */
import './suggested-zoom-view.css';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { Tooltip } from '#lib/tooltip';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';

interface SuggestedZoomProps {
  controller: () => GraphingController;
  model: () => ItemModel;
}

export class SuggestedZoomView extends Class<SuggestedZoomProps> {
  template() {
    const controller = this.props.controller();
    const model = this.props.model();
    const label = () => controller.s('graphing-calculator-text-zoom-fit');
    return (
      <If predicate={() => controller.shouldExpressionZoomFit(model)}>
        {() => (
          <div class="lmr-suggested-zoom-view lmr-do-blur" handleevent="true">
            <Tooltip tooltip={label} gravity="e">
              <i
                class="lmr-icon-zoom-fit"
                role="button"
                aria-label={label}
                onTap={() => controller.dispatch({ type: 'expression-zoom-fit', id: model.id })}
              />
            </Tooltip>
          </div>
        )}
      </If>
    );
  }
}
