/** Oddities at run time: told to the console and to whoever listens, never thrown. */

export type WarningHandler = (warning: Error) => void;

let handlers: WarningHandler[] = [];

export function addWarningHandler(handler: WarningHandler): void {
  handlers.push(handler);
}

/** Removes every registration of the handler. */
export function removeWarningHandler(handler: WarningHandler): void {
  handlers = handlers.filter((other) => other !== handler);
}

export function warn(text: string): void {
  const warning = new Error(text);
  console.warn(warning);
  for (const handler of handlers) handler(warning);
}
