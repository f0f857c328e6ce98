/** The settings that the user can change: how the calculator looks, and braille. */
import '#styles/toggle-option.css';
import './settings-menu.css';
import '#lmrview-helpers/checkbox.css';
import $ from 'jquery';
import { IS_MOBILE } from '#browser';
import { type KeyInput, lookup, TAB } from '#keys';
import { getBrailleEquationsBasic } from '#lib/export-braille-equations';
import type { BrailleMode } from '#lib/vesko-helpers';
import { If } from '#lmrview';
import type { ClosedBy } from '#lmrview/close-from-outside';
import { canDownload, DownloadButton } from '#lmrview-helpers/download-button';
import { site } from '#settings';
import { getEvaluationLatex } from './evaluation-text';
import { LMRViewBasic } from './lmrview-basic';

/** Lower calculators have no room above the button; in pixels. */
const ASIDE_TO_HEIGHT = 420;

/**
 * In the order of the buttons. The word ends the message keys: 'nemeth' gives
 * "basic-calculator-narration-nemeth" to be spoken and "basic-calculator-button-nemeth" to be
 * seen.
 */
const brailleOptions: { mode: BrailleMode; word: string }[] = [
  { mode: 'none', word: 'braille-off' },
  { mode: 'nemeth', word: 'nemeth' },
  { mode: 'ueb', word: 'ueb' },
];

/**
 * Shared by all menus on the page, so that several calculators can have one each without removing
 * each other's key listeners.
 */
let menuCount = 0;

/**
 * Keeps no setting itself: a tap dispatches the wanted value, and the classes and ARIA states are
 * read from the controller. The button that opens the menu lies outside it and comes in as a
 * property, needed both for placing the menu and for moving the focus.
 */
export class SettingsMenu extends LMRViewBasic<{ settingsButtonNode: () => HTMLElement }> {
  private _namespace!: string;

  override init() {
    super.init();
    // The leading dot makes it a jQuery event namespace. The first menu listens to
    // "keydown.lmr-settings-view-0", and the namespace alone is enough to remove that listener.
    this._namespace = `.lmr-settings-view-${menuCount++}`;
  }

  template() {
    const { controller, dispatch, s } = this;
    const version = getHostVersion();
    return (
      <div
        class={() => ({
          'lmr-settings-dropdown': true,
          'lmr-popover': true,
          'lmr-has-background-color': controller.hasBackgroundColor(),
          'lmr-point-left': this._isLow(),
        })}
        role="complementary"
        aria-label="Settings Menu"
        beside={() => ({
          control: this.props.settingsButtonNode(),
          place: this._isLow() ? 'w' : 'nw',
          close: (by, target) => this._close(by, target),
        })}
      >
        <div
          class="lmr-popover-interior"
          style={() => ({ background: controller.getBackgroundColor() })}
        >
          <div
            role="button"
            tabindex="0"
            class={() => ({
              'lmr-settings-menu-option': true,
              'lmr-modern-btn': true,
              'lmr-action-projectormode': true,
              'lmr-active': controller.isProjectorMode(),
            })}
            aria-label={() => s('basic-calculator-narration-projector-mode')}
            aria-pressed={() => controller.isProjectorMode()}
            onTap={() =>
              dispatch({ type: 'update-projector-mode', mode: !controller.isProjectorMode() })
            }
          >
            {() => s('basic-calculator-button-projector-mode')}
          </div>
          <If predicate={() => controller.getBrailleControls()}>{() => this._renderBraille()}</If>
          {this._renderCheckbox({
            word: 'reverse-contrast',
            class: 'lmr-reverse-contrast',
            isChecked: () => controller.getInvertedColors(),
            toggle: (mode) => dispatch({ type: 'update-inverted-colors', mode }),
          })}
          <If predicate={() => version}>
            {() => <div class="lmr-version-number">{`Version: ${version}`}</div>}
          </If>
        </div>
        <div class="lmr-arrow" style={() => ({ background: controller.getBackgroundColor() })} />
      </div>
    );
  }

  /**
   * Listens on the document because the settings button is not inside the menu, yet Shift+Tab
   * pressed on it has to be caught as well.
   */
  override didMount() {
    $(document).on(`keydown${this._namespace}`, (event) => this._cycleFocus(event));
  }

  /**
   * Without this the document would hold on to the closed menu and go on calling it at every key
   * press.
   */
  override willUnmount() {
    $(document).off(this._namespace);
  }

