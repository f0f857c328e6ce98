/**
 * Marks on events that tell outer listeners that an inner one has dealt with them.
 *
 * A mark lies on the browser's own event: every event object made from it shows the same marks. The
 * functions are for browser events; the objects of the element library have them as methods.
 */
import $ from 'jquery';

declare global {
  namespace JQuery {
    interface Event {
      handle(key?: string): void;
      /** Without a key, an event from inside an element with the attribute `handleEvent` counts too. */
      wasHandled(key?: string): boolean;
      /** Noted by events that outlive their target: what one of their listeners removes. */
      handlingElement?: Element | null;
    }
  }
}

const defaultKey = '_*_';
const marks = new WeakMap<Event, Set<string>>();

export function handle(event: Event, key = defaultKey): void {
  const keys = marks.get(event) ?? new Set();
  marks.set(event, keys.add(key));
}

export function wasHandled(event: Event, key = defaultKey): boolean {
  return hasMark(event, key) || (key === defaultKey && isHandledInside(event));
}

$.Event.prototype.handle = function (this: JQuery.TriggeredEvent, key?: string) {
  if (this.originalEvent) handle(this.originalEvent, key);
};

$.Event.prototype.wasHandled = function (this: JQuery.TriggeredEvent, key = defaultKey) {
  return hasMark(this.originalEvent, key) || (key === defaultKey && isHandledInside(this));
};

function hasMark(event: Event | undefined, key: string): boolean {
  return event !== undefined && marks.get(event)?.has(key) === true;
}

/** The innermost element around the target that says whether it handles all events. */
export function findHandlingElement(target: unknown): Element | null {
  return target instanceof Element ? target.closest('[handleEvent]') : null;
}

/** Whether an element between the target and the listening element handles all events. */
function isHandledInside(event: Event | JQuery.TriggeredEvent) {
  const { target, currentTarget } = event;
  const noted = 'handlingElement' in event ? event.handlingElement : undefined;
  const handler = noted === undefined ? findHandlingElement(target) : noted;
  return (
    handler !== null && handler !== currentTarget && handler.getAttribute('handleEvent') !== 'false'
  );
}
