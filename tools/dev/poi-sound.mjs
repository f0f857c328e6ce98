/**
 * Makes src/graphing/poi.mp3, the short sound that marks an intersection in the audio trace: a bell
 * of two partials. Needs lame (Debian: apt-get install lame).
 *
 *     node tools/dev/poi-sound.mjs
 */
import { execFileSync } from 'node:child_process';

const SAMPLE_RATE = 44_100;
/** In seconds. */
const DURATION = 0.2;

const samples = new Int16Array(SAMPLE_RATE * DURATION);
for (let i = 0; i < samples.length; i++) {
  const time = i / SAMPLE_RATE;
  const envelope = Math.min(1, time / 0.002) * Math.exp(-time / 0.04) * (1 - time / DURATION);
  const tone =
    Math.sin(2 * Math.PI * 1760 * time) + 0.4 * Math.sin(2 * Math.PI * 1760 * 2.76 * time);
  samples[i] = 0.3 * 32_767 * envelope * tone;
}
const input = ['-r', '-s', '44.1', '--bitwidth', '16', '--signed', '--little-endian', '-m', 'm'];
const output = ['--cbr', '-b', '64', '-t', '--quiet', '-', 'src/graphing/poi.mp3'];
execFileSync('lame', [...input, ...output], { input: Buffer.from(samples.buffer) });
