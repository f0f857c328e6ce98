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
export const chromiumFlags = ['quic', 'background-networking', 'component-update', 'sync'].map(
  (it) => `--disable-${it}`,
);
