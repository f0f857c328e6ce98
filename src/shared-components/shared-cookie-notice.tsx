import { Class } from '#lmrview';
import { Localize } from '#shared/lmrviews/localize';

/** Tells what the site keeps in the browser of a signed-in user. */
export class SharedCookieNotice extends Class<{
  i18n: () => { s(key: string, vars?: Record<string, string>): string };
}> {
  template() {
    return (
      <div class="lmr-shared-cookie-notice">
        <Localize i18n={this.props.i18n} key="shared-message-cookie-notice">
          <b>Note:</b> Lumaro uses cookies to enable persistence when you are signed in. If you do
          not wish to use cookies, please use Lumaro without logging in.{' '}
          {/* biome-ignore lint/a11y/noAmbiguousAnchorText: the message has these words. */}
          <a
            class="lmr-shared-cookie-notice-learn-more lmr-shared-blue-link"
            href="/privacy"
            target="_blank"
            rel="noopener"
          >
            Learn More.
          </a>
        </Localize>
      </div>
    );
  }
}
