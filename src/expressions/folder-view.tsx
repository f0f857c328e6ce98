/** The row of a folder: it folds, hides and names the items that follow. */
import '#lmrview-helpers/checkbox.css';
import './folder-view.css';
import { IS_APPLE } from '#browser';
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { FolderModel } from '#graphing-calc/models/folder';
import { lookup } from '#keys';
import { alert } from '#lib/aria';
import { AbstractItemView } from './abstract-item-view';
import { CircularIconView } from './circular-icon-view';
import {
  getRowClasses,
  isOnSelectionColor,
  renderDeleteButton,
  renderEditActions,
  renderTab,
} from './item-row';
import SmartTextarea, { type SpecialKey } from './smart_textarea';

export default class FolderView extends AbstractItemView<FolderModel> {
  template() {
    const { controller, model } = this;
    return (
      <div
        class={() => this._getClasses()}
        expr-id={this.id}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      >
        <div class="lmr-fade-container">
          <div class="lmr-main">
            {this._renderCaret()}
            <SmartTextarea
              shouldFocus={() => this.isFocused()}
              text={() => model.title}
              placeholder={() => controller.s('graphing-calculator-text-note-placeholder')}
              showLinks={() => controller.areLinksEnabled()}
              onInput={(text) => this.onInput(text)}
              onFocusChange={(focused) => this.onFocusChange(focused)}
              onSpecialKey={(key) => this.onSpecialKey(key)}
              onKeydown={(event) => this.onKeydown(event)}
              ariaLabel={() => this.getAriaLabel()}
              readonly={() => controller.isInEditListMode()}
              readonlyAction={() => this.exitEditListMode()}
            />
            {this._renderSecretCheckbox()}
          </div>
          {renderDeleteButton(this)}
        </div>
        {renderTab(this, <div class="lmr-tab-interior">{this._renderHideToggle()}</div>)}
        {renderEditActions(this)}
      </div>
    );
  }

  private _getClasses() {
    const { controller, id, model } = this;
    return {
      ...getRowClasses(this),
      'lmr-expressionfolder': true,
      'lmr-collapsed': model.collapsed,
      'lmr-hidden': model.hidden,
      'lmr-has-items': controller.getNumberOfItemsInFolder(id) > 0,
      'lmr-secretFolder': model.secret && !controller.canAdministerSecretFolders(),
    };
  }

  private _renderCaret() {
    const { controller, model } = this;
    return (
      <div
        class="lmr-caret-container lmr-action-toggle-folder-collapsed lmr-do-not-blur"
        role="button"
        tabindex="0"
        aria-pressed={() => model.collapsed}
        aria-label={() => controller.s('graphing-calculator-narration-collapse-folder')}
        handleevent="true"
        onTap={() => this.toggleCollapsed()}
      >
        <i class="lmr-icon-caret-down" aria-hidden="true" />
      </div>
    );
  }

  private _renderSecretCheckbox() {
    const { controller, model } = this;
    return (
      <div
        class={() => ({
          'lmr-component-checkbox': true,
          'lmr-action-toggle-secret-folder': true,
          'lmr-do-not-blur': true,
          'lmr-checked': model.secret,
        })}
        style={() => ({ display: controller.canAdministerSecretFolders() ? undefined : 'none' })}
        role="checkbox"
        tabindex="0"
        aria-checked={() => model.secret}
        aria-label={() => controller.s('graphing-calculator-button-hide-folder-from-students')}
        handleevent="true"
        onTap={() => this.toggleSecret()}
      >
        <span class="lmr-checkbox lmr-checkbox-box">
          <i class="lmr-icon-check" aria-hidden="true" />
        </span>
        <span class="lmr-checkbox-label">
          {() => controller.s('graphing-calculator-button-hide-folder-from-students-2')}
        </span>
      </div>
    );
  }

  private _renderHideToggle() {
    const { controller, model } = this;
    return (
      <div
        class="lmr-circular-icon-container lmr-expression-icon-container"
        role="button"
        tabindex="0"
        aria-pressed={() => model.hidden}
        aria-label={() => controller.s('graphing-calculator-narration-hide-folder')}
        onTap={() => this.toggleHidden()}
      >
        <CircularIconView
          iconType={() => (model.hidden ? 'hidden' : 'folder')}
          whiteIcon={() => isOnSelectionColor(controller, model)}
        />
      </div>
    );
  }

  toggleCollapsed() {
    this.controller.dispatch({
      type: 'set-folder-collapsed',
      id: this.id,
      isCollapsed: !this.model.collapsed,
    });
  }

  toggleHidden() {
    this.controller.dispatch({ type: 'toggle-item-hidden', id: this.id });
  }

  toggleSecret() {
    this.controller.dispatch({
      type: 'set-item-secret',
      id: this.id,
      isSecret: !this.model.secret,
    });
  }

  onInput(title: string) {
    this.controller.dispatch({ type: 'set-folder-title', id: this.id, title });
  }

  onFocusChange(focused: boolean) {
    const type = focused ? 'set-focus-location' : 'blur-focus-location';
    this.controller.dispatch({ type, location: this._getLocation() });
  }

  onSpecialKey(key: SpecialKey) {
    this.controller.dispatch({ type: 'on-special-key-pressed', key });
  }

  /** Up with the one modifier of the platform folds and unfolds. */
  onKeydown(event: KeyboardEvent) {
    const { altKey, ctrlKey, metaKey, shiftKey } = event;
    const hasModifier = IS_APPLE ? metaKey && !altKey : altKey && !metaKey;
    if (lookup(event) !== 'Up' || !hasModifier || ctrlKey || shiftKey) return;
    event.preventDefault();
    event.stopPropagation();
    this.toggleCollapsed();
    const state = this.model.collapsed ? 'collapsed' : 'expanded';
    alert(this.controller.s(`graphing-calculator-narration-folder-${state}`));
  }

  isFocused(): boolean {
    return this.controller.isFocusLocationFocused(this._getLocation());
  }

  private _getLocation(): FocusLocation {
    return { type: 'folder', id: this.id };
  }

  getAriaLabel(): string {
    const { controller, id, model } = this;
    const states = [
      model.hidden && 'hidden-',
      model.collapsed && 'collapsed-',
      model.secret && 'secret-',
    ];
    const state = states.filter(Boolean).join('');
    const folder = controller.s(`graphing-calculator-narration-description-${state}folder`);
    const count = controller.getNumberOfItemsInFolder(id);
    if (count === 0) return folder;
    return controller.s('graphing-calculator-narration-folder-has-items', { folder, count });
  }
}
