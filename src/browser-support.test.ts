/** The page uses only what the oldest browsers have that the build is made for. */
import { readdirSync, readFileSync } from 'node:fs';
import compatibility, {
  type CompatStatement,
  type Identifier,
  type SimpleSupportStatement,
} from '@mdn/browser-compat-data';
import { expect, test } from 'vitest';

/**
 * The keys are the browser names of the compatibility data. Joined to their numbers they are also
 * the quoted strings looked for in tools/build.mjs, such as 'safari16.4'.
 */
const oldest = { chrome: 111, firefox: 115, safari: 16.4 };

/** Uses that are right all the same, by name. */
const exceptions = {
  currentCSSZoom: 'older browsers take the page as not enlarged',
  isComposing: 'Safari has it, but not for all events',
  toArray: "jQuery's",
};

const isComplete = (support: SimpleSupportStatement) =>
  !support.prefix &&
  !support.alternative_name &&
  !support.flags &&
  !support.partial_implementation &&
  !support.version_removed;

/**
 * Each browser needs one complete statement with a low enough version. The data holds a single
 * statement or an array of them, which flat() evens out, and a missing one fails. '≤37' is read as
 * 37, while false becomes NaN, which passes no comparison.
 */
function isOldEnough({ support }: CompatStatement): boolean {
  return Object.entries(oldest).every(([browser, version]) =>
    [support[browser as keyof typeof oldest]]
      .flat()
      .some(
        (it) =>
          it && isComplete(it) && parseFloat(`${it.version_added}`.replace('≤', '')) <= version,
      ),
  );
}

/** Whether a name is new in each interface that has it. */
function findNewNames(): Set<string> {
  const isOld = new Map<string, boolean>();
  const note = (name: string, entry: Identifier) => {
    const status = entry.__compat;
    // One old owner is enough to clear a name, because the scan of the scripts sees only the name
    // and not the object it is used on.
    if (status) isOld.set(name, isOld.get(name) || isOldEnough(status));
  };
  for (const group of [compatibility.api, compatibility.javascript.builtins]) {
    for (const [owner, entry] of Object.entries(group)) {
      if (owner === '__compat') continue;
      note(owner, entry as Identifier);
      for (const [name, member] of Object.entries(entry as Record<string, Identifier>)) {
        // Scripts write static methods and events without these endings of the data: from_static
        // is noted as from.
        if (name !== '__compat') note(name.replace(/_static$|_event$/, ''), member);
      }
    }
  }
  return new Set([...isOld].filter(([, old]) => !old).map(([name]) => name));
}

/** Without their comments. */
function readScripts(): string[] {
  return readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file) && !/\btest\b|\.d\.ts$/.test(file))
    .map((file) => readFileSync(`src/${file}`, 'utf8').replace(/\/\*[\s\S]*?\*\/|\/\/.*/g, ''));
}

test('no interface of the browser is newer than the browsers that the build names', () => {
  const build = readFileSync('tools/build.mjs', 'utf8');
  for (const [browser, version] of Object.entries(oldest)) {
    // Fails when the targets of the build move and the table above does not, so the two have to be
    // changed together.
    expect(build).toContain(`'${browser}${version}'`);
  }
  const files = readScripts();
  const collect = (pattern: RegExp) =>
    new Set(files.flatMap((text) => [...text.matchAll(pattern)].map(([, name]) => name)));
  // A name that also stands without a dot is one of ours.
  const ours = collect(/(?<![.\w])(?<!\bnew )(\w+)/g);
  // Only a name after a dot or after new counts as a use: node.closest() gives closest.
  const used = collect(/(?:\.|\bnew )(\w+)/g);
  const tooNew = [...findNewNames()].filter(
    (name) => used.has(name) && !ours.has(name) && !(name in exceptions),
  );
  expect(tooNew).toEqual([]);
});

test('no selector in the scripts is newer either: the whole call would throw', () => {
  const names = Object.entries(compatibility.css.selectors as Record<string, Identifier>)
    .filter(([, { __compat }]) => __compat && !isOldEnough(__compat))
    .map(([name]) => name);
  // The lookahead keeps a name from matching the start of a longer one, as :has would in
  // :has-slotted.
  const tooNew = new RegExp(`:(${names.join('|')})(?![\\w-])`, 'g');
  expect(readScripts().flatMap((text) => text.match(tooNew) ?? [])).toEqual([]);
});
