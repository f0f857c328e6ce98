/** Offers sliders for the variables that an item uses and nothing defines. */
import './promptslider_view.css';
import { identifierToHTML, identifierToLatex } from '#core/lib/label';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import { getMissingVariablesForItem } from '#graphing-calc/models/list';
import { alert } from '#lib/aria';
import { getMathspeakFromText } from '#lib/mathspeak';
import { For, If } from '#lmrview';
import type { TapEvent } from '#touchtracking';
import { ItemPartView } from './item-part-view';

/**
 * Lets the attribute be written in the templates with its type checked. It carries the name from
 * the button to onCreateSlider, which reads it back from the element.
 */
declare module '#submodules/lmrview/src/element-attributes' {
  interface ElementAttributes {
    /** The variable that a button makes a slider for. */
    var_name?: Attribute<string>;
  }
}

/** More would not fit into the line; "all" is about every one of them. */
const MAX_BUTTONS = 4;
/** The row first says what it holds. In milliseconds. */
const ANNOUNCEMENT_DELAY = 2000;

/**
 * One tap handler on the outer element serves all the buttons and finds out from the tapped
 * element which variables are meant.
 */
export default class PromptSliderView extends ItemPartView<ItemModel> {
  /**
   * The announcement that is still to come; cleared on unmount, so that a row that is gone is not
   * spoken about.
   */
  private _timer: ReturnType<typeof setTimeout> | undefined;

  template() {
    const { s } = this.controller;
    return (
      <div
        class="lmr-create-sliders lmr-action-createslider"
        handleevent="true"
        onTap={(event) => this.onCreateSlider(event)}
      >
        <span class="lmr-msg">{() => s('graphing-calculator-label-add-slider')}</span>
        <For each={() => this.getMissingVariables().slice(0, MAX_BUTTONS)}>
          <span class="btns">{(name: string) => this._renderButton(name)}</span>
        </For>
        <If predicate={() => this.getMissingVariables().length > 1}>
          {() => (
            <div class="lmr-slider-btn-container lmr-all">
              <div
                class="lmr-btn-slider lmr-btn-blue"
                role="button"
                tabindex="0"
                aria-label={() => this._describe(this.getMissingVariables())}
                willUnmount={(element) => this._saveFocus(element)}
              >
                {() => s('graphing-calculator-button-slider-add-all-variables')}
              </div>
            </div>
          )}
        </If>
      </div>
    );
  }

  /**
   * The count is read in a function, so the colour follows when variables come or go. A button
   * that stands alone is blue; among several, blue is left to the one for all.
   */
  private _renderButton(name: string) {
    const isOnlyOne = () => this.getMissingVariables().length === 1;
    return (
      <div class="lmr-slider-btn-container" var_name={name}>
        <div
          class={() => ({
            'lmr-btn-slider': true,
            'lmr-btn-blue': isOnlyOne(),
            'lmr-btn-light-gray': !isOnlyOne(),
          })}
          role="button"
          tabindex="0"
          aria-label={() => this._describe([name])}
          didMount={(element) => {
            // The name is turned into markup, so it is set on the element itself and not given as
            // a text child.
            element.innerHTML = identifierToHTML(name);
          }}
          willUnmount={(element) => this._saveFocus(element)}
        />
      </div>
    );
  }

  override didMount() {
    clearTimeout(this._timer);
    // The variables are looked up when the time is over, so the message names those missing then,
    // not those at mounting.
    this._timer = setTimeout(
      () => alert(this._describe(this.getMissingVariables())),
      ANNOUNCEMENT_DELAY,
    );
  }

  override didUnmount() {
    clearTimeout(this._timer);
  }

  /** An answer of the engine can take a button away that the user has just come to. */
  private _saveFocus(button: Element) {
    const { controller, id } = this;
    // Works only while the button is still in the document, hence the call from willUnmount. A
    // button without the focus must not pull it to the item.
    if (button !== document.activeElement) return;
    // The removal can happen in the middle of a dispatch, so the move waits until that is over. By
    // then the item itself may be deleted, hence the test.
    controller.runAfterDispatch(() => {
      if (controller.getItemModel(id)) controller.dispatch({ type: 'move-focus-to-item', id });
    });
  }

  private _describe(variables: string[]): string {
    const vars = variables
      .map((name) => `"${getMathspeakFromText(`\`${identifierToLatex(name)}\``)}"`)
      .join(',');
    return this.controller.s('graphing-calculator-narration-add-slider-prompt', { vars });
  }

  getMissingVariables(): string[] {
    return getMissingVariablesForItem(this.model);
  }

  onCreateSlider({ target, device }: TapEvent) {
    const { controller, id } = this;
    controller.dispatch({ type: 'set-none-selected' });
    // A tap beside the buttons ends here, having only cleared the selection.
    const button = target.closest('.lmr-slider-btn-container');
    if (!button) return;
    const name = button.getAttribute('var_name');
    const missing = this.getMissingVariables();
    // The button for all has no var_name, so null stands for the whole list. That list is read
    // before the dispatch and is used again below.
    const variables = name === null ? missing : [name];
    controller.dispatch({ type: 'create-sliders-for-item', id, variables });
    // Only a user of the keyboard needs the focus moved on.
    const row = device === 'keyboard' && controller.getItemRootNodeById(id);
    if (!row) return;
    // The engine has not answered yet: the buttons are still there, also those that will go.
    const rest = missing.filter((variable) => !variables.includes(variable));
    if (rest.length === 0) {
      controller.dispatch({ type: 'move-focus-to-item', id });
      return;
    }
    // With a, b and c missing, a tap on b leaves two, so the focus goes to the button for all.
    // With only a and b missing, a tap on a leaves one; the button for all will go as well, so the
    // focus goes to b. The name is escaped because it can hold characters that mean something in a
    // selector.
    const next = rest.length === 1 ? `[var_name="${CSS.escape(rest[0])}"]` : '.lmr-all';
    row.querySelector<HTMLElement>(`${next} > .lmr-btn-slider`)?.focus();
  }
}
