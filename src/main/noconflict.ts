/** Lends the page's libraries to scripts that run beside it, which may bring copies of their own. */
import $ from 'jquery';
import { deepEqual } from '#core/lib/deep-equal';
import deepCopy from '#core/lib/deepCopy';
import { debounce } from '#lib/debounce';

const helpers = { debounce, deepCopy, deepEqual };

declare global {
  interface LumaroNamespace {
    $?: typeof $;
    _?: typeof helpers;
  }
}

export function noConflict(): void {
  globalThis.Lumaro ??= {};
  Object.assign(globalThis.Lumaro, { $, _: helpers });
}
