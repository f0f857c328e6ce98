/** Handlers of the keypad on the screen. Its keys act on the math field that has the focus. */
import { navigateTableByKey } from '#graphing-calc/actions/keyboard';
import { showItem, updateLayout } from '#graphing-calc/actions/list-operations';
import { addFocusForKeypad } from '#graphing-calc/models/focus';
import { execute } from '#keypad/math-field-commands';
import type { MathField } from '#lib/math-field';
import MathFieldView from '#lmrview-helpers/math-field-view';
import type GraphingController from '#main/controller';
import { getShiftedLayoutForCurrentLayout } from '#main/layout-model';
import type { KeypadLayout } from './actions';
import { handleAudioTraceCommand, setAudioTraceSpeed } from './audio-trace';
import type { Handlers } from './handlers';
import { hasRoomForTrace } from './layout';

/**
 * Both values change in one update, so a switch of layout also closes the functions popover.
 * Whether the keypad is minimized is not touched here; callers that want that changed do it first.
 */
function showLayout(controller: GraphingController, keypadLayout: KeypadLayout) {
  updateLayout(controller, { keypadLayout, keypadFunctionsOpen: false });
}

/** The field reports what became of it as an action of its own, after this one. */
function actOnFocusedField(controller: GraphingController, act: (field: MathField) => void) {
  // The popover closes even when no field turns out to have the focus.
  updateLayout(controller, { keypadFunctionsOpen: false });
  controller.runAfterDispatch(() => {
    // The field is looked up when the callback runs and not when the key is pressed, so a focus
    // that moved during the dispatch counts. Without a focused field the key does nothing.
    const field = MathFieldView.getFocusedMathField();
    if (field) act(field);
  });
}

export const keypadActions = {
  'keypad/type-text'(controller, { text }) {
    actOnFocusedField(controller, (field) => {
      // The text goes in whole or not at all: the size cap is checked before anything is typed.
      if (!MathFieldView.canAcceptText(field, controller.getCapExpressionSize(), text)) return;
      field.typedText(text);
      // The edit came from code and not from the user's own typing, so the change has to be
      // reported by hand.
      MathFieldView.simulateUserChangedLatex(field);
    });
  },
  'keypad/press-key'(controller, { key }) {
    const { focusLocation } = controller;
    // A computed cell has no field, but keys lead on from it.
    if (focusLocation?.type === 'table' && !MathFieldView.getFocusedMathField()) {
      // This path does not go through actOnFocusedField, so it closes the popover itself.
      updateLayout(controller, { keypadFunctionsOpen: false });
      navigateTableByKey(controller, focusLocation.id, key);
      return;
    }
    actOnFocusedField(controller, (field) => MathFieldView.simulateKeypress(field, key));
  },
  'keypad/custom-command'(controller, { command }) {
    actOnFocusedField(controller, (field) => {
      execute(field, command);
      MathFieldView.simulateUserChangedLatex(field);
    });
  },

  'keypad/shift'(controller) {
    showLayout(controller, getShiftedLayoutForCurrentLayout(controller.getKeypadLayout()));
  },
  'keypad/123'(controller) {
    if (controller.getKeypadLayout() === 'audio') {
      // Leaving the audio keys restores what 'keypad/audio' stored, and false if nothing was
      // stored. From other layouts the minimized state is left alone.
      const { keypadMinimizedBeforeTrace = false } = controller.layoutModel;
      updateLayout(controller, { keypadMinimized: keypadMinimizedBeforeTrace });
    }
    showLayout(controller, 'mainNumbers');
  },
  'keypad/abc'(controller) {
    showLayout(controller, controller.isQwertyKeyboardEnabled() ? 'letters' : 'noQwertyLetters');
  },
  'keypad/audio'(controller) {
    const { keypadMinimized, keypadLayout } = controller.layoutModel;
    // A second press must not store the state again, or the one from before the trace would be
    // lost.
    if (keypadLayout === 'audio') return;
    // A minimized keypad opens only where the middle of the graph paper stays visible above it. An
    // open one stays open, as keypadMinimized is then false whatever the room.
    updateLayout(controller, {
      keypadMinimized: keypadMinimized && !hasRoomForTrace(controller),
      keypadMinimizedBeforeTrace: keypadMinimized,
    });
    showLayout(controller, 'audio');
  },
  'keypad/set-layout'(controller, { layout }) {
    showLayout(controller, layout);
  },
  'keypad/functions'(controller) {
    // The current state is read first and inverted, so the same key opens and closes the popover.
    const keypadFunctionsOpen = !controller.isKeypadFunctionsPopoverOpen();
    updateLayout(controller, { keypadFunctionsOpen });
  },
  'keypad/set-functions-tab'(controller, { tab }) {
    updateLayout(controller, { keypadFunctionsTab: tab });
  },
  'keypad/set-minimized'(controller, { minimized }) {
    // Minimizing or reopening drops layouts such as the letters: the keypad is set to the audio
    // keys during a trace and to the numbers otherwise.
    const keypadLayout = controller.inAudioTraceMode() ? 'audio' : 'mainNumbers';
    updateLayout(controller, { keypadMinimized: minimized, keypadLayout });
    showItem(controller);
    if (!controller.needsFakeKeypad()) addFocusForKeypad(controller);
  },

  'keypad/audio-trace'(controller, { command }) {
    handleAudioTraceCommand(controller, command);
  },
  'set-audio-trace-speed'(controller, { speed }) {
    setAudioTraceSpeed(controller, speed);
  },
} satisfies Partial<Handlers>;
