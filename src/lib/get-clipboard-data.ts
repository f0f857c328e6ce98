import {
  FORMULA,
  getHtml,
  isFootnote,
  isFromTable,
  pastedText,
  readPage,
  withoutListMarks,
  withPlainShapes,
  writeFormula,
} from '#lib/math-field';
import { holdsTable, parse } from '#main/data_helpers';

/** Programs print a long list on several lines. */
const list = /(?<!\\)\[[^[\]]*(?:\[[^[\]]*\][^[\]]*)*\]/g;

/** The plain text that a paste brings, in ordinary digits, with each list on one line and no marks before lines. */
export function getClipboardData(event: ClipboardEvent): string | undefined {
  const given = pastedText(event);
  const text = given && withPlainShapes(given);
  if (!text) return text;
  if (holdsTable(text, isFromTable(event))) {
    return (hasShifted(event, text) && findTable(event, text)) || text;
  }
  return findTable(event, text) ?? withoutListMarks(text).replace(list, joinLines);
}

/** The plain text has a merged cell only in its first place, and what follows it in the others too far left. */
function hasShifted(event: ClipboardEvent, text: string): boolean {
  const widths = text
    .trimEnd()
    .split('\n')
    .map((row) => row.split('\t').length);
  return new Set(widths).size > 1 && /<t[dh]\b[^>]*\s(?:row|col)span=/i.test(getHtml(event));
}

const joinLines = (text: string) => text.replace(/\s*\n\s*/g, ' ');

/** Prose has one, unlike "y is 2x", "sqrt(x)" and "\alpha". */
const longWord = /(?<![\\\p{L}])\p{L}{4,}(?![\p{L}({])/u;

/**
 * The only table of numbers in a piece of a web page or document with but prose around it. The plain text has the
 * prose, too, or has lost the cells, as it does where they hold paragraphs.
 */
function findTable(event: ClipboardEvent, text: string): string | undefined {
  const html = getHtml(event);
  const page = html.includes('<table') && !/[=<>≤≥]/.test(text) && readPage(html);
  if (!page) return undefined;
  // Arrows and flags beside a number
  for (const it of page.querySelectorAll('img')) it.remove();
  // Two numbers below each other in a cell are not one.
  for (const it of page.querySelectorAll('br, p, div, li, h1, h2, h3, h4, h5, h6, td, th'))
    it.append(';');
  for (const it of page.querySelectorAll(FORMULA)) it.textContent = writeFormula(it);
  for (const it of page.querySelectorAll('sup')) {
    if (isFootnote(it)) it.remove();
    else if (/\d$/.test(it.previousSibling?.textContent ?? '')) {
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
