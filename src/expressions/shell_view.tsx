import type { TapEvent } from '#touchtracking';
import { AbstractItemView } from './abstract-item-view';

/**
 * Stands for a row out of view. It keeps the height that the row last had, so the list keeps its
 * length and its place while only the rows in view are built.
 */
export class ShellView extends AbstractItemView {
  template() {
    const { cachedRenderHeight: height } = this.model;
    return (
      <div
        class="lmr-do-not-blur lmr-expressionitem lmr-shell"
        expr-id={this.id}
        style={height === undefined ? undefined : { height: `${height}px` }}
        onTapStart={(event) => this.onMouseSelect(event)}
        onTap={(event) => this.onMouseSelect(event)}
      />
    );
  }

  /** Whoever presses a row right after scrolling may type at once: its fields are not there yet. */
  override onMouseSelect(event: TapEvent) {
    super.onMouseSelect(event);
    const isSelected = this.controller.getSelectedItem() === this.model;
    if (isSelected) this.controller.dispatch({ type: 'move-focus-to-item', id: this.id });
  }
}
