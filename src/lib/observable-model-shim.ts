/** Observable properties and events for classes that have a base class of their own. */
import { type EventCallback, ObservableModel, type PropertyCallback } from '#observable_model';

/**
 * Subclasses keep their own base and hand the work to a model that they own, which holds the
 * observers.
 */
export class ObservableModelShim {
  model = new ObservableModel();

  setProperty(name: string, value: unknown) {
    // The instance gets the value first, so an observer that the model calls from here already
    // finds it there. A plain assignment would not reach the model.
    (this as Record<string, unknown>)[name] = value;
    this.model.setProperty(name, value);
  }

  observe(spec: string, callback: PropertyCallback) {
    this.model.observe(spec, callback);
  }

  observeAndSync(spec: string, callback: PropertyCallback) {
    this.model.observeAndSync(spec, callback);
  }

  unobserve(spec: string) {
    this.model.unobserve(spec);
  }

  triggerEvent(name: string, payload?: unknown) {
    this.model.triggerEvent(name, payload);
  }

  observeEvent(spec: string, callback: EventCallback) {
    this.model.observeEvent(spec, callback);
  }

  unobserveEvent(spec: string) {
    this.model.unobserveEvent(spec);
  }
}
