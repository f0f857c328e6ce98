/** What a column shows in its header: an error, or how it is drawn. A tap hides the graph. */
import { getMaybeGradientDisplayColor } from '#graphing-calc/models/abstract-item';
import type { TableColumnModel } from '#graphing-calc/models/table';
import { SwitchUnion } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { CircularIconView } from '../circular-icon-view';
import { getColumnIds } from '../expression-menus/base-menu-section';
import { MenuIconView } from '../menu-icon-view';

export default class TableIconView extends MenuIconView<TableColumnModel> {
  template() {
    const { controller, model } = this;
    return (
      <div class="lmr-table-icon-container" onKeydown={(event) => this._leadTextOn(event)}>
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
    const { id, model } = this;
    return this.renderButton(
      { type: 'table-icon', id: model.table.id, columnId: id },
      <CircularIconView
        iconType={() => this.getIcon()}
        backgroundColor={() => getMaybeGradientDisplayColor(model)}
      />,
    );
  }

  /** On its way from heading to heading the Tab key stops here, but who goes on typing means the heading. */
  private _leadTextOn({ altKey, ctrlKey, key, metaKey }: KeyboardEvent) {
    const isText = key.length === 1 && key !== ' ' && !altKey && !ctrlKey && !metaKey;
    if (!isText || this.controller.isInEditListMode()) return;
    const { index, table } = this.model;
    const location = { type: 'table', id: table.id, location: { row: 0, column: index } } as const;
    this.controller.dispatch({ type: 'set-focus-location', location });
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

  protected getTapMessage(): string {
    const verb = this.model.shouldGraph ? 'hide' : 'show';
    return `graphing-calculator-narration-${verb}-table-column`;
  }

  protected onPlainTap() {
    const { controller, model } = this;
    controller.dispatch({ type: 'toggle-tablecolumn-hidden', ...getColumnIds(model) });
  }

  /** The focus stays in the table. */
  protected getMenu() {
    return { type: 'table-column', model: this.model, focusFirstOption: false } as const;
  }
}
