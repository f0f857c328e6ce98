import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { databaseDriver } from '../server/database-driver.mjs';
import { findChromium, findFirefox, findOnPath, OLDEST_FIREFOX } from './chromium.mjs';

/** Tells whether the command succeeded; it says itself what went wrong. */
const run = (command, ...args) => spawnSync(command, args, { stdio: 'inherit' }).status === 0;
const wanted = createHash('sha256')
  .update(readFileSync('package-lock.json'))
  .update(process.version)
  .digest('hex');
const mark = 'node_modules/.installed';
const driver = `node_modules/${databaseDriver}`;
if (!existsSync(mark) || readFileSync(mark, 'utf8') !== wanted || !hasPackages()) {
  // Settings of the machine may leave out what builds the site, or put packages elsewhere.
  const layout = ['--include=dev', '--include=optional', '--install-strategy=hoisted'];
  const hasEnded = run('npm', 'ci', ...layout, '--ignore-scripts', '--no-audit', '--no-fund');
  if (!hasEnded || !hasPackages()) {
    end('npm did not install every package. If it gave no reason, the network failed: try again.');
  }
  writeFileSync(mark, wanted);
}
if (!opensDatabases()) installDatabaseDriver();
if (process.argv.includes('--browser')) installBrowsers();

/** When the network fails, npm can end well and yet leave packages empty, or optional ones out. */
function hasPackages() {
  const { packages } = JSON.parse(readFileSync('package-lock.json', 'utf8'));
  const libc = process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl';
  const programs = Object.keys(packages).filter((path) => {
    const { os, cpu, libc: fitting = [libc] } = packages[path];
    return os?.includes(process.platform) && cpu?.includes(process.arch) && fitting.includes(libc);
  });
  // npm writes its own list last.
  return ['node_modules/.package-lock.json', driver, ...programs].every((path) => existsSync(path));
}

function opensDatabases() {
  try {
    const Database = createRequire(import.meta.url)(databaseDriver);
    new Database(':memory:').close();
    return true;
  } catch {
    return false;
  }
}

/** Where no ready-made driver can be downloaded, npm compiles it for a minute: keep it for the next checkout. */
function installDatabaseDriver() {
  const { version } = JSON.parse(readFileSync(`${driver}/package.json`, 'utf8'));
  const binary = `${driver}/build/Release/better_sqlite3.node`;
  const name = ['sqlite', version, process.platform, process.arch, process.versions.modules].join(
    '-',
  );
  const kept = join(
    process.env.XDG_CACHE_HOME || join(homedir(), '.cache'),
    'calculator',
    `${name}.node`,
  );
  if (!existsSync(kept)) {
    console.log('Getting the database driver. Compiling it, if need be, takes a minute or two.');
    const isBuilt =
      run('npm', 'rebuild', databaseDriver) &&
      // Version 13 is compiled only on demand.
      (existsSync(binary) || run('npm', 'run', 'build-release', '--prefix', driver));
    if (!isBuilt) {
      end(
        'The database driver must be compiled here: install Python, make and a C++ compiler (Debian: apt-get install python3 build-essential).',
      );
    }
    mkdirSync(dirname(kept), { recursive: true });
    copyFileSync(binary, kept);
  }
  mkdirSync(dirname(binary), { recursive: true });
  copyFileSync(kept, binary);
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
  if (packages.length > 0 && process.getuid?.() === 0 && findOnPath('apt-get')) {
    const apt = [
      'DEBIAN_FRONTEND=noninteractive',
      'apt-get',
      '-qy',
      '-o',
      'DPkg::Lock::Timeout=300',
    ];
    run('env', ...apt, 'update');
    run('env', ...apt, 'install', '--no-install-recommends', ...packages);
  }
  if (!findChromium()) {
    end(
      'The browser tests need Chromium: install it (Debian: apt-get install chromium) or set CHROMIUM.',
    );
  }
  if (!findFirefox()) {
    console.log(`No tests in Firefox: they need firefox-esr ${OLDEST_FIREFOX} or later (Debian).`);
  }
}

function end(reason) {
  console.error(reason);
  process.exit(1);
}
