/**
 * Marks on events that tell outer listeners that an inner one has dealt with them.
 *
 * A mark lies on the browser's own event: every event object made from it shows the same marks.
 */
import $ from 'jquery';

declare global {
  namespace JQuery {
    interface Event {
      handle(key?: string): void;
      /** Without a key, an event from inside an element with the attribute `handleEvent` counts too. */
      wasHandled(key?: string): boolean;
    }
  }
}

const defaultKey = '_*_';
const marks = new WeakMap<Event, Set<string>>();

$.Event.prototype.handle = function (this: JQuery.TriggeredEvent, key = defaultKey) {
  const native = this.originalEvent;
  if (!native) return;
  const keys = marks.get(native) ?? new Set();
  marks.set(native, keys.add(key));
};

$.Event.prototype.wasHandled = function (this: JQuery.TriggeredEvent, key = defaultKey) {
  if (this.originalEvent && marks.get(this.originalEvent)?.has(key)) return true;
  if (key !== defaultKey || !(this.target instanceof Element)) return false;
  const handler = this.target.closest('[handleEvent]');
  return (
    handler !== null &&
    handler !== this.currentTarget &&
    handler.getAttribute('handleEvent') !== 'false'
  );
};
