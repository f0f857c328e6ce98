/** The handle on the right edge of the list, which makes the list wider or narrower. */
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import { followFinger, type TapEvent } from '#touchtracking';

export class ExpListResizer extends Class<{ controller: () => GraphingController }> {
  controller!: GraphingController;
  /**
   * Ends the following of the finger; unset until the first touch.
   */
  private _stopDragging?: () => void;

  override init() {
    this.controller = this.props.controller();
  }

  template() {
    return (
      <If predicate={() => this.isVisible()}>
        {() => (
          <div class="lmr-exp-list-resizer" onTapStart={(event) => this.onTapStart(event)}>
            <div class="lmr-over-paper" mouseonly="true" />
          </div>
        )}
      </If>
    );
  }

  override willUnmount() {
    // The handle can vanish in the middle of a drag, for example when the list is hidden; without
    // this the finger would go on resizing.
    this._stopDragging?.();
  }

  isVisible(): boolean {
    return !this.controller.expressionsAreFullWidth() && this.controller.isListVisible();
  }

  onTapStart({ changedTouches: [{ clientX, identifier }] }: TapEvent) {
    // Keeps the distance between finger and edge, so the edge does not jump on the first move. A
    // list 400 wide touched at 396 gives 4; at 500 the width becomes 504.
    const beside = this.controller.getExpListWidth() - clientX;
    this._stopDragging = followFinger(identifier, {
      move: (touch) => {
        const expListWidth = touch.clientX + beside;
        this.controller.dispatch({ type: 'resize-exp-list', expListWidth });
      },
    });
  }
}
