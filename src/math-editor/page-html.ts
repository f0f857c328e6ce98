/** The HTML that comes with a paste: a piece of a web page or a document, made by anyone. */

/** Browsers repeat what is left open of these in each paragraph, and take long for nested details. */
const COSTLY =
  /(?<=<\/?)(?:[abisu]|big|code|details|em|font|nobr|small|strike|strong|tt)(?=[\s/>])/gi;
/** How long a page may take, in milliseconds: some are made to take minutes. A long chat takes a slow phone 150. */
const LONGEST = 400;
const STEP = 1000;

export const getHtml = (event: ClipboardEvent) => event.clipboardData?.getData('text/html') ?? '';

/** Whether a paste comes from a spreadsheet, or from a table of a web page. */
export function isFromTable(event: ClipboardEvent): boolean {
  return /<td|data-sheets-/.test(getHtml(event));
}

/** The elements of a page, of which nothing runs or loads. */
export function readPage(html: string): HTMLElement | undefined {
  const lean = html.replace(COSTLY, 'span');
  const page = document.implementation.createHTMLDocument();
  const end = performance.now() + LONGEST;
  page.open();
  for (let at = 0; at < lean.length; at += STEP) {
    if (performance.now() > end) return undefined;
    page.write(lean.slice(at, at + STEP));
  }
  page.close();
  for (const it of page.querySelectorAll('annotation, style')) it.remove();
  for (const it of page.querySelectorAll('img')) it.textContent = it.alt;
  return page.body;
}

/** Its link ends with a number, "#cite_note-3", unlike those that explain an exponent. */
export function isFootnote(node: Element): boolean {
  const link = node.matches('sup') && (node.closest('[href]') ?? node.querySelector('[href]'));
  if (!link || link.textContent !== node.textContent) return false;
  return /#[^#]*\d$/.test(link.getAttribute('href') ?? '');
}
