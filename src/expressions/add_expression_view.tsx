/** The button that adds items to the list, with the menu of their kinds. */
import './add_expression_view.css';
import $ from 'jquery';
import { IS_IN_IFRAME, IS_IPAD } from '#browser';
import { type ItemType, itemTypes } from '#core/graphing-calc/json/state';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { isOffered } from '#graphing-calc/models/list';
import { Tooltip } from '#lib/tooltip';
import { Class, If } from '#lmrview';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { ImageUploadView } from './image-upload-view';
import { itemKinds } from './item-kinds';

/**
 * One location object serves the button for as long as the module lives; the entries of the menu
 * build their own, one for each kind.
 */
const addButton: FocusLocation = { type: 'add-item-btn' };

/** The button that shows the keypad lies over the menu; with its margin, in pixels. */
const KEYPAD_BUTTON_HEIGHT = 42;

/**
 * Whether the menu is open is known to the controller alone. A tap on the button dispatches a
 * toggle, `isAddExpressionOpen` then decides whether the popover is rendered, and an entry
 * dispatches the action that adds its item.
 */
export class AddExpressionView extends Class<{ controller: () => GraphingController }> {
  controller!: GraphingController;
  private _button: HTMLElement | undefined;

  override init() {
    // Read once, so the methods here keep this controller; child views get the prop itself, which
    // is a function.
    this.controller = this.props.controller();
  }

  template() {
    const { controller } = this;
    const label = () => controller.s('graphing-calculator-label-add-item-tooltip');
    return (
      <div class="lmr-add-expression-container">
        <Tooltip tooltip={label} gravity={() => (controller.isNarrow() ? 'ne' : 'se')}>
          <div
            class={() => ({
              'lmr-icon-btn': true,
              'lmr-add-expression-btn': true,
              'lmr-action-add-expression': true,
              'lmr-do-blur': true,
              'lmr-active': controller.isAddExpressionOpen(),
            })}
            role="button"
            tabindex="0"
            handleevent="true"
            aria-label={label}
            aria-haspopup="true"
            aria-expanded={() => controller.isAddExpressionOpen()}
            didMount={(element) => {
              // The popover is placed beside this element, so it has to be kept before the menu
              // can open.
              this._button = element;
            }}
            onTap={(event) => this.toggleAddExpression(event)}
            manageFocus={this.const(manageFocusHelper({ controller, location: addButton }))}
          >
            <i class="lmr-icon-plus" aria-hidden="true" />
          </div>
        </Tooltip>
        <If predicate={() => controller.isAddExpressionOpen()}>{() => this._renderPopover()}</If>
      </div>
    );
  }

  /**
   * A narrow layout puts the menu at "en" with the class `lmr-right`, any other at "se" with
   * `lmr-bottom`; class and place must change together. The room ends above the keypad button: a
   * keypad top of 600 leaves 558 pixels.
   */
  private _renderPopover() {
    const { controller } = this;
    return (
      <div
        class={() => ({
          'lmr-add-expression-dropdown': true,
          'lmr-popover': true,
          'lmr-bottom': !controller.isNarrow(),
          'lmr-right': controller.isNarrow(),
        })}
        role="complementary"
        aria-label={() => controller.s('graphing-calculator-narration-add-item-menu')}
        beside={() => ({
          control: this._button,
          place: controller.isNarrow() ? 'en' : 'se',
          roomHeight: controller.computeMajorLayout().keypad.top - KEYPAD_BUTTON_HEIGHT,
          closesOnWheel: true,
          // Closing by pointer leaves the focus alone; any other way of closing asks for it to
          // return to the button, so that keyboard users keep their place.
          close: (by) =>
            controller.dispatch({
              type: 'close-add-expression',
              focusIconAfterClose: by !== 'pointer',
            }),
        })}
        didMount={(element) => this.didMountPopover(element)}
      >
        <div class="lmr-arrow" />
        <div class="lmr-popover-interior">
          {itemTypes.map((kind) => (
            <If predicate={() => isOffered(controller, kind)}>{() => this._renderEntry(kind)}</If>
          ))}
        </div>
      </div>
    );
  }

  /**
   * The kind itself forms the focus location, the class and the action, while `name` from
   * `itemKinds` forms the message keys. The two may differ, so they cannot be swapped.
   */
  private _renderEntry(kind: ItemType) {
    const { controller } = this;
    const { name, icon } = itemKinds[kind];
    const location = { type: `add-${kind}-btn` } as const;
    const label = () => controller.s(`graphing-calculator-narration-add-${name}`);
    const content = [
      <i class={`${icon} lmr-expression-icon`} aria-hidden="true" />,
      () => controller.s(`graphing-calculator-label-${name}-lowercase`),
    ];
    // Cancelling the touchstart keeps the browser from following the touch with emulated mouse
    // events and a click.
    const preventDefault = (event: Event) => event.preventDefault();
    // A picture needs a file first, so this entry has no `new-image` action; the upload view hands
    // over the chosen files and `insertFiles` dispatches them.
    if (kind === 'image') {
      return (
        <ImageUploadView
          controller={this.props.controller}
          ariaLabel={label}
          onFileChange={(files) => this.insertFiles(files)}
          location={() => location}
        >
          <div class="lmr-new-item lmr-action-newimage" onTouchstart={preventDefault}>
            {content}
          </div>
        </ImageUploadView>
      );
    }
    return (
      <div
        class={`lmr-new-item lmr-do-not-blur lmr-action-new${kind}`}
        role="button"
        tabindex="0"
        handleevent="true"
        aria-label={label}
        onTouchstart={preventDefault}
        onTap={() => controller.dispatch({ type: `new-${kind}` })}
        manageFocus={this.const(manageFocusHelper({ controller, location }))}
      >
        {content}
      </div>
    );
  }

  /**
   * Only a keyboard press asks for the focus to move into the menu; mouse and touch open it
   * without that.
   */
  toggleAddExpression({ device }: TapEvent) {
    this.controller.dispatch({ type: 'toggle-add-expression', focusOnOpen: device === 'keyboard' });
  }

  /**
   * All chosen files go out in a single action, even when there is just one.
   */
  insertFiles(files: Iterable<File>) {
    this.controller.dispatch({ type: 'new-images', files });
  }

  didMountPopover(element: HTMLElement) {
    // Both conditions must hold; on other devices, and on an iPad outside a frame, the default of
    // the tap start stays in force.
    if (IS_IPAD && IS_IN_IFRAME) $(element).on('lmr-tapstart', (event) => event.preventDefault());
  }
}
