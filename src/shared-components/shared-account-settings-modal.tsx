/** The dialog with the settings of the signed-in user's account. */
import { SwitchUnion } from '#lmrview';
import { AccountView } from './account-view';
import { TabList } from './form-pieces';
import { Modal } from './modal';
import { SharedChangePassword } from './shared-change-password';
import { SharedProfileInfo } from './shared-profile-info';

/**
 * Builds its Modal directly because the shared _dialog is fixed to the narrow size and has no
 * left-aligned title.
 */
export class SharedAccountSettingsModal extends AccountView {
  private _tab!: 0 | 1;

  override init() {
    // Sets up the state shared by all account views, which has to happen here because this method
    // overrides the inherited one.
    super.init();
    this._tab = 0;
  }

  template() {
    const controller = this._controller;
    // For 'change-password' the keys are shared-title-change-password-wide and
    // shared-title-change-password-narrow. TabList picks between the two by the width of the
    // window.
    const title = (name: string) => ({
      wide: controller.s(`shared-title-${name}-wide`),
      narrow: controller.s(`shared-title-${name}-narrow`),
    });
    return (
      <Modal
        i18n={controller}
        title={this._text('shared-title-account-settings')}
        size="wide"
        leftAlignTitle={true}
        showX={true}
        onClose={() => this._close()}
      >
        <div class="lmr-shared-account-settings-dialog lmr-shared-account-dialog">
          <TabList
            titles={() => [title('profile-information'), title('change-password')]}
            selected={() => this._tab}
            onSelect={(index) => {
              // The cast holds as long as titles has exactly two entries. A third tab needs a
              // wider type and a branch in the switch below.
              this._tab = index as 0 | 1;
              this._redraw();
            }}
            focusOnMount={() => controller.wasModalOpenedWithKeyboard()}
          />
          {SwitchUnion(() => this._tab, {
            0: () => <SharedProfileInfo controller={this.props.controller} />,
            1: () => <SharedChangePassword controller={this.props.controller} />,
          })}
        </div>
      </Modal>
    );
  }
}
