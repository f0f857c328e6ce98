/** The title of one section of the drawer's list. */
import { Class } from '#lmrview';

export class Heading extends Class<{ title: () => string }> {
  template() {
    return (
      <div class="lmr-mygraphs-section-title-container">
        <div class="lmr-mygraphs-section-title" role="heading" aria-level="1">
          {this.props.title}
        </div>
      </div>
    );
  }
}
