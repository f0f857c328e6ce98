/** Everything that can be asked of a basic calculator. */
import type { KeypadAction } from '#keypad/keys';
import type { BrailleMode } from '#lib/vesko-helpers';
import type { GivenBasicState } from '../model';
import type { BasicOptions } from './options';

/** Where an undo came from. Only after the shortcut does the restored focus count. */
export type UndoSource = 'keyboard-shortcut' | 'button-keyboard' | 'button-tap' | 'api';

/** The views have to be updated; an undo step was taken, or undone. */
export type BasicEvent = 'render' | 'change';

export type BasicAction =
  | Exclude<KeypadAction, { type: 'keypad/press-key' }>
  /** Also keys of the keyboard, with their event: "Ctrl-Left", "Escape". */
  | { type: 'keypad/press-key'; key: string; evt?: KeyboardEvent }
  // Lines
  | { type: 'update-latex'; id: string; latex: string }
  | { type: 'update-latex-from-braille'; id: string; latex: string; braille: string }
  | { type: 'toggle-fraction-evaluation'; id: string }
  | { type: 'insert-blank-expression' }
  | { type: 'backspace-from-braille' }
  | { type: 'insert-lines'; latexes: string[] }
  | { type: 'clear' }
  | { type: 'set-blank'; opts: { allowUndo: boolean } }
  | { type: 'set-state-from-api'; state: GivenBasicState | string; opts: { allowUndo: boolean } }
  // Focus
  | { type: 'focusin' | 'focusout'; id: string }
  | { type: 'focus-first-expression' | 'focus-last-expression' }
  | { type: 'focus-prev-expression' | 'focus-next-expression' }
  // Undo
  | { type: 'undo' | 'redo'; source: UndoSource }
  | { type: 'clear-history' }
  // Keypad
  | { type: 'main' | 'ABC' | 'functions' }
  | { type: 'degrees' }
  // Settings
  | { type: 'update-options'; options: Partial<BasicOptions> }
  | { type: 'update-degree-mode'; mode: boolean }
  | { type: 'update-font-size'; size: number | string }
  | { type: 'update-inverted-colors'; mode: boolean }
  | { type: 'update-background-color' | 'update-text-color'; color: string }
  | { type: 'update-projector-mode'; mode: boolean }
  | { type: 'update-cap-expression-size'; mode: boolean }
  | { type: 'update-decimal-to-fraction'; mode: boolean }
  | { type: 'update-language'; language: string }
  | { type: 'set-braille-mode'; mode: BrailleMode }
  | { type: 'set-six-key-input'; mode: boolean }
  | { type: 'set-braille-controls'; value: boolean }
  | { type: 'set-braille-expression-download'; mode: boolean }
  | { type: 'set-replace-comma-with-10-exp'; replace: boolean }
  | { type: 'set-replace-round-with-reciprocal'; replace: boolean }
  | { type: 'set-typing-asterisk-writes-times-symbol'; mode: boolean }
  | { type: 'enable-settings-menu' | 'disable-settings-menu' }
  | { type: 'toggle-settings-menu' | 'close-settings-menu' }
  // The page
  | { type: 'render' }
  | { type: 'ui/container-resized'; size: { width: number; height: number } };
