/**
 * Builds the site and the server into build/, or into the folder that BUILD names.
 * With --watch it serves them and follows changes.
 */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { build, context } from 'esbuild';
import { icons } from './icons.mjs';
import { programText } from './program-text.mjs';

const folder = process.env.BUILD || 'build';
const watch = process.argv.includes('--watch');
const siteVariables = Object.entries(process.env).filter(([name]) => name.startsWith('SITE_'));
const browser = {
  bundle: true,
  format: 'iife',
  target: ['es2022', 'chrome111', 'firefox115', 'safari16.4'],
  minify: !watch,
  sourcemap: true,
  logLevel: 'warning',
  define: { SITE_ENVIRONMENT: JSON.stringify(Object.fromEntries(siteVariables)) },
  loader: { '.ftl': 'text', '.woff2': 'dataurl', '.svg': 'dataurl', '.mp3': 'binary' },
  plugins: [icons(), programText({ minify: !watch })],
};
const outputs = [
  {
    ...browser,
    entryPoints: ['src/toplevel/calculator_desktop.ts'],
    globalName: 'desktopPage',
    outdir: `${folder}/site/assets`,
  },
  {
    ...browser,
    entryPoints: ['src/toplevel/calculator_embed.ts'],
    outfile: `${folder}/site/api/calculator.js`,
    plugins: [...browser.plugins, stylesIntoScript(`${folder}/site/api/calculator`)],
  },
  {
    entryPoints: ['server/main.ts'],
    outfile: `${folder}/server/main.mjs`,
    bundle: true,
    platform: 'node',
    format: 'esm',
    target: 'node20',
    packages: 'external',
    sourcemap: true,
    logLevel: 'warning',
  },
];

rmSync(folder, { recursive: true, force: true });
await Promise.all(outputs.map((options) => build(options)));
writeFileSync(`${folder}/commit`, buildId());
if (watch) {
  for (const options of outputs) await (await context(options)).watch();
  spawn(process.execPath, ['--watch', `${folder}/server/main.mjs`], { stdio: 'inherit' });
}

/** Forty hexadecimal digits that change with the page's script or styles. */
function buildId() {
  const hash = createHash('sha1');
  for (const type of ['js', 'css']) {
    hash.update(readFileSync(`${folder}/site/assets/calculator_desktop.${type}`));
  }
  return hash.digest('hex');
}

/** A host page loads one script and no style sheet: the script brings its styles along. */
function stylesIntoScript(path) {
  return {
    name: 'styles-into-script',
    setup: ({ onEnd }) =>
      onEnd(({ errors }) => {
        if (errors.length > 0) return;
        const css = JSON.stringify(readFileSync(`${path}.css`, 'utf8'));
        const inject = `document.head.append(Object.assign(document.createElement('style'),{textContent:${css}}));`;
        writeFileSync(`${path}.js`, inject + readFileSync(`${path}.js`, 'utf8'));
      }),
  };
}
