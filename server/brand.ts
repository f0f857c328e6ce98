/** How the site shows itself on every page. */
import { readFileSync } from 'node:fs';
import { html, raw } from 'hono/html';

const ring = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 7 7"><circle cx="3.5" cy="3.5" r="2.7" fill="none" stroke="#24619c" stroke-width="1.6"/></svg>`;

/** For the tab of the browser: the last letter of the name. */
export const pageIcon = html`<link rel="icon" href="data:image/svg+xml,${encodeURIComponent(ring)}">`;

export const wordmark = raw(readFileSync('src/icons/lumaro.svg', 'utf8'));
