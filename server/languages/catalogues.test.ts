import { readdirSync, readFileSync } from 'node:fs';
import { FluentResource } from '@fluent/bundle';
import { expect, test } from 'vitest';
import englishText from '#l10n/all-en-strings.ftl';

const folder = 'server/languages';
const catalogues = readdirSync(folder).filter((name) => name.endsWith('.ftl'));

/** The messages as they are written, by id. */
function readLines(text: string): Map<string, string> {
  const lines = text.split('\n').filter((line) => line !== '' && !line.startsWith('#'));
  return new Map(lines.map((line) => line.split(/ = (.*)/) as [string, string]));
}
const english = readLines(englishText);
const find = (text: string, pattern: RegExp) => [...new Set(text.match(pattern))].sort();
const variables = (text: string) => find(text, /\$\w+/g);
const tags = (text: string) => find(text, /<\/?[\w-]+\/?>/g);

test.for(catalogues)('%s has only what the English texts have, and all of their tags', (name) => {
  const text = readFileSync(`${folder}/${name}`, 'utf8');
  const messages = readLines(text);
  // The parser passes over what it cannot read.
  expect(new FluentResource(text).body.map(({ id }) => id)).toEqual([...messages.keys()]);
  const misfits = [...messages].filter(([id, message]) => {
    const original = english.get(id);
    return (
      original === undefined ||
      variables(message).some((variable) => !variables(original).includes(variable)) ||
      tags(message).join() !== tags(original).join()
    );
  });
  expect(misfits).toEqual([]);
});