  /**
   * The modes are always listed here, but six-key input and the download appear only while the
   * controller renders as braille.
   */
  private _renderBraille() {
    const { controller, dispatch, s } = this;
    return (
      <div class="lmr-settings-menu-option lmr-braille-container">
        <div class="lmr-group-title">{() => s('basic-calculator-narration-braille-mode')}</div>
        <div
          class="lmr-braille-options-buttons"
          role="group"
          aria-label={() => s('basic-calculator-label-braille-mode')}
        >
          {brailleOptions.map(({ mode, word }) => (
            <div
              role="button"
              tabindex="0"
              class={() => ({
                'lmr-toggle-option': true,
                'lmr-braille-option': true,
                'lmr-selected': controller.getBrailleMode() === mode,
              })}
              aria-label={() => s(`basic-calculator-narration-${word}`)}
              aria-pressed={() => controller.getBrailleMode() === mode}
              onTap={() => dispatch({ type: 'set-braille-mode', mode })}
            >
              {() => s(`basic-calculator-button-${word}`)}
            </div>
          ))}
        </div>
        <If predicate={() => controller.renderAsBraille()}>
          {() => (
            <div class="lmr-braille-input-options">
              <div class="lmr-six-key-line">
                {this._renderCheckbox({
                  word: 'six-key-input',
                  class: 'lmr-six-key-checkbox',
                  isChecked: () => controller.getSixKeyInput(),
                  toggle: (on) => dispatch({ type: 'set-six-key-input', mode: on }),
                })}
                <a class="lmr-six-key-info" target="_blank" rel="noopener" href={site.brailleHelp}>
                  <i class="lmr-icon-question-sign" />
                </a>
              </div>
              <If predicate={() => this._offersDownload()}>
                {() => (
                  <DownloadButton
                    isBraille={true}
                    enabled={true}
                    filename="lumaro-equations.brl"
                    text={() => s('basic-calculator-link-download-braille-equations')}
                    data={() => this._makeBrailleFile()}
                  />
                )}
              </If>
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * The box holds no state. A tap passes the opposite of isChecked to toggle, so an unchecked box
   * calls toggle(true), and it looks checked only once isChecked says so. The word ends the keys
   * of both the visible label and the spoken one.
   */
  private _renderCheckbox(box: {
    word: string;
    class: string;
    isChecked: () => boolean;
    toggle: (on: boolean) => void;
  }) {
    const { s } = this;
    const { isChecked } = box;
    return (
      <div
        role="checkbox"
        tabindex="0"
        handleevent="true"
        class={() => ({
          'lmr-settings-menu-option': true,
          'lmr-do-not-blur': true,
          'lmr-checkbox-container': true,
          [box.class]: true,
          'lmr-checked': isChecked(),
        })}
        aria-label={() => s(`basic-calculator-narration-${box.word}`)}
        aria-checked={isChecked}
        onTap={() => box.toggle(!isChecked())}
      >
        <div class={() => ({ 'lmr-checkbox-box': true, 'lmr-checked': isChecked() })}>
          <i class="lmr-icon-check" />
        </div>
        <div class="lmr-checkbox-label">{() => s(`basic-calculator-label-${box.word}`)}</div>
      </div>
    );
  }

  private _offersDownload(): boolean {
    return !IS_MOBILE && canDownload() && this.controller.getBrailleExpressionDownload();
  }

  /**
   * Lines whose result is hidden hand over an empty text in its place, so the file shows no result
   * that the calculator itself does not show.
   */
  private _makeBrailleFile(): Blob {
    const { controller, model } = this;
    const text = getBrailleEquationsBasic(model, controller.getBrailleMode(), (id) =>
      model.shouldShowEvaluationForExpression(id) ? getEvaluationLatex(controller, id) : '',
    );
    return new Blob([text], { type: 'text/plain' });
  }

  /**
   * Decides both the side of the button and the direction of the arrow, which therefore agree. At
   * a height of 420 the menu stands beside the button ('w'); at 421 it is placed 'nw'.
   */
  private _isLow(): boolean {
    return this.controller.containerSize.height <= ASIDE_TO_HEIGHT;
  }

  private _close(by: ClosedBy, target: Element) {
    // The line that gets the focus back would take it from the rest of the page.
    const focused = this.model.getFocusedExpressionId();
    // This class is on the outermost element that BasicCalculatorView draws; the two have to be
    // renamed together.
    const calculator = this.findRootNode().closest('.lmr-calculator-api-container')!;
    // Only a target outside the calculator takes the focus from the line. A click on the keypad,
    // for instance, leaves it, so the next key still has a line to go to.
    if (by !== 'Escape' && focused !== undefined && !calculator.contains(target)) {
      this.dispatch({ type: 'focusout', id: focused });
    }
    this.dispatch({ type: 'close-settings-menu' });
    // Comes after closing, so that the focus goes to a line when the menu is already dismissed.
    // Other ways of closing ask for no focus here.
    if (by === 'Escape') this.dispatch({ type: 'focus-last-expression' });
  }

  /** Tab goes around between the button and the last item. */
  private _cycleFocus(event: JQuery.TriggeredEvent & KeyInput) {
    // Tab with Shift passes, since it means going backwards; with other modifiers the press is
    // left to the browser.
    if (lookup(event) !== TAB || event.altKey || event.metaKey || event.ctrlKey) return;
    const button = this.props.settingsButtonNode();
    // Looked up at each press because the braille options come and go. The braille group has this
    // class but cannot take the focus; the contrast checkbox drawn after it keeps the last match
    // focusable.
    const lastOption = [
      ...this.findRootNode().querySelectorAll<HTMLElement>('.lmr-settings-menu-option'),
    ].at(-1)!;
    // Tab on the last item leads to the button, and Shift+Tab on the button leads to the last
    // item. Anywhere else the browser's own order holds.
    const [from, to] = event.shiftKey ? [button, lastOption] : [lastOption, button];
    if (document.activeElement !== from) return;
    to.focus();
    // Otherwise the browser would still carry out the Tab, moving one step on from the element
    // that has just got the focus.
    event.preventDefault();
    event.stopPropagation();
  }
}

/** Apps that show the calculator tell their version. */
function getHostVersion(): string | undefined {
  // On a page without such a bridge this is undefined, and the menu leaves out its version line.
  return (globalThis as { AppBridge?: { versionNumber?: string } }).AppBridge?.versionNumber;
}
