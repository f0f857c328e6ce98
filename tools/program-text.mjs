/*
 * Lets code import whole programs as strings. An import of program:NAME is bundled from
 * src/NAME.ts by a build of its own, and its output becomes the default export. One plugin does
 * this for esbuild, minified; the other does it for Vite, unminified, and also turns .mp3 and .ftl
 * files into modules.
 */
import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { build } from 'esbuild';

async function bundle(id, minify) {
  const { outputFiles, metafile } = await build({
    entryPoints: [`src/${id.slice('program:'.length)}.ts`],
    bundle: true,
    write: false,
    metafile: true,
    format: 'iife',
    target: 'es2022',
    minify,
  });
  // Every source that went into the bundle is watched, so a change deep inside the program
  // rebuilds its text too.
  return {
    contents: outputFiles[0].text,
    watchFiles: Object.keys(metafile.inputs).map((file) => resolve(file)),
  };
}
export const programText = () => ({
  name: 'program-text',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /^program:/ }, ({ path }) => ({ path, namespace: 'program' }));
    onLoad({ filter: /.*/, namespace: 'program' }, async ({ path }) => ({
      ...(await bundle(path, true)),
      loader: 'text',
    }));
  },
});
const asModule = (text) => `export default ${JSON.stringify(text)}`;
export const textModules = () => ({
  name: 'text-modules',
  enforce: 'pre',
  resolveId: (id) => (id.startsWith('program:') ? `\0${id}` : undefined),
  load: async (id) => {
    // slice(1) drops the \0 that resolveId put in front, as bundle expects the id to begin with
    // "program:".
    if (id.startsWith('\0program:')) return asModule((await bundle(id.slice(1), false)).contents);
    if (!id.endsWith('.mp3')) return undefined;
    return `export default Uint8Array.from(${JSON.stringify([...readFileSync(id)])})`;
  },
  transform: (code, id) => (id.endsWith('.ftl') ? { code: asModule(code), map: null } : undefined),
});
