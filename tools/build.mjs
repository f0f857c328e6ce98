/**
 * Builds the site and the server into build/, or into the folder that BUILD names.
 * With --watch it serves them and follows changes.
 */
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import {
  cpSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';
import { build, context, transform } from 'esbuild';
import { pageScript } from './page-script.mjs';

const watch = process.argv.includes('--watch');
const place = process.env.BUILD || 'build';
/** A server may run from the last build until this one is there, and another build at the same time. */
const folder = watch ? place : `${place}/next-${process.pid}`;
const siteVariables = Object.entries(process.env).filter(([name]) => name.startsWith('SITE_'));
const browser = {
  bundle: true,
  target: ['es2022', 'chrome111', 'firefox115', 'safari16.4'],
  minify: !watch,
  logLevel: 'warning',
  define: { SITE_ENVIRONMENT: JSON.stringify(Object.fromEntries(siteVariables)) },
  loader: { '.ftl': 'text', '.woff2': 'dataurl', '.svg': 'dataurl', '.mp3': 'binary' },
};
const outputs = [
  {
    ...browser,
    ...pageScript({
      entry: 'src/toplevel/calculator_desktop.ts',
      path: `${folder}/site/assets/calculator_desktop`,
      globalName: 'desktopPage',
    }),
  },
  {
    ...browser,
    ...pageScript({
      entry: 'src/toplevel/calculator_embed.ts',
      path: `${folder}/site/api/calculator`,
      prepareStyles: outrankHost,
    }),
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

const removeFolder = () => rmSync(folder, { recursive: true, force: true });
if (watch) {
  removeFolder();
} else {
  process.once('exit', removeFolder);
  for (const signal of ['SIGTERM', 'SIGINT']) process.once(signal, () => process.exit(1));
}
cpSync('src/assets', `${folder}/site/assets`, { recursive: true });
const builds = outputs.map((options) => build(options));
// What fails here can be mended while we watch.
await (watch ? Promise.allSettled(builds) : Promise.all(builds));
writeCommit();
let server;
let serverEnd;
if (watch) {
  for (const options of outputs) {
    const next = options.platform === 'node' ? serveAgain : writeCommit;
    const plugins = [
      ...(options.plugins ?? []),
      { name: 'next', setup: ({ onEnd }) => onEnd(next) },
    ];
    await (await context({ ...options, plugins })).watch();
  }
  process.once('exit', () => server?.kill());
  for (const signal of ['SIGTERM', 'SIGINT']) {
    process.once(signal, async () => {
      server?.kill();
      await serverEnd;
      process.exit();
    });
  }
} else {
  await Promise.all(listSiteFiles(/\.(js|css)$/).map(compress));
  takePlace();
}

/** After a build that failed, the server from before goes on. */
async function serveAgain({ errors }) {
  if (errors.length > 0) return;
  server?.kill();
  await serverEnd;
  server = spawn(process.execPath, [`${folder}/server/main.mjs`], { stdio: 'inherit' });
  serverEnd = once(server, 'exit');
}

function listSiteFiles(pattern) {
  return readdirSync(`${folder}/site`, { recursive: true })
    .filter((name) => pattern.test(name))
    .sort()
    .map((name) => `${folder}/site/${name}`);
}

/**
 * Names the build with forty hexadecimal digits that change with what visitors load. Browsers keep
 * it under this name for good.
 */
function writeCommit() {
  // Another build, made while we watch, leaves compressed files. Browsers would get those.
  for (const file of listSiteFiles(/\.(br|gz)$/)) rmSync(file);
  const hash = createHash('sha1');
  for (const file of listSiteFiles(/\.(js|css|png|svg|jpg)$/)) hash.update(readFileSync(file));
  writeFileSync(`${folder}/commit`, hash.digest('hex'));
}

/**
 * File by file, so that none is ever missing. The name of the build comes last: browsers keep under it
 * what they get.
 */
function takePlace() {
  for (const name of readdirSync(folder, { recursive: true }).sort().reverse()) {
    if (statSync(`${folder}/${name}`).isDirectory()) continue;
    mkdirSync(dirname(`${place}/${name}`), { recursive: true });
    renameSync(`${folder}/${name}`, `${place}/${name}`);
  }
}

/** The server sends these files as they are. */
async function compress(file) {
  const content = readFileSync(file);
  writeFileSync(`${file}.br`, await promisify(brotliCompress)(content));
  writeFileSync(`${file}.gz`, await promisify(gzip)(content, { level: 9 }));
}

/**
 * Puts the rules under a selector that ranks as an id does, and so above nearly every rule of the
 * host page.
 */
async function outrankHost(css) {
  const global = /@(?:keyframes|font-face)[^{]*\{(?:[^{}]*\{[^{}]*\})*[^{}]*\}/g;
  const rules = `:is(html, #host) { ${css.replace(global, '')} }`;
  const { target, minify } = browser;
  const { code } = await transform(rules, { loader: 'css', target, minify });
  return css.match(global).join('') + code;
}
