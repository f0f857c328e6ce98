/** Runs every benchmark, or those whose file name holds one of the words given, and prints a line each. */
import { mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { basename, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { chromium } from 'playwright';
import { chromiumFlags, findChromium } from '../tools/chromium.mjs';
import { icons } from '../tools/icons.mjs';
import { programText } from '../tools/program-text.mjs';
import { measureFirstVisit } from './first-visit.mjs';

/**
 * Words after the script's name choose the benchmarks, so `tones` runs `tones.bench.ts` alone.
 */
const words = process.argv.slice(2);
const wanted = (file) => words.length === 0 || words.some((word) => file.includes(word));
/**
 * An empty `BUILD` falls back to `build` as well, because of `||`.
 */
const outdir = resolve(process.env.BUILD || 'build', 'bench');
let failures = 0;
mkdirSync(outdir, { recursive: true });
for (const file of readdirSync('bench').sort().filter(wanted)) {
  // Each run is awaited before the next starts, so two benchmarks do not compete for the processor
  // and spoil each other's times.
  if (/\.bench\.tsx?$/.test(file)) await runInNode(file);
  if (/\.browser-bench\.tsx?$/.test(file)) await runInBrowser(file);
  if (file === 'first-visit.mjs') {
    await withBrowser(async (browser) => {
      for (const line of await measureFirstVisit(browser, `${outdir}/site`)) {
        print({ ...line, ratio: line.ours / line.peer });
      }
    });
  }
}
// Setting the exit code, rather than exiting here, lets output that is still pending be written.
process.exitCode = failures > 0 ? 1 : 0;

/** One module that measures the lines of `file` and gives the results to `report`. */
async function bundle(file, platform, report) {
  const outfile = join(outdir, `${file.replace(/\.tsx?$/, '')}.mjs`);
  // `report` is pasted into the module as source text, so it has to be an expression that the
  // bundle can reach as a global; a closure would lose its variables.
  await build({
    stdin: {
      contents: `import { measure } from './bench.ts'; import { lines } from './${file}';
        for (const line of lines) await (${report})(await measure(line));`,
      resolveDir: 'bench',
    },
    outfile,
    platform,
    bundle: true,
    format: 'esm',
    target: 'es2022',
    minify: true,
    logLevel: 'warning',
    tsconfig: 'tsconfig.json',
    plugins: [icons(), programText()],
    loader: { '.ftl': 'text', '.woff2': 'dataurl', '.svg': 'dataurl', '.mp3': 'binary' },
    ...(platform === 'node'
      ? { packages: 'external', alias: { jquery: resolve('tools/jquery-in-node.mjs') } }
      : {}),
  });
  return outfile;
}

async function runInNode(file) {
  // The global has to stand before the import. The module measures in top-level awaits, so the
  // import settles only when its last line is reported.
  globalThis.reportBench = print;
  await import(pathToFileURL(await bundle(file, 'node', 'globalThis.reportBench')));
}

async function runInBrowser(file) {
  const script = await bundle(file, 'browser', 'window.reportBench');
  const name = basename(script, '.mjs');
  // `benchDone` is set after the awaited import, which means after every line is measured and
  // printed.
  const page = `<!doctype html><meta charset="utf-8"><link rel="stylesheet" href="/${name}.css"><body>
    <script type="module">await import('/${name}.mjs'); window.benchDone = true;</script>`;
  const server = createServer((request, response) => {
    // `basename` cuts the path off, so `/` becomes an empty name and gets the page, and other
    // names are looked up directly in `outdir`.
    const asked = basename(request.url);
    if (asked === '') return response.setHeader('content-type', 'text/html').end(page);
    try {
      response.setHeader('content-type', asked.endsWith('.css') ? 'text/css' : 'text/javascript');
      response.end(readFileSync(join(outdir, asked)));
    } catch {
      // A bundle without styles has no CSS file, and reading it throws before anything is sent, so
      // the status can still be set.
      response.writeHead(404).end();
    }
  }).listen(0, '127.0.0.1');
  await withBrowser(async (browser) => {
    const tab = await browser.newPage();
    // A page that throws does not reach `benchDone`; without this promise the run would wait the
    // whole ten minutes before it failed.
    const failed = new Promise((_, reject) => tab.on('pageerror', reject));
    // Exposed before the page is opened, because its script reports as soon as it runs.
    await tab.exposeFunction('reportBench', print);
    await tab.goto(`http://127.0.0.1:${server.address().port}/`);
    await Promise.race([
      failed,
      tab.waitForFunction('window.benchDone', undefined, { timeout: 600_000 }),
    ]);
  }).finally(() => server.close());
}

async function withBrowser(work) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumFlags });
  await work(browser).finally(() => browser.close());
}

function print({ name, ratio, limit, ours, peer, unit = 'ms' }) {
  // Negated so that a ratio of NaN, as from 0 / 0, fails too. With a limit of 0.5, a ratio of 0.5
  // passes and 0.51 does not.
  const tooSlow = !(ratio <= limit);
  if (tooSlow) failures++;
  const verdict = tooSlow ? 'TOO SLOW' : 'ok';
  console.log(
    `${verdict.padEnd(8)} ${ratio.toFixed(2).padStart(6)} (at most ${limit})  ${name}  [${ours.toFixed(2)} ${unit} to ${peer.toFixed(2)} ${unit}]`,
  );
}
