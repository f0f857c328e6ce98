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
        onTap={(event) => this.onMouseSelect(event)}
      />
    );
  }
}
