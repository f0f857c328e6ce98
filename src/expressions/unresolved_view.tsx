/*
 * Renders a warning with a link to a help article, which opens in a new tab; the wording comes
 * from the controller's messages.
 */
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';
import { site } from '#settings';

/** Says that a curve has more detail than its graph shows. */
export class UnresolvedView extends Class<{ controller: () => GraphingController }> {
  template() {
    // Taken off the controller, s is called without it as its this value.
    const { s } = this.props.controller();
    return (
      <div class="lmr-unresolved">
        <i class="lmr-icon-error" aria-hidden="true" />
        {'\u00a0'}
        {() => s('graphing-calculator-error-equation-contains-unresolved-details')}{' '}
        <a href={`${site.helpArticles}unresolved-detail`} target="_blank" rel="noopener">
          {() => s('graphing-calculator-link-learn-more')}
        </a>
      </div>
    );
  }
}
