import { Class, type LMRView } from '#lmrview';
import type GraphingController from '#main/controller';

/** Carries the copy of the dragged row, which floats over the list and follows the pointer. */
export class DragContainerView extends Class<{ controller: () => GraphingController }, LMRView> {
  template() {
    const getTop = () => {
      const dragState = this.props.controller().getRawDragState();
      return dragState && `${dragState.itemTop}px`;
    };
    return (
      <div class="lmr-drag-container" style={() => ({ top: getTop() })}>
        {this.children}
      </div>
    );
  }
}
