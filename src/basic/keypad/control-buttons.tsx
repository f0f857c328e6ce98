/** The buttons that the control bars are put together from. */
import { KeypadControlButton } from '#keypad/control-btn';
import { KeypadControlToggle } from '#keypad/control-toggle';
import { If } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import type { BasicController, KeyboardMode, UndoSource } from '../controller';

type Options = Partial<Record<'narrowButton', boolean>>;

/** Not offered while editing is restricted. */
export function undoButton(controller: BasicController) {
  return stepButton(controller, 'undo', () => controller.canUndo());
}

/** Not offered while editing is restricted. */
export function redoButton(controller: BasicController) {
  return stepButton(controller, 'redo', () => controller.canRedo());
}

function stepButton(controller: BasicController, type: 'undo' | 'redo', canStep: () => boolean) {
  return (
    <If predicate={() => !controller.getRestrictedEditing()}>
      {() => (
        <KeypadControlButton
          command={type}
          ariaLabel={() => controller.s(`basic-calculator-narration-controlbar-${type}`)}
          disabled={() => !canStep()}
          onTap={(event) => controller.dispatch({ type, source: getSource(event) })}
        >
          <i class={`lmr-icon-${type}`} />
        </KeypadControlButton>
      )}
    </If>
  );
}

function getSource({ device }: TapEvent): UndoSource {
  return device === 'keyboard' ? 'button-keyboard' : 'button-tap';
}

/** Empties the focused line. */
export function clearButton(controller: BasicController, { narrowButton }: Options = {}) {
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

/** Leaves one blank line. */
export function clearAllButton(controller: BasicController) {
  return (
    <KeypadControlButton
      command="clearall"
      ariaLabel={() => controller.s('basic-calculator-narration-controlbar-clear-all')}
      disabled={() => !controller.canClear()}
      onTap={() => controller.dispatch({ type: 'set-blank', opts: { allowUndo: true } })}
    >
      <span>{() => controller.s('basic-calculator-button-controlbar-clear-all')}</span>
    </KeypadControlButton>
  );
}

export function backspaceButton(
  controller: BasicController,
  { narrowButton, disabled }: Options & { disabled?: () => boolean } = {},
) {
  return (
    <KeypadControlButton
      command="backspace"
      ariaLabel={() => controller.s('basic-calculator-narration-controlbar-backspace')}
      narrowButton={narrowButton}
      disabled={disabled}
      onTap={() => controller.dispatch({ type: 'keypad/press-key', key: 'Backspace' })}
    >
      <i class="lmr-icon-delete" />
    </KeypadControlButton>
  );
}

/** Chooses the keys. */
export function layoutButton(
  controller: BasicController,
  type: 'main' | 'ABC' | 'functions',
  message: { button: string; narration: string },
  ...modes: KeyboardMode[]
) {
  const { button, narration } = message;
  return (
    <KeypadControlButton
      command={type}
      ariaLabel={() => controller.s(`basic-calculator-narration-controlbar-${narration}`)}
      selectable={true}
      selected={() => modes.includes(controller.getKeyboardMode())}
      disabled={() => controller.renderAsBraille()}
      ignoreInTabOrder={true}
      onTap={() => controller.dispatch({ type })}
    >
      <span>{() => controller.s(`basic-calculator-button-controlbar-${button}`)}</span>
    </KeypadControlButton>
  );
}

export function angleToggle(controller: BasicController) {
  const { s } = controller;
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
