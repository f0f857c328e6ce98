/** The palette of the calculator and small operations on hex colours. */

/** What names a colour in the language of the page. */
interface Messages {
  s(key: string): string;
}

/** Those offered for expressions. */
export const offeredColors = {
  RED: '#c74440',
  BLUE: '#2d70b3',
  GREEN: '#388c46',
  PURPLE: '#6042a6',
  ORANGE: '#fa7e19',
  BLACK: '#000000',
} as const;
export const colors = { ...offeredColors, GRAY: '#aaaaaa' } as const;

const names = new Map<string, string>(
  Object.entries(colors).map(([name, color]) => [color, name.toLowerCase()]),
);

export function isValidHexColor(value: unknown): value is string {
  return typeof value === 'string' && /^#([0-9a-f]{3}|[0-9a-f]{6})$/i.test(value);
}

/** A hex colour in its six-digit lower-case form; anything else unchanged. */
export function normalizeColor<T>(value: T): T | string {
  if (!isValidHexColor(value)) return value;
  const color = value.toLowerCase();
  return color.length === 7 ? color : color.replace(/[0-9a-f]/g, '$&$&');
}

/** A lighter (amount up to 1) or darker (down to -1) variant of a hex colour. */
export function shadeColor(color: string, amount: number): string {
  if (!isValidHexColor(color)) return color;
  const target = amount < 0 ? 0 : 255;
  const weight = Math.min(1, Math.abs(amount));
  const { r, g, b } = parseHex(color);
  const channels = [r, g, b].map((channel) => channel + Math.round((target - channel) * weight));
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}

export function invertColor(color: string): string {
  if (!isValidHexColor(color)) return color;
  return normalizeColor(color).replace(/[0-9a-f]/g, (digit) =>
    (15 - Number.parseInt(digit, 16)).toString(16),
  );
}

export function parseHex(text: string): { r: number; g: number; b: number } {
  const digits = text.replace('#', '');
  const pairs =
    digits.length === 3 ? digits.replace(/./g, '$&$&') : digits.length === 6 ? digits : '000000';
  const [r, g, b] = [0, 2, 4].map((at) => Number.parseInt(pairs.slice(at, at + 2), 16));
  return { r, g, b };
}

/** The text with the opacity of its first "rgba(…)" replaced. */
export function mutateOpacity(text: string, opacity: number): string {
  return text.replace(
    /rgba\((\d+), ?(\d+), ?(\d+), ?[\d.]+\)/,
    (_, r, g, b) => `rgba(${r},${g},${b},${opacity})`,
  );
}

/** The colour to show for an item whose colour may have been computed; a list shows its first. */
export function getDisplayColor(
  item: { color: string },
  info?: { colorLatexValue?: string | readonly string[] },
): string {
  const computed = info?.colorLatexValue;
  return (typeof computed === 'string' ? computed : computed?.[0]) ?? item.color;
}

export function getColorName(messages: Messages, color: string): string {
  return messages.s(`graphing-calculator-text-color-${names.get(color) ?? 'unknown'}`);
}
