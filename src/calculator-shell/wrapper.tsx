/** The header with the menu that is open. */
import { Class, SwitchUnion } from '#lmrview';
import { AccountMenu } from './account-menu';
import type { Controller } from './controller';
import { HelpMenu } from './help-menu';
import { LanguageMenu } from './language-menu';
import { ShareMenu } from './share-menu';
import { HeaderBar } from './view';

/**
 * Keeps the bar in place and swaps the menu beside it. A menu is built anew when it opens, which
 * ShareMenu relies on to store a fresh copy in didMount().
 */
export class ViewWrapper extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    return (
      <div>
        <HeaderBar controller={controller} />
        {SwitchUnion(() => controller().getOpenMenu(), {
          // The keys must match the payloads of 'toggle-menu', such as 'help' from the bar.
          language: () => <LanguageMenu controller={controller} />,
          help: () => <HelpMenu controller={controller} />,
          share: () => <ShareMenu controller={controller} />,
          account: () => <AccountMenu controller={controller} />,
        })}
      </div>
    );
  }
}
