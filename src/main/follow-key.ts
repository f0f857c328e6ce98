/** Leads the focus where a key leads from the focused control. */
import { findWay } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import type GraphingController from '#main/controller';

/** Whether the key leads anywhere. Otherwise it is left to the control and to the page. */
export function followKey(
  controller: GraphingController,
  key: string,
  event?: Pick<Event, 'preventDefault'>,
): boolean {
  const target = findWay(controller, key);
  if (!target) return false;
  // Otherwise the browser would also press the key in the field that has the focus by then.
  event?.preventDefault();
  if (target === 'list') controller.dispatch({ type: 'on-special-key-pressed', key });
  else {
    const location = target === 'nowhere' ? undefined : target;
    controller.dispatch({ type: 'set-focus-location', location });
  }
  return true;
}

/** To be called with every key, after the focused control has had it. */
export function followTab(controller: GraphingController, event: JQuery.KeyDownEvent): boolean {
  const { altKey, ctrlKey, metaKey, shiftKey } = event;
  const isTab = lookup(event) === 'Tab' && !altKey && !ctrlKey && !metaKey;
  // In a formula, the key may have led out of a fraction.
  if (!isTab || event.isDefaultPrevented()) return false;
  if (!followKey(controller, shiftKey ? 'TabBack' : 'TabOn', event)) return false;
  event.stopPropagation();
  return true;
}
