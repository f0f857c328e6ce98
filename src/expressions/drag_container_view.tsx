import { Class, type LMRView } from '#lmrview';
import type GraphingController from '#main/controller';

/** Carries the copy of the dragged row, which floats over the list and follows the pointer. */
export class DragContainerView extends Class<{ controller: () => GraphingController }, LMRView> {
  template() {
    return (
      <div class="lmr-drag-container" style={() => ({ top: this.getTopPx() })}>
        {this.children}
      </div>
    );
  }

  getTopPx(): string | undefined {
    const dragState = this.props.controller().getRawDragState();
    return dragState && `${dragState.itemTop}px`;
  }
}
