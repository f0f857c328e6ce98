import { color } from 'd3-color';

/** Whether the text is a colour of CSS. Works where there is no page. */
export default function isValidColor(text: unknown): text is string {
  return typeof text === 'string' && color(text) !== null;
}
