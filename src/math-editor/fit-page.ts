import { FORMULA } from './page-formulas';
import { isLate } from './page-html';

export const withoutBlanks = (text: string) => text.replace(/\s/g, '');

/** Browsers write what stands in these into the plain text. */
export const FIELD = 'input:not([type=checkbox], [type=radio]), select, textarea';
/** Some pages copy their formulas written out. */
const WRITTEN_OUT = /[$\\^²³]/;

/**
 * Gives a page the signs of its plain text. Only that has what stands in fields, marks of lists and what a site adds;
 * only the page has what nobody sees. False where they differ too much.
 */
export function fitPage(page: HTMLElement, text: string): boolean {
  const plain = withoutBlanks(text);
  const shown = withoutBlanks(page.textContent);
  if (plain === shown) return true;
  if (page.matches(FORMULA)) return false;
  let [from, at] = [0, 0];
  /** The last one, while nobody knows what stands in it. */
  let field: Element | undefined;
  let isWrittenOut = false;

  /** Where lines without tabs end, by their starts: what stands in a field is one. */
  const ends = new Map<number, number>();
  let start = 0;
  for (const line of text.split('\n')) {
    const end = start + withoutBlanks(line).length;
    if (!line.includes('\t')) ends.set(start, end);
    start = end;
  }

  /** Finds signs of the page in the plain text, and gives what that has before them. */
  const take = (signs: string): string | undefined => {
    if (isLate()) return undefined;
    const found = find(signs);
    from += signs.length;
    if (found < 0) return undefined;
    const added = plain.slice(at, found);
    at = found + signs.length;
    if (!field) {
      isWrittenOut ||= WRITTEN_OUT.test(added);
      return added;
    }
    field.append(added);
    field = undefined;
    return '';
  };

  const find = (signs: string) => {
    const near = field ? [ends.get(at) ?? at, at] : [at];
    for (let length = Math.max(6, signs.length); length >= signs.length; length--) {
      const next = shown.slice(from, from + length);
      const place = near.find((it) => plain.startsWith(next, it));
      if (place !== undefined) return place;
    }
    // The further away, the more signs must be the same.
    for (let length = 6; length > 1; length--) {
      const next = shown.slice(from, from + Math.max(length, signs.length));
      const way = plain.slice(at, at + 4 ** next.length + next.length).indexOf(next);
      if (way >= 0) return at + way;
    }
    return -1;
  };

  const visit = (node: Node) => {
    if (isLate()) return;
    if (node instanceof Text) {
      node.data = node.data.replace(/\S/g, (it) => {
        const added = take(it);
        return added === undefined ? '' : added + it;
      });
    } else if (node instanceof Element && node.matches(FORMULA)) {
      const signs = withoutBlanks(node.textContent);
      const added = signs && take(signs);
      if (added) node.before(` ${added} `);
      else if (added === undefined) node.remove();
    } else {
      if (node instanceof Element && node.matches(FIELD)) {
        // Of two side by side, nobody knows which one is empty: they stay lines.
        field = field ? node.appendChild(document.createElement('p')) : node;
      }
      for (const it of [...node.childNodes]) visit(it);
    }
  };

  visit(page);
  if (field) field.append(plain.slice(at));
  else page.append(` ${plain.slice(at)}`);
  return !isWrittenOut && !isLate();
}
