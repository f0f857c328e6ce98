/** The controls that the graph settings are made of. */
import type { FocusLocation, SettingsField } from '#graphing-calc/models/focus';
import { Checkbox } from '#lmrview-helpers/checkbox';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';

interface ButtonFace {
  /** Ids of messages; a button without text has a label. */
  text?: string;
  label?: string;
  icon?: string;
  class: string;
  /** The attribute `lmr-arrows`. */
  arrows?: string;
  isActive: () => boolean;
  onTap: () => void;
  /** The field of the settings whose focus the controller knows. */
  location?: SettingsField;
}

interface CheckboxFace {
  /** The id of a message, or a text that is the same in every language. */
  label: string | { fixed: string };
  isSmall?: boolean;
  isChecked: () => boolean;
  onChange: (checked: boolean) => void;
}

/** Where the controller finds the focus of a control. */
export const at = (location: SettingsField): FocusLocation => ({ type: 'settings', location });

export function renderButton(controller: GraphingController, button: ButtonFace) {
  const { text, label, icon, arrows, isActive, onTap, location } = button;
  return (
    <div
      class={() => ({ [button.class]: true, 'lmr-active': isActive() })}
      role="button"
      tabindex="0"
      aria-label={() => controller.s(text ?? label ?? '')}
      aria-pressed={isActive}
      lmr-arrows={arrows}
      onTap={onTap}
      manageFocus={location && manageFocusHelper({ controller, location: at(location) })}
    >
      {text ? () => controller.s(text) : <i class={icon} aria-hidden="true" />}
    </div>
  );
}

export function renderCheckbox(controller: GraphingController, checkbox: CheckboxFace) {
  const { label, isSmall = false, isChecked, onChange } = checkbox;
  const text = () => (typeof label === 'string' ? controller.s(label) : label.fixed);
  return (
    <Checkbox checked={isChecked} onChange={onChange} ariaLabel={text} small={isSmall} green={true}>
      {text}
    </Checkbox>
  );
}
