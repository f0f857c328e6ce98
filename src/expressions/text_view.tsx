/** The row of a note. */
import './text_view.css';
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { TextModel } from '#graphing-calc/models/text';
import { AbstractItemView } from './abstract-item-view';
import { getRowClasses, renderDeleteButton, renderEditActions, renderTab } from './item-row';
import SmartTextarea, { type SpecialKey } from './smart_textarea';

export default class TextView extends AbstractItemView<TextModel> {
  template() {
    const { controller, model } = this;
    return (
      <div
        class={() => ({ ...getRowClasses(this), 'lmr-expressiontext': true })}
        expr-id={this.id}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      >
        <div class="lmr-fade-container">
          <div class="lmr-main">
            <SmartTextarea
              shouldFocus={() => this.isFocused()}
              text={() => model.text}
              placeholder={() => controller.s('graphing-calculator-text-enter-note-placeholder')}
              showLinks={() => controller.areLinksEnabled()}
              onInput={(text) => this.onInput(text)}
              onFocusChange={(focused) => this.onFocusChange(focused)}
              onSpecialKey={(key) => this.onSpecialKey(key)}
              readonly={() => controller.isInEditListMode()}
              readonlyAction={() => this.exitEditListMode()}
            />
          </div>
          {renderDeleteButton(this)}
        </div>
        {renderTab(
          this,
          <div class="lmr-tab-interior">
            <i class="lmr-icon-text" aria-hidden="true" />
          </div>,
        )}
        {renderEditActions(this)}
      </div>
    );
  }

  onInput(text: string) {
    this.controller.dispatch({ type: 'set-note-text', id: this.id, text });
  }

  onFocusChange(focused: boolean) {
    const type = focused ? 'set-focus-location' : 'blur-focus-location';
    this.controller.dispatch({ type, location: this._getLocation() });
  }

  onSpecialKey(key: SpecialKey) {
    this.controller.dispatch({ type: 'on-special-key-pressed', key });
  }

  isFocused(): boolean {
    return this.controller.isFocusLocationFocused(this._getLocation());
  }

  private _getLocation(): FocusLocation {
    return { type: 'text', id: this.id };
  }
}
