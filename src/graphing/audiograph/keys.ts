/** What the keys do while the audio trace is on. */
import {
  ALT,
  CAPSLOCK,
  CONTROL,
  type KeyInput,
  type KeyName,
  lookup,
  lookupChar,
  SHIFT,
} from '#keys';
import { alert, clear } from '#lib/aria';
import type { AudioGraph } from '../audiograph';

/** A key event of the browser or of the element library. */
export interface KeyPress extends KeyInput {
  /** The key's place on the keyboard. */
  code?: string;
  preventDefault(): void;
  stopPropagation(): void;
}

/**
 * Rules compare char with digits and capital letters. It is looked up apart from name, and either
 * may be undefined.
 */
interface Key {
  name?: KeyName;
  char?: string;
  shift: boolean;
  ctrl: boolean;
  /** Alt or Cmd is held. */
  command: boolean;
  /** No modifier is held. */
  plain: boolean;
}

/** The first rule that fits decides. */
interface Rule {
  /**
   * Gets the trace as well, because a fit may depend on its state, as for S.
   */
  fits(key: Key, audioGraph: AudioGraph): boolean;
  run(audioGraph: AudioGraph, key: Key): void;
}

const sendCommand = (command: string) => (audioGraph: AudioGraph) =>
  audioGraph.controller.dispatch({ type: 'keypad/audio-trace', command });

/**
 * The clearing comes first because a move to another curve enters the trace anew, and what is said
 * then has to stay.
 */
const moveTo = (curve: 'prevCurve' | 'nextCurve') => (audioGraph: AudioGraph) => {
  clear();
  audioGraph.agNavigator[curve]();
};

/**
 * Any held modifier prevents the fit, so a letter that allows one needs a rule of its own, as V
 * does.
 */
const letter = (char: string, run: Rule['run']): Rule => ({
  fits: (key) => key.plain && key.char === char,
  run,
});

/** Both modes know these by key and by letter. */
const isLeft = (key: Key) => (key.plain && key.name === 'Left') || key.char === 'J';
/**
 * Only the named key has to be plain; the letter fits with modifiers, too.
 */
const isRight = (key: Key) => (key.plain && key.name === 'Right') || key.char === 'L';
const isHome = (key: Key) => (key.plain && key.name === 'Home') || key.char === 'U';
const isEnd = (key: Key) => (key.plain && key.name === 'End') || key.char === 'N';
const isTab = (key: Key) => key.name === 'Tab' && !key.shift;
const isShiftTab = (key: Key) => key.name === 'Tab' && key.shift;
const hasOnlyCommand = (key: Key) => key.command && !key.ctrl && !key.shift;
/**
 * Both bounds are included. The length is tested because strings compare character by character:
 * '10' would otherwise lie between '0' and '9'. A missing char becomes empty and fails.
 */
const isDigit = ({ char = '' }: Key, from: string, to: string) =>
  char.length === 1 && char >= from && char <= to;

/**
 * The order matters for the arrows: the point rules take Up and Down with any modifier, so the
 * curve rules must come before them. Cmd+Up goes to another curve, but Ctrl+Up to the previous
 * point.
 */
const traceRules: Rule[] = [
  { fits: (key) => hasOnlyCommand(key) && key.name === 'Up', run: moveTo('prevCurve') },
  { fits: (key) => hasOnlyCommand(key) && key.name === 'Down', run: moveTo('nextCurve') },
  { fits: (key) => isLeft(key) || key.name === 'Up', run: sendCommand('previous-point') },
  { fits: (key) => isRight(key) || key.name === 'Down', run: sendCommand('next-point') },
  {
    // Without the test for command, Alt+Tab and Cmd+Tab would count as steps between points of
    // interest.
    fits: (key) => !key.command && (key.name === 'PageDown' || isTab(key) || key.char === 'I'),
    run: (audioGraph) => audioGraph.reportMove((it) => it.moveToPOI(1)),
  },
  {
    fits: (key) => !key.command && (key.name === 'PageUp' || isShiftTab(key) || key.char === 'K'),
    run: (audioGraph) => audioGraph.reportMove((it) => it.moveToPOI(-1)),
  },
  { fits: isHome, run: (audioGraph) => audioGraph.reportMove((it) => it.firstPoint()) },
  { fits: isEnd, run: (audioGraph) => audioGraph.reportMove((it) => it.lastPoint()) },
  letter('X', (audioGraph) => audioGraph.reportProperty('x')),
  letter('P', (audioGraph) => audioGraph.reportPOICount()),
  letter('Y', (audioGraph) => audioGraph.reportProperty('y')),
  letter('T', (audioGraph) => audioGraph.reportProperty('type')),
  letter('B', (audioGraph) => audioGraph.reportProperty('branch')),
  letter('O', (audioGraph) => audioGraph.reportMove((it) => it.moveToOrigin())),
  letter('H', (audioGraph) => audioGraph.hearGraph()),
  letter('C', (audioGraph) => audioGraph.reportColor()),
  letter('A', (audioGraph) => {
    clear();
    audioGraph.queueAnimatingPoints(true);
    alert();
  }),
  {
    fits: (key) => !key.command && !key.ctrl && isDigit(key, '0', '9'),
    // The key 0 asks for branch 10, since Number('0') is falsy; '3' stays 3.
    run: (audioGraph, key) => audioGraph.hearBranch(Number(key.char) || 10),
  },
  {
    fits: (key) => key.command && isDigit(key, '1', '5'),
    // Speeds are sent counted from 0: Cmd+1 sends 0 and Cmd+5 sends 4.
    run: ({ controller }, { char }) =>
      controller.dispatch({ type: 'set-audio-trace-speed', speed: Number(char) - 1 }),
  },
  {
    fits: (key) => key.char === 'V' && !key.command && !key.ctrl,
    run: (audioGraph, { shift }) => sendCommand(shift ? 'volume-down' : 'volume-up')(audioGraph),
  },
  {
    // While the list is disabled, S fits no rule and so ends the trace like an unknown key.
    fits: (key, { controller }) => key.plain && key.char === 'S' && controller.isListEnabled(),
    run: (audioGraph) => audioGraph.toggleSliderTrace(),
  },
];

