/**
 * The keys of all keypads. A keypad places a key by its name and says how wide it is and what it
 * looks like; all else is in the table. Keys never touch a math field: they tell the controller of
 * the view that holds them what to do.
 */
import type { LMRElement, LMRView } from '#lmrview';
import type { KeyHolder, KeyOptions } from './keys/builders';
import { type KeyName, table } from './keys/table';
import { refuseUnknownName } from './unknown-name';

export type { AudioTraceCommand, KeyHolder, KeyOptions, KeypadAction } from './keys/builders';
export type { KeyName } from './keys/table';

const builders = new Map(Object.entries(table));

/** The button of a key: `view(this, 'enter', { style: 'blue', colspan: 2 })`. */
export function view(
  { dispatch, s }: KeyHolder,
  name: KeyName,
  options: KeyOptions = {},
): LMRElement | LMRView | undefined {
  const build = builders.get(name);
  return build ? build(name, dispatch, options, s) : refuseUnknownName('key', name);
}

/** Several keys that look alike, side by side. */
export function views(holder: KeyHolder, names: readonly KeyName[], options?: KeyOptions) {
  return names.map((name) => view(holder, name, options));
}

/** A gap, as wide as so many keys. */
export function spacer(share = 1) {
  return <div style={`flex-grow:${share}`} />;
}
