/** The buttons that the control bars are put together from. */
import { KeypadControlButton } from '#keypad/control-btn';
import { KeypadControlToggle } from '#keypad/control-toggle';
import { If, IfElse } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import type { BasicController, UndoSource } from '../controller';
import SettingsControlButton from './settings-control-button';

interface Options {
  /**
   * Handed on as it is to the control button; when a caller leaves it out, undefined is passed.
   */
  narrowButton?: boolean;
}

/** Not offered while editing is restricted. */
export function stepButtons(controller: BasicController) {
  // Held as functions and called inside disabled, so that the buttons ask the controller again
  // instead of keeping the answer from when they were built.
  const canStep = { undo: () => controller.canUndo(), redo: () => controller.canRedo() };
  // The as const keeps each type as 'undo' or 'redo' instead of string, which lets it index
  // canStep. The same word also serves as command, action type, end of the narration key and end
  // of the icon class, so 'undo' gives lmr-icon-undo.
  return (['undo', 'redo'] as const).map((type) => (
    <If predicate={() => !controller.getRestrictedEditing()}>
      {() => (
        <KeypadControlButton
          command={type}
          ariaLabel={() => controller.s(`basic-calculator-narration-controlbar-${type}`)}
          disabled={() => !canStep[type]()}
          onTap={(event) => controller.dispatch({ type, source: getSource(event) })}
        >
          <i class={`lmr-icon-${type}`} />
        </KeypadControlButton>
      )}
    </If>
  ));
}

/**
 * Tells the controller how the button was pressed. Every device other than 'keyboard' counts as a
 * tap.
 */
function getSource({ device }: TapEvent): UndoSource {
  return device === 'keyboard' ? 'button-keyboard' : 'button-tap';
}

/** Empties the focused line. */
export function clearButton(controller: BasicController, { narrowButton }: Options = {}) {
  // Has no disabled check, unlike the button that clears all. Options default to an empty object,
  // so callers may pass the controller alone.
  return (
    <KeypadControlButton
      command="clear"
      ariaLabel={() => controller.s('basic-calculator-narration-controlbar-clear')}
      narrowButton={narrowButton}
      onTap={() => controller.dispatch({ type: 'clear' })}
    >
      <span>{() => controller.s('basic-calculator-button-controlbar-clear')}</span>
    </KeypadControlButton>
  );
}

/** Clears the focused line where there is another, else all. */
export function clearOrClearAllButton(controller: BasicController) {
  // The condition is a function, so the choice between the two buttons is not fixed when the bar
  // is built.
  return IfElse(() => controller.shouldShowClear(), {
    true: () => clearButton(controller),
    false: () => clearAllButton(controller),
  });
}

/** Leaves one blank line. */
function clearAllButton(controller: BasicController) {
  return (
    <KeypadControlButton
      command="clearall"
      ariaLabel={() => controller.s('basic-calculator-narration-controlbar-clear-all')}
      disabled={() => !controller.canClear()}
      onTap={() => {
        // The order matters: the expressions are blanked first, so that the focus then goes to the
        // line that is left and not to one about to be replaced. With allowUndo the step is
        // dispatched as one that can be undone.
        controller.dispatch({ type: 'set-blank', opts: { allowUndo: true } });
        controller.dispatch({ type: 'focus-last-expression' });
      }}
    >
      <span>{() => controller.s('basic-calculator-button-controlbar-clear-all')}</span>
    </KeypadControlButton>
  );
}

/** Behind the gap that undo and redo leave. In a braille mode there is nothing for it to act on. */
export function backspaceOfFourFunction(controller: BasicController) {
  // The spacer appears under the opposite condition to the one in stepButtons, so the two must
  // change together: either undo and redo are there or the gap is. The backspace has a condition
  // of its own and does not depend on that choice.
  return [
    <If predicate={() => controller.getRestrictedEditing()}>
      {() => <div class="lmr-spacer-2" />}
    </If>,
    <If predicate={() => !controller.renderAsBraille()}>
      {() => backspaceButton(controller, { disabled: () => !controller.canBackspace() })}
    </If>,
  ];
}

/**
 * Goes through the general key press action with 'Backspace' instead of an action of its own, and
 * is the one button here that sets repeats. The disabled check is optional and passed on as given.
 */
export function backspaceButton(
  controller: BasicController,
  { narrowButton, disabled }: Options & { disabled?: () => boolean },
) {
  return (
    <KeypadControlButton
      command="backspace"
      ariaLabel={() => controller.s('basic-calculator-narration-controlbar-backspace')}
      narrowButton={narrowButton}
      disabled={disabled}
      repeats={true}
      onTap={() => controller.dispatch({ type: 'keypad/press-key', key: 'Backspace' })}
    >
      <i class="lmr-icon-delete" />
    </KeypadControlButton>
  );
}

export function angleToggle(controller: BasicController) {
  // Taken off the controller and called on its own, so s must not rely on being called as a
  // method.
  const { s } = controller;
  // The toggled state stands for degrees: when getDegreeMode() is true the deg option applies,
  // otherwise rad. Labels and narration must keep to the same sides.
  return (
    <KeypadControlToggle
      controller={() => controller}
      command="degrees"
      toggled={() => controller.model.getDegreeMode()}
      defaultOption={() => s('basic-calculator-label-controlbar-rad')}
      toggledOption={() => s('basic-calculator-label-controlbar-deg')}
      defaultAriaLabel={() => s('basic-calculator-narration-controlbar-radians')}
      toggledAriaLabel={() => s('basic-calculator-narration-controlbar-degrees')}
      onTap={() => controller.dispatch({ type: 'degrees' })}
    />
  );
}

export function settingsButton(controller: BasicController) {
  // The controller is wrapped in a function because the views here take their props as functions.
  return (
    <If predicate={() => controller.getSettingsMenu()}>
      {() => <SettingsControlButton controller={() => controller} />}
    </If>
  );
}
