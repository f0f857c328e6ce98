/** What a column shows in its header: an error, or how it is drawn. A tap hides the graph. */
import { getMaybeGradientDisplayColor } from '#graphing-calc/models/abstract-item';
import type { TableColumnModel } from '#graphing-calc/models/table';
import { Class, SwitchUnion } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { CircularIconView } from '../circular-icon-view';

interface TableIconProps {
  controller: () => GraphingController;
  model: () => TableColumnModel;
}

export default class TableIconView extends Class<TableIconProps> {
  controller!: GraphingController;
  model!: TableColumnModel;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
  }

  template() {
    const { controller, model } = this;
    return (
      <div class="lmr-table-icon-container">
        {SwitchUnion(() => this.typeOfIcon(), {
          none: () => <span />,
          error: () => (
            <TooltippedError
              error={() => (model.error ? controller.unpack(model.error) : '')}
              gravity="se"
            />
          ),
          icon: () => this._renderButton(),
        })}
      </div>
    );
  }

  private _renderButton() {
    const { controller, model } = this;
    const { id, table } = model;
    return (
      <div
        class="lmr-circular-icon-container"
        role="button"
        tabindex="0"
        aria-label={() => this.getIconAriaLabel()}
        handleevent="true"
        model-id={id}
        onTap={(event) => this._onTap(event)}
        onLongHold={(event) => this._onLongHold(event)}
        manageFocus={this.const(
          manageFocusHelper({
            controller,
            location: { type: 'table-icon', id: table.id, columnId: id },
          }),
        )}
      >
        <CircularIconView
          iconType={() => this.getIcon()}
          backgroundColor={() => getMaybeGradientDisplayColor(model)}
        />
      </div>
    );
  }

  /** The first column gives the others their x values and has no graph of its own. */
  typeOfIcon(): 'none' | 'error' | 'icon' {
    const { error, index, latex } = this.model;
    if (latex === '' || !this.controller.isGrapherEnabled()) return 'none';
    if (error) return 'error';
    return index === 0 ? 'none' : 'icon';
  }

  getIcon(): string {
    const { shouldGraph, points, lines } = this.model;
    if (!shouldGraph) return 'hidden';
    if (this.controller.isInEditListMode()) return 'none';
    if (points) return lines ? 'table-points-and-lines' : 'table-points';
    return lines ? 'table-lines' : 'none';
  }

  getIconAriaLabel(): string {
    const { s } = this.controller;
    if (this.myOptionsOpen()) return s('graphing-calculator-narration-hide-options');
    if (this.controller.isInEditListMode()) return s('graphing-calculator-narration-show-options');
    return this.model.shouldGraph
      ? s('graphing-calculator-narration-hide-table-column')
      : s('graphing-calculator-narration-show-table-column');
  }

  myOptionsOpen(): boolean {
    return this.controller.getOpenItemMenu()?.model === this.model;
  }

  private _onTap(event: TapEvent) {
    if (event.wasHandled('dragdrop') || event.wasLongheld()) return;
    if (this.myOptionsOpen() || this.controller.isInEditListMode()) this.toggleOptions();
    else this.toggleGraphShown();
  }

  /** The marks keep the list from taking the hold for the start of a drag, or its end for a tap. */
  private _onLongHold(event: TapEvent) {
    event.handle('lmr-longhold');
    event.handle('lmr-tap');
    this.toggleOptions();
  }

  toggleOptions() {
    this.controller.dispatch({
      type: 'toggle-item-settings-menu',
      menu: { type: 'table-column', model: this.model, focusFirstOption: false },
    });
  }

  toggleGraphShown() {
    const { id, table } = this.model;
    this.controller.dispatch({
      type: 'toggle-tablecolumn-hidden',
      tableId: table.id,
      columnId: id,
    });
  }
}
