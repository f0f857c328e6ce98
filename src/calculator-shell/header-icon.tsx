/*
 * Draws a header button that belongs to a menu. It keeps no state: it counts as open when the
 * controller's open menu has its name, and a tap goes straight to the parent's handler. The active
 * class and aria-expanded use the same test, so what is seen and what is announced agree.
 */
import '#lib/hover-tips';
import $ from 'jquery';
import { Class } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import type { Controller } from './controller';

interface HeaderIconProps {
  controller: () => Controller;
  /** The menu that the icon opens. */
  name: () => string;
  label: () => string;
  tooltip: () => string;
  icon: () => string;
  onTap: (event: TapEvent) => void;
}

export class HeaderIcon extends Class<HeaderIconProps> {
  template() {
    const { controller, name, label, tooltip, icon, onTap } = this.props;
    const isOpen = () => controller().getOpenMenu() === name();
    return (
      <div
        class={() => ({
          'lmr-header-btn': true,
          [`lmr-action-${name()}`]: true,
          'lmr-tooltip': true,
          'lmr-active': isOpen(),
        })}
        role="button"
        tabindex="0"
        aria-haspopup="true"
        aria-expanded={isOpen}
        aria-label={label}
        lmr-menu-button={name}
        tooltip={tooltip}
        onTap={onTap}
        didMount={(node) => void $(node).hoverTips()}
      >
        <i class={icon} aria-hidden="true" />
      </div>
    );
  }
}
