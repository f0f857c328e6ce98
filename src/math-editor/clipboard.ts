/**
 * What formulas and results put on the clipboard: their LaTeX as text, marked as ours. The mark tells
 * the 1.250 of a result from that of a German spreadsheet.
 */
const MARK = 'application/x-latex';

export function putLatex(event: ClipboardEvent, latex: string): void {
  event.clipboardData?.setData('text/plain', latex);
  event.clipboardData?.setData(MARK, latex);
}

/** Whether the text on the clipboard was copied from a formula or a result. */
export function holdsLatex(event: ClipboardEvent): boolean {
  return event.clipboardData?.types.includes(MARK) ?? false;
}
