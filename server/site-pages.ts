/** The few pages of text around the calculator. */
import { readFileSync } from 'node:fs';
import { Hono } from 'hono';
import { html, raw } from 'hono/html';
import { site } from '#settings';
import { speak } from './messages';
import type { Env } from './requests';
import { smallPage } from './small-page';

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
  const contact = html`<p><a href="mailto:${site.supportMail}">${site.supportMail}</a> · <a href="/calculator">${speaker.say('open-calculator')}</a></p>`;
  const read = (name: string) =>
    html`${raw(readFileSync(`server/pages/${name}.html`, 'utf8'))}${contact}`;

  const app = new Hono<Env>();
  for (const { path, title } of pages) {
    const content = read(path.slice(1));
    app.get(path, (context) => smallPage(context, speaker, title, content));
  }
  // The code is the whole query.
  const examples = { nemeth: read('nemeth'), ueb: read('ueb') };
  app.get('/braille-examples', (context) => {
    const code = context.req.query('ueb') === undefined ? 'nemeth' : 'ueb';
    return smallPage(context, speaker, 'Examples in braille', examples[code]);
  });
  return app;
}
