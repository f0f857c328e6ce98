import { withoutListMarks, withPlainShapes } from '#lib/math-field';
import { holdsTable, parse } from '#main/data_helpers';

/** The clipboard of the whole page, which only old browsers have. */
interface PageClipboard {
  clipboardData?: { getData(format: 'Text'): string };
}

/** Programs print a long list on several lines. */
const list = /(?<!\\)\[[^[\]]*(?:\[[^[\]]*\][^[\]]*)*\]/g;

/** The plain text that a paste brings, in ordinary digits, with each list on one line and no marks before lines. */
export function getClipboardData(event: ClipboardEvent): string | undefined {
  const { clipboardData } = globalThis as PageClipboard;
  const given = clipboardData?.getData('Text') ?? event.clipboardData?.getData('text/plain');
  const text = given && withPlainShapes(given);
  if (!text || holdsTable(text, isFromTable(event))) return text;
  return findTable(event, text) ?? withoutListMarks(text).replace(list, joinLines);
}

const joinLines = (text: string) => text.replace(/\s*\n\s*/g, ' ');

/** Whether a paste comes from a spreadsheet, or from a table of a web page. */
export function isFromTable(event: ClipboardEvent): boolean {
  return /<td|data-sheets-/.test(getHtml(event));
}

const getHtml = (event: ClipboardEvent) => event.clipboardData?.getData('text/html') ?? '';

/**
 * The only table of numbers in a piece of a web page or document. The plain text has more around it, or has lost
 * its cells, as it does where they hold paragraphs. Formulas around a table are wanted, too.
 */
function findTable(event: ClipboardEvent, text: string): string | undefined {
  const html = getHtml(event);
  if (!html.includes('<table') || /[=<>≤≥]/.test(text)) return undefined;
  // Two numbers below each other in a cell are not one.
  const parted = html.replace(/<br|<\/(?:p|div|li)>/gi, ';$&');
  const page = new DOMParser().parseFromString(parted, 'text/html');
  const tables = Array.from(page.querySelectorAll('table'), writeCells)
    .map(withPlainShapes)
    .filter((cells) => cells.includes('\t') && parse(cells));
  return tables.length === 1 ? tables[0] : undefined;
}

/** With tabs between the cells; merged ones stand in each of their places. */
function writeCells({ rows }: HTMLTableElement): string {
  const grid = Array.from(rows, (): string[] => []);
  for (const [at, { cells }] of Array.from(rows).entries()) {
    for (const { textContent, rowSpan, colSpan } of cells) {
      const start = [...grid[at], undefined].indexOf(undefined);
      const text = textContent.replace(/\s+/g, ' ').replace(/^[; ]+|[; ]+$/g, '');
      for (const row of grid.slice(at, at + rowSpan)) {
        for (let column = start; column < start + colSpan; column++) row[column] = text;
      }
    }
  }
  return grid.map((row) => row.join('\t')).join('\n');
}
