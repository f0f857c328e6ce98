/** The few pages of text around the calculator. */
import { readFileSync } from 'node:fs';
import { Hono } from 'hono';
import { html, raw } from 'hono/html';
import { site } from '#settings';
import { speak } from './messages';
import type { Context, Env } from './requests';
import { linkToCalculator, smallPage } from './small-page';

/**
 * Each path without its slash is also a file name: '/terms' is read from server/pages/terms.html.
 * An entry without its file makes sitePages throw before any route can answer.
 */
const pages = [
  { path: '/terms', title: 'Terms of Service' },
  { path: '/privacy', title: 'Privacy Policy' },
  { path: '/accessibility', title: 'Accessibility' },
  { path: '/maintenance', title: 'Maintenance' },
  { path: '/sample-data', title: 'Sample Data' },
];

/** They are written in English only. */
export function sitePages(): Hono<Env> {
  const speaker = speak('en');
  // Files are read once, while the routes are set up, so a changed text shows only after sitePages
  // runs again. The raw call keeps the template from escaping the markup, so the files must hold
  // finished HTML.
  const read = (name: string) => raw(readFileSync(`server/pages/${name}.html`, 'utf8'));
  const send = (context: Context, title: string, text: ReturnType<typeof read>) => {
    const mail = html`<a href="mailto:${site.supportMail}">${site.supportMail}</a>`;
    const contact = html`<p>${mail} · ${linkToCalculator(context, speaker)}</p>`;
    return smallPage(context, speaker, title, html`${text}${contact}`);
  };

  const app = new Hono<Env>();
  for (const { path, title } of pages) {
    const content = read(path.slice(1));
    app.get(path, (context) => send(context, title, content));
  }
  // The code is the whole query.
  const examples = { nemeth: read('nemeth'), ueb: read('ueb') };
  app.get('/braille-examples', (context) => {
    // A bare '?ueb' yields an empty string, not undefined, and so picks ueb. Any other query, or
    // none, gets nemeth.
    const code = context.req.query('ueb') === undefined ? 'nemeth' : 'ueb';
    return send(context, 'Examples in braille', examples[code]);
  });
  return app;
}
