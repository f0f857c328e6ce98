/** The frame of the header's menus. Escape closes it, and a tap anywhere but on a popover. */
import './menu.css';
import $ from 'jquery';
import { Class, If } from '#lmrview';
import type { Controller, MenuName } from './controller';

interface MenuProps {
  controller: () => Controller;
  type: () => MenuName;
  /** The name that is spoken. */
  label: () => string;
  title?: () => string;
}

export class Menu extends Class<MenuProps> {
  /** Had the focus before, also where keys opened the menu from afar. */
  private _opener!: Element | null;

  override init() {
    this._opener = document.activeElement;
  }

  template() {
    const { controller, type, label, title } = this.props;
    return (
      <div
        class={() =>
          `lmr-popover lmr-bottom lmr-constrained-height-popover lmr-header-menu lmr-${type()}-container lmr-product-${controller().getProduct()}`
        }
        role="complementary"
        aria-label={label}
        beside={() => ({
          control: document.querySelector(this._getButton()),
          place: 'sw',
          companions: '.lmr-popover, .lmr-options-menu-container',
          close: (by) => {
            controller().dispatch({ type: 'toggle-menu', payload: 'none' });
            if (by === 'Escape') this._giveFocusBack();
          },
        })}
      >
        <div class="lmr-popover-interior">
          <If predicate={() => title?.()}>
            {() => <div class="lmr-popover-title">{() => title?.()}</div>}
          </If>
          {this.children}
        </div>
        <div class="lmr-arrow" />
      </div>
    );
  }

  override willUnmount() {
    // A dialog that was chosen here gives the focus back to what has it now.
    if (this.findRootNode().contains(document.activeElement)) this._giveFocusBack();
  }

  private _giveFocusBack() {
    const opener = this._opener as HTMLElement | null;
    if (opener?.isConnected && opener !== document.body) opener.focus();
    else $(this._getButton()).trigger('focus');
  }

  private _getButton(): string {
    return `[lmr-menu-button="${this.props.type()}"]`;
  }
}
