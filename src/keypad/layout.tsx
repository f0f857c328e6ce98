/** Keypads as tables of the keys that they show: `[['shift', 2], 'x', 'y', 'gap', 'enter']` is a row. */
import type { LMRElement, LMRView } from '#lmrview';
import type { KeyStyle } from './btn';
import { Keypad } from './keypad';
import { type KeyHolder, type KeyName, type KeyOptions, spacer, view } from './keys';
import { KeypadRow } from './row';

const gaps = {
  /** Between blocks of keys. */
  gap: 'lmr-partition-placeholder',
  /** Half a key, at the ends of a shorter row. */
  half: 'lmr-half-width-placeholder',
};

/** What stands in a row. */
type Place =
  | KeyName
  | [name: KeyName, colspan: number, options?: KeyOptions]
  | keyof typeof gaps
  /** A gap as wide as so many keys. */
  | number
  /** Made by the keypad itself. */
  | LMRElement
  | LMRView;

export type KeypadRows = readonly (readonly Place[])[];

interface KeypadView extends KeyHolder {
  props: { controller: () => unknown };
}

export function renderKeypad(holder: KeypadView, rows: KeypadRows) {
  const render = (place: Place) => {
    if (typeof place === 'number') return spacer(place);
    if (place === 'gap' || place === 'half') return <div class={gaps[place]} />;
    if (typeof place !== 'string' && !Array.isArray(place)) return place;
    const [name, colspan, options] = typeof place === 'string' ? [place] : place;
    return view(holder, name, { style: usualStyle(name), colspan, ...options });
  };
  return (
    <Keypad controller={holder.props.controller}>
      {rows.map((places) => (
        <KeypadRow>{places.map(render)}</KeypadRow>
      ))}
    </Keypad>
  );
}

/** Digits, layout switches and editing keys are darker. */
function usualStyle(name: KeyName): KeyStyle {
  if (name === 'enter') return 'blue';
  return /^(\d+|\.|shift|left|right|backspace)$/.test(name) ? 'highlight' : 'default';
}

const otherKeys: Partial<Record<string, KeyName>> = {
  theta: 'tau',
  a_b: 'a^b',
  '{': '(',
  '}': ')',
  '!%_left': '!%_right',
  '[]_left': '[]_right',
  '{}_left': '{}_right',
  '~:_left': '~:_right',
  ",'_left": ",'_right",
};

/** The keys that take the places of others while shift is on: capitals, and some more. */
export function shifted(rows: KeypadRows): KeypadRows {
  const shift = (place: Place) => {
    if (typeof place !== 'string') return place;
    return /^[a-z]$/.test(place) ? (place.toUpperCase() as KeyName) : (otherKeys[place] ?? place);
  };
  return rows.map((places) => places.map(shift));
}
