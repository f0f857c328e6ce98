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

addCustomAttribute('style', parseStyle);
addCustomAttribute('class', parseClass);
for (const name of hookNames) {
  addCustomAttribute(name, (value) => parseHook(name, value));
}

function parseStyle(getter: Getter<StyleValue>): ParsedAttribute {
  let last = styleText(getter());
  if (isConst(getter)) return { value: last };
  return {
    value: last,
    bindings: {
      onUpdate(node) {
        const text = styleText(getter());
        if (text === last) return;
        last = text;
        node.setAttribute('style', text);
      },
    },
  };
}

function styleText(value: StyleValue): string {
  if (typeof value === 'string') return value;
  if (value === null) return '';
  if (typeof value !== 'object') {
    throw new Error(`Unsupported type returned from style getter: ${typeof value}`);
  }
  let text = '';
  for (const name of Object.keys(value)) {
    if (value[name] == null) continue;
    text += `${text && ';'}${name}:${value[name]}`;
  }
  return text;
}

function parseClass(getter: Getter<ClassValue>): ParsedAttribute {
  let last = classText(getter());
  if (isConst(getter)) return { value: last };
  return {
    value: last,
    bindings: {
      onUpdate(node) {
        const text = classText(getter());
        if (text === last) return;
        const current = node.getAttribute('class') ?? '';
        const kept = current === last ? [] : foreignClasses(current, last);
        node.setAttribute('class', text ? [text, ...kept].join(' ') : kept.join(' '));
        last = text;
      },
    },
  };
}

function classText(value: ClassValue): string {
  if (typeof value === 'string') return value;
  if (value === null) return '';
  if (typeof value !== 'object') {
    throw new Error(`Unsupported type returned from class getter: ${typeof value}`);
  }
  let text = '';
  for (const name of Object.keys(value)) {
    if (value[name]) text += `${text && ' '}${name}`;
  }
  return text;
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
