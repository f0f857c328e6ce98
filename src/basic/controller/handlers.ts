/** What each action does. */
import type { BasicController } from '../controller';
import type { BasicAction } from './actions';

/**
 * Gives every action type a function that carries it out on the controller or its model. `handle`
 * is the entry: it looks the function up by `action.type`, calls it with the controller and the
 * action, and reduces the result to a boolean. The mapped type ties the table to `BasicAction`, so
 * a new action without an entry here does not compile, and each function sees the payload of its
 * own action. The functions keep no state; what they change lives in the controller, its options
 * and the model.
 */
type ActionOf<Type> = Extract<BasicAction, { type: Type }>;
type Handlers = {
  /** An action that turns out to mean nothing answers `false`, and leaves no trace. */
  [Type in BasicAction['type']]: (controller: BasicController, action: ActionOf<Type>) => unknown;
};

/**
 * A function without braces passes on the result of the call it makes, so a controller or model
 * method that returns `false` makes the whole action count as meaningless. Braces without a
 * `return` drop that result. Mind this when switching between the two forms.
 */
const handlers: Handlers = {
  // Lines
  'update-latex': ({ model }, { id, latex }) => {
    // Set before the text is written, here and for braille. No other action in this table sets the
    // mark.
    model.markShouldDebounceUndoRedo();
    model.setLatexById(id, latex);
  },
  'update-latex-from-braille': ({ model }, { id, latex, braille }) => {
    model.markShouldDebounceUndoRedo();
    // The LaTeX is empty where the braille could not be read, but the braille is stored as typed,
    // so the view can go on showing it.
    model.setLatexAndBrailleById(id, latex, braille);
  },
  'toggle-fraction-evaluation': ({ model }, { id }) =>
    model.setFractionEvaluation(id, !model.getExpressionById(id).displayAsFraction),
  'insert-blank-expression': (controller) => controller.handleEnter(),
  'backspace-from-braille': (controller) => {
    // The braces matter: whatever the attempt returns, the key counts as handled.
    controller.attemptToMoveFocusWithBackspace();
  },
  'insert-lines': ({ model }, { latexes }) => model.insertLines(latexes),
  clear: ({ model }) => model.clearFocusedExpression(),
  'set-blank': (controller, { opts }) => {
    const { model } = controller;
    // Has to be asked before `model.clear()`; afterwards it would describe the emptied model, not
    // whether the user was in a line.
    const hadFocus = model.getFocusedExpressionId() !== undefined;
    if (!opts.allowUndo) controller.clearHistory();
    model.clear();
    // Without the condition, a host page that blanks the calculator would pull the focus into it.
    if (hadFocus) model.focusLastExpression();
  },
  'set-state-from-api': (controller, { state, opts }) => {
    // First, since a state that is none ends here.
    controller.model.setStateFromAPI(state);
    // If the state above is refused with an exception, this is not reached, and the undo history
    // stays as it was.
    if (!opts.allowUndo) controller.clearHistory();
  },

  // Focus
  focusin: ({ model }, { id }) => model.setFocusedById(id, true),
  // The id tells which line lost the focus, so a late `focusout` of one line is not mistaken for
  // that of another.
  focusout: ({ model }, { id }) => model.setFocusedById(id, false),
  'focus-first-expression': ({ model }) => model.focusFirstExpression(),
  'focus-last-expression': ({ model }) => model.focusLastExpression(),
  'focus-prev-expression': (controller) => controller.moveFocusInDirection('Up'),
  'focus-next-expression': (controller) => controller.moveFocusInDirection('Down'),

  // Undo
  undo: (controller, { source }) => {
    // With restricted editing nothing is undone, yet the action counts as handled, since the body
    // returns undefined and not `false`.
    if (!controller.getRestrictedEditing()) controller.undo(source === 'keyboard-shortcut');
  },
  redo: (controller, { source }) => {
    if (!controller.getRestrictedEditing()) controller.redo(source === 'keyboard-shortcut');
  },
  'clear-history': (controller) => controller.clearHistory(),

  // Keypad
  main: (controller) => controller.updateKeyboardMode('main'),
  ABC: (controller) => controller.showLetters(),
  functions: (controller) => controller.updateKeyboardMode('functions'),
  // Flips the value the model holds, which is also the one that gets published, not the one in the
  // options.
  degrees: ({ model }) => model.setDegreeMode(!model.getDegreeMode()),
  'keypad/shift': (controller) => controller.shift(),
  'keypad/type-text': (controller, { text }) => controller.typeIntoFocusedMathField(text),
  'keypad/press-key': (controller, { key, evt }) => controller.pressKeyInFocusedMathField(key, evt),
  'keypad/custom-command': (controller, { command }) =>
    controller.executeCommandInFocusedMathField(command),
  'keypad/123': () => {},
  'keypad/abc': () => {},
  'keypad/audio-trace': () => {},

  // Settings
  'update-options': (controller, { options }) => {
    controller.updateOptions(options);
  },
  'update-degree-mode': ({ model }, { mode }) => model.setDegreeMode(mode),
  'update-font-size': (controller, { size }) => {
    // A number is taken as it is, 12.5 included. Text is cut to its leading whole number: "18px"
    // gives 18, "12.5" gives 12, and "big" gives NaN, which leaves the font size alone.
    const pixels = typeof size === 'number' ? size : Number.parseInt(size, 10);
    if (!Number.isNaN(pixels)) controller.fontSize = pixels;
    return !Number.isNaN(pixels);
  },
  'update-inverted-colors': (controller, { mode }) =>
    controller.updateOptions({ invertedColors: Boolean(mode) }),
  'update-background-color': (controller, { color }) =>
    controller.updateOptions({ backgroundColor: color }),
  'update-text-color': (controller, { color }) => controller.updateOptions({ textColor: color }),
  'update-projector-mode': (controller, { mode }) =>
    controller.updateOptions({ projectorMode: Boolean(mode) }),
  'update-cap-expression-size': (controller, { mode }) =>
    controller.updateOptions({ capExpressionSize: Boolean(mode) }),
  'update-decimal-to-fraction': (controller, { mode }) =>
    controller.updateOptions({ decimalToFraction: Boolean(mode) }),
  'update-language': (controller, { language }) => controller.setLanguage(language),
  'set-braille-mode': (controller, { mode }) => controller.setBrailleMode(mode),
  'set-six-key-input': (controller, { mode }) =>
    controller.updateOptions({ sixKeyInput: Boolean(mode) }),
  'set-braille-controls': (controller, { value }) =>
    controller.updateOptions({ brailleControls: Boolean(value) }),
  'set-braille-expression-download': (controller, { mode }) =>
    controller.updateOptions({ brailleExpressionDownload: Boolean(mode) }),
  'set-replace-comma-with-10-exp': (controller, { replace }) =>
    controller.updateOptions({ replaceCommaWith10Exp: Boolean(replace) }),
  'set-replace-round-with-reciprocal': (controller, { replace }) =>
    controller.setReplaceRoundWithReciprocal(replace),
  'set-typing-asterisk-writes-times-symbol': (controller, { mode }) =>
    controller.updateOptions({ typingAsteriskWritesTimesSymbol: Boolean(mode) }),
  'enable-settings-menu': (controller) => controller.enableSettingsMenu(),
  'disable-settings-menu': (controller) => controller.disableSettingsMenu(),
  'toggle-settings-menu': (controller) => controller.toggleSettingsMenu(),
  'close-settings-menu': (controller) => controller.closeSettingsMenu(),

  // The page
  render: () => {},
  'ui/container-resized': (controller, { size }) => {
    // `shouldRender` reads this size, so it stays false until an action brings a width and a
    // height above zero.
    controller.containerSize = size;
  },
};

/** Answers whether the action meant anything. */
export function handle(controller: BasicController, action: BasicAction): boolean {
  // Only own properties count. A plain lookup would also find inherited names, so a type such as
  // "toString" would run a method of `Object.prototype`.
  if (!Object.hasOwn(handlers, action.type)) return false;
  // TypeScript cannot see that the function and the action belong together once both are unions.
  // The cast is sound because `action.type` picked the function.
  const run = handlers[action.type] as (
    controller: BasicController,
    action: BasicAction,
  ) => unknown;
  return run(controller, action) !== false;
}
