/*
 * Draws three buttons that switch the keyboard mode: a tap dispatches the button's own type, and
 * the button whose type matches the controller's mode is the selected one. Labels and selection
 * are functions that ask the controller when they are called.
 */
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import { KeypadControlButton } from './control-btn';

interface TabController {
  s(key: string, vars?: MessageVars): string;
  getKeyboardMode(): string;
  dispatch(action: { type: Tab }): void;
}

type Tab = 'main' | 'ABC' | 'functions';

/** The buttons of a control bar that choose the keys. */
export function renderLayoutTabs(
  controller: TabController,
  functionsMessage: string,
  disabled?: () => boolean,
) {
  // Both are called without the controller in front, so they must not depend on `this`;
  // getKeyboardMode is called on the controller and may.
  const { dispatch, s } = controller;
  const getShown = () => {
    const mode = controller.getKeyboardMode();
    // All others show letters.
    return mode === 'main' || mode === 'functions' ? mode : 'ABC';
  };
  const render = (type: Tab, message: string) => (
    <KeypadControlButton
      command={type}
      ariaLabel={() => s(`basic-calculator-narration-controlbar-${type.toLowerCase()}`)}
      selectable={true}
      selected={() => getShown() === type}
      disabled={disabled}
      ignoreInTabOrder={true}
      onTap={() => dispatch({ type })}
    >
      <span>{() => s(message)}</span>
    </KeypadControlButton>
  );
  return [
    render('main', 'basic-calculator-button-controlbar-main'),
    render('ABC', 'basic-calculator-button-controlbar-abc'),
    render('functions', functionsMessage),
  ];
}