const adjust = (
  kind: Parameters<AudioGraph['adjustSlider']>[0],
  fits: (key: Key) => boolean,
): Rule => ({ fits, run: (audioGraph) => audioGraph.adjustSlider(kind) });

const sliderRules: Rule[] = [
  adjust('down', isLeft),
  adjust('up', isRight),
  adjust('bigdown', (key) => key.plain && key.name === 'PageDown'),
  adjust('bigup', (key) => key.plain && key.name === 'PageUp'),
  adjust('next', (key) => !key.command && (key.name === 'Down' || isTab(key) || key.char === 'K')),
  adjust(
    'prev',
    (key) => !key.command && (key.name === 'Up' || isShiftTab(key) || key.char === 'I'),
  ),
  adjust('min', isHome),
  adjust('max', isEnd),
];

export function consume(event: KeyPress) {
  event.preventDefault();
  event.stopPropagation();
}

/** They type nothing, and move nothing. */
const locksAndModifiers: ReadonlySet<KeyName | undefined> = new Set<KeyName | undefined>([
  ALT,
  CAPSLOCK,
  CONTROL,
  SHIFT,
  undefined,
]);

/** A key that neither mode knows ends the trace. What it would do elsewhere was not meant. */
export function handleKeyInTrace(audioGraph: AudioGraph, event: KeyPress) {
  const key = readKey(event);
  // So do the keys for the volume, dead keys and F5.
  if (key.char === undefined && locksAndModifiers.has(key.name)) return;
  if (audioGraph.sliderTraceActive) {
    if (runFirstFit(sliderRules, audioGraph, key)) {
      consume(event);
      return;
    }
    // Runs before the trace rules are tried, so even a key that turns out to be unknown stops the
    // playing sliders.
    audioGraph.stopAnimations();
  }
  const isKnown = runFirstFit(traceRules, audioGraph, key);
  // A plain Q ends the trace and is consumed. Ctrl+Q does neither, which leaves shortcuts to the
  // browser.
  if (!isKnown && key.plain) audioGraph.exitAudioTrace();
  if (isKnown || key.plain) consume(event);
  audioGraph.controller.dispatch({ type: 'render' });
}

/**
 * The result tells whether a rule fitted, not whether its action changed anything: a step past the
 * last slider still counts as known.
 */
function runFirstFit(rules: Rule[], audioGraph: AudioGraph, key: Key): boolean {
  const rule = rules.find(({ fits }) => fits(key, audioGraph));
  rule?.run(audioGraph, key);
  return rule !== undefined;
}

function readKey(event: KeyPress): Key {
  const { altKey = false, ctrlKey: ctrl = false, metaKey = false, shiftKey: shift = false } = event;
  const command = altKey || metaKey;
  // On many keyboards the digits need Shift, which nobody holds who means the key.
  const digit = shift ? undefined : /^Digit(\d)$/.exec(event.code ?? '')?.[1];
  // The digit from the key's place wins over the typed character: on a French layout the unshifted
  // key Digit1 types '&' but counts as '1'. Keys of the number pad do not match the pattern and go
  // through lookupChar.
  return {
    name: lookup(event),
    char: digit ?? lookupChar(event),
    shift,
    ctrl,
    command,
    plain: !command && !ctrl && !shift,
  };
}
