/** The clipboard of the whole page, which only old browsers have. */
interface PageClipboard {
  clipboardData?: { getData(format: 'Text'): string };
}

/** The plain text that a paste brings. */
export function getClipboardData(event: ClipboardEvent): string | undefined {
  const { clipboardData } = globalThis as PageClipboard;
  return clipboardData?.getData('Text') ?? event.clipboardData?.getData('text/plain');
}
