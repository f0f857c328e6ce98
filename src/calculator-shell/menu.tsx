/** The frame of the header's menus. Escape and a tap anywhere else close it. */
import './menu.css';
import $ from 'jquery';
import { ESCAPE, lookup } from '#keys';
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
  template() {
    const { controller, type, label, title } = this.props;
    return (
      <div
        class={() =>
          `lmr-popover lmr-bottom lmr-constrained-height-popover lmr-header-menu lmr-${type()}-container lmr-product-${controller().getProduct()}`
        }
        role="complementary"
        aria-label={label}
        beside={() => ({ control: document.querySelector(this._getButton()), place: 'sw' })}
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

  override didMount() {
    const { controller } = this.props;
    const button = this._getButton();
    const close = () => controller().dispatch({ type: 'toggle-menu', payload: 'none' });
    $(document.body)
      .on(`lmr-tapstart.${this._namespace()}`, ({ target }) => {
        if (!target.closest(`.lmr-popover, ${button}`)) close();
      })
      .on(`keydown.${this._namespace()}`, (event) => {
        if (lookup(event) !== ESCAPE) return;
        // The layer below, such as the drawer, stays open.
        event.stopPropagation();
        close();
        $(button).trigger('focus');
      });
  }

  override willUnmount() {
    $(document.body).off(`.${this._namespace()}`);
    // A dialog that was chosen here gives the focus back to what has it now.
    if (this.findRootNode().contains(document.activeElement)) $(this._getButton()).trigger('focus');
  }

  private _getButton(): string {
    return `[lmr-menu-button="${this.props.type()}"]`;
  }

  private _namespace(): string {
    return `menu-${this.props.type()}`;
  }
}
