/*
 * Puts the language picker into the frame that the header's menus share. The current language is
 * read from the controller, and a choice goes back to it, first to load the language and then to
 * close the menu.
 */
import './language.css';
import { buildSupportedLanguagesMap } from '#lib/enabled-languages';
import { Class } from '#lmrview';
import { LanguagePicker } from '#shared-components/language-picker';
import type { Controller } from './controller';
import { Menu } from './menu';

const languages = buildSupportedLanguagesMap();

export class LanguageMenu extends Class<{ controller: () => Controller }> {
  template() {
    const { controller } = this.props;
    return (
      <Menu
        controller={controller}
        type="language"
        label={() => controller().s('account-shell-narration-language-menu')}
      >
        <div class="lmr-popover-content">
          <LanguagePicker
            getAllLangs={() => languages}
            currentLang={() => controller().getLanguage()}
            i18n={controller}
            onLangChosen={(code) => {
              // Nothing waits for the language to load, so the menu closes at once, and it closes
              // even where there is no language controller.
              controller().languageController?.fetchAndSetLanguage(code);
              controller().dispatch({ type: 'toggle-menu', payload: 'none' });
            }}
          />
        </div>
      </Menu>
    );
  }
}
