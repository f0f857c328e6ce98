/**
 * The host of the one open menu of item options. It leads the focus round between the menu and the icon
 * that opened it, and closes the menu on Escape, on a press elsewhere and when the list scrolls.
 */
import './item-settings-view.css';
import $ from 'jquery';
import { type FocusLocation, getMenuIcon } from '#graphing-calc/models/focus';
import type { ItemMenu } from '#graphing-calc/models/list';
import { lookup } from '#keys';
import { requestAnimationFrame } from '#lib/animation-frame';
import { Class, Switch } from '#lmrview';
import type { ClosedBy } from '#lmrview/close-from-outside';
import type GraphingController from '#main/controller';
import { keepsFocus } from '#touchtracking/regions';
import { ExpressionOptionsMenuView } from './expression-menus/expression-options-menu-view';
import { TableOptionsMenuView } from './expression-menus/table-options-menu-view';
import { ImageOptionsView } from './image_options_view';
import { SliderOptionsView } from './slider-options-view';

/** A press there leaves the menu open: keys type into its fields, and bubbles explain them. */
const companions = '.lmr-keypad, .lmr-show-keypad-container, .lmr-tooltip-mount-pt';

let mountCount = 0;

export class ItemSettingsView extends Class<{ controller: () => GraphingController }> {
  controller!: GraphingController;
  private _container: HTMLElement | undefined;
  private _panel: JQuery | undefined;
  private _namespace!: string;

  override init() {
    this.controller = this.props.controller();
  }

  template() {
    return (
      <Switch key={() => this.getActiveGuid()}>
        {() => {
          const menu = this.controller.getOpenItemMenu();
          return menu ? this._renderMenu(menu) : <span />;
        }}
      </Switch>
    );
  }

  override didUpdate() {
    if (this._container) this.moveFocusIfAppropriate();
  }

  private _renderMenu(menu: ItemMenu) {
    return (
      <div
        class="lmr-options-menu-container"
        beside={() => ({
          control: this.controller.getActiveIcon()[0],
          place: menu.type === 'table-column' ? 'se' : 'es',
          roomHeight: this.controller.computeMajorLayout().keypad.top,
          companions,
          close: (by) => this._close(by),
        })}
        didMount={(element) => this.didMountView(element)}
        willUnmount={() => this._releaseFocus(menu)}
        didUnmount={() => this.didUnmountView()}
      >
        {this._renderBody(menu)}
      </div>
    );
  }

  private _renderBody(menu: ItemMenu) {
    const { controller } = this.props;
    switch (menu.type) {
      case 'expression':
        return <ExpressionOptionsMenuView controller={controller} model={() => menu.model} />;
      case 'image':
        return <ImageOptionsView controller={controller} model={() => menu.model} />;
      case 'table-column':
        return <TableOptionsMenuView controller={controller} model={() => menu.model} />;
      case 'slider':
        return <SliderOptionsView controller={controller} model={() => menu.model} />;
    }
  }

  getActiveGuid(): string | undefined {
    return this.controller.getOpenItemMenu()?.model.guid;
  }

  open(): boolean {
    return this.controller.getOpenItemMenu() !== undefined;
  }

  hideOptions() {
    if (this.open()) this.controller.dispatch({ type: 'close-item-settings-menu' });
  }

  // Life

  didMountView(container: HTMLElement) {
    this._container = container;
    this._namespace = `lmr-item-settings-view${mountCount++}`;
    this.moveFocusIfAppropriate();
    $(document)
      .on(`keydown.${this._namespace}`, (event) => this._onKeydown(event))
      .on(`lmr-tapstart.${this._namespace}`, (event: JQuery.TriggeredEvent) =>
        this._onTapStart(event.target),
      );
    // Opening the menu may itself scroll its row into view.
    requestAnimationFrame(() => {
      if (this._container !== container) return;
      const panel = this.controller.getExppanelSelectorOrThrow();
      let height = panel.height();
      panel.on(`scroll.${this._namespace}`, () => {
        const heightBefore = height;
        height = panel.height();
        // A list that gets taller, as the keypad goes, may scroll by itself. The menu follows its icon.
        if (height === heightBefore) this.hideOptions();
      });
      this._panel = panel;
    });
  }

  didUnmountView() {
    $(document).off(`.${this._namespace}`);
    this._panel?.off(`.${this._namespace}`);
    this._panel = undefined;
    this._container = undefined;
  }

  /** A field that goes with the menu cannot tell that it has lost the focus. */
  private _releaseFocus(menu: ItemMenu) {
    const { controller } = this;
    const next = controller.getOpenItemMenu();
    const location = controller.getFocusLocation();
    // With the menu still open, the whole calculator goes. A menu opened by key has the focus now.
    if (next === menu || next?.focusFirstOption || location?.type !== 'expression-menu') return;
    controller.dispatch({ type: 'blur-focus-location', location });
  }

  // The focus

  /** What Tab stops at in the menu, in its order. */
  getDOMTabStops(): HTMLElement[] {
    const controls = 'input, textarea, select, button, [role="textbox"], [tabindex="0"]';
    const found = this._container?.querySelectorAll<HTMLElement>(controls) ?? [];
    return [...found].filter((element) => element.getClientRects().length > 0);
  }

  moveFocusIfAppropriate() {
    const stops = this.getDOMTabStops();
    if (this._isAt('start')) stops[0]?.focus();
    else if (this._isAt('end')) stops.at(-1)?.focus();
  }

  isIconModelFocused(): boolean {
    const menu = this.controller.getOpenItemMenu();
    return menu !== undefined && this.controller.isFocusLocationFocused(getMenuIcon(menu));
  }

  private _isAt(place: 'start' | 'end'): boolean {
    const id = this.controller.getOpenItemMenu()?.model.id;
    return (
      id !== undefined &&
      this.controller.isFocusLocationFocused({ type: 'expression-menu', id, location: place })
    );
  }

  /** Of `anywhere` in the menu, the page's own focus knows where. */
  private _goTo(place: 'start' | 'end' | 'anywhere') {
    const id = this.controller.getOpenItemMenu()?.model.id;
    if (id === undefined) return;
    const location: FocusLocation = { type: 'expression-menu', id, location: place };
    this.controller.dispatch({ type: 'set-focus-location', location });
  }

  // Events

  private _close(by: ClosedBy) {
    const isInMenu = this.controller.getFocusLocation()?.type === 'expression-menu';
    if (by === 'Escape' && isInMenu) this.controller.focusOpenMenuIcon();
    this.hideOptions();
  }

  private _onKeydown(event: JQuery.KeyDownEvent) {
    const isPlainTab = lookup(event) === 'Tab' && !event.altKey && !event.ctrlKey && !event.metaKey;
    // In a formula, Tab may already have led out of a fraction.
    if (!isPlainTab || event.isDefaultPrevented()) return;
    const outermost = this.getDOMTabStops().at(event.shiftKey ? 0 : -1);
    if (this.isIconModelFocused()) {
      this._goTo(event.shiftKey ? 'end' : 'start');
    } else if (outermost && outermost === document.activeElement) {
      this.controller.focusOpenMenuIcon();
    } else {
      this._goTo('anywhere');
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  }

  private _onTapStart(target: Element) {
    if (!this._container?.contains(target) || keepsFocus(target)) return;
    const stops = this.getDOMTabStops();
    const index = stops.findIndex((stop) => stop.contains(target));
    if (index === 0) this._goTo('start');
    else if (index === stops.length - 1) this._goTo('end');
    else if (index > 0) this._goTo('anywhere');
  }
}
