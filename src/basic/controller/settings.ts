/**
 * What a basic calculator looks and behaves like, apart from its lines. The controller inherits it, so
 * that views ask one object for everything.
 */
import { normalizeColor } from '#core/lib/color-helpers';
import { isBrailleMode } from '#graphing-calc/json/config-options';
import { ActionController } from '#lib/action-controller';
import { warn } from '#lib/console';
import { createDictionaryLookupFunction, isLanguageLoaded } from '#lib/i18n';
import type { BrailleMode } from '#lib/vesko-helpers';
import type { WorkerPool } from '#worker/workerpool';
import { type AdditionalFunction, BasicModel } from '../model';
import type { BasicAction, BasicEvent } from './actions';
import type { BasicOptions } from './options';

/**
 * Keeps the settings of a calculator and answers the views' questions about them. Values live in
 * three places: the `options` object, fields such as `language` and `fontSize`, and the model,
 * which holds the degree mode. The constructor spreads the initial options over these places;
 * later changes go through `updateOptions` or a setter, and the getters read the place that holds
 * the current value. `_readPublicSettings` brings the three together again for host pages.
 */
export type KeyboardMode =
  | 'main'
  | 'functions'
  | 'qwerty'
  | 'capitalQwerty'
  /** By the alphabet. */
  | 'letters'
  | 'capitalLetters';

/**
 * "main" and "functions" have no other case and are left out, which `shift` relies on for its
 * fallback.
 */
const otherCase: Partial<Record<KeyboardMode, KeyboardMode>> = {
  qwerty: 'capitalQwerty',
  capitalQwerty: 'qwerty',
  letters: 'capitalLetters',
  capitalLetters: 'letters',
};

/**
 * The names are checked against `BasicOptions`, so a misspelt one does not compile. The set is
 * then widened to strings, because `Object.entries` yields plain strings to look up.
 */
const unpublished: ReadonlySet<string> = new Set<keyof BasicOptions>([
  ...(['autosize', 'evaluationMode', 'restrictedEditing', 'additionalFunctions'] as const),
  'typingSlashWritesDivisionSymbol',
]);

export abstract class BasicSettings extends ActionController<BasicAction, BasicEvent> {
  readonly model: BasicModel;
  /**
   * Replaced as a whole by `updateOptions`, not changed in place, so a reference taken earlier
   * keeps the old values.
   */
  options: BasicOptions;
  /** The size of the host's element in pixels. */
  containerSize = { width: 0, height: 0 };
  keyboardMode: KeyboardMode = 'main';
  /** In pixels. */
  fontSize = 16;
  /**
   * Stays in force when the constructor is given a language that is not loaded.
   */
  language = 'en';
  brailleMode: BrailleMode = 'none';
  settingsMenuOpen = false;

  /** Looks a message up in the calculator's language. Views may pass the function on by itself. */
  s = createDictionaryLookupFunction(() => this.language);

  /**
   * The order counts. Field defaults are set right after `super()`, so the setters at the end
   * overwrite them and not the reverse. The model has to exist before `setBrailleMode`, which
   * clears the braille stored in it.
   */
  constructor(options: BasicOptions, workerPool: WorkerPool) {
    super();
    this.options = options;
    this.model = new BasicModel({ ...options, workerPool });
    this.model.setDegreeMode(options.degreeMode);
    this.setLanguage(options.language);
    this.setBrailleMode(options.brailleMode);
  }

  /**
   * The merge is shallow: a new `additionalFunctions` replaces the old list. A key present with
   * the value undefined also overwrites what was there.
   */
  updateOptions(changes: Partial<BasicOptions>) {
    this.options = { ...this.options, ...changes };
  }

  // Look

  /** Nothing is drawn into an element without a size. */
  shouldRender(): boolean {
    // The size starts as 0 by 0, so this is false until the container has been measured; one side
    // of zero is enough to keep it false.
    return this.containerSize.width > 0 && this.containerSize.height > 0;
  }

  getFontSize(): number {
    return this.fontSize;
  }

  isProjectorMode(): boolean {
    return this.options.projectorMode;
  }

  getInvertedColors(): boolean {
    return this.options.invertedColors;
  }

  // Where colours are inverted, these are inverted with all the others, so that they still fit.

  getBackgroundColor(): string {
    // `||` and not `??`, so that an empty string also falls back to white.
    return normalizeColor(this.options.backgroundColor || '#fff');
  }

  hasBackgroundColor(): boolean {
    // Counts on `normalizeColor` to bring "#fff" to the form with six digits.
    return this.getBackgroundColor() !== '#ffffff';
  }

  getTextColor(): string {
    return normalizeColor(this.options.textColor || '#000');
  }

