/** How far apart two colours look. */
import { rgb } from 'd3-color';

export interface RGB {
  R: number;
  G: number;
  B: number;
}

/** Reads "rgb(…)", "#…" and names of colours; throws on anything else. */
export function str2rgb(text: string): RGB {
  const color = parse(text);
  if (!color) throw new Error(`Invalid color string: ${text}`);
  return color;
}

/** The distance as the eye sees it, 0 for equal colours. Not symmetric: the first one sets the scale. */
export function difference(first: string, second: string): number {
  return distance(str2rgb(first), str2rgb(second));
}

/** The entry nearest to the colour; the earlier one of two equally near. */
export function closestColor(color: string, list: readonly string[]): string | undefined {
  let closest: string | undefined;
  let smallest = Number.POSITIVE_INFINITY;
  for (const entry of list) {
    const next = difference(color, entry);
    if (next < smallest) [closest, smallest] = [entry, next];
  }
  return closest;
}

/** Whether a colour is hard to see on white; false for what is no colour. */
export function isLightColor(value: unknown): boolean {
  const color = typeof value === 'string' ? parse(value) : undefined;
  return color !== undefined && distance(color, { R: 255, G: 255, B: 255 }) < 20;
}

function parse(text: string): RGB | undefined {
  const color = text.toLowerCase();
  let channels: number[];
  if (color.startsWith('rgb')) {
    const numbers = color.replace(/[^\d.,]/g, '').split(',');
    channels = [0, 1, 2].map((at) => Math.round(Number.parseFloat(numbers[at])));
  } else if (/^(#[0-9a-f]+|[a-z]+)$/.test(color)) {
    const { r, g, b } = rgb(color);
    channels = [r, g, b];
  } else {
    return undefined;
  }
  const [R, G, B] = channels;
  return channels.every((channel) => channel >= 0 && channel <= 255) ? { R, G, B } : undefined;
}

/** CIE94. */
function distance(first: RGB, second: RGB): number {
  const [one, two] = [toLab(first), toLab(second)];
  const chroma = Math.hypot(one.a, one.b);
  const dL = one.L - two.L;
  const dC = chroma - Math.hypot(two.a, two.b);
  // Rounding can leave a tiny negative rest for two greys.
  const squaredHue = Math.max(0, (one.a - two.a) ** 2 + (one.b - two.b) ** 2 - dC ** 2);
  return Math.sqrt(
    dL ** 2 + (dC / (1 + 0.045 * chroma)) ** 2 + squaredHue / (1 + 0.015 * chroma) ** 2,
  );
}

/** From channels of 0 to 255, unscaled: the threshold for light colours is made for this. */
function toLab({ R, G, B }: RGB) {
  const x = toLabScale((0.49 * R + 0.31 * G + 0.2 * B) / 0.17697 / 95.047);
  const y = toLabScale((0.17697 * R + 0.8124 * G + 0.01063 * B) / 0.17697 / 100);
  const z = toLabScale((0.01 * G + 0.99 * B) / 0.17697 / 108.883);
  return { L: 116 * y - 16, a: 500 * (x - y), b: 200 * (y - z) };
}

function toLabScale(t: number): number {
  return t > (6 / 29) ** 3 ? Math.cbrt(t) : t / (3 * (6 / 29) ** 2) + 4 / 29;
}
