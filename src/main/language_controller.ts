/** The language of the page, which can change at any time. */
import type { GraphingCalculator } from '#api/graphing';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import * as I18n from '#lib/i18n';
import { setParameter } from '#lib/urlparser';

export default class LanguageController {
  _language = I18n.detectLanguage();
  headerController?: { triggerRender(): void };

  private _chosen = this._language;

  constructor(readonly Calc: GraphingCalculator) {}

  /** Views pass the three lookups on by themselves. */
  s: (key: string, vars?: MessageVars) => string = I18n.createDictionaryLookupFunction(() =>
    this.getLanguage(),
  );

  raw = (text: string, vars?: Record<string, unknown>): string => I18n.raw(text, vars);

  unpack = (packed: PackedMessage | string | number | null | undefined): string =>
    I18n.unpack(packed, this._language);

  getLanguage = (): string => this._language;

  setHeaderController(headerController: { triggerRender(): void }): void {
    this.headerController = headerController;
  }

  /** The address then leads to the page in this language. */
  updateUrl(code: string): void {
    if (!window.history?.replaceState) return;
    const { origin, pathname, search, hash } = window.location;
    const address = origin + pathname + setParameter(search, 'lang', code) + hash;
    window.history.replaceState(window.history.state, '', address);
  }

  /**
   * Switches the page once the catalogue is there; without one everything stays as it is. Who
   * chooses twice gets the second language, whichever catalogue arrives last.
   */
  async fetchAndSetLanguage(code: string): Promise<void> {
    this._chosen = code;
    try {
      await I18n.fetchLanguage(code);
    } catch {
      return;
    }
    if (this._chosen !== code) return;
    this._language = code;
    this.Calc.updateSettings({ language: code });
    this.headerController?.triggerRender();
    this.updateUrl(code);
  }
}
