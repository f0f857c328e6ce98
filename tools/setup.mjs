import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { databaseDriver } from '../server/database-driver.mjs';
import { findChromium, findOnPath } from './chromium.mjs';

const run = (command, ...args) => execFileSync(command, args, { stdio: 'inherit' });
const wanted = createHash('sha256')
  .update(readFileSync('package-lock.json'))
  .update(process.version)
  .digest('hex');
const mark = 'node_modules/.installed';
const driver = `node_modules/${databaseDriver}`;
if (!existsSync(mark) || readFileSync(mark, 'utf8') !== wanted) {
  run('npm', 'ci', '--ignore-scripts', '--no-audit', '--no-fund');
  // npm leaves out an optional package without a word when it cannot be downloaded.
  if (!existsSync(driver)) end('npm could not download the database driver. Try again later.');
  writeFileSync(mark, wanted);
}
if (!opensDatabases()) installDatabaseDriver();
if (process.argv.includes('--browser')) installBrowsers();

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
    try {
      run('npm', 'rebuild', databaseDriver);
      // Version 13 is compiled only on demand.
      if (!existsSync(binary)) run('npm', 'run', 'build-release', '--prefix', driver);
    } catch {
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
    end(
      'The browser tests need Chromium: install it (Debian: apt-get install chromium) or set CHROMIUM.',
    );
  }
}

function end(reason) {
  console.error(reason);
  process.exit(1);
}
