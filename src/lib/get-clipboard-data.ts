import {
  getHtml,
  isFromTable,
  pastedText,
  withoutListMarks,
  withPlainShapes,
} from '#lib/math-field';
import { findTable } from '#lib/page-table';
import { holdsTable } from '#main/data_helpers';

/** Programs print a long list on several lines. */
const list = /(?<!\\)\[[^[\]]*(?:\[[^[\]]*\][^[\]]*)*\]/g;

/** The plain text that a paste brings, in ordinary digits, with each list on one line and no marks before lines. */
export function getClipboardData(event: ClipboardEvent): string | undefined {
  const given = pastedText(event);
  const text = given && withPlainShapes(given);
  if (!text) return text;
  if (holdsTable(text, isFromTable(event))) {
    return (hasShifted(event, text) && findTable(event)) || text;
  }
  return findTable(event) ?? withoutListMarks(text).replace(list, joinLines);
}

/** The plain text has a merged cell only in its first place, and what follows it in the others too far left. */
function hasShifted(event: ClipboardEvent, text: string): boolean {
  const rows = text.split('\n').filter((row) => row.includes('\t'));
  const widths = new Set(rows.map((row) => row.split('\t').length));
  return widths.size > 1 && /\s(?:row|col)span=/i.test(getHtml(event));
}

const joinLines = (text: string) => text.replace(/\s*\n\s*/g, ' ');
