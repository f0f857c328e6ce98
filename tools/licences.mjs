/** The licences of everything that a bundle holds and that others made. */
import { readdirSync, readFileSync } from 'node:fs';

/** Pictures and fonts in the project's own folders. */
const FOLDERS = ['src/icons', 'src/math-editor/fonts'];

export function collectLicences({ inputs }) {
  const packages = Object.keys(inputs).flatMap(
    (file) => /^.*node_modules\/(?:@[^/]+\/)?[^/]+/.exec(file) ?? [],
  );
  return [...new Set(packages), ...FOLDERS].map(describe).join(`\n\n${'-'.repeat(80)}\n\n`);
}

function describe(folder) {
  const name = folder.replace(/^(.*node_modules|src)\//, '');
  const file = readdirSync(folder).find((it) => /^licen[cs]e/i.test(it));
  if (file) return `${name}\n\n${readFileSync(`${folder}/${file}`, 'utf8').trim()}`;
  // Some packages only name theirs.
  const { author, license } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
  return `${name}, by ${author}\n\n${readFileSync(`tools/licences/${license}`, 'utf8').trim()}`;
}
