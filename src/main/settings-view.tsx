/**
 * The button with the wrench over the graph paper, and the settings of the graph that it opens.
 *
 * The controller says whether they are open. Tab goes round between the button and the settings.
 */
import '#styles/toggle-option.css';
import './settings-view.css';
import $ from 'jquery';
import type { GraphSettingsState } from '#core/graphing-calc/json/graph-settings';
import type { SettingsField } from '#graphing-calc/models/focus';
import { Tooltip } from '#lib/tooltip';
import type { BrailleMode } from '#lib/vesko-helpers';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import type { AxisLimit } from '#main/controller/actions';
import type { SettingsViewModel } from '#main/controller/records';
import { followTab } from '#main/follow-key';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { site } from '#settings';
import type { TapEvent } from '#touchtracking';
import { renderAxes } from './axis-settings';
import { findInvalidLimits } from './invalid-limits';
import { at, renderButton, renderCheckbox } from './settings-controls';

/**
 * A memory of one entry: the two inputs of the last check, and its answer for each limit.
 */
interface CheckedLimits {
  limitLatex: SettingsViewModel['limitLatex'];
  degreeMode: boolean;
  invalid: Record<AxisLimit, boolean>;
}

/**
 * Counts across all views on the page, so that each gets its own event namespace and unmounting
 * one leaves the document handlers of the others alone.
 */
let instanceCount = 0;

/**
 * Keeps no copy of the settings: what is shown is read from the controller, and each change goes
 * back to it as an action. The template therefore hands over functions instead of values, which
 * are asked again on an update. A value read once while rendering would go stale.
 */
export class GraphSettingsView extends Class<{ controller: () => GraphingController }> {
  controller!: GraphingController;
  private _namespace!: string;
  private _button: HTMLElement | undefined;
  /** The limits that were checked last, with the answer. */
  private _checked: CheckedLimits | undefined;

  /**
   * Runs before the template, which already needs the controller. The getter is called only once,
   * so the view stays with this controller for its whole life.
   */
  override init() {
    this.controller = this.props.controller();
    this._namespace = `graph-settings-view-${instanceCount++}`;
  }

  template() {
    const { controller } = this;
    const label = () => controller.s('graphing-calculator-label-tooltip-graph-settings');
    return (
      <div class="lmr-settings-container">
        <Tooltip tooltip={label} gravity="w">
          <div
            class={() => ({
              'lmr-action-settings': true,
              'lmr-pillbox-btn': true,
              'lmr-active': controller.isGraphSettingsOpen(),
            })}
            role="button"
            tabindex="0"
            aria-label={label}
            aria-haspopup="true"
            aria-expanded={() => controller.isGraphSettingsOpen()}
            style={() => ({ background: controller.getPillboxBackgroundColor() })}
            didMount={(element) => {
              // The popover is placed beside this element, so it is kept when the button mounts.
              this._button = element;
            }}
            onTap={({ device }: TapEvent) =>
              controller.dispatch({
                type: 'toggle-graph-settings',
                focusOnOpen: device === 'keyboard',
              })
            }
            manageFocus={this.const(manageFocusHelper({ controller, location: at('icon') }))}
          >
            <i class="lmr-icon-wrench" aria-hidden="true" />
          </div>
        </Tooltip>
        <If predicate={() => controller.isGraphSettingsOpen()}>{() => this._renderPopover()}</If>
      </div>
    );
  }

  /**
   * Rendered only while the controller says that the settings are open. The placement is a
   * function, so the room above the keypad and the companions are worked out from the current
   * state; the companions change with the focus.
   */
  private _renderPopover() {
    return (
      <div
        class="lmr-settings-popover lmr-popover lmr-left"
        beside={() => ({
          control: this._button,
          place: 'ws',
          roomHeight: this.controller.computeMajorLayout().keypad.top,
          companions: this._getCompanions(),
          closesOnWheel: true,
          // Closing by Escape, for example, puts the focus back on the wrench button. After a
          // click or tap elsewhere it is not pulled back, since the user has just pointed at
          // another place.
          close: (by) =>
            this.controller.dispatch({
              type: 'close-graph-settings',
              focusIconAfterClose: by !== 'pointer',
            }),
        })}
        didMount={() => this._didMountPopover()}
        didUnmount={() => this._didUnmountPopover()}
      >
        <div class="lmr-popover-interior" role="complementary" aria-label="Graph Settings">
          {this._renderDisplay()}
          <If predicate={() => this.controller.getBrailleControls()}>
            {() => this._renderBraille()}
          </If>
          {this._renderGrid()}
          {renderAxes(this)}
          {this._renderAngle()}
        </div>
        <div class="lmr-arrow" />
      </div>
    );
  }

