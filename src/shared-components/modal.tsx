/** The frame of the account dialogs. It closes on Escape and keeps the Tab key inside. */
import './modal.css';
import '#shared-components/btn-styles.css';
import '#lib/hover-tips';
import $ from 'jquery';
import { ESCAPE, lookup } from '#keys';
import { Delegator } from '#lib/evt-delegator';
import { handle } from '#lib/handled-event';
import { createRestrictFocusHandler, giveFocusBack, takeFocus } from '#lib/restrict-focus';
import { Class, If } from '#lmrview';

interface ModalProps {
  i18n: () => { s(key: string): string };
  title?: () => string;
  size: () => 'narrow' | 'wide';
  showX?: () => boolean;
  leftAlignTitle?: () => boolean;
  /**
   * Called for the cross, a tap on the background and Escape alike. The frame does not remove
   * itself, so the owner has to take it away here.
   */
  onClose?: () => void;
}

/** The mark on an Escape key that a frame has answered. */
export const closeDialogKey = 'close-dialog';

/**
 * Mounting moves the focus into the dialog and registers a key handler, and unmounting undoes
 * both. Owners supply the contents as children and decide in onClose what closing means.
 */
export class Modal extends Class<ModalProps> {
  private _removeKeyHandler?: () => void;
  private _opener!: Element | null;

  override init() {
    // Has to be read before didMount moves the focus into the dialog, or the element to return to
    // would be lost.
    this._opener = document.activeElement;
  }

  template() {
    const { title, size, showX, leftAlignTitle } = this.props;
    // Taken off its object, so the i18n that is passed in must have an s that works without its
    // receiver.
    const { s } = this.props.i18n();
    // A missing title and an empty one count as the same, and neither gets a heading.
    const getTitle = () => title?.() ?? '';
    const close = () => this.props.onClose?.();
    return (
      <div class="lmr-shared-modal-container" coversPage="true">
        <div
          class={() => ({
            'lmr-shared-modal-cover': true,
            [`lmr-shared-modal-${size()}`]: true,
            'lmr-shared-has-close-button': showX?.(),
          })}
        >
          <div class="lmr-shared-modal-background" onTap={close} />
          <div
            class="lmr-shared-modal-dialog"
            role="dialog"
            aria-modal="true"
            aria-label={getTitle}
          >
            <If predicate={() => showX?.()}>
              {() => (
                <div
                  class="lmr-icon-btn lmr-shared-close-cross"
                  role="link"
                  tabindex="0"
                  aria-label={() => s('shared-button-close-dialog')}
                  tooltip={() => s('shared-button-close-dialog')}
                  didMount={(node) => void $(node).hoverTips()}
                  onTap={close}
                >
                  <i class="lmr-shared-icon-remove lmr-icon-remove" aria-hidden="true" />
                </div>
              )}
            </If>
            <div class="lmr-shared-modal-contents">
              <If predicate={() => getTitle() !== ''}>
                {() => (
                  <h1
                    class={() => ({
                      'lmr-shared-modal-title': true,
                      'lmr-shared-left-align-title': leftAlignTitle?.(),
                    })}
                  >
                    {getTitle}
                  </h1>
                )}
              </If>
              <div class="lmr-shared-modal-scrollable">{this.children}</div>
            </div>
          </div>
        </div>
      </div>
    );
  }

  override didMount() {
    // The dialog element stands outside every If in the template, which is why the lookup may be
    // asserted to be non-null.
    takeFocus(this.findRootNode().querySelector<HTMLElement>('.lmr-shared-modal-dialog')!);
    // The :visible part is an extension of jQuery and not CSS, so this selector would fail in
    // querySelector.
    const restrictFocus = createRestrictFocusHandler('.lmr-shared-modal-container:visible');
    // The ??= keeps a single handler registered even if this runs again before an unmount. Escape
    // is marked with closeDialogKey before onClose runs, so code reached from there already finds
    // the event answered.
    this._removeKeyHandler ??= Delegator.push((event, stop) => {
      if (lookup(event) === ESCAPE) {
        handle(event, closeDialogKey);
        this.props.onClose?.();
        stop();
      }
      restrictFocus(event);
    });
  }

  override didUnmount() {
    this._removeKeyHandler?.();
    // Clearing the field lets a later mount register again, since ??= skips a field that is still
    // set.
    this._removeKeyHandler = undefined;
    giveFocusBack(this._opener);
  }
}
