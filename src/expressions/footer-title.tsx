/** Titles inside the footers, and links to the articles that explain what stands there. */
import './footer-title.css';
import type { ElementAttributes } from '#lmrview';
import { site } from '#settings';

/**
 * `text` is handed on uncalled, so the view can read it again when the text changes. Without
 * `links` the title stands alone.
 */
export function renderFooterTitle(text: () => string, links?: ElementAttributes['children']) {
  return (
    <div class="lmr-expression-footer-title">
      {text}
      {links}
    </div>
  );
}

export function renderHelpLink(article: string, label: () => string) {
  return (
    <a
      class="lmr-expression-footer-title-help"
      href={getHelpAddress(article)}
      target="_blank"
      rel="noopener"
      aria-label={label}
    >
      <i class="lmr-icon-question-sign" />
    </a>
  );
}

/**
 * The two parts are joined as they are, so `site.helpArticles` must already end with whatever
 * separates it from the article.
 */
export function getHelpAddress(article: string): string {
  return site.helpArticles + article;
}
