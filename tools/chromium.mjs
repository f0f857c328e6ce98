import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

export function findOnPath(...names) {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync);
}
/** The one without windows starts at a third of the cost. */
export const findChromium = () =>
  process.env.CHROMIUM ||
  findOnPath('chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome');
/** Older ones lack what the tests control them by. */
export const OLDEST_FIREFOX = 153;
export function findFirefox() {
  const firefox = findOnPath('firefox-esr');
  const version = firefox && /\d+/.exec(spawnSync(firefox, ['--version']).stdout);
  return Number(version) >= OLDEST_FIREFOX ? firefox : undefined;
}
export const chromiumFlags = ['quic', 'background-networking', 'component-update', 'sync'].map(
  (it) => `--disable-${it}`,
);
