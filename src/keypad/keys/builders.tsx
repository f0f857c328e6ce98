/** The kinds of keys. Each turns what is special about a key into a function that builds its button. */
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import type { LMRElement, LMRView } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { KeypadButton, type KeyStyle } from '../btn';
import { labels } from './labels';

export type AudioTraceCommand =
  | 'on'
  | 'off'
  | 'hear-graph'
  | 'stop-graph'
  | 'volume-down'
  | 'volume-up'
  | 'speed-down'
  | 'speed-up'
  | 'previous-point'
  | 'next-point'
  | 'previous-poi'
  | 'next-poi'
  | 'previous-curve'
  | 'next-curve'
  | 'describe-point'
  | 'describe-curve'
  | 'keyboard-shortcuts';

/** What keys ask of the controller of the view that holds them. */
export type KeypadAction =
  | { type: 'keypad/type-text'; text: string }
  | { type: 'keypad/press-key'; key: 'Enter' | 'Left' | 'Right' | 'Backspace' }
  /** A command of the math-field commands. */
  | { type: 'keypad/custom-command'; command: string }
  | { type: 'keypad/shift' }
  | { type: 'keypad/123' }
  | { type: 'keypad/abc' }
  | { type: 'keypad/audio-trace'; command: AudioTraceCommand };

type Dispatch = (action: KeypadAction) => void;
type Lookup = (key: string, vars?: MessageVars) => string;

/** A view that holds keys. */
export interface KeyHolder {
  dispatch: Dispatch;
  s: Lookup;
}

/** How one keypad places a key. Functions are asked at every update. */
export interface KeyOptions {
  /** The key's share of the row, 1 unless given. */
  colspan?: number | (() => number);
  style?: KeyStyle;
  /** Only `shift` can be active. */
  active?: boolean | (() => boolean);
  /** Only the keys of the audio trace can be disabled. */
  disabled?: boolean | (() => boolean);
}

export type KeyBuilder = (
  name: string,
  dispatch: Dispatch,
  options: KeyOptions,
  s: Lookup,
) => LMRElement | LMRView;

/** What is special about a key. */
interface KeyParts {
  action: KeypadAction;
  content: LMRElement | LMRView | string;
  /** The key's name unless given. */
  command?: string;
  /** What the key says when it has no message; its command unless given. */
  spoken?: string;
  active?: KeyOptions['active'];
  disabled?: KeyOptions['disabled'];
  /** The key is one share of its row wide, whatever the keypad says. */
  hasFixedWidth?: boolean;
  repeats?: boolean;
}

function key(describe: (name: string, options: KeyOptions, s: Lookup) => KeyParts): KeyBuilder {
  return (name, dispatch, options, s) => {
    const parts = describe(name, options, s);
    const command = parts.command ?? name;
    const message = labels.get(name);
    return (
      <KeypadButton
        command={command}
        ariaLabel={message ? () => s(message) : (parts.spoken ?? command)}
        colspan={parts.hasFixedWidth ? undefined : (options.colspan ?? 1)}
        style={options.style ?? 'default'}
        active={parts.active}
        disabled={parts.disabled}
        repeats={parts.repeats}
        onTap={() => dispatch(parts.action)}
      >
        {parts.content}
      </KeypadButton>
    );
  };
}

/** Types its name and shows it typeset, unless it is given other texts. */
export function typedKey({ typedText, content }: { typedText?: string; content?: string } = {}) {
  return key((name) => ({ action: type(typedText ?? name), content: typeset(content ?? name) }));
}

/** Shows its name as it is: in LaTeX it would have a meaning. */
export const textKey = key((name) => ({
  action: type(name),
  content: <span class="lmr-math-mode">{name}</span>,
}));

export const functionKey = key((name) => ({ action: type(`${name}(`), content: typeset(name) }));

/** Runs one of the math-field commands. */
export function commandKey(command: string, content: string): KeyBuilder {
  return key(() => ({
    action: { type: 'keypad/custom-command', command },
    content: typeset(content),
    command,
  }));
}

/**
 * Shows two symbols and types the one on its side; the other one is grey. The key of the other side
 * stands in the same place while shift is on.
 */
export function eitherOrKey(
  side: 'left' | 'right',
  pair: [string, string],
  typedText = side === 'left' ? pair[0] : pair[1],
): KeyBuilder {
  return key(() => ({
    action: type(typedText),
    content: renderPair(side, pair),
    command: typedText,
  }));
}

/** Shows a message, whose id ends with the key's name. */
export function audioTraceCommandKey(command: AudioTraceCommand): KeyBuilder {
  return key((name, _options, s) => ({
    action: { type: 'keypad/audio-trace', command },
    content: <span>{() => s(`graphing-calculator-button-keypad-${name}`) || name}</span>,
    command,
    spoken: name,
  }));
}

/** Moves along the traced curves, or changes how they sound. */
export function audioNavigationKey(icon: string, hasFixedWidth = false): KeyBuilder {
  return key((name, { disabled = false }) => ({
    action: { type: 'keypad/audio-trace', command: name as AudioTraceCommand },
    content: (
      <span class="lmr-button-icon lmr-icon-only">
        <i class={icon} />
      </span>
    ),
    disabled,
    hasFixedWidth,
  }));
}

export function iconKey(icon: string, action: KeypadAction): KeyBuilder {
  return key(() => ({ action, content: <i class={icon} /> }));
}

/** Like the keys of a keyboard that edit a text, it acts on while it is held. */
export function editingKey(icon: string, pressed: 'Left' | 'Right' | 'Backspace'): KeyBuilder {
  return key(() => ({
    action: { type: 'keypad/press-key', key: pressed },
    content: <i class={icon} />,
    repeats: true,
  }));
}

export function wordKey(word: string, action: KeypadAction): KeyBuilder {
  return key(() => ({ action, content: word }));
}

/** The only key that can be active. */
export const shiftKey = key((_name, { active = false }) => ({
  action: { type: 'keypad/shift' },
  content: <i class="lmr-icon-shift" />,
  active,
}));

function type(text: string): KeypadAction {
  return { type: 'keypad/type-text', text };
}

function typeset(latex: string) {
  return (
    <StaticMathView config={{}} latex={latex}>
      <span />
    </StaticMathView>
  );
}

function renderPair(side: 'left' | 'right', [left, right]: [string, string]) {
  // In LaTeX a brace or a bracket alone is nothing.
  const isPlain = left === '{' || left === '[';
  const show = (symbol: string) => (isPlain ? symbol : typeset(symbol));
  const grey = (symbol: string) => <span class="lmr-other-symbol">{show(symbol)}</span>;
  return (
    <span class={{ 'lmr-either-or-btn': true, 'lmr-math-mode': isPlain }}>
      {side === 'left' ? show(left) : grey(left)}
      {isPlain ? '\u00a0' : ''}
      {side === 'right' ? show(right) : grey(right)}
    </span>
  );
}