  // The sections

  private _renderDisplay() {
    const { controller } = this;
    // This setting is read through the config and has its own action, unlike those that go through
    // `setGraphSettings`.
    const isProjector = () =>
      this.controller.getGraphSettings().config.getProperty('projectorMode');
    return (
      <div class="lmr-settings-section">
        {renderButton(controller, {
          class: 'lmr-action-projectormode lmr-btn',
          text: 'graphing-calculator-button-settings-projector-mode',
          isActive: isProjector,
          // The state is read at the tap, not while rendering, so each tap turns the current value
          // round.
          onTap: () => controller.dispatch({ type: 'set-projector-mode', value: !isProjector() }),
          location: 'projector-mode',
        })}
        {renderCheckbox(controller, {
          label: 'graphing-calculator-label-settings-reverse-contrast',
          isChecked: () => controller.getInvertedColors(),
          onChange: (value) => controller.dispatch({ type: 'set-inverted-colors', value }),
        })}
      </div>
    );
  }

  private _renderBraille() {
    const { controller } = this;
    const title = () => controller.s('graphing-calculator-label-settings-braille-mode');
    // `name` is only the end of a message id and can differ from the mode: 'none' is shown with
    // the message that ends in 'off'.
    const renderMode = (mode: BrailleMode, name: string) =>
      renderButton(controller, {
        class: 'lmr-toggle-option',
        text: `graphing-calculator-button-settings-braille-mode-${name}`,
        isActive: () => controller.getBrailleMode() === mode,
        onTap: () => controller.dispatch({ type: 'set-braille-mode', mode }),
      });
    return (
      <div class="lmr-settings-section">
        <div>{title}</div>
        <div class="lmr-toggle" role="group" aria-label={title}>
          {renderMode('none', 'off')}
          {renderMode('nemeth', 'nemeth')}
          {renderMode('ueb', 'ueb')}
        </div>
        <If predicate={() => controller.getBrailleMode() !== 'none'}>
          {() => this._renderSixKeyInput()}
        </If>
      </div>
    );
  }

  private _renderSixKeyInput() {
    const { controller } = this;
    // One message serves twice, as the text of the check box and as the label of the help icon,
    // which has no text of its own.
    const label = 'graphing-calculator-label-settings-six-key-braille';
    return (
      <div class="lmr-settings-row">
        {renderCheckbox(controller, {
          label,
          isChecked: () => controller.getSixKeyInput(),
          onChange: (useSixKeyInput) =>
            controller.dispatch({ type: 'set-six-key-input', useSixKeyInput }),
        })}
        <a class="lmr-six-key-info" href={site.brailleHelp} target="_blank" rel="noopener">
          <i class="lmr-icon-question-sign" role="img" aria-label={() => controller.s(label)} />
        </a>
      </div>
    );
  }

