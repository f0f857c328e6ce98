/** The row of a note. */
import './text_view.css';
import type { TextModel } from '#graphing-calc/models/text';
import { AbstractItemView } from './abstract-item-view';
import SmartTextarea from './smart_textarea';

/**
 * Text comes from the model through a function, and typing returns as a set-note-text action, so
 * this view does not write to the model itself.
 */
export default class TextView extends AbstractItemView<TextModel> {
  /**
   * While the list is being edited the field is read only, and its readonlyAction leaves that
   * mode.
   */
  template() {
    const { controller, id, model } = this;
    return this.renderRow({
      classes: () => ({ 'lmr-expressiontext': true }),
      main: (
        <SmartTextarea
          controller={this.props.controller}
          location={{ type: 'text', id }}
          text={() => model.text}
          placeholder={() => controller.s('graphing-calculator-text-enter-note-placeholder')}
          onInput={(text) => controller.dispatch({ type: 'set-note-text', id, text })}
          readonly={() => controller.isInEditListMode()}
          readonlyAction={() => this.exitEditListMode()}
        />
      ),
      tab: (
        <div class="lmr-tab-interior">
          <i class="lmr-icon-text" aria-hidden="true" />
        </div>
      ),
    });
  }
}
