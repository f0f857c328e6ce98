/** The menu for the size of an exported picture. */
import './export-image-size-options.css';
import $ from 'jquery';
import { Class, If } from '#lmrview';
import type { HeaderController } from './controller';
import { isBrailleSize, sizes } from './export-image-dialog/sizes';

interface SizeOptionsProps {
  controller: () => HeaderController;
  selectedSize: () => string;
  selectSize: (size: string) => void;
}

const namespace = '.export-image-size-options';

export default class ExportImageSizeOptions extends Class<SizeOptionsProps> {
  controller!: HeaderController;
  menuOpen!: boolean;
  private _button!: HTMLElement;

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

  override didUnmount() {
    $(document).off(namespace);
  }

  private _renderMenu() {
    const { s } = this.controller;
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
      <div class="lmr-options-positioning-container">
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
    if (this.controller.getModalDevice() === 'keyboard') setTimeout(() => node.focus(), 0);
  }

  private _toggleMenu() {
    if (this.menuOpen) {
      this._close();
      return;
    }
    this.menuOpen = true;
    $(document).on(`lmr-tap${namespace}`, ({ target }) => {
      if ($(target).closest('.lmr-export-image-size-options').length === 0) this._close();
    });
    this._refresh();
  }

  private _close() {
    $(document).off(namespace);
    this.menuOpen = false;
    this._refresh();
  }

  private _select(size: string) {
    $(document).off(namespace);
    this.menuOpen = false;
    this.props.selectSize(size);
    if (this.controller.getModalDevice() === 'keyboard') this._button.focus();
  }

  private _refresh() {
    if (this._isMounted) this.update();
  }
}

interface SizeOptionProps {
  controller: () => HeaderController;
  size: () => string;
  selectedSize: () => string;
  onSelectSize: (size: string) => void;
}

export class ExportImageSizeOption extends Class<SizeOptionProps> {
  template() {
    const { controller, size, selectedSize, onSelectSize } = this.props;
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
