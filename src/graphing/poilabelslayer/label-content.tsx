/** The inside of a label: text, typeset math, both mixed, or a field to edit the label in. */
import { shadeColor } from '#core/lib/color-helpers';
import { chunkLabel, classifyLabelText } from '#core/math/interpolatedlabel';
import { getDisplayColor } from '#graphing-calc/models/abstract-item';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { pasteLabel } from '#lib/paste-text';
import { Class, For, Input, SwitchUnion } from '#lmrview';
import MathFieldView from '#lmrview-helpers/math-field-view';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { getAutoOperators } from '#main/math-field-operators';
import type { PaperController } from '../paper-controller';
import type { LabelContent } from './rendered-label';

/**
 * The values are passed as functions, so the view reads the present state whenever it updates and
 * not the one it was made with.
 */
interface LabelContentProps {
  controller: () => PaperController;
  content: () => LabelContent;
  /** The id of the item that the label belongs to. */
  itemId: () => string;
  /** Spoken. */
  coordinates: () => string;
  /** The label looks different while it is edited. */
  onFocusedChanged: () => void;
}

const mathConfig = () => ({ autoOperatorNames: getAutoOperators() });

/**
 * The type of the content picks one of five forms. The first three show the text they are given.
 * The two fields ignore it and work on the item: they read its label, and send each change and
 * each move of the focus to the controller as an action. The view itself stores neither text nor
 * focus.
 */
export class LabelContentView extends Class<LabelContentProps> {
  template() {
    const text = () => this.props.content().text;
    return (
      <div class="lmr-label-content" dir="auto">
        {SwitchUnion(() => this.props.content().type, {
          text: () => <span>{() => toPlainText(text())}</span>,
          latex: () => <StaticMathView config={mathConfig} latex={text} />,
          mixed: () => this._renderChunks(text),
          MATH: () => this._renderMathField(),
          TEXT: () => this._renderTextInput(),
        })}
      </div>
    );
  }

  /**
   * A label such as "area `x^2` of `y`." falls into text and formulas by turns, and a formula
   * loses its backticks before it is typeset. The index in the key keeps two equal parts of one
   * label apart.
   */
  private _renderChunks(text: () => string) {
    return (
      <For each={() => chunkLabel(text())} key={(chunk, index) => `${index} ${chunk}`}>
        <span>
          {(chunk: string) =>
            classifyLabelText(chunk) === 'latex' ? (
              <StaticMathView config={mathConfig} latex={() => chunk.slice(1, -1)}>
                <span />
              </StaticMathView>
            ) : (
              <span>{toPlainText(chunk)}</span>
            )
          }
        </span>
      </For>
    );
  }

  /**
   * The math field knows nothing of backticks: they are cut off on the way in and put back on the
   * way out, so that x+1 is stored as `x+1`. An emptied field is stored as an empty string and not
   * as a bare pair of backticks, so it counts as a label without text.
   */
  private _renderMathField() {
    const controller = this.props.controller();
    // The label keeps its math between backticks.
    const latex = () => this._getLabel().slice(1, -1);
    return (
      <div
        class={() => ({ 'lmr-do-not-blur': true, ...this._getBorderClasses(latex()) })}
        style={() => this._getBorderStyle()}
      >
        <MathFieldView
          latex={latex}
          isFocused={() => this._isFocused()}
          onFocusedChanged={(focused) => this._setFocused(focused)}
          onUserChangedLatex={(typed) => this._setLabel(typed === '' ? '' : `\`${typed}\``)}
          capExpressionSize={() => controller.getCapExpressionSize()}
          onExpressionSizeExceeded={() => controller.dispatch({ type: 'expression-size-exceeded' })}
          config={mathConfig}
          getAriaLabel={() => this._getAriaLabel()}
          getAriaPostLabel=""
          hasError={false}
          noFadeout={true}
          needsSystemKeypad={() => !controller.isKeypadEnabled()}
        />
      </div>
    );
  }

  /**
   * The input is accompanied by a span with the same text, which is hidden from screen readers so
   * that they do not read it twice. For an empty label the span holds a blank, so it is not
   * without content.
   */
  private _renderTextInput() {
    const label = () => this._getLabel();
    return (
      <div
        class={() => ({
          'lmr-resizing-text-input-container': true,
          ...this._getBorderClasses(label()),
        })}
        style={() => this._getBorderStyle()}
        onScroll={(event: Event) => {
          // The box grows with its text, but the browser scrolls before that.
          (event.currentTarget as Element).scrollLeft = 0;
        }}
      >
        <Input
          value={label}
          aria-label={() => this._getAriaLabel()}
          onInput={(text) => this._setLabel(text)}
          onPaste={pasteLabel}
          manageFocus={() => ({
            // The focus runs both ways: the state of the controller moves it into the input, and a
            // click into the input is reported back.
            shouldBeFocused: () => this._isFocused(),
            onFocusedChanged: (focused) => this._setFocused(focused),
          })}
        />
        <span class="lmr-text-input-content" aria-hidden="true">
          {() => label() || ' '}
        </span>
      </div>
    );
  }

  /**
   * A label of nothing but blanks counts as empty. The math field passes its text without the
   * backticks.
   */
  private _getBorderClasses(text: string) {
    return {
      'lmr-editable-label-border': true,
      'lmr-focus': this._isFocused(),
      'lmr-empty-label': text.trim() === '',
    };
  }

  /**
   * When the item is gone or is no expression, the border has no colour of its own.
   */
  private _getBorderStyle() {
    const item = this._getItem();
    return item ? { 'border-color': shadeColor(getDisplayColor(item), 0.3) } : {};
  }

  /**
   * Looked up by id on each call, so a replaced or deleted item is noticed.
   */
  private _getItem(): ExpressionModel | undefined {
    const item = this.props.controller().getItemModel(this.props.itemId());
    return item?.type === 'expression' ? item : undefined;
  }

  private _getLabel(): string {
    return this._getItem()?.label ?? '';
  }

  /**
   * Changes nothing here: the field shows the new text once the item has it.
   */
  private _setLabel(label: string) {
    this.props.controller().dispatch({ type: 'set-item-label', id: this.props.itemId(), label });
  }

  private _getAriaLabel(): string {
    const message = 'graphing-calculator-narration-editable-point-label-at-coordinates';
    return this.props.controller().s(message, { coordinates: this.props.coordinates() });
  }

  /**
   * The question for the focus and the actions that move it must name the same place, so they
   * share this one.
   */
  private _getLocation(): FocusLocation {
    return { type: 'editable-label', id: this.props.itemId() };
  }

  private _isFocused(): boolean {
    return this.props.controller().isFocusLocationFocused(this._getLocation());
  }

  /**
   * The action goes first, so that the layer, which updates on `onFocusedChanged`, already finds
   * the new focus.
   */
  private _setFocused(focused: boolean) {
    const type = focused ? 'set-focus-location' : 'blur-focus-location';
    this.props.controller().dispatch({ type, location: this._getLocation() });
    this.props.onFocusedChanged();
  }
}

/** Labels have one line and keep their blanks. */
function toPlainText(text: string): string {
  // Each character becomes one blank and runs are not merged, so a tab followed by a line break
  // gives two blanks and the length stays the same.
  return text.replace(/[\t\n\f\r]/g, ' ');
}
