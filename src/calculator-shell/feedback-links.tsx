/*
 * Wraps the suggestion form in a labelled group, with a class for hiding it on mobile, and hands
 * the controller on to the form.
 */
import { Class } from '#lmrview';
import type { Controller } from './controller';
import { SuggestionForm } from './suggestion-form';

export class FeedbackLinks extends Class<{ controller: () => Controller }> {
  template() {
    return (
      <div
        class="lmr-popover-content lmr-hide-on-mobile"
        role="group"
        aria-label={() => this.props.controller().s('account-shell-heading-feedback')}
      >
        <div class="lmr-resources-content lmr-feedback-content">
          <SuggestionForm controller={this.props.controller} />
        </div>
      </div>
    );
  }
}
