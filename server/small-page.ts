/** A page with a few lines of text: what a mailed link opens, what went wrong in a window. */
import { randomBytes } from 'node:crypto';
import { html, raw } from 'hono/html';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { RTL_LANGUAGES } from '#lib/fluent-bundle-sequence';
import { pageIcon, wordmark } from './brand';
import type { Speaker } from './messages';
import { type Context, getPath } from './requests';

/**
 * Hono gives a string marked as escaped, or a promise of one. Put into another html template, it
 * is not escaped again, as a plain string would be.
 */
export type Markup = ReturnType<typeof html>;

/**
 * Whatever has no line of its own here falls back to 'none'. The rule for scripts is missing
 * because it changes with each response; smallPage appends it.
 */
const policy = [
  `default-src 'none'`,
  `style-src 'unsafe-inline'`,
  // Pictures of graphs may lie on a host of their own.
  'img-src * data:',
  `form-action 'self'`,
  `base-uri 'none'`,
  `frame-ancestors 'none'`,
].join('; ');

/**
 * A title or content given as a plain string is escaped; Markup goes in as it is. The script is
 * inserted raw, so it must never carry text from a request.
 */
export function smallPage(
  context: Context,
  speaker: Speaker,
  title: string,
  content: Markup | string,
  { status = 200, script = '' }: { status?: ContentfulStatusCode; script?: string } = {},
) {
  // The header and the script tag must carry the same value, or the browser refuses to run the
  // script. A new one for each response keeps it from being guessed.
  const nonce = randomBytes(16).toString('base64');
  context.header('content-security-policy', `${policy}; script-src 'nonce-${nonce}'`);
  context.header('cache-control', 'no-store');
  // Only the part before the hyphen is looked up, so 'ar-EG' is searched as 'ar'.
  const direction = RTL_LANGUAGES.includes(speaker.lang.split('-')[0]) ? 'rtl' : 'ltr';
  // An empty script leaves out the whole script tag, because '' && … stays ''.
  return context.html(
    html`<!doctype html>
<html lang="${speaker.lang}" dir="${direction}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
${pageIcon}
<style>
body { max-width: 40rem; margin: 2rem auto; padding: 0 1rem; font: 1rem/1.45 Arial, Helvetica, sans-serif; color: #1c2127; }
a { color: #24619c; }
h1 { margin: 2rem 0 1rem; font-size: 1.5rem; line-height: 1.35; }
h2 { font-size: 1.125rem; }
svg { display: block; height: 20px; fill: #1c2127; }
svg path:last-child { fill: #24619c; }
form { max-width: 27rem; overflow-wrap: anywhere; }
input:not([type=checkbox]), button { box-sizing: border-box; min-height: 44px; padding: 0 12px; border: 1px solid #767c84; border-radius: 6px; font: inherit; }
input:not([type=checkbox]) { width: 100%; margin-top: 4px; font-size: 1rem; }
label { font-size: 0.875rem; }
[type=checkbox] { width: 18px; height: 18px; margin: 0 4px 0 0; accent-color: #24619c; vertical-align: text-bottom; }
button { padding: 0 20px; border-color: #24619c; background: #24619c; color: #fff; cursor: pointer; }
button:hover { background: #1b5085; }
button.other { border-color: #767c84; background: #fff; color: #1c2127; }
button.delete { border-color: #b3281e; background: #fff; color: #b3281e; }
button:is(.other, .delete):hover { background: #f6f7f8; }
:focus-visible { outline: 2px solid #24619c; outline-offset: 2px; }
input:not([type=checkbox]):focus { outline-offset: -1px; }
[role=alert] { padding: 8px 12px; border-radius: 6px; background: #fcedeb; color: #b3281e; }
figure { display: inline-block; width: 7rem; margin: 0 1rem 1rem 0; vertical-align: top; }
table { border-collapse: collapse; }
th, td { text-align: start; padding: 0.2rem 1.5rem 0.2rem 0; }
</style>
</head>
<body>
<div aria-hidden="true">${wordmark}</div>
<h1>${title}</h1>
${content}
${script && html`<script nonce="${nonce}">${raw(script)}</script>`}
</body>
</html>
`,
    status,
  );
}

/** Ends a window that the page has opened, after as many milliseconds. */
export function closingPage(context: Context, speaker: Speaker, title: string, time = 0) {
  // Browsers generally let a script close only a window that a script opened; elsewhere the page
  // stays and its text remains readable. With 0 the window closes almost at once, while 5000
  // leaves five seconds to read.
  const script = `setTimeout(function () { window.close(); }, ${time});`;
  return smallPage(context, speaker, title, speaker.say('window-closes'), { script });
}

export function linkToCalculator(context: Context, speaker: Speaker): Markup {
  return html`<a href="${getPath(context)}">${speaker.say('open-calculator')}</a>`;
}