  getAllowLinks(): boolean {
    return this.options.links;
  }

  // Language

  getLanguage(): string {
    return this.language;
  }

  setLanguage(language: string) {
    // An unknown language is no error: the current one stays and a warning is logged.
    if (isLanguageLoaded(language)) {
      this.language = language;
    } else {
      const present = `Using '${this.language}' instead.`;
      warn(`Translation for '${language}' isn't currently available. ${present}`);
    }
  }

  // Kind and abilities

  isScientificCalc(): boolean {
    // Looks for the word anywhere in the mode's name, in either case. A mode without it counts as
    // four-function, so exactly one of the two questions is answered with yes.
    return /scientific/i.test(this.options.evaluationMode);
  }

  isFourFunctionCalc(): boolean {
    return !this.isScientificCalc();
  }

  getAdditionalFunctions(): readonly AdditionalFunction[] {
    return this.options.additionalFunctions;
  }

  getRestrictedEditing(): boolean {
    return this.options.restrictedEditing;
  }

  getCapExpressionSize(): boolean {
    return this.options.capExpressionSize;
  }

  getDecimalToFraction(): boolean {
    return this.options.decimalToFraction;
  }

  getTypingSlashWritesDivisionSymbol(): boolean {
    return this.options.typingSlashWritesDivisionSymbol;
  }

  getTypingAsteriskWritesTimesSymbol(): boolean {
    return this.options.typingAsteriskWritesTimesSymbol;
  }

  // Keypad

  getKeyboardMode(): KeyboardMode {
    return this.keyboardMode;
  }

  updateKeyboardMode(mode: KeyboardMode) {
    this.keyboardMode = mode;
  }

  showLetters() {
    this.updateKeyboardMode(this.options.qwertyKeyboard === true ? 'qwerty' : 'letters');
  }

  shift() {
    // From "letters" to "capitalLetters" and back again; from "main" or "functions", which have no
    // other case, to "qwerty".
    this.updateKeyboardMode(otherCase[this.keyboardMode] ?? 'qwerty');
  }

  getReplaceCommaWith10Exp(): boolean {
    return this.options.replaceCommaWith10Exp;
  }

  getReplaceRoundWithReciprocal(): boolean {
    // Asks the model, which the setter below changes; the option of the same name is not
    // consulted.
    return this.model.getReplaceRoundWithReciprocal();
  }

  setReplaceRoundWithReciprocal(replace: boolean) {
    if (replace) this.model.enableReplaceRoundWithReciprocal();
    else this.model.disableReplaceRoundWithReciprocal();
  }

  // Settings menu

  getSettingsMenu(): boolean {
    return this.options.settingsMenu;
  }

  isSettingsMenuOpen(): boolean {
    return this.settingsMenuOpen;
  }

  enableSettingsMenu() {
    this.updateOptions({ settingsMenu: true });
  }

  disableSettingsMenu() {
    // Lines do not count as focused while the menu is open, so a menu left open after being
    // disabled would keep the focus from them.
    this.closeSettingsMenu();
    this.updateOptions({ settingsMenu: false });
  }

  toggleSettingsMenu() {
    this.settingsMenuOpen = !this.settingsMenuOpen;
  }

  closeSettingsMenu() {
    this.settingsMenuOpen = false;
  }

  // Braille

  getBrailleMode(): BrailleMode {
    return this.brailleMode;
  }

  renderAsBraille(): boolean {
    return this.brailleMode !== 'none';
  }

  /** What was typed in one code means something else in another. */
  setBrailleMode(mode: BrailleMode) {
    // An unknown mode is ignored without a warning, and the stored braille survives.
    if (!isBrailleMode(mode)) return;
    // With the stored braille gone, the lines make theirs from the LaTeX, in the new code.
    this.model.clearCachedBrailleValues();
    this.brailleMode = mode;
  }

  getSixKeyInput(): boolean {
    return this.options.sixKeyInput;
  }

  getBrailleControls(): boolean {
    return this.options.brailleControls;
  }

  getBrailleExpressionDownload(): boolean {
    return this.options.brailleExpressionDownload;
  }

  /** What host pages can observe. */
  protected _readPublicSettings() {
    // Spread first below, so that the current values win over options of the same name. If the
    // options ask for a language that was not loaded, the published one is still the language in
    // use.
    const published = Object.entries(this.options).filter(([name]) => !unpublished.has(name));
    return {
      ...Object.fromEntries(published),
      language: this.language,
      fontSize: this.fontSize,
      degreeMode: this.model.getDegreeMode(),
      brailleMode: this.brailleMode,
      functionDefinition: this.model.getFunctionDefinition(),
      replaceRoundWithReciprocal: this.getReplaceRoundWithReciprocal(),
    };
  }
}
