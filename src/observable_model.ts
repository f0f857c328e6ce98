/** A record of named properties that tells its observers what changed, and a channel of events. */
import { warn } from '#console';
import { deepEqual } from '#core/lib/deep-equal';

export type PropertyCallback<Model = ObservableModel> = (name: string, model: Model) => void;
// biome-ignore lint/suspicious/noExplicitAny: each event has a payload of its own.
export type EventCallback = (name: string, payload: any) => void;
export type Comparator = (oldValue: unknown, newValue: unknown) => boolean;

interface Observer {
  namespace: string | undefined;
  callback: (name: string, argument: unknown) => void;
}
type Observers = Map<string, Observer[]>;
// biome-ignore lint/suspicious/noExplicitAny: a model that names no record of its own takes anything.
type AnyProperties = Record<string, any>;

// Two pages, or two copies of this script on one page, must never give the same identifier.
const guidStart = `guid_${Math.round(Math.random() * 1_000_000)}_${Date.now()}_`;
let modelCount = 0;

/** A subclass may name the record of its properties, and then has them checked. */
export class ObservableModel<Properties extends object = AnyProperties> {
  __observers!: Observers;
  __eventObservers!: Observers;
  __oldProperties!: Map<string, unknown>;
  __propertyComparators!: Map<string, Comparator>;
  guid!: string;

  constructor() {
    this.init();
  }

  init() {
    this.__observers = new Map();
    this.__eventObservers = new Map();
    this.__oldProperties = new Map();
    this.__propertyComparators = new Map();
    modelCount += 1;
    this.guid = guidStart + modelCount;
  }

  getProperty<K extends string & keyof Properties>(name: K): Properties[K] {
    return (this as unknown as Properties)[name];
  }

  /** The value before the last change that notified. */
  getOldProperty<K extends string & keyof Properties>(name: K): Properties[K] | undefined {
    return this.__oldProperties.get(name) as Properties[K] | undefined;
  }

  /** Always stores the value, but notifies only if it is not equal to the former one. */
  setProperty<K extends string & keyof Properties>(name: K, value: Properties[K]) {
    const properties = this as unknown as Properties;
    const oldValue = properties[name];
    properties[name] = value;
    const isEqual = this.__propertyComparators.get(name) ?? deepEqual;
    if (isEqual(oldValue, value)) return;
    this.__oldProperties.set(name, oldValue);
    this.notifyPropertyChange(name);
  }

  setProperties(properties: Partial<Properties>) {
    for (const name of Object.keys(properties) as (string & keyof Properties)[]) {
      this.setProperty(name, properties[name] as Properties[typeof name]);
    }
  }

  /** Replaces the deep comparison of one property. */
  setPropertyComparator(name: string, comparator: Comparator) {
    this.__propertyComparators.set(name, comparator);
  }

  notifyPropertyChange(name: string) {
    this.__callObservers(this.__observers, name, this);
  }

  /** Observes properties, such as "width height" or, to remove them together, "width.panel". */
  observe(spec: string, callback: PropertyCallback<this>) {
    this.__addObservers(this.__observers, spec, callback as Observer['callback']);
  }

  /** Removes observers by name ("width"), by name and namespace, or by namespace (".panel"). */
  unobserve(spec: string) {
    this.__removeObservers(this.__observers, spec);
  }

  observeAndSync(spec: string, callback: PropertyCallback<this>) {
    this.observe(spec, callback);
    if (typeof callback !== 'function') return;
    for (const { name } of parseSpec(spec)) {
      if (Object.hasOwn(this, name)) callback(name, this);
    }
  }

  triggerEvent(name: string, payload?: unknown) {
    this.__callObservers(this.__eventObservers, name, payload);
  }

  observeEvent(spec: string, callback: EventCallback) {
    this.__addObservers(this.__eventObservers, spec, callback);
  }

  unobserveEvent(spec: string) {
    this.__removeObservers(this.__eventObservers, spec);
  }

  unobserveAll() {
    this.__observers.clear();
    this.__eventObservers.clear();
  }

  private __callObservers(map: Observers, name: string, argument: unknown) {
    // A removal replaces the list, so this pass still reaches everyone who was in it.
    for (const { callback } of map.get(name) ?? []) callback(name, argument);
  }

  private __addObservers(map: Observers, spec: string, callback: Observer['callback']) {
    if (typeof callback !== 'function') {
      warn(`Cannot observe "${spec}" with a callback that is no function.`);
      return;
    }
    for (const { name, namespace } of parseSpec(spec)) {
      if (name === '') throw new Error('Must supply a property to observe');
      const observers = map.get(name);
      if (observers) observers.push({ namespace, callback });
      else map.set(name, [{ namespace, callback }]);
    }
  }

  private __removeObservers(map: Observers, spec: string) {
    for (const { name, namespace } of parseSpec(spec)) {
      const names = name === '' ? [...map.keys()] : [name];
      for (const each of names) {
        const observers = map.get(each);
        if (!observers || (name === '' && namespace === undefined)) continue;
        const staying = (it: Observer) => namespace !== undefined && it.namespace !== namespace;
        map.set(each, observers.filter(staying));
      }
    }
  }
}

/** Hosts may leave it out. */
function parseSpec(spec: string | undefined) {
  const entries = String(spec ?? '').split(' ');
  return entries.map((entry) => {
    const [name, namespace] = entry.split('.') as [string, string | undefined];
    return { name, namespace };
  });
}
