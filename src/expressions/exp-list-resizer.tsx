/** The handle on the right edge of the list, which makes the list wider or narrower. */
import $ from 'jquery';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import type { TapEvent } from '#touchtracking';

let instanceCount = 0;

export class ExpListResizer extends Class<{ controller: () => GraphingController }> {
  controller!: GraphingController;
  guid!: string;

  override init() {
    this.controller = this.props.controller();
    this.guid = `lmr-exp-list-resize${instanceCount++}`;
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
    this.onTapEnd();
  }

  isVisible(): boolean {
    return !this.controller.expressionsAreFullWidth() && this.controller.isListVisible();
  }

  onTapStart({ changedTouches }: TapEvent) {
    const width = this.controller.getExpListWidth();
    const startX = changedTouches[0].clientX;
    $(document)
      .on(`lmr-tapmove.${this.guid}`, (event) => {
        const expListWidth = event.changedTouches[0].clientX - startX + width;
        this.controller.dispatch({ type: 'resize-exp-list', expListWidth });
      })
      .on(`lmr-tapend.${this.guid} lmr-tapcancel.${this.guid}`, () => this.onTapEnd());
  }

  onTapEnd() {
    $(document).off(`.${this.guid}`);
  }
}
