import { withoutListMarks, withPlainShapes } from '#lib/math-field';
import { holdsTable } from '#main/data_helpers';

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
  return withoutListMarks(text).replace(list, (it) => it.replace(/\s*\n\s*/g, ' '));
}

/** Whether a paste comes from a spreadsheet, or from a table of a web page. */
export function isFromTable(event: ClipboardEvent): boolean {
  return /<td|data-sheets-/.test(event.clipboardData?.getData('text/html') ?? '');
}
