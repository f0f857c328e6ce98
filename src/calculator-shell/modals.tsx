/** Shows the dialog that is open, if any. Only one is open at a time. */
import './modals.css';
import { Delegator } from '#lib/evt-delegator';
import { createRestrictFocusHandler, giveFocusBack, takeFocus } from '#lib/restrict-focus';
import { Class, SwitchUnion } from '#lmrview';
import { SharedAccountReenabledModal } from '#shared-components/shared-account-reenabled-modal';
import { SharedAccountSettingsModal } from '#shared-components/shared-account-settings-modal';
import { SharedChangeEmailModal } from '#shared-components/shared-change-email-modal';
import { SharedConsentModal } from '#shared-components/shared-consent-modal';
import { SharedLoginModal } from '#shared-components/shared-login-modal';
import { SharedRecoverPasswordModal } from '#shared-components/shared-recover-password-modal';
import { SharedSignupModal } from '#shared-components/shared-signup-modal';
import { ContestSubmissionDialog } from './contest-submission-dialog';
import type { Controller } from './controller';
import ExportImageDialog from './export-image-dialog';
import { HotkeysDialog } from './hotkeys-dialog';
import { SaveDialog } from './save-dialog';
import { UnsupportedBrowserDialog } from './unsupported-browser';

interface ModalsProps {
  controller: () => Controller;
}

export class Modals extends Class<ModalsProps> {
  template() {
    const { controller } = this.props;
    // Builds a shell dialog inside the common box. Both get the same controller function, so the
    // dialog and its box go by the same state.
    const framed = (Dialog: new (props: ModalsProps) => Class<ModalsProps>) => (
      <ModalFrame controller={controller}>
        <Dialog controller={controller} />
      </ModalFrame>
    );
    return (
      <div>
        {SwitchUnion(() => controller().getOpenModal(), {
          login: () => <SharedLoginModal controller={controller} />,
          signup: () => <SharedSignupModal controller={controller} teacher={false} />,
          'recover-password': () => <SharedRecoverPasswordModal controller={controller} />,
          'account-settings': () => <SharedAccountSettingsModal controller={controller} />,
          'change-email': () => <SharedChangeEmailModal controller={controller} />,
          'account-reenabled': () => <SharedAccountReenabledModal controller={controller} />,
          consent: () => <SharedConsentModal controller={controller} />,
          // From here on the dialogs need the box; the ones above are returned bare, since a
          // second box would give them two backgrounds and two sets of crosses.
          save: () => framed(SaveDialog),
          'export-image': () => framed(ExportImageDialog),
          hotkeys: () => framed(HotkeysDialog),
          'contest-submission': () => framed(ContestSubmissionDialog),
          'unsupported-browser': () => framed(UnsupportedBrowserDialog),
        })}
      </div>
    );
  }
}

/** The box around the shell's own dialogs. Account dialogs bring theirs along. */
export class ModalFrame extends Class<ModalsProps> {
  private _releaseFocus?: () => void;
  private _opener!: Element | null;

  /**
   * This has to be noted before didMount moves the focus into the box. Read any later, it could be
   * an element of the dialog itself, which is gone when the focus is to be given back.
   */
  override init() {
    this._opener = document.activeElement;
  }

  template() {
    // Asks the controller at each call, so the classes below follow the state instead of the name
    // that was open at first.
    const isOpen = (name: string) => this.props.controller().getOpenModal() === name;
    return (
      <div
        class={() => ({
          'lmr-modal-container': true,
          'lmr-wide-modal': isOpen('hotkeys'),
          'lmr-fixed-width-height': isOpen('export-image'),
          'lmr-export-modal': isOpen('export-image'),
        })}
        role="dialog"
        aria-modal="true"
        aria-labelledby="lmr-dialog-title unsupported-browser-title"
        coversPage="true"
      >
        <div class="lmr-modal-background" onTap={() => this._close()} />
        <div class="modal lmr-state-modals">
          {this._cross('internal-close', (node) => {
            // Only for the hotkeys does the inner cross ask for the focus when it is mounted. The
            // outer one is made without a callback and does not compete for it.
            if (isOpen('hotkeys')) node.focus();
          })}
          {this.children}
        </div>
        {this._cross('external-close')}
      </div>
    );
  }

  override didMount() {
    takeFocus(this.findRootNode());
    // The function that comes back takes the handler off again. It is kept for didUnmount, as the
    // handler would otherwise outlive the dialog.
    this._releaseFocus = Delegator.push(createRestrictFocusHandler('.lmr-modal-container'));
  }

  /**
   * The restriction is lifted first, because the opener had the focus before this box existed and
   * lies outside it.
   */
  override didUnmount() {
    this._releaseFocus?.();
    giveFocusBack(this._opener);
  }

  private _cross(className: string, didMount?: (node: HTMLElement) => void) {
    return (
      <div
        class={`lmr-icon-btn action-close-modal close-modal ${className}`}
        role="link"
        tabindex="0"
        aria-label={() => this.props.controller().s('shared-button-close-dialog')}
        onTap={() => this._close()}
        didMount={didMount}
      >
        <i class="lmr-icon-remove" aria-hidden="true" />
      </div>
    );
  }

  /**
   * The background and both crosses end here. Nothing is taken down directly: the box goes when
   * getOpenModal no longer names its dialog.
   */
  private _close(): void {
    this.props.controller().dispatch({ type: 'close-modal' });
  }
}
