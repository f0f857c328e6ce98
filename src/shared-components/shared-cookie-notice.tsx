import { Class } from '#lmrview';
import { Localize } from '#shared/lmrviews/localize';

type Messages = ConstructorParameters<typeof Localize>[0] extends infer Props
  ? Props extends { i18n: () => infer I18n }
    ? I18n
    : never
  : never;

/** Tells what the site keeps in the browser of a signed-in user. */
export class SharedCookieNotice extends Class<{ i18n: () => Messages }> {
  template() {
    return (
      <div class="lmr-shared-cookie-notice">
        <Localize i18n={this.props.i18n} key="shared-message-cookie-notice">
          <b>Note:</b> Lumaro uses cookies to enable persistence when you are signed in. If you do
          not wish to use cookies, please use Lumaro without logging in.{' '}
          <a
            class="lmr-shared-cookie-notice-learn-more lmr-shared-blue-link"
            href="/privacy"
            target="_blank"
          >
            Learn More.
          </a>
        </Localize>
      </div>
    );
  }
}
