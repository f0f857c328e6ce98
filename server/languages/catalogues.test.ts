import { readdirSync, readFileSync } from 'node:fs';
import { FluentResource } from '@fluent/bundle';
import { expect, test } from 'vitest';
import englishText from '#l10n/all-en-strings.ftl';
import { ENABLED_LANGUAGES } from '#lib/enabled-languages';

const folder = 'server/languages';
const catalogues = readdirSync(folder).filter((name) => name.endsWith('.ftl'));

/** The messages as they are written, by id. Plural forms stand in lines of their own. */
function readLines(text: string): Map<string, string> {
  const whole = text.replace(/\n +/g, ' ');
  const lines = whole.split('\n').filter((line) => line !== '' && !line.startsWith('#'));
  return new Map(lines.map((line) => line.split(/ = (.*)/) as [string, string]));
}
const english = readLines(englishText);
/** Texts that may be missing from the other languages: English stands in for them. */
const awaiting = [englishText, readFileSync('server/messages/en.ftl', 'utf8')]
  .flatMap((text) => [...text.matchAll(/^# Awaits translation\n([\w-]+)/gm)])
  .map(([, id]) => id);
const find = (text: string, pattern: RegExp) => [...new Set(text.match(pattern))].sort().join();

/** How many letters have room where a message stands. Chinese, Japanese and Korean ones take two. */
const rooms: readonly [ids: RegExp, letters: number][] = [
  [/-controlbar-(deg|rad)$/, 5],
  [/-button-functions-menu-|-button-funcs$|-button-controlbar-func$/, 7],
  [/-button-audio-trace-hear-graph$|-button-(export-image|print|embed)$/, 16],
  [/-button-keypad-audio-trace-off$/, 17],
  [/-label-settings-add-label$/, 21],
  [/-label-add-slider$/, 25],
  [/-label-example-graph-/, 36],
  [/-label-feedback-placeholder$/, 38],
  [/-please-consent-to-sign-up-with-/, 50],
];
function isTooLong(id: string, message: string): boolean {
  const wide = message.match(/[\u3000-\u9fff\uac00-\ud7af]/g)?.length ?? 0;
  const letters = message.replace(/<[^>]*>|\p{M}/gu, '').length + wide;
  return rooms.some(([ids, room]) => ids.test(id) && letters > room);
}

test.for(catalogues)('%s has every message, whole and short enough for its place', (name) => {
  const text = readFileSync(`${folder}/${name}`, 'utf8');
  const messages = readLines(text);
  // The parser passes over what it cannot read.
  expect(new FluentResource(text).body.map(({ id }) => id)).toEqual([...messages.keys()]);
  const misfits = [...english].filter(([id, original]) => {
    const message = messages.get(id);
    if (message === undefined) return !awaiting.includes(id);
    return (
      [/\$\w+/g, /<\/?[\w-]+\/?>/g, /^\{ " " \}/g].some(
        (part) => find(message, part) !== find(original, part),
      ) || isTooLong(id, message)
    );
  });
  expect(misfits.map(([id]) => `${id} = ${messages.get(id)}`)).toEqual([]);
  expect([...messages.keys()].filter((id) => !english.has(id))).toEqual([]);
});

test('every language of the menu has its catalogue, and the server speaks it too', () => {
  const readIds = (file: string) =>
    new FluentResource(readFileSync(file, 'utf8')).body.map(({ id }) => id).sort();
  const isDue = (id: string) => !awaiting.includes(id);
  const own = readIds('server/messages/en.ftl').filter(isDue);
  const languages = Object.keys(ENABLED_LANGUAGES).filter((code) => code !== 'en');
  for (const code of languages) {
    expect(catalogues).toContain(`${code}.ftl`);
    expect(readIds(`server/messages/${code}.ftl`).filter(isDue), code).toEqual(own);
  }
});

test('no text awaits its translation once every language has it', () => {
  const texts = catalogues.flatMap((name) =>
    [folder, 'server/messages'].map((it) => readLines(readFileSync(`${it}/${name}`, 'utf8'))),
  );
  const translated = awaiting.filter(
    (id) => texts.filter((messages) => messages.has(id)).length === catalogues.length,
  );
  expect(translated).toEqual([]);
});