  private _renderGrid() {
    const { controller } = this;
    // Fetched once and then read inside the functions below. This works as long as the controller
    // changes this object in place instead of replacing it.
    const settings = controller.getGraphSettings();
    // Two buttons stand for one boolean. For 'polar' the comparison gives true and for 'cartesian'
    // false, and the same expression decides which is active and what a tap writes.
    const renderGridKind = (kind: 'cartesian' | 'polar', icon: string) =>
      renderButton(controller, {
        class: `lmr-toggle-option lmr-action-${kind}`,
        icon,
        label: `graphing-calculator-narration-settings-${kind}-grid`,
        isActive: () => settings.polarMode === (kind === 'polar'),
        onTap: () => this.setGraphSettings({ polarMode: kind === 'polar' }),
      });
    // The mode also names the icon and the message in lower case: 'POSITIVE' leads to
    // `lmr-icon-arrows-positive`. A new mode needs both.
    const renderArrows = (mode: 'BOTH' | 'POSITIVE') =>
      renderButton(controller, {
        class: 'lmr-toggle-option',
        arrows: mode,
        icon: `lmr-icon-arrows-${mode.toLowerCase()}`,
        label: `graphing-calculator-narration-settings-show-${mode.toLowerCase()}`,
        isActive: () => settings.xAxisArrowMode === mode,
        onTap: () => this._setArrows(mode),
      });
    return (
      <div class="lmr-settings-section lmr-grid-section">
        <div class="lmr-settings-row">
          {renderCheckbox(controller, {
            label: 'graphing-calculator-label-settings-grid',
            isChecked: () => settings.showGrid,
            onChange: (showGrid) => this.setGraphSettings({ showGrid }),
          })}
          <If predicate={() => settings.showGrid}>
            {() => (
              <div class="lmr-toggle">
                {renderGridKind('cartesian', 'lmr-icon-grid')}
                {renderGridKind('polar', 'lmr-icon-grid-polar')}
              </div>
            )}
          </If>
        </div>
        <div class="lmr-settings-row">
          {renderCheckbox(controller, {
            label: 'graphing-calculator-label-settings-arrows',
            isChecked: () => settings.xAxisArrowMode !== 'NONE',
            // Switching on always starts with 'BOTH'; an earlier 'POSITIVE' is not remembered.
            onChange: (isOn) => this._setArrows(isOn ? 'BOTH' : 'NONE'),
          })}
          <If predicate={() => settings.xAxisArrowMode !== 'NONE'}>
            {() => (
              <div class="lmr-toggle">
                {renderArrows('BOTH')}
                {renderArrows('POSITIVE')}
              </div>
            )}
          </If>
        </div>
        <div class="lmr-settings-row">
          {renderCheckbox(controller, {
            label: 'graphing-calculator-label-settings-axis-numbers',
            isSmall: true,
            // The x axis speaks for all three kinds of numbers. If they differ, the next press
            // makes them equal, because it writes all three.
            isChecked: () => settings.xAxisNumbers,
            onChange: (isOn) =>
              this.setGraphSettings({ xAxisNumbers: isOn, yAxisNumbers: isOn, polarNumbers: isOn }),
          })}
          <If predicate={() => settings.showGrid && !settings.polarMode}>
            {() =>
              renderCheckbox(controller, {
                label: 'graphing-calculator-label-settings-minor-gridlines',
                isSmall: true,
                // The graph paper chooses at 0; one part of a step has no lines inside.
                isChecked: () => settings.xAxisMinorSubdivisions === 0,
                // Any other count reads as off as well: with 2 subdivisions the box is empty, and
                // a press writes 0.
                onChange: (isOn) => this._setMinorSubdivisions(isOn ? 0 : 1),
              })
            }
          </If>
        </div>
        <If predicate={() => controller.canUseAdvancedStyling() && !settings.polarMode}>
          {() =>
            renderCheckbox(controller, {
              label: { fixed: 'One Quadrant' },
              isSmall: true,
              isChecked: () => settings.restrictGridToFirstQuadrant,
              onChange: (isOn) => this.setGraphSettings({ restrictGridToFirstQuadrant: isOn }),
            })
          }
        </If>
        <If predicate={() => !settings.squareAxes}>
          {() => (
            <div
              class="lmr-action-zoom-square lmr-btn"
              role="button"
              tabindex="0"
              onTap={() => controller.dispatch({ type: 'zoom', direction: 'square' })}
            >
              {() => controller.s('graphing-calculator-button-settings-zoom-square')}
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * Both buttons look at the same boolean, so exactly one is active. Only the second has a focus
   * location: it is the last control of the panel, where going back with Tab from the wrench
   * button arrives.
   */
  private _renderAngle() {
    const { controller } = this;
    const settings = controller.getGraphSettings();
    return (
      <div
        class="lmr-settings-section lmr-toggle"
        role="group"
        aria-label={() => controller.s('graphing-calculator-narration-settings-angle')}
      >
        {renderButton(controller, {
          class: 'lmr-toggle-option lmr-action-radianmode',
          text: 'graphing-calculator-button-settings-radians',
          isActive: () => !settings.degreeMode,
          onTap: () => this.setGraphSettings({ degreeMode: false }),
        })}
        {renderButton(controller, {
          class: 'lmr-toggle-option lmr-action-degreemode',
          text: 'graphing-calculator-button-settings-degrees',
          isActive: () => settings.degreeMode,
          onTap: () => this.setGraphSettings({ degreeMode: true }),
          location: 'degree-mode',
        })}
      </div>
    );
  }

  // Changes

  setGraphSettings(settings: Partial<GraphSettingsState>) {
    // Carries only the settings that are named, so a caller does not have to repeat the others. It
    // is not private because `renderAxes` is given the whole view.
    this.controller.dispatch({ type: 'set-graph-settings', ...settings });
  }

  /**
   * Writes both axes together. The controls above show only the x axis, so a change of one alone
   * would leave the y axis different without showing it.
   */
  private _setArrows(mode: GraphSettingsState['xAxisArrowMode']) {
    this.setGraphSettings({ xAxisArrowMode: mode, yAxisArrowMode: mode });
  }

  /**
   * Here 0 leaves the choice to the graph paper and 1 means no minor lines.
   */
  private _setMinorSubdivisions(count: number) {
    this.setGraphSettings({ xAxisMinorSubdivisions: count, yAxisMinorSubdivisions: count });
  }

  // The limits of the axes

  getLimitLatex(limit: AxisLimit): string {
    // This is the text, which can be ahead of the graph: a minimum typed as 20 stays here while
    // the viewport still runs from -10 to 10.
    return this.controller.getSettingsViewModel().limitLatex[limit];
  }

  setLimitLatex(limit: AxisLimit, latex: string) {
    // The shown text can be rounded. A limit of 1000.12300004 may read 1000.123, and sending that
    // back unchanged could replace the exact limit with the rounded one.
    if (latex === this.getLimitLatex(limit)) return;
    this.controller.dispatch({ type: 'set-axis-limit-latex', limit, latex });
  }

  /**
   * Gives whichever settings field the controller reports, also one that is not a limit, such as
   * 'projector-mode', and undefined when the focus is elsewhere.
   */
  getFocusedLimit(): SettingsField | undefined {
    const location = this.controller.getFocusLocation();
    return location?.type === 'settings' ? location.location : undefined;
  }

  isLimitInvalid(limit: AxisLimit): boolean {
    return this.getInvalidLimits()[limit];
  }

  /** Texts can take long to evaluate, and every update asks again. */
  getInvalidLimits(): Record<AxisLimit, boolean> {
    const { limitLatex } = this.controller.getSettingsViewModel();
    const degreeMode = this.controller.isDegreeMode();
    // The texts are compared by identity, so a changed limit has to arrive in a new `limitLatex`
    // object. The angle mode counts too, as it can change a value: the sine of 90 is 1 in degrees
    // but about 0.894 in radians. On the first call the optional chaining yields undefined, which
    // differs from the texts, so the second comparison never meets an empty `_checked`.
    if (this._checked?.limitLatex !== limitLatex || this._checked.degreeMode !== degreeMode) {
      const invalid = findInvalidLimits(limitLatex, degreeMode);
      this._checked = { limitLatex, degreeMode, invalid };
    }
    return this._checked.invalid;
  }

  // The popover

  private _didMountPopover() {
    // Listens on the document because the wrench button lies outside the popover, and a Tab
    // pressed there has to be followed as well.
    $(document).on(`keydown.${this._namespace}`, (event) => {
      followTab(this.controller, event);
    });
  }

  private _didUnmountPopover() {
    // The namespace alone, without an event name, removes all that this view has bound to the
    // document.
    $(document).off(`.${this._namespace}`);
  }

  /** The keypad types into the limits. */
  private _getCompanions(): string {
    // A selector list of places where a click leaves the panel open. Undo and redo are in it at
    // all times, the keypad only while a settings field has the focus.
    const undoing = '.lmr-action-undo, .lmr-action-redo';
    return this.getFocusedLimit() === undefined ? undoing : `${undoing}, .lmr-keypad`;
  }
}
