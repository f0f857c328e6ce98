/*
 * Shows each distinct message of a list as an alert of its own, and nothing while the list is
 * empty.
 */
import './shared-account-modal-errors.css';
import type { Controller } from '#calculator-shell/controller';
import { Class, For, If } from '#lmrview';

interface ErrorsProps {
  controller: () => Controller;
  errors: () => readonly string[];
}

/** What went wrong, in the words of the server. */
export class SharedAccountModalErrors extends Class<ErrorsProps> {
  /**
   * The Set drops repeats and keeps the order of first appearance: ['a', 'b', 'a'] gives two
   * alerts, a and then b.
   */
  template() {
    const { controller, errors } = this.props;
    return (
      <If predicate={() => errors().length > 0}>
        {() => (
          <For each={() => [...new Set(errors())]}>
            <div>
              {(text: string) => (
                <div class="lmr-shared-account-modal-errors" role="alert">
                  <i class="lmr-icon-error" aria-hidden="true" />
                  <span>{() => controller().raw(text)}</span>
                </div>
              )}
            </div>
          </For>
        )}
      </If>
    );
  }
}
