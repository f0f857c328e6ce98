/**
 * The host of the one open menu of item options. It puts the menu beside the icon that opened it,
 * leads the focus round between the two, and closes the menu on Escape, on a press elsewhere and when
 * the list scrolls.
 */
import '#styles/popover.css';
import './item-settings-view.css';
import $ from 'jquery';
import { type FocusLocation, getMenuIcon } from '#graphing-calc/models/focus';
import type { ItemMenu } from '#graphing-calc/models/list';
import { lookup } from '#keys';
import { requestAnimationFrame } from '#lib/animation-frame';
import { Class, Switch } from '#lmrview';
import { fitPopover } from '#lmrview-helpers/fit-popover';
import type GraphingController from '#main/controller';
import { keepsFocus } from '#touchtracking/regions';
import { ExpressionOptionsMenuView } from './expression-menus/expression-options-menu-view';
import { ImageOptionsView } from './expression-menus/image-options-view';
import { TableOptionsMenuView } from './expression-menus/table-options-menu-view';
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
    if (!this._container) return;
    this.positionMenu();
    this.moveFocusIfAppropriate();
  }

  private _renderMenu(menu: ItemMenu) {
    return (
      <div
        class="lmr-options-menu-container"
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
    this.positionMenu();
    this.moveFocusIfAppropriate();
    $(document)
      .on(`keydown.${this._namespace}`, (event) => this._onKeydown(event))
      .on(`lmr-tapstart.${this._namespace}`, (event: JQuery.TriggeredEvent) =>
        this._onTapStart(event.target),
      );
    // Opening the menu may itself scroll its row into view.
    requestAnimationFrame(() => {
      if (this._container !== container) return;
      this.positionMenu();
      this._panel = this.controller.getExppanelSelectorOrThrow();
      this._panel
        .on(`scroll.${this._namespace}`, () => this.hideOptions())
        // The columns of a table slide to the focused one.
        .on(`transitionend.${this._namespace}`, () => this.positionMenu());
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

  positionMenu() {
    const [icon] = this.controller.getActiveIcon();
    const container = this._container;
    if (!icon || !container) return;
    const [calculator] = this.controller.getExppanelSelectorOrThrow().closest('.lmr-container');
    const origin = calculator.getBoundingClientRect();
    const place = icon.getBoundingClientRect();
    Object.assign(container.style, {
      top: `${place.top - origin.top}px`,
      left: `${place.left - origin.left}px`,
      display: 'block',
    });
    const menu = container.firstElementChild as HTMLElement;
    fitPopover(menu, this.controller.computeMajorLayout().keypad.top);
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
    if (this.shouldMoveFocusToFirstOption()) stops[0]?.focus();
    else if (this.shouldMoveFocusToLastOption()) stops.at(-1)?.focus();
  }

  shouldMoveFocusToFirstOption(): boolean {
    return this._isAt('start') && !this.isFirstOptionViewFocused();
  }

  shouldMoveFocusToLastOption(): boolean {
    return this._isAt('end') && !this.isLastOptionViewFocused();
  }

  isFirstOptionViewFocused(): boolean {
    return isFocused(this.getDOMTabStops()[0]);
  }

  isLastOptionViewFocused(): boolean {
    return isFocused(this.getDOMTabStops().at(-1));
  }

  isIconModelFocused(): boolean {
    const menu = this.controller.getOpenItemMenu();
    return menu !== undefined && this.controller.isFocusLocationFocused(getMenuIcon(menu));
  }

  focusIcon() {
    this.controller.focusOpenMenuIcon();
  }

  focusFirstOption() {
    this._goTo('start');
  }

  focusLastOption() {
    this._goTo('end');
  }

  /** Somewhere in the menu: the page's own focus knows where. */
  focusAnywhere() {
    this._goTo('anywhere');
  }

  private _isAt(place: 'start' | 'end'): boolean {
    const id = this.controller.getOpenItemMenu()?.model.id;
    return (
      id !== undefined &&
      this.controller.isFocusLocationFocused({ type: 'expression-menu', id, location: place })
    );
  }

  private _goTo(place: 'start' | 'end' | 'anywhere') {
    const id = this.controller.getOpenItemMenu()?.model.id;
    if (id === undefined) return;
    const location: FocusLocation = { type: 'expression-menu', id, location: place };
    this.controller.dispatch({ type: 'set-focus-location', location });
  }

  // Events

  private _onKeydown(event: JQuery.KeyDownEvent) {
    const key = lookup(event);
    if (key === 'Esc') {
      if (this.controller.getFocusLocation()?.type === 'expression-menu') this.focusIcon();
      this.hideOptions();
    }
    const isPlainTab = key === 'Tab' && !event.altKey && !event.ctrlKey && !event.metaKey;
    // In a formula, Tab may already have led out of a fraction.
    if (!isPlainTab || event.isDefaultPrevented()) return;
    const isAtEnd = event.shiftKey
      ? this.isFirstOptionViewFocused()
      : this.isLastOptionViewFocused();
    if (this.isIconModelFocused()) {
      if (event.shiftKey) this.focusLastOption();
      else this.focusFirstOption();
    } else if (isAtEnd) {
      this.focusIcon();
    } else {
      this.focusAnywhere();
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  }

  private _onTapStart(target: Element) {
    if (!this._container || this.controller.getActiveIcon()[0]?.contains(target)) return;
    if (!this._container.contains(target)) {
      const isOwn = this.controller.rootElt?.contains(target);
      if (!isOwn || !target.closest(companions)) this.hideOptions();
      return;
    }
    if (keepsFocus(target)) return;
    const stops = this.getDOMTabStops();
    const index = stops.findIndex((stop) => stop.contains(target));
    if (index === 0) this.focusFirstOption();
    else if (index === stops.length - 1) this.focusLastOption();
    else if (index > 0) this.focusAnywhere();
  }
}

function isFocused(element: HTMLElement | undefined): boolean {
  return element !== undefined && element === document.activeElement;
}
