/**
 * All that the user sees of one graphing calculator: the expression list, the graph paper with the
 * buttons over it, the notice at the top and the keypad.
 */
import './main.css';
import $ from 'jquery';
import { ExpressionListView } from '#expressions/list-view';
import { limitScrollOnElement } from '#ipad.scrollfix';
import { Tooltip } from '#lib/tooltip';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import { disableDragDropEvents } from '#main/disable-dragdrop-events';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { PillboxView } from '#main/pillbox-view';
import { ToastView } from '#main/toast-view';
import { monitor, type TapEvent } from '#touchtracking';
import type { ConfigOptions } from '../json/config-options';
import { GraphingKeypadContainer } from '../keypads/main';

interface Props {
  controller: () => GraphingController;
}

/**
 * The controller holds the state and this view reads it through functions, so classes, styles and
 * conditions can be worked out anew. What the user does goes back as dispatched actions.
 */
export default class GraphingCalculatorView extends Class<Props> {
  private controller!: GraphingController;
  private s!: GraphingController['s'];

  override init() {
    // The prop is called once here, before `template` uses the result. The child views get the
    // function itself instead.
    this.controller = this.props.controller();
    this.s = this.controller.s;
  }

  template() {
    const { controller, s } = this;
    // `dispatch` and `s` are called without their controller in front, so neither may rely on
    // `this` being set by the call.
    const { dispatch } = controller;
    // A function rather than a value, so that each prop of the toast reads the current data and
    // not that of the first rendering.
    const toast = () => controller.getToastData();
    return (
      <div
        class="lmr-calculator-api-container"
        style="width: 100%; height: 100%; position: relative;"
        onKeypress={keepFromHostForm}
      >
        <div
          role="application"
          aria-label={() => s('graphing-calculator-narration-main-lumaro-graphing-calculator')}
          x-ms-format-detection="none"
          class={() => this.getClasses()}
          style={() => this.getStyle()}
          didMount={(element) => this._setUp(element)}
        >
          <If predicate={() => this.isOn('expressions')}>
            {() => <ExpressionListView controller={this.props.controller} />}
          </If>
          <If predicate={() => controller.isListEnabled() && !controller.isListVisible()}>
            {() => this.renderShowListButton()}
          </If>
          <If predicate={() => this.shouldShowDrawerButton()}>{() => this.renderDrawerButton()}</If>
          <PillboxView controller={this.props.controller} />
          <ToastView
            message={() => controller.raw(toast().message ?? '')}
            link={() => toast().link}
            showUndo={() => toast().undoCallback !== undefined}
            showLearnMore={() => toast().learnMoreCallback !== undefined}
            noAria={() => Boolean(toast().noAria)}
            toastStyle={() => toast().toastStyle}
            s={s}
            onUndo={() => dispatch({ type: 'toast/undo' })}
            onLearnMore={() => dispatch({ type: 'toast/learn-more' })}
            onClose={() => dispatch({ type: 'toast/close' })}
          />
          <div class="lmr-grapher" />
          <If predicate={() => this.isOn('keypad')}>
            {() => <GraphingKeypadContainer controller={this.props.controller} />}
          </If>
        </div>
      </div>
    );
  }

  private isOn(option: keyof ConfigOptions): boolean {
    // Options may hold values other than booleans; whatever is truthy counts as on. The config is
    // read at every call, so nothing here goes stale.
    return Boolean(this.controller.getGraphSettings().config.getProperty(option));
  }

  private getClasses() {
    const { controller } = this;
    // Each key is a class that applies while its value is true. Several are the reverse of an
    // option: `lmr-no-branding` applies when `branding` is off. `lmr-is-interactive` is missing
    // only when there are no expressions and the viewport is locked as well.
    return {
      'lmr-container': true,
      'lmr-fullscreen': !controller.isListVisible(),
      'lmr-narrow': controller.isNarrow(),
      'lmr-PROJECTOR-MODE': this.isOn('projectorMode'),
      'lmr-inverted-colors': this.isOn('invertedColors'),
      'lmr-EDIT-LIST-MODE': controller.isInEditListMode(),
      'lmr-no-graphpaper': !this.isOn('graphpaper'),
      'lmr-settings-over-list': !this.isOn('graphpaper') && this.isOn('settingsMenu'),
      'lmr-no-branding': !this.isOn('branding'),
      'lmr-no-expression-topbar': !this.isOn('expressionsTopbar'),
      'lmr-default-border': this.isOn('border'),
      'lmr-no-hyperlinks': !this.isOn('links'),
      'lmr-has-background-color': controller.hasBackgroundColor(),
      'lmr-is-interactive': this.isOn('expressions') || !this.isOn('lockViewport'),
    };
  }

