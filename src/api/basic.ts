/** What the public objects of the four-function and the scientific calculator have in common. */
import {
  type BasicAction,
  BasicController,
  type BasicEvent,
  type BasicOptions,
} from '#basic/controller';
import { BasicCalculatorView } from '#basic/main';
import type { GivenBasicState, PersistedBasicState } from '#basic/model';
import deepCopy from '#core/lib/deepCopy';
import withoutUndefined from '#core/lib/without-undefined';
import { dropInvalidColors } from '#graphing-calc/json/config-options';
import type { ElementSize } from '#lib/dom-change-detector';
import { validateLanguage } from '#lib/enabled-languages';
import { const as constant, mountToNode, unmountFromNode } from '#lmrview';
import sharedWorkerPool from '#main/shared-worker-pool';
import { ObservableModel } from '#observable_model';
import AbstractAPI from './abstract';
import { warnIfUnreadable } from './public-object';

/** What hosts may change later; the size of the type is not there at the start. */
export type BasicSettings = Partial<BasicOptions> & { fontSize?: number | string };

/**
 * These values have two uses: they fill in what the host leaves out, and their types tell
 * asSwitches which options to force to a boolean. Changing a default from a boolean to another
 * type therefore also ends the conversion of that option.
 */
const defaults: BasicOptions = {
  language: 'en',
  qwertyKeyboard: true,
  links: true,
  degreeMode: false,
  settingsMenu: true,
  invertedColors: false,
  backgroundColor: '#fff',
  textColor: '#000',
  brailleMode: 'none',
  sixKeyInput: false,
  brailleControls: true,
  brailleExpressionDownload: true,
  projectorMode: false,
  capExpressionSize: false,
  functionDefinition: true,
  autosize: true,
  evaluationMode: 'scientific',
  restrictedEditing: false,
  additionalFunctions: ['sqrt'],
  typingSlashWritesDivisionSymbol: false,
  typingAsteriskWritesTimesSymbol: false,
  decimalToFraction: true,
  replaceCommaWith10Exp: false,
  replaceRoundWithReciprocal: false,
};

/** The actions for the settings that are simply handed on. */
const settingActions: {
  /**
   * BasicSettings is partial, so this mapped type keeps its names optional and the compiler does
   * not ask for an entry per setting. A name left out here, such as autosize, is passed over by
   * _updateSetting.
   */
  [Name in keyof BasicSettings]: (value: NonNullable<BasicSettings[Name]>) => BasicAction;
} = {
  fontSize: (size) => ({ type: 'update-font-size', size }),
  invertedColors: (mode) => ({ type: 'update-inverted-colors', mode }),
  backgroundColor: (color) => ({ type: 'update-background-color', color }),
  textColor: (color) => ({ type: 'update-text-color', color }),
  degreeMode: (mode) => ({ type: 'update-degree-mode', mode }),
  brailleMode: (mode) => ({ type: 'set-braille-mode', mode }),
  sixKeyInput: (mode) => ({ type: 'set-six-key-input', mode }),
  brailleControls: (value) => ({ type: 'set-braille-controls', value }),
  brailleExpressionDownload: (mode) => ({ type: 'set-braille-expression-download', mode }),
  projectorMode: (mode) => ({ type: 'update-projector-mode', mode }),
  capExpressionSize: (mode) => ({ type: 'update-cap-expression-size', mode }),
  language: (code) => ({ type: 'update-language', language: validateLanguage(code) }),
  settingsMenu: (isOn) => ({
    type: isOn === true ? 'enable-settings-menu' : 'disable-settings-menu',
  }),
  // Later changes do not pass through asSwitches, so the conversion to a boolean is done here: a
  // host's 0 arrives as false.
  qwertyKeyboard: (isOn) => ({
    type: 'update-options',
    options: { qwertyKeyboard: Boolean(isOn) },
  }),
  links: (isOn) => ({ type: 'update-options', options: { links: Boolean(isOn) } }),
  restrictedEditing: (isOn) => ({
    type: 'update-options',
    options: { restrictedEditing: Boolean(isOn) },
  }),
  decimalToFraction: (mode) => ({ type: 'update-decimal-to-fraction', mode }),
  replaceCommaWith10Exp: (replace) => ({ type: 'set-replace-comma-with-10-exp', replace }),
  replaceRoundWithReciprocal: (replace) => ({
    type: 'set-replace-round-with-reciprocal',
    replace,
  }),
  typingAsteriskWritesTimesSymbol: (mode) => ({
    type: 'set-typing-asterisk-writes-times-symbol',
    mode,
  }),
};

/** Triggers "render" after every action, and "change" when there is something new to undo. */
export default abstract class BasicCalculator extends AbstractAPI {
  /** The present values of the settings, to be observed. */
  settings!: ObservableModel;
  /**
   * Set by init and not by a constructor, so it is undefined until the subclass has called init.
   */
  controller!: BasicController;

