/** Finds the targets of tours, and remembers by what selectors: a report of a missing one names them. */
import $ from 'jquery';

const selectors = new WeakMap<JQuery, string>();

/**
 * Looks on the whole page, or inside elements found before. A row that has scrolled out of view has
 * no parts: it stands for them.
 */
export function select(selector: string, within?: JQuery): JQuery {
  if (within?.is('.lmr-shell')) return within;
  const found: JQuery = within ? within.find(selector) : $(selector);
  const outer = within ? `${describeSelection(within)} ` : '';
  return rememberSelection(found, (outer + selector).trim());
}

export function rememberSelection(found: JQuery, selector: string): JQuery {
  selectors.set(found, selector);
  return found;
}

export function describeSelection(found: JQuery): string {
  return selectors.get(found) ?? '';
}