  private getStyle() {
    const { controller } = this;
    const { config } = controller.getGraphSettings();
    // A transparent background takes precedence over the background colour, which is then not
    // asked for.
    return {
      'font-size': `${config.getProperty('fontSize')}px`,
      background: controller.hasTransparentBackground() ? 'none' : controller.getBackgroundColor(),
      color: controller.getTextColor(),
    };
  }

  private shouldShowDrawerButton(): boolean {
    const { controller } = this;
    // All three must hold: the option is on, the list is not being edited, and the calculator is
    // narrow.
    return this.isOn('showHamburger') && !controller.isInEditListMode() && controller.isNarrow();
  }

  private renderShowListButton() {
    const { controller, s } = this;
    // One function serves both the tooltip and the `aria-label`, so the two cannot drift apart.
    const label = () => s('graphing-calculator-label-tooltip-show-list');
    return (
      <div
        class={() => ({
          'lmr-overgraph-icon-container': true,
          'lmr-bottom-right': controller.isNarrow(),
        })}
      >
        <Tooltip tooltip={label} gravity={() => (controller.isNarrow() ? 'nw' : 'se')}>
          <div
            class={() => ({
              'lmr-show-expressions-tab': true,
              'lmr-overgraph-icon': true,
              'lmr-rotated': controller.isNarrow(),
            })}
            style={() => ({ background: controller.getPillboxBackgroundColor() })}
            role="button"
            tabindex="0"
            aria-label={label}
            onTap={({ device }: TapEvent) =>
              controller.dispatch({
                type: 'show-expressions-list',
                focusHideIcon: device === 'keyboard',
              })
            }
            manageFocus={this.const(
              manageFocusHelper({ controller, location: { type: 'show-expression-list-btn' } }),
            )}
          >
            <i class="lmr-icon-show" />
          </div>
        </Tooltip>
      </div>
    );
  }

  private renderDrawerButton() {
    const label = () => this.s('graphing-calculator-label-tooltip-open-graph');
    return (
      <div class="lmr-overgraph-icon-container">
        <Tooltip tooltip={label} gravity="se">
          <div
            class="lmr-action-opendrawer lmr-in-api-action-opendrawer lmr-overgraph-icon"
            style={() => ({ background: this.controller.getPillboxBackgroundColor() })}
            role="button"
            aria-label={label}
            onTap={() => this.controller.dispatch({ type: 'open-drawer' })}
          >
            <i class="lmr-icon-hamburger" />
          </div>
        </Tooltip>
      </div>
    );
  }

  private _setUp(element: HTMLElement) {
    monitor(element);
    // The option is phrased negatively: scrolling is limited unless `disableScrollFix` is on.
    if (!this.isOn('disableScrollFix')) limitScrollOnElement(element);
    this._trackFileDrags(element);
  }

  /** The list shows where a file can be dropped while one is anywhere over the calculator. */
  private _trackFileDrags(element: HTMLElement) {
    const { controller } = this;
    const $container = $(element);
    // Drag events bubble up from every child, and a browser enters the next element before it
    // leaves the last. Going from A to B makes the set {A}, then {A, B}, then {B}, so it does not
    // become empty while the file is still inside.
    const entered = new Set<EventTarget>();
    const end = () => {
      // A drop, the last leave and a tap can each call this. The check makes the later calls do
      // nothing, so one drag sends one closing action.
      if (entered.size === 0) return;
      entered.clear();
      // The tap handler must go with the drag, or the next drag would add a second one.
      $container.off('lmr-tapstart.filedrag');
      controller.dispatch({ type: 'file-is-not-dragged-over' });
    };
    disableDragDropEvents($container);
    $container.on('dragenter', ({ target }) => {
      // Without images nothing enters the set, so `end` returns early too and neither action is
      // sent.
      if (!controller.areImagesEnabled()) return;
      // Browsers fail to tell of the end of some drags.
      if (entered.size === 0) $container.one('lmr-tapstart.filedrag', end);
      // Must come after the size check above, which recognises the first entry of a drag by the
      // empty set. A target entered twice is held once.
      entered.add(target);
      // Sent at every entry, also when the file moves from one child to another, so handling it
      // repeatedly must do no harm.
      controller.dispatch({ type: 'file-is-dragged-over' });
    });
    $container.on('dragleave', ({ target }) => {
      // Only leaving the last entered element ends the drag. With {A, B}, leaving A just removes
      // A; leaving B then calls `end`.
      if (entered.size === 1 && entered.has(target)) end();
      else entered.delete(target);
    });
    // A drop is not followed by a leave event, so the set has to be emptied here.
    $container.on('drop', end);
  }
}

/** Enter in a text field sends the form around it: a calculator may stand in one of its host. */
function keepFromHostForm(event: KeyboardEvent) {
  // Limited to `input` elements, so that Enter still starts a new line in a `textarea`.
  const isInput = (event.target as Element).localName === 'input';
  // Stops the browser's default action but not the event itself, so other handlers still get the
  // key.
  if (isInput && event.key === 'Enter') event.preventDefault();
}
