/** The table of numbers in a piece of a web page or document. */
import {
  FORMULA,
  getHtml,
  isFootnote,
  readPage,
  withPlainShapes,
  writeFormula,
} from '#lib/math-field';
import { parse } from '#main/data_helpers';

/** Prose has one, unlike "y is 2x", "sqrt(x)" and "\alpha". */
const longWord = /(?<![\\\p{L}])\p{L}{4,}(?![\p{L}({])/u;

/**
 * Its cells, with tabs between them, if there is one such table and nothing but prose around it. The plain text has
 * the prose, too, or has lost the cells, as it does where they hold paragraphs.
 */
export function findTable(event: ClipboardEvent): string | undefined {
  const html = getHtml(event);
  const page = html.includes('<table') && readPage(html);
  if (!page) return undefined;
  // Arrows and flags beside a number
  for (const it of page.querySelectorAll('img')) it.remove();
  // Two numbers below each other in a cell are not one.
  for (const it of page.querySelectorAll('br, p, div, li, h1, h2, h3, h4, h5, h6, td, th'))
    it.append(';');
  for (const it of page.querySelectorAll(FORMULA)) it.textContent = writeFormula(it);
  for (const it of page.querySelectorAll('sup')) {
    if (isFootnote(it)) it.remove();
    else if (/[\d%]$/.test(it.previousSibling?.textContent ?? '')) {
      it.textContent = it.textContent.replace(/^[-−–]?\d+$/, '^($&)');
    }
  }
  const [table, ...others] = Array.from(page.querySelectorAll('table')).filter((it) => {
    const cells = writeCells(it);
    return cells.includes('\t') && parse(cells);
  });
  // What the user has typed into a page is only in the plain text.
  if (!table || others.length > 0 || table.querySelector('input, select')) return undefined;
  table.remove();
  const around = page.textContent.split(';').filter((it) => it.trim() !== '');
  return around.every((it) => longWord.test(it)) ? writeCells(table) : undefined;
}

/** How many places merged cells may fill: some claim millions. */
const MOST_MERGED = 100_000;

/** In ordinary characters, with tabs between the cells; merged ones stand in each of their places. */
function writeCells({ rows }: HTMLTableElement): string {
  const grid = Array.from(rows, (): string[] => []);
  let merged = 0;
  for (const [at, { cells }] of Array.from(rows).entries()) {
    for (const { textContent, rowSpan, colSpan } of cells) {
      const start = [...grid[at], undefined].indexOf(undefined);
      const text = textContent.replace(/\s+/g, ' ').replace(/^[; ]+|[; ]+$/g, '');
      for (const row of grid.slice(at, at + rowSpan)) {
        for (let column = start; column < start + colSpan; column++) row[column] = text;
        merged += colSpan;
        if (merged > MOST_MERGED) return '';
      }
      merged--;
    }
  }
  return withPlainShapes(grid.map((row) => row.join('\t')).join('\n'));
}
