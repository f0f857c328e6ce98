/*
 * Feeds sample texts to splitAtLinks and checks which parts are marked as links, and that the
 * parts joined again give the text.
 */
import { expect, test } from 'vitest';
import { splitAtLinks } from './find-links';

test.for<[text: string, links: string[]]>([
  ['see http://a.org/b, then FTP://c.org/d?e=f#g|h!', ['http://a.org/b', 'FTP://c.org/d?e=f#g|h']],
  ['https://a.org/x_(y) <https://b.org>', ['https://a.org/x_', 'https://b.org']],
  ['"https://a.org/?q=<b>&amp;"', ['https://a.org/?q=']],
  ['www.a.org mailto:a@b.org javascript://a.org xhttp://a.org file:///a', []],
  ['http:// https://... ', []],
])('of %j only the addresses %j become links', ([text, links]) => {
  // The last sample gives no link, since dots alone cannot end an address.
  const parts = splitAtLinks(text);
  expect(parts.filter((part) => part.isLink).map((part) => part.text)).toEqual(links);
  expect(parts.map((part) => part.text).join('')).toBe(text);
});