  /**
   * Subclasses call this once at the end of their constructor. The steps depend on each other: the
   * options are completed first, the settings model must exist before the controller that receives
   * it, and the change detector comes last because a resize is dispatched to the controller.
   */
  init(given: Partial<BasicOptions>) {
    // What the host gives is spread after the defaults and so wins. With { degreeMode: 1 }, links
    // stays true from the defaults, and the 1 replaces false and then becomes true in asSwitches.
    const options = asSwitches({
      ...defaults,
      ...deepCopy(dropInvalidColors(withoutUndefined(given))),
    });
    if (options.language) options.language = validateLanguage(options.language);
    this.settings = new ObservableModel();
    this.controller = new BasicController(options, {
      workerPool: sharedWorkerPool,
      settingsProxy: this.settings,
    });
    // The handler is attached after the constructor has returned, so nothing emitted during
    // construction reaches the view or the host.
    this.controller.onEventEmitted = (name) => this._passOn(name);
    this.setupDomChangeDetector(options.autosize);
  }

  /**
   * The handler is detached first, so that events emitted while the model is torn down no longer
   * update the view or call the host.
   */
  override destroy() {
    this.controller.onEventEmitted = undefined;
    this.controller.model.destroy();
    super.destroy();
  }

  // State

  getState(): PersistedBasicState {
    // The host gets a copy, so editing the result does not alter the state that the model holds.
    return deepCopy(this.controller.model.getPersistedState());
  }

  /** Takes the state as JSON text, too. */
  setState(state: GivenBasicState | string, options?: { allowUndo?: boolean }) {
    const opts = { allowUndo: Boolean(options?.allowUndo) };
    // The copy is made inside the callback, so a failure while copying and one while dispatching
    // are both met by the same wrapper.
    warnIfUnreadable(() =>
      this.controller.dispatch({ type: 'set-state-from-api', state: deepCopy(state), opts }),
    );
  }

  setBlank(options?: { allowUndo?: boolean }) {
    const opts = { allowUndo: Boolean(options?.allowUndo) };
    this.controller.dispatch({ type: 'set-blank', opts });
  }

  undo() {
    this.controller.dispatch({ type: 'undo', source: 'api' });
  }

  redo() {
    this.controller.dispatch({ type: 'redo', source: 'api' });
  }

  clearHistory() {
    this.controller.dispatch({ type: 'clear-history' });
  }

  focusFirstExpression() {
    this.controller.dispatch({ type: 'focus-first-expression' });
  }

  // Settings

  /** Settings that it does not know are ignored. */
  updateSettings(settings?: BasicSettings) {
    // Null and undefined count as an empty record. Each remaining entry is dispatched by itself,
    // in the order of the record's keys, so one call can lead to several events.
    const valid = dropInvalidColors(withoutUndefined(settings ?? {}));
    for (const [name, value] of Object.entries(valid)) this._updateSetting(name, value);
  }

  private _updateSetting(name: string, value: unknown) {
    const { controller } = this;
    // This setting is changed by methods of the model and not by an action of its own, which is
    // why it has no entry in settingActions and returns early.
    if (name === 'functionDefinition') {
      if (value) controller.model.enableFunctionDefinition();
      else controller.model.disableFunctionDefinition();
      // Tells the host, too.
      controller.dispatch({ type: 'update-options', options: {} });
      return;
    }
    // The check for own properties keeps names such as "toString", which the table inherits, from
    // being taken for settings.
    if (!Object.hasOwn(settingActions, name)) return;
    const makeAction = settingActions[name as keyof BasicSettings] as (v: unknown) => BasicAction;
    controller.dispatch(makeAction(value));
    // The mode is read after the setting has been dispatched. If letters are showing then, the
    // extra action follows whether the keyboard was switched on or off.
    const showsLetters = ['qwerty', 'letters'].includes(controller.getKeyboardMode());
    if (name === 'qwertyKeyboard' && showsLetters) controller.dispatch({ type: 'ABC' });
  }

  // The view

  onCreateView() {
    return mountToNode(BasicCalculatorView, this.rootElt, {
      controller: constant(this.controller),
    });
  }

  onResizeView(size: ElementSize) {
    this.controller.dispatch({ type: 'ui/container-resized', size });
  }

  onDestroyView() {
    unmountFromNode(this.rootElt);
  }

  /**
   * The view is updated before the host hears of "render", so a host that looks at the page in its
   * handler finds the new content. Other events go straight to the host.
   */
  private _passOn(name: BasicEvent) {
    if (name === 'render') this.updateView();
    this.triggerEvent(name);
  }
}

/** What is on or off by default is one of the two in any case. */
function asSwitches(options: BasicOptions): BasicOptions {
  // The type of the default decides, not the type of the given value: { links: 0, language: 'fr' }
  // becomes { links: false, language: 'fr' }. Null for a switch becomes false, and names without a
  // default pass unchanged.
  const entries = Object.entries(options).map(([name, value]) => {
    const isSwitch = typeof defaults[name as keyof BasicOptions] === 'boolean';
    return [name, isSwitch ? Boolean(value) : value];
  });
  return Object.fromEntries(entries) as BasicOptions;
}
