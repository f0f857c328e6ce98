/** A list of languages, each by its own name. */
import './language-picker.css';
import './btn-styles.css';
import { Class, IfDefined } from '#lmrview';

interface LanguagePickerProps {
  getAllLangs: () => Record<string, { code: string; display_name: string }>;
  currentLang: () => string;
  onLangChosen: (code: string) => void;
  i18n: () => { s(key: string): string; raw(text: string): string };
  /**
   * Returning undefined, like leaving the prop out, means no link below the list.
   */
  footerLink?: () => { url: string; text: string } | undefined;
}

/** More languages than this stand in two columns. */
const singleColumn = 7;

/**
 * Keeps no choice of its own: a tap only reports the code, and the mark moves once currentLang
 * returns that code. The caller must therefore store the new language and have the view updated.
 */
export class LanguagePicker extends Class<LanguagePickerProps> {
  template() {
    const { getAllLangs, currentLang, onLangChosen, i18n, footerLink } = this.props;
    // The keys of the record are dropped and each entry is known by its own code. The list is not
    // sorted, so its order is that of the record. Seven entries stay in one column, while an
    // eighth switches to two.
    const languages = Object.values(getAllLangs());
    return (
      <div
        class={{
          'lmr-language-picker': true,
          'lmr-two-columns': languages.length > singleColumn,
        }}
      >
        <div class="lmr-language-header" role="heading" aria-level="2">
          {() => i18n().s('shared-title-language-menu')}
        </div>
        <div class="lmr-languages-list" role="list">
          {languages.map(({ code, display_name }) => (
            <div class="lmr-listitem" role="listitem">
              <div
                class={() => ({
                  'lmr-language-option': true,
                  'lmr-selected': currentLang() === code,
                })}
                lang={code}
                role="link"
                tabindex="0"
                aria-current={() => (currentLang() === code ? 'true' : undefined)}
                onTap={() => onLangChosen(code)}
              >
                {() => i18n().raw(display_name)}
              </div>
            </div>
          ))}
        </div>
        {IfDefined(
          () => footerLink?.(),
          (link) => (
            <a class="lmr-language-footer-link lmr-shared-blue-link" href={() => link().url}>
              {() => link().text}
            </a>
          ),
        )}
      </div>
    );
  }
}
