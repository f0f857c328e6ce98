/** A page with a few lines of text: what a mailed link opens, what went wrong in a window. */
import { randomBytes } from 'node:crypto';
import { html, raw } from 'hono/html';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { RTL_LANGUAGES } from '#lib/fluent-bundle-sequence';
import type { Speaker } from './messages';
import { type Context, getCalculatorPath } from './requests';

type Markup = ReturnType<typeof html>;

const policy = [
  `default-src 'none'`,
  `style-src 'unsafe-inline'`,
  'img-src data:',
  `form-action 'self'`,
  `base-uri 'none'`,
  `frame-ancestors 'none'`,
].join('; ');

export function smallPage(
  context: Context,
  speaker: Speaker,
  title: string,
  content: Markup | string,
  { status = 200, script = '' }: { status?: ContentfulStatusCode; script?: string } = {},
) {
  const nonce = randomBytes(16).toString('base64');
  context.header('content-security-policy', `${policy}; script-src 'nonce-${nonce}'`);
  context.header('cache-control', 'no-store');
  const direction = RTL_LANGUAGES.includes(speaker.lang.split('-')[0]) ? 'rtl' : 'ltr';
  return context.html(
    html`<!doctype html>
<html lang="${speaker.lang}" dir="${direction}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<link rel="icon" href="data:,">
<style>
body { max-width: 40rem; margin: 3rem auto; padding: 0 1rem; font: 1rem/1.5 Arial, Helvetica, sans-serif; color: #222; }
a { color: #2464b4; }
h1 { font-size: 1.4rem; }
h2 { font-size: 1.15rem; }
input, button { font: inherit; padding: 0.4rem 0.7rem; border: 1px solid #999; border-radius: 4px; }
button { background: #2464b4; border-color: #2464b4; color: #fff; cursor: pointer; }
table { border-collapse: collapse; }
th, td { text-align: start; padding: 0.2rem 1.5rem 0.2rem 0; }
</style>
</head>
<body>
<h1>${title}</h1>
${content}
${script && html`<script nonce="${nonce}">${raw(script)}</script>`}
</body>
</html>
`,
    status,
  );
}

export function linkToCalculator(context: Context, speaker: Speaker): Markup {
  return html`<a href="${getCalculatorPath(context)}">${speaker.say('open-calculator')}</a>`;
}
