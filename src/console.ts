/** The developer console, silent where it lacks a method. */

type Method =
  | 'log'
  | 'info'
  | 'warn'
  | 'error'
  | 'assert'
  | 'dir'
  | 'clear'
  | 'profile'
  | 'profileEnd'
  | 'time'
  | 'timeEnd'
  | 'group'
  | 'groupCollapsed'
  | 'groupEnd'
  | 'trace';

export const log = wrap('log');
export const info = wrap('info');
export const warn = wrap('warn');
export const error = wrap('error');
export const assert = wrap('assert');
export const dir = wrap('dir');
export const clear = wrap('clear');
export const profile = wrap('profile');
export const profileEnd = wrap('profileEnd');
export const time = wrap('time');
export const timeEnd = wrap('timeEnd');
export const group = wrap('group');
export const groupCollapsed = wrap('groupCollapsed');
export const groupEnd = wrap('groupEnd');
export const trace = wrap('trace');

/** Looks the method up at each call: a page may replace it. */
function wrap(name: Method): (...args: unknown[]) => void {
  const methods = globalThis.console as unknown as Record<Method, (...args: unknown[]) => void>;
  return typeof methods?.[name] === 'function' ? (...args) => methods[name](...args) : () => {};
}
