/** Elements of a vector picture, and their text. */
import { escapeHtml } from '#core/lib/escape-html';

export interface XmlElement {
  name: string;
  /** Those without a value are left out. */
  attributes: Record<string, string | number | undefined>;
  children: (XmlElement | string)[];
}

export function makeElement(
  name: string,
  attributes: XmlElement['attributes'] = {},
  ...children: XmlElement['children']
): XmlElement {
  return { name, attributes, children };
}

export function serialize({ name, attributes, children }: XmlElement): string {
  const written = Object.entries(attributes)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => ` ${key}="${escapeText(String(value))}"`)
    .join('');
  if (children.length === 0) return `<${name}${written}/>`;
  const content = children.map((it) => (typeof it === 'string' ? escapeText(it) : serialize(it)));
  return `<${name}${written}>${content.join('')}</${name}>`;
}

/** Labels and titles come from graphs that anyone may have made. */
function escapeText(text: string): string {
  // One character that XML does not know would make the whole picture unreadable.
  return escapeHtml(
    text.replace(/[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu, '\ufffd'),
  );
}

/** The shortest text that is exact to so many digits after the point. */
export function formatNumber(value: number, digits = 3): string {
  const scale = 10 ** digits;
  return String(Math.round(value * scale) / scale + 0);
}
