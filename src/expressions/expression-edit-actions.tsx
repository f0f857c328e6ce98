/** The buttons over the right end of a row while the list is edited. */
import './expression-edit-actions.css';
import { type ExpressionModel, hasPlayButton } from '#graphing-calc/models/expression';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import type { TapEvent } from '#touchtracking';
import { makeTableFromExpression } from './expression-edit-actions/table-from-expression';

interface EditActionsProps {
  controller: () => GraphingController;
  id: () => string;
}

/**
 * The strip exists only in edit mode. Which buttons it holds is asked of the item model through
 * predicates, so it depends on the latest evaluation and not on the moment the row was made.
 */
export class ExpressionEditActions extends Class<EditActionsProps> {
  controller!: GraphingController;

  override init() {
    this.controller = this.props.controller();
  }

  template() {
    return (
      <If predicate={() => this.controller.isInEditListMode()}>{() => this._renderStrip()}</If>
    );
  }

  /**
   * Deleting is offered for every kind of item, the other two actions under conditions. A deletion
   * by keyboard also asks for a new focus, as the focused button disappears with its row.
   */
  private _renderStrip() {
    const { controller } = this;
    return (
      <span
        class={() => ({
          'lmr-expression-edit-actions': true,
          'lmr-limited-height': this.isLimitedHeight(),
        })}
        style={() => ({ background: controller.getBackgroundColor() })}
      >
        <If predicate={() => !controller.hasBackgroundColor()}>
          {() => <span class="lmr-graphic" handleevent="true" />}
        </If>
        <If predicate={() => this.canConvertToTable()}>
          {() =>
            this._renderButton('lmr-action-createtable', 'table', 'convert-to-table', 's', () =>
              this.convertToTable(),
            )
          }
        </If>
        <If predicate={() => this.canDuplicate()}>
          {() =>
            this._renderButton('lmr-duplicate-btn', 'duplicate', 'duplicate-expression', 's', () =>
              controller.dispatch({ type: 'duplicate-expression', id: this.props.id() }),
            )
          }
        </If>
        {this._renderButton('lmr-delete-btn', 'remove', 'expression-delete', 'sw', ({ device }) =>
          controller.dispatch({
            type: 'delete-item-and-animate-out',
            id: this.props.id(),
            setFocusAfterDelete: device === 'keyboard',
          }),
        )}
      </span>
    );
  }

  /**
   * The message is only the middle of a key: 'expression-delete' becomes
   * 'graphing-calculator-label-expression-delete-tooltip'. The icon is hidden from screen readers,
   * so the same text serves as tooltip and as spoken name.
   */
  private _renderButton(
    name: string,
    icon: string,
    message: string,
    gravity: Gravity,
    onTap: (event: TapEvent) => void,
  ) {
    const label = () => this.controller.s(`graphing-calculator-label-${message}-tooltip`);
    return (
      <Tooltip tooltip={label} gravity={gravity}>
        <span
          class={`${name} lmr-exp-action-button`}
          role="button"
          tabindex="0"
          aria-label={label}
          handleevent="true"
          onTap={onTap}
        >
          <i class={`lmr-icon-${icon}`} aria-hidden="true" />
        </span>
      </Tooltip>
    );
  }

  /**
   * Gives nothing for a deleted item or one of another type, so the checks below answer no for a
   * note or an image.
   */
  private _getExpression(): ExpressionModel | undefined {
    const model = this.controller.getItemModel(this.props.id());
    return model?.type === 'expression' ? model : undefined;
  }

  /**
   * The flag comes with the evaluation; until it is there the answer is no.
   */
  canConvertToTable(): boolean {
    return Boolean(this._getExpression()?.formula.is_tableable);
  }

  canDuplicate(): boolean {
    const model = this._getExpression();
    return model !== undefined && !hasPlayButton(model);
  }

  /** Leaves what stands below the first line to the user: the fields of a slider or an image. */
  isLimitedHeight(): boolean {
    const model = this.controller.getItemModel(this.props.id());
    return model?.type === 'image' || (model?.type === 'expression' && model.sliderExists);
  }

  /**
   * Replaces the expression by a table, or adds the table below it, and offers to undo this. Edit
   * mode ends first, because the new table takes the focus.
   */
  convertToTable() {
    const { controller } = this;
    const model = this._getExpression();
    const info = model?.formula.table_info;
    // A row can count as fit for a table while the details are absent; then nothing is changed,
    // not even the mode.
    if (!model || !info) return;
    // Place and table state are taken from the model before the list changes, since afterwards the
    // expression may be gone.
    const { folderId, index } = model;
    const state = makeTableFromExpression(controller, model, info);
    // Both switches leave the focus of the list alone, so that it does not compete with the focus
    // given to the table.
    const setMode = (isEditListMode: boolean) =>
      controller.dispatch({
        type: 'set-edit-list-mode',
        isEditListMode,
        focusExpressionList: false,
      });
    setMode(false);
    // The table's column refers to the expression by name here, as in f(x), so the expression must
    // stay. An expression at index 1 gets its table at index 2, in the same folder.
    if (info.by_reference) {
      const place = { index: index + 1, folderId };
      controller.dispatch({ type: 'insert-item-at-index', ...place, state, focus: true });
    } else {
      controller.dispatch({ type: 'replace-item-at-index', index, state, focus: true });
    }
    // One undo takes back the change of the list; the mode is then switched on separately, so the
    // user is back where the button was pressed.
    const undoCallback = () => {
      controller.dispatch({ type: 'undo' });
      setMode(true);
    };
    const message = controller.s('graphing-calculator-text-table-created');
    controller.dispatch({ type: 'toast/show', toast: { message, undoCallback } });
  }
}
