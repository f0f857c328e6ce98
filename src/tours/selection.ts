/** Finds the targets of tours, and remembers by what selectors: a report of a missing one names them. */
import $ from 'jquery';

const selectors = new WeakMap<JQuery, string>();

/** Looks on the whole page, or inside elements found before. */
export function select(selector: string, within?: JQuery): JQuery {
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
