/** Takes the focus into a part of the page, keeps the Tab key inside, and gives the focus back. */
import $ from 'jquery';
import { lookup, TAB } from '#keys';

const focusable = 'input, select, textarea, button, [tabindex="0"], a[href]';

/** For a dialog that opens: what is typed must not go into the graph below. */
export function takeFocus(dialog: HTMLElement): void {
  if (dialog.contains(document.activeElement)) return;
  dialog.tabIndex = -1;
  dialog.focus();
}

/** For a dialog that has closed, with what had the focus before it. */
export function giveFocusBack(opener: Element | null): void {
  const { activeElement, body } = document;
  const isFree = activeElement === null || activeElement === body;
  if (isFree && opener !== body) (opener as HTMLElement | null)?.focus();
}

export function createRestrictFocusHandler(selector: string): (event: KeyboardEvent) => void {
  return (event) => {
    if (lookup(event) !== TAB) return;
    const elements = getFocusableElements($(selector));
    if (elements.length === 0) return;
    const position = elements.indexOf(document.activeElement as HTMLElement);
    const last = elements.length - 1;
    if (event.shiftKey && position === 0) {
      event.preventDefault();
      elements[last].focus();
    } else if (position === -1 || (!event.shiftKey && position === last)) {
      event.preventDefault();
      elements[0].focus();
    }
  };
}

/** What Tab reaches inside the elements, in the order of the document. */
export function getFocusableElements(containers: JQuery): HTMLElement[] {
  return containers
    .find(focusable)
    .filter(':visible')
    .not(':disabled, [tabindex="-1"], [aria-hidden="true"], [aria-disabled="true"]')
    .toArray();
}
