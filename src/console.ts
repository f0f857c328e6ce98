/** The developer console. Each call looks its method up, since a page may replace it. */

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

function wrap(name: keyof Console): (...args: unknown[]) => void {
  return (...args) => (console[name] as (...args: unknown[]) => void)(...args);
}
