/*
 * Lists links to help pages, which open in a new tab, and one entry that opens the hotkeys dialog
 * through the controller instead. Labels and addresses are passed as functions, so they are worked
 * out from the controller's current language and not fixed when the list is built.
 */
import { ENABLED_LANGUAGES } from '#lib/enabled-languages';
import { Class } from '#lmrview';
import { site } from '#settings';
import type { Controller } from './controller';

/** Pages that help, and the table of keyboard shortcuts. */
export class ResourceLinks extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    return (
      <div
        class="lmr-popover-content lmr-resources-content"
        role="group"
        aria-label={() => this.props.controller().s('account-shell-heading-resources')}
      >
        {this._link('getting-started', 'rocket', () => site.gettingStarted)}
        {this._link('video-tutorials', 'film', () => site.videoTutorials)}
        {this._link('user-guide', 'book', () => this._getUserGuide())}
        {this._link('help-center', 'comments', () => site.helpCenter)}
        <a
          class="lmr-resource-link lmr-action-show-hotkeys"
          role="link"
          tabindex="0"
          onTap={({ device }) =>
            controller().dispatch({ type: 'show-modal', modal: 'hotkeys', device })
          }
        >
          {this._content('keyboard-shortcuts', 'keyboard')}
        </a>
      </div>
    );
  }

  /**
   * The name becomes the end of a message id: 'user-guide' is looked up as
   * 'account-shell-link-user-guide'.
   */
  private _link(name: string, icon: string, getAddress: () => string) {
    return (
      <a class="lmr-resource-link" target="_blank" rel="noopener" href={getAddress}>
        {this._content(name, icon)}
      </a>
    );
  }

  private _content(name: string, icon: string) {
    return [
      <i class={`lmr-icon-${icon}`} aria-hidden="true" />,
      <span>{() => this.props.controller().s(`account-shell-link-${name}`)}</span>,
      ' ',
    ];
  }

  /**
   * A language without an entry in ENABLED_LANGUAGES gets the English guide. The entry for 'en'
   * must therefore exist, or reading userGuideURL would throw.
   */
  private _getUserGuide(): string {
    const language = this.props.controller().getLanguage();
    return (ENABLED_LANGUAGES[language] ?? ENABLED_LANGUAGES.en).userGuideURL;
  }
}
