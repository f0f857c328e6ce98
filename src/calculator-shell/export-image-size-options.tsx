/** The menu for the size of an exported picture. */
import './export-image-size-options.css';
import { Class, If } from '#lmrview';
import { type ClosedBy, closeFromOutside } from '#lmrview/close-from-outside';
import type { HeaderController } from './controller';
import { isBrailleSize, sizes } from './export-image-dialog/sizes';

/**
 * The choice belongs to the parent. selectedSize must give a key of sizes, since the button looks
 * the name up there without a check.
 */
interface SizeOptionsProps {
  controller: () => HeaderController;
  selectedSize: () => string;
  selectSize: (size: string) => void;
}

/**
 * Holds only whether the menu is open. A tap on an option goes through _select to the parent, and
 * the button then reads the new size back through selectedSize.
 */
export default class ExportImageSizeOptions extends Class<SizeOptionsProps> {
  controller!: HeaderController;
  menuOpen!: boolean;
  /**
   * Set when the button mounts, and needed later to give the focus back to it.
   */
  private _button!: HTMLElement;
  /**
   * Belongs to the menu that is open now: stored when it mounts and called when it unmounts, so
   * each opening gets its own.
   */
  private _stopClosing!: () => void;

  override init() {
    this.controller = this.props.controller();
    this.menuOpen = false;
  }

  template() {
    const { controller } = this;
    return (
      <div class="lmr-export-image-size-options">
        <div
          class="lmr-selected-option"
          role="button"
          tabindex="0"
          aria-haspopup="true"
          aria-expanded={() => (this.menuOpen ? 'true' : 'false')}
          didMount={(node) => this._mountButton(node)}
          onTap={() => this._toggleMenu()}
        >
          {() => sizes[this.props.selectedSize()].name(controller)}
          <i class="lmr-icon-caret-down" aria-hidden="true" />
        </div>
        <If predicate={() => this.menuOpen}>{() => this._renderMenu()}</If>
      </div>
    );
  }

  private _renderMenu() {
    const { s } = this.controller;
    // The menu keeps the order of the keys in sizes, but splits them: plain sizes first, then
    // those for embossers under their own heading.
    const names = Object.keys(sizes);
    const renderOption = (size: string) => (
      <ExportImageSizeOption
        controller={this.props.controller}
        size={size}
        selectedSize={this.props.selectedSize}
        onSelectSize={(chosen) => this._select(chosen)}
      />
    );
    return (
      <div
        class="lmr-options-positioning-container"
        didMount={(node) => {
          this._stopClosing = closeFromOutside(node, () => ({
            control: this._button,
            close: (by) => this._close(by),
          }));
        }}
        willUnmount={() => this._stopClosing()}
      >
        <div
          class="lmr-options-container"
          role="group"
          didMount={(node) => node.scrollIntoView({ block: 'nearest' })}
          aria-label={() => s('account-shell-narration-size-options')}
        >
          {names.filter((size) => !isBrailleSize(size)).map(renderOption)}
          <h3 class="lmr-embosser-title">{() => s('account-shell-heading-embossers')}</h3>
          {names.filter(isBrailleSize).map(renderOption)}
        </div>
      </div>
    );
  }

  private _mountButton(node: HTMLElement) {
    this._button = node;
    // Keyboard users land on the button as soon as it appears. The timeout lets the running code,
    // mounting included, finish before the focus moves.
    if (this.controller.getModalDevice() === 'keyboard') setTimeout(() => node.focus(), 0);
  }

  private _toggleMenu() {
    this.menuOpen = !this.menuOpen;
    this._refresh();
  }

  /**
   * Only Escape gives the focus back to the button. After any other way of closing it stays where
   * the user has put it.
   */
  private _close(by: ClosedBy) {
    this.menuOpen = false;
    this._refresh();
    if (by === 'Escape') this._button.focus();
  }

  /**
   * The flag is cleared before the parent hears of the choice, so a redraw that starts within
   * selectSize already finds the menu closed. There is no call of _refresh here.
   */
  private _select(size: string) {
    this.menuOpen = false;
    this.props.selectSize(size);
    if (this.controller.getModalDevice() === 'keyboard') this._button.focus();
  }

  /**
   * After unmounting, the flag may still change but nothing is redrawn.
   */
  private _refresh() {
    if (this._isMounted) this.update();
  }
}

/**
 * The template calls size as a function, although _renderMenu writes it as a plain string.
 */
interface SizeOptionProps {
  controller: () => HeaderController;
  size: () => string;
  selectedSize: () => string;
  onSelectSize: (size: string) => void;
}

export class ExportImageSizeOption extends Class<SizeOptionProps> {
  template() {
    const { controller, size, selectedSize, onSelectSize } = this.props;
    // Compares anew at each reading, so the class and aria-pressed follow a changed choice and
    // agree with each other.
    const isSelected = () => size() === selectedSize();
    return (
      <div
        class={() => ({ 'lmr-option': true, 'lmr-selected': isSelected() })}
        role="button"
        tabindex="0"
        aria-pressed={() => (isSelected() ? 'true' : 'false')}
        onTap={() => onSelectSize(size())}
      >
        {() => sizes[size()].name(controller())}
      </div>
    );
  }
}
