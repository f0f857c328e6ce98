/** The HTML that comes with a paste: a piece of a web page or a document, made by anyone. */

/** Browsers repeat what is left open of these in each paragraph, and take long for nested details and for options. */
const COSTLY =
  /(?<=<\/?)(?:[abisu]|big|code|details|em|font|nobr|option|small|strike|strong|tt)(?=[\s/>])/gi;
/** How long a paste may take, in milliseconds: some pages are made to take minutes. A long chat takes a slow phone 400. */
const LONGEST = 500;
const STEP = 1000;
/** Hints that are closed: the plain text has only their headings. */
const CLOSED = /<details(?=[\s>])(?![^<>]*\sopen)/gi;
/** Some pages draw with elements that are named as in MathML. These also have the same content. */
const NAMED_AS_MATHML = /(?<=<\/?)mjx-(?=m(?:[ino]|t\w+)\b)/g;

let end = 0;
/** Begins a paste, of which all parts share the time. */
export function startClock(): void {
  end = performance.now() + LONGEST;
}
export const isLate = () => performance.now() > end;

export const getHtml = (event: ClipboardEvent) => event.clipboardData?.getData('text/html') ?? '';

/** Whether a paste comes from a spreadsheet, or from a table of a web page. */
export function isFromTable(event: ClipboardEvent): boolean {
  return /<td|data-sheets-/.test(getHtml(event));
}

/** The elements of a page, of which nothing runs or loads. Nothing where the clock has run out. */
export function readPage(html: string): HTMLElement | undefined {
  const lean = html
    .replace(CLOSED, '<span hidden')
    .replace(COSTLY, 'span')
    .replace(NAMED_AS_MATHML, '');
  const page = document.implementation.createHTMLDocument();
  page.open();
  for (let at = 0; at < lean.length; at += STEP) {
    if (isLate()) return undefined;
    page.write(lean.slice(at, at + STEP));
  }
  page.close();
  for (const it of page.querySelectorAll('annotation, select, style')) it.textContent = '';
  for (const it of page.querySelectorAll('[hidden]'))
    it.replaceChildren(it.firstElementChild ?? '');
  for (const it of page.querySelectorAll('img')) it.textContent = it.alt;
  if (html.includes('-webkit-')) dropCutFormula(page.body);
  return page.body;
}

/** Chromium leaves out the first signs of a selection where these are no text, unless they are in a table. */
function dropCutFormula(page: HTMLElement): void {
  const first = page.querySelector('mjx-math') ?? page;
  const start = page.ownerDocument.createRange();
  start.setEndBefore(first);
  if (!first.closest('table') && /^[\r\n]*$/.test(`${start}${first.textContent}`))
    first.textContent = '';
}

/** Its link ends with a number, "#cite_note-3", unlike those that explain an exponent. */
export function isFootnote(node: Element): boolean {
  const link = node.matches('sup') && (node.closest('[href]') ?? node.querySelector('[href]'));
  if (!link || link.textContent !== node.textContent) return false;
  return /#[^#]*\d$/.test(link.getAttribute('href') ?? '');
}
