/** The row of a folder: it folds, hides and names the items that follow. */
import './folder-view.css';
import { IS_APPLE } from '#browser';
import type { FolderModel } from '#graphing-calc/models/folder';
import { lookup } from '#keys';
import { alert } from '#lib/aria';
import { If } from '#lmrview';
import { Checkbox } from '#lmrview-helpers/checkbox';
import { AbstractItemView, isOnSelectionColor } from './abstract-item-view';
import { CircularIconView } from './circular-icon-view';
import SmartTextarea from './smart_textarea';

/**
 * Fills the main and the tab part of the common row. The model is read inside functions and
 * changed by actions, so the row follows a change from any source, such as undo.
 */
export default class FolderView extends AbstractItemView<FolderModel> {
  template() {
    const { controller, id, model } = this;
    return this.renderRow({
      // lmr-secretFolder is set just for users who cannot administer secret folders; the others
      // get the checkbox instead.
      classes: () => ({
        'lmr-expressionfolder': true,
        'lmr-collapsed': model.collapsed,
        'lmr-hidden': model.hidden,
        'lmr-has-items': controller.getNumberOfItemsInFolder(id) > 0,
        'lmr-secretFolder': model.secret && !controller.canAdministerSecretFolders(),
      }),
      main: [
        this._renderCaret(),
        <SmartTextarea
          controller={this.props.controller}
          location={{ type: 'folder', id }}
          text={() => model.title}
          placeholder={() => controller.s('graphing-calculator-text-note-placeholder')}
          onInput={(title) => controller.dispatch({ type: 'set-folder-title', id, title })}
          onKeydown={(event) => this.onKeydown(event)}
          ariaLabel={() => this.getAriaLabel()}
          readonly={() => controller.isInEditListMode()}
          readonlyAction={() => this.exitEditListMode()}
        />,
        this._renderSecretCheckbox(),
      ],
      tab: <div class="lmr-tab-interior">{this._renderHideToggle()}</div>,
    });
  }

  /**
   * The caret handles its own tap, so folding does not select the row.
   */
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

  /**
   * The permission is asked for in a predicate, so the checkbox comes and goes with it. The new
   * value is sent to the controller, and the checkmark follows the model.
   */
  private _renderSecretCheckbox() {
    const { controller, id, model } = this;
    return (
      <If predicate={() => controller.canAdministerSecretFolders()}>
        {() => (
          <div class="lmr-action-toggle-secret-folder lmr-do-not-blur" handleevent="true">
            <Checkbox
              checked={() => model.secret}
              ariaLabel={() => controller.s('graphing-calculator-button-hide-folder-from-students')}
              onChange={(isSecret) =>
                controller.dispatch({ type: 'set-item-secret', id, isSecret })
              }
            >
              {() => controller.s('graphing-calculator-button-hide-folder-from-students-2')}
            </Checkbox>
          </div>
        )}
      </If>
    );
  }

  /**
   * The icon turns white while it lies on the color of a selected row, where it would not stand
   * out otherwise.
   */
  private _renderHideToggle() {
    const { controller, id, model } = this;
    return (
      <div
        class="lmr-circular-icon-container lmr-expression-icon-container"
        role="button"
        tabindex="0"
        aria-pressed={() => model.hidden}
        aria-label={() => controller.s('graphing-calculator-narration-hide-folder')}
        onTap={() => controller.dispatch({ type: 'toggle-item-hidden', id })}
      >
        <CircularIconView
          iconType={() => (model.hidden ? 'hidden' : 'folder')}
          whiteIcon={() => isOnSelectionColor(controller, model)}
        />
      </div>
    );
  }

  toggleCollapsed() {
    const { controller, id, model } = this;
    // The action carries the wanted state, not a request to flip, so it is worked out from the
    // model at the moment of the call.
    controller.dispatch({ type: 'set-folder-collapsed', id, isCollapsed: !model.collapsed });
  }

  /** Up with the one modifier of the platform folds and unfolds. */
  onKeydown(event: KeyboardEvent) {
    const { altKey, ctrlKey, metaKey, shiftKey } = event;
    // On Apple platforms Command must be down without Alt, elsewhere Alt without the meta key.
    // Control or Shift rules the shortcut out everywhere: Alt+Up folds on Windows, Ctrl+Alt+Up
    // does not.
    const hasModifier = IS_APPLE ? metaKey && !altKey : altKey && !metaKey;
    if (lookup(event) !== 'Up' || !hasModifier || ctrlKey || shiftKey) return;
    // The key is used up here; otherwise it could also move the cursor or lead out of the title.
    event.preventDefault();
    event.stopPropagation();
    this.toggleCollapsed();
    // Read after the toggle, so the new state is announced. This relies on dispatch having updated
    // the model by the time it returns.
    const state = this.model.collapsed ? 'collapsed' : 'expanded';
    alert(this.controller.s(`graphing-calculator-narration-folder-${state}`));
  }

  getAriaLabel(): string {
    const { controller, id, model } = this;
    // The order is fixed, because the parts are joined into the key of a text. A hidden, collapsed
    // folder gives 'hidden-collapsed-' and so the key ending in hidden-collapsed-folder; each
    // combination needs a text of its own.
    const states = [
      model.hidden && 'hidden-',
      model.collapsed && 'collapsed-',
      model.secret && 'secret-',
    ];
    // States that do not apply are false and are filtered out, so a plain folder gives an empty
    // string and the key ending in description-folder.
    const state = states.filter(Boolean).join('');
    const folder = controller.s(`graphing-calculator-narration-description-${state}folder`);
    const count = controller.getNumberOfItemsInFolder(id);
    if (count === 0) return folder;
    // The finished phrase is put into a second text: 'Hidden Folder' with a count of 1 becomes
    // 'Hidden Folder has 1 items'.
    return controller.s('graphing-calculator-narration-folder-has-items', { folder, count });
  }
}
