/** What all dialogs of the shell are wrapped in: it fades in when the dialog opens. */
import './modal.css';
import { Class } from '#lmrview';
import type { HeaderController } from './controller';

export class Modal extends Class<{ controller: () => HeaderController }> {
  template() {
    return (
      <div
        class={() => ({
          modal_section: true,
          'lmr-hotkeys-dialog': this.props.controller().getOpenModal() === 'hotkeys',
        })}
      >
        {this.children}
      </div>
    );
  }
}
