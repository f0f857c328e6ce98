/** Attributes with rules of their own: `style`, `class`, the hooks, and what the page adds. */
import { type Getter, isConst } from './getters';
import { type HookFunctions, type HookName, hookNames } from './hooks';

export interface ParsedAttribute {
  /** The first text written under the attribute's name. */
  value?: string;
  bindings?: HookFunctions;
}

/** Takes what the element was given for the attribute: a getter or a handler. */
// biome-ignore lint/suspicious/noExplicitAny: each attribute knows the type of its own value.
export type AttributeParser = (value: any) => ParsedAttribute | undefined;

export type StyleValue = string | null | Record<string, string | number | null | undefined>;
export type ClassValue = string | null | Record<string, unknown>;

const parsers = new Map<string, AttributeParser>();

/** Adds an attribute, or replaces the one of the same name. */
export function addCustomAttribute(name: string, parse: AttributeParser): void {
  parsers.set(name, parse);
}

export function customAttribute(name: string): AttributeParser | undefined {
  return parsers.get(name);
}

addCustomAttribute('style', (getter: Getter<StyleValue>) =>
  followText(getter, styleText, (node, text) => node.setAttribute('style', text)),
);
addCustomAttribute('class', (getter: Getter<ClassValue>) =>
  followText(getter, classText, writeClasses),
);
for (const name of hookNames) {
  addCustomAttribute(name, (value) => parseHook(name, value));
}

/** An attribute whose text is read from a getter, and written when it has changed. */
export function followText<Value, Text extends string | undefined>(
  getter: Getter<Value>,
  read: (value: Value) => Text,
  write: (node: Element, text: Text, last: Text) => void,
): ParsedAttribute {
  let last = read(getter());
  if (isConst(getter)) return { value: last };
  return {
    value: last,
    bindings: {
      onUpdate(node) {
        const text = read(getter());
        if (text === last) return;
        write(node, text, last);
        last = text;
      },
    },
  };
}

function styleText(style: StyleValue): string {
  const record = checkRecord('style', style);
  if (typeof record === 'string') return record;
  let text = '';
  for (const name of Object.keys(record)) {
    if (record[name] != null) text += `${text && ';'}${name}:${record[name]}`;
  }
  return text;
}

function classText(classes: ClassValue): string {
  const record = checkRecord('class', classes);
  if (typeof record === 'string') return record;
  let text = '';
  for (const name of Object.keys(record)) {
    if (record[name]) text += `${text && ' '}${name}`;
  }
  return text;
}

function checkRecord<Value extends object>(name: string, value: string | null | Value) {
  if (value === null) return '';
  if (typeof value === 'string' || typeof value === 'object') return value;
  throw new Error(`Unsupported type returned from ${name} getter: ${typeof value}`);
}

function writeClasses(node: Element, text: string, last: string): void {
  const current = node.getAttribute('class') ?? '';
  const kept = current === last ? [] : foreignClasses(current, last);
  node.setAttribute('class', text ? [text, ...kept].join(' ') : kept.join(' '));
}

/** The classes that other code put on the element, such as those of pressing and hovering. */
function foreignClasses(current: string, own: string): string[] {
  const ownNames = new Set(own.split(/\s+/));
  return current.split(/\s+/).filter((name) => name !== '' && !ownNames.has(name));
}

function parseHook(name: HookName, value: unknown): ParsedAttribute {
  if (typeof value !== 'function') {
    throw new Error(`The ${name} attribute expects a function for the value`);
  }
  if (isConst(value)) {
    throw new Error(`The ${name} attribute does not expect a const for the value`);
  }
  return { bindings: { [name]: value } };
}
