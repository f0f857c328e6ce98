import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { findChromium, findOnPath } from './chromium.mjs';

const run = (command, ...args) => execFileSync(command, args, { stdio: 'inherit' });
const wanted = createHash('sha256')
  .update(readFileSync('package-lock.json'))
  .update(process.version)
  .digest('hex');
const mark = 'node_modules/.installed';
if (!existsSync(mark) || readFileSync(mark, 'utf8') !== wanted) {
  run('npm', 'ci', '--ignore-scripts', '--no-audit', '--no-fund');
  writeFileSync(mark, wanted);
}
const driver = 'node_modules/better-sqlite3/build/Release/better_sqlite3.node';
if (!existsSync(driver)) installDatabaseDriver();
if (process.argv.includes('--browser')) installBrowsers();

/** Where no ready-made driver can be downloaded, npm compiles it for a minute: keep it for the next checkout. */
function installDatabaseDriver() {
  const { version } = JSON.parse(readFileSync('node_modules/better-sqlite3/package.json', 'utf8'));
  const name = ['sqlite', version, process.platform, process.arch, process.versions.modules].join(
    '-',
  );
  const kept = join(
    process.env.XDG_CACHE_HOME || join(homedir(), '.cache'),
    'calculator',
    `${name}.node`,
  );
  if (!existsSync(kept)) {
    run('npm', 'rebuild', 'better-sqlite3');
    mkdirSync(dirname(kept), { recursive: true });
    copyFileSync(driver, kept);
  }
  mkdirSync(dirname(driver), { recursive: true });
  copyFileSync(kept, driver);
}

/** Chromium must be there. Tests in Firefox and in Safari's engine are left out where those are missing. */
function installBrowsers() {
  const packages = [
    !findChromium() && ['chromium-headless-shell', 'fonts-liberation'],
    !findOnPath('firefox-esr') && 'firefox-esr',
    !findOnPath('WebKitWebDriver') && 'webkit2gtk-driver',
    !findOnPath('Xvfb') && 'xvfb',
  ]
    .filter(Boolean)
    .flat();
  if (packages.length === 0) return;
  if (process.getuid?.() === 0 && findOnPath('apt-get')) {
    const apt = [
      'DEBIAN_FRONTEND=noninteractive',
      'apt-get',
      '-qy',
      '-o',
      'DPkg::Lock::Timeout=300',
    ];
    run('env', ...apt, 'update');
    run('env', ...apt, 'install', '--no-install-recommends', ...packages);
  } else if (!findChromium()) {
    console.error(
      'The browser tests need Chromium: install it (Debian: apt-get install chromium) or set CHROMIUM.',
    );
    process.exit(1);
  }
}
