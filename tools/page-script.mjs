/**
 * Puts a page's script and the program of its evaluation threads into one file. Both need the engine,
 * so the bundler moves what they share into a chunk of its own. Here each chunk becomes a function:
 * the page calls that of the engine, and the threads start from the text of the same function.
 *
 * The functions hand on values, not variables: what the engine exports may not change later.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import { icons } from './icons.mjs';
import { collectLicences } from './licences.mjs';

/**
 * Build options for the script that begins with the module `entry`: `path`.js and `path`.css with
 * their maps. With `prepareStyles` the script brings its styles along, as that function returns them:
 * a host page then loads one file.
 */
export const pageScript = ({ entry, ...output }) => ({
  entryPoints: { page: entry, thread: 'src/worker/program.ts' },
  outdir: dirname(output.path),
  format: 'esm',
  splitting: true,
  chunkNames: 'engine',
  sourcemap: 'external',
  legalComments: 'none',
  metafile: true,
  write: false,
  plugins: [icons(), joinChunks(output)],
});

const joinChunks = ({ path, globalName, prepareStyles }) => ({
  name: 'join-chunks',
  setup({ onResolve, onLoad, onEnd }) {
    onResolve({ filter: /^program:/ }, () => ({ path: 'text', namespace: 'thread' }));
    onLoad({ filter: /.*/, namespace: 'thread' }, () => ({
      contents: 'export default threadText',
    }));
    onEnd(async ({ errors, metafile, outputFiles }) => {
      if (errors.length > 0) return;
      const read = (name) => outputFiles.find((file) => basename(file.path) === name).text;
      const chunk = (name) => ({
        text: asFunctionBody(read(`${name}.js`)),
        map: JSON.parse(read(`${name}.js.map`)),
      });
      const css = read('page.css');
      const { text, map } = joinLines([
        prepareStyles ? addStyles(await prepareStyles(css)) : '',
        // Libraries would hand themselves to the module loader of a host page.
        `${globalName ? `var ${globalName}=` : ''}((define,module,exports)=>{"use strict";`,
        // Browsers read a function in brackets at once, others only when called, after a first skim.
        'const engine=(()=>{',
        chunk('engine'),
        '}),thread=',
        chunk('thread'),
        // biome-ignore lint/suspicious/noTemplateCurlyInString: the page fills it in.
        '},threadText=`"use strict";(${thread})((${engine})())`;return(',
        chunk('page'),
        '})(engine())})();',
        `/*! The licences of what others made stand beside this file, in ${basename(path)}.licences.txt. */`,
      ]);
      const name = basename(path);
      mkdirSync(dirname(path), { recursive: true });
      writeFileSync(`${path}.js`, `${text}\n//# sourceMappingURL=${name}.js.map\n`);
      writeFileSync(`${path}.js.map`, JSON.stringify(map));
      writeFileSync(`${path}.licences.txt`, collectLicences(metafile));
      if (prepareStyles) return;
      writeFileSync(`${path}.css`, `${css}/*# sourceMappingURL=${name}.css.map */\n`);
      writeFileSync(`${path}.css.map`, read('page.css.map'));
    });
  },
});

const addStyles = (css) =>
  `document.head.append(Object.assign(document.createElement('style'),{textContent:${JSON.stringify(css)}}));`;

/**
 * Imports become parameters and exports the result. Blanks keep the rest of the line where the
 * chunk's map has it.
 */
function asFunctionBody(chunk) {
  return chunk
    .replace(/^import\s*(\{[^}]*\})\s*from\s*"[^"]*";/, (statement, names) =>
      `(${names.replaceAll(' as ', ':')})=>{`.padEnd(statement.length),
    )
    .replace(
      /\bexport\s*(\{[^{}]*\});(?=\s*(?:\/\*[\s\S]*)?$)/,
      (_, names) => `return${names.replace(/([\w$]+) as ([\w$]+)/g, '$2:$1')};`,
    );
}

/** Each part begins a line of its own. */
function joinLines(parts) {
  const lines = [];
  const sections = [];
  for (const { text, map } of parts.map((part) => (part.text ? part : { text: part }))) {
    if (map) sections.push({ offset: { line: lines.length, column: 0 }, map });
    lines.push(...text.split('\n'));
  }
  return { text: lines.join('\n'), map: { version: 3, sections } };
}
