/** The dialog that lists all keyboard shortcuts, for one of two platforms at a time. */
import '#styles/toggle-option.css';
import './hotkeys-dialog.css';
import $ from 'jquery';
import { IS_APPLE } from '#browser';
import { Class } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type { HeaderController } from './controller';
import {
  leftTables,
  rightTables,
  type Shortcut,
  type ShortcutTable,
} from './hotkeys-dialog/shortcuts';
import { Modal } from './modal';

type Platform = 'mac' | 'windows';

/**
 * The keys of both platforms are in the page all the time. The switch writes the choice to the
 * state and asks for an update, and the hooks after mounting and updating then hide one set of
 * columns.
 */
export class HotkeysDialog extends Class<{ controller: () => HeaderController }> {
  controller!: HeaderController;

  override init() {
    this.controller = this.props.controller();
    // The choice lives in the controller's state and so outlasts the dialog. An earlier choice is
    // kept, and only the first opening goes by the browser's platform. This has to come before the
    // template, since getShortcutOS relies on the entry being there.
    this.controller.state.hotkeysDialog ??= { shortcutOS: IS_APPLE ? 'mac' : 'windows' };
  }

  template() {
    const { s } = this.controller;
    return (
      <Modal controller={this.props.controller}>
        <div id="lmr-hotkeys-dialog">
          <h1 id="lmr-dialog-title">{() => s('shared-calculator-heading-keyboard-shortcuts')}</h1>
          <div class="lmr-toggle-container">
            {this._renderSwitch('windows', 'shared-calculator-button-windows-chrome')}
            {this._renderSwitch('mac', 'shared-calculator-button-mac')}
          </div>
          {/* Has the focus for the keys that scroll it. */}
          <div
            class="lmr-hotkey-container"
            role="region"
            tabindex="0"
            aria-labelledby="lmr-dialog-title"
          >
            {[leftTables, rightTables].map((tables) => (
              <div class="lmr-hotkey-section">
                {tables.map((table) => this._renderTable(table))}
              </div>
            ))}
          </div>
        </div>
      </Modal>
    );
  }

  /**
   * The template draws the columns of both platforms alike, so one set is hidden as soon as the
   * cells exist.
   */
  override didMount() {
    this.updateVisibleShortcuts();
  }

  /**
   * An update of the template changes the two buttons but not the columns, which have to follow
   * here.
   */
  override didUpdate() {
    this.updateVisibleShortcuts();
  }

  getShortcutOS(): Platform {
    return this.controller.state.hotkeysDialog!.shortcutOS;
  }

  /**
   * Stores the choice even when the dialog is not mounted, and then skips the redraw.
   */
  setShortcutOS(platform: Platform) {
    this.controller.state.hotkeysDialog!.shortcutOS = platform;
    if (this._isMounted) this.update();
  }

  /**
   * Searches the whole document, so head cells and body cells switch together, as would any other
   * element with these two classes.
   */
  updateVisibleShortcuts() {
    const isMac = this.getShortcutOS() === 'mac';
    $('.lmr-os-mac').toggle(isMac);
    $('.lmr-os-windows').toggle(!isMac);
  }

  private _renderSwitch(platform: Platform, label: string) {
    const isChosen = () => this.getShortcutOS() === platform;
    return (
      <div
        role="button"
        tabindex="0"
        class={() => ({ 'lmr-toggle-option lmr-toggle-button': true, 'lmr-selected': isChosen() })}
        aria-pressed={() => (isChosen() ? 'true' : 'false')}
        onTap={() => this.setShortcutOS(platform)}
      >
        {() => this.controller.s(label)}
      </div>
    );
  }

  /**
   * With hasFormulas the label of a shortcut is LaTeX, otherwise it is the end of a translation
   * key. A shortcut that names no keys for the Mac shows the Windows ones in both columns.
   */
  private _renderTable({ heading, hasFormulas = false, shortcuts }: ShortcutTable) {
    const { controller } = this;
    // Gives back a function, so the text is looked up when it is drawn: text('heading-x') reads
    // shared-calculator-heading-x.
    const text = (id: string) => () => controller.s(`shared-calculator-${id}`);
    // One shortcut is listed only if the page has the feature. The others stay, in their order.
    const shown = shortcuts.filter(
      ([label]) =>
        label !== 'show-answer-as-decimal-or-fraction' || controller.isDecimalToFractionEnabled(),
    );
    return (
      <div>
        <h2>{text(`heading-keyboard-shortcuts-${heading}`)}</h2>
        <table>
          <thead>
            <tr>
              <th>{text('heading-function-table-column-header')}</th>
              <th class="lmr-os-windows">{text('heading-windows-chrome-table-column-header')}</th>
              <th class="lmr-os-mac">{text('heading-mac-table-column-header')}</th>
            </tr>
          </thead>
          <tbody>
            {shown.map(([label, windows, mac = windows]: Shortcut) => (
              <tr>
                <td>
                  {hasFormulas ? (
                    <StaticMathView config={{}} latex={label} />
                  ) : (
                    text(`text-keyboard-shortcut-${label}`)
                  )}
                </td>
                <td class="lmr-keyboard-shortcut lmr-os-windows">{this._renderKeys(windows)}</td>
                <td class="lmr-keyboard-shortcut lmr-os-mac">{this._renderKeys(mac)}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    );
  }

  /** Key caps, and the words between them: only "usually" is a word that gets translated. */
  private _renderKeys(keys: string) {
    const { s } = this.controller;
    // The parentheses in the pattern make split keep the caps as pieces: '[CTRL] + [O]' gives '',
    // '[CTRL]', ' + ', '[O]' and '', and the empty ones show nothing. A cap needs at least one
    // character, so '[]]' is read as a cap for the closing bracket.
    return keys.split(/(\[.+?\])/).map((piece) => {
      if (piece.startsWith('[')) return <span class="lmr-key-command">{piece.slice(1, -1)}</span>;
      // The piece must match exactly, spaces and parenthesis included, or it is shown
      // untranslated. A function is returned here so that the word is looked up when drawn.
      if (piece === ' (usually ') {
        return () => ` (${s('shared-calculator-text-keyboard-shortcut-usually')} `;
      }
      // Words and signs between the caps, such as ' + ', stay as they are in each language.
      return piece;
    });
  }
}
