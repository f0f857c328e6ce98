/** The links to what users agree to. */
import type { MessageLookup } from '#lib/fluent-bundle-sequence';

/**
 * Both pages open in a new tab, so the calculator and unsaved work stay where they are. The labels
 * are functions, looked up when rendered.
 */
export function legalLinks(s: MessageLookup) {
  return (
    <div class="lmr-legal-links">
      <a href="/terms" target="_blank" rel="noopener">
        {() => s('account-shell-link-terms')}
      </a>
      {' | '}
      <a href="/privacy" target="_blank" rel="noopener">
        {() => s('account-shell-link-privacy')}
      </a>
    </div>
  );
}
