/** The box with the value of an expression: a number, a fraction, a colour or the size of a list. */
import './evaluation-view.css';
import {
  identifierToLatex,
  type NumericLabel,
  numericLabel,
  truncatedLatexLabel,
} from '#core/lib/label';
import { Class, If, SwitchUnion } from '#lmrview';
import MathFieldBrailleWrapper from '#lmrview-helpers/math-field-braille-wrapper';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { ColorSwatch } from './expression-menus/color-swatch';

/**
 * All props are functions, so that what is shown can be read again when the item changes.
 */
interface EvaluationProps {
  id: () => string;
  /** The name that the value is assigned to; an empty text for none. */
  dependent: () => string;
  /**
   * A number, a colour as text, or an array of either; `_getType` tells them apart.
   */
  val: () => unknown;
  controller: () => GraphingController;
  /** Whether the Tab key stops at the box. */
  focusable: () => boolean;
}

/**
 * Shows one value in two ways, as visible content and as LaTeX for Braille. Both start from
 * `_getType`, so a new kind of value needs a branch in `_renderValue` and a look at
 * `_getBrailleLatex`.
 */
export class EvaluationView extends Class<EvaluationProps> {
  controller!: GraphingController;
  /**
   * The element around the value alone, without name and equals sign; it is set on mounting, so a
   * tap handler has to allow for its absence.
   */
  private _value: HTMLElement | undefined;

  override init() {
    this.controller = this.props.controller();
  }

  template() {
    const { controller } = this;
    const location = { type: 'braille-output', id: this.props.id() } as const;
    const focus = manageFocusHelper({ controller, location });
    // While a Braille mode is on, the box itself leaves the tab order, whatever the prop says.
    const canFocus = () => this.props.focusable() && controller.getBrailleMode() === 'none';
    return (
      <div class="lmr-evaluation-container">
        <div
          class={() => ({
            'lmr-evaluation': true,
            'lmr-do-blur': true,
            'lmr-hidden': controller.isInEditListMode(),
          })}
          handleevent="true"
          tabindex={() => (canFocus() ? '0' : '-1')}
        >
          <MathFieldBrailleWrapper
            controller={this.props.controller}
            latex={() => this._getBrailleLatex()}
            isStatic={true}
            ariaLabel="result"
            tooltipOptions={() => ({ gravity: 'sw' })}
            brailleShouldFocus={focus.shouldBeFocused}
            onBrailleFocusedChanged={focus.onFocusedChanged}
          >
            {this._renderValue()}
          </MathFieldBrailleWrapper>
        </div>
        <div class="lmr-clear" />
      </div>
    );
  }

  private _renderValue() {
    const { controller } = this;
    const { dependent, id } = this.props;
    // The three numeric kinds differ only in their LaTeX, so they share one view.
    const math = () => <StaticMathView config={{}} latex={() => this._getValueLatex()} />;
    return (
      <div class="lmr-evaluation-content">
        <div class="lmr-evaluation-label-container" onTap={() => this._selectValue()}>
          <If predicate={() => dependent() !== ''}>
            {() => <StaticMathView config={{}} latex={() => identifierToLatex(dependent())} />}
          </If>
          <span class="lmr-equals">
            <StaticMathView config={{}} latex="=" />
          </span>
        </div>
        <span
          class={() => ({
            'lmr-text-selectable': true,
            'lmr-evaluation-html': true,
            'lmr-color-evaluation': this._getType() === 'rgbcolor',
          })}
          didMount={(element) => {
            this._value = element;
          }}
        >
          {SwitchUnion(() => this._getType(), {
            decimal: math,
            scientific: math,
            fraction: math,
            undefined: () => <span class="lmr-evaluation-undefined">undefined</span>,
            list: () => <span class="lmr-evaluation-list">{() => this._describeList()}</span>,
            // The swatch asks the controller by id and does not use the value, which may be a
            // whole list of colours.
            rgbcolor: () => <ColorSwatch color={() => controller.getColorById(id())} />,
          })}
        </span>
      </div>
    );
  }

  /**
   * The order of the checks matters. A list is judged by its first element, and text is tested
   * before the array: a list of colours gives 'rgbcolor', while [1, 2] and the empty list, whose
   * first element is undefined, give 'list'. Anything else is turned into a number, a missing
   * value into NaN, and the label decides.
   */
  private _getType(): 'rgbcolor' | 'list' | NumericLabel['type'] {
    const value = this.props.val();
    const first = Array.isArray(value) ? value[0] : value;
    if (typeof first === 'string') return 'rgbcolor';
    if (Array.isArray(value)) return 'list';
    return numericLabel(Number(value), this._getLabelOptions()).type;
  }

  /**
   * Used both for choosing the kind and for writing the LaTeX; with different options a value
   * could be classed as a fraction but written as a decimal.
   */
  private _getLabelOptions() {
    return this.controller.getEvaluationLabelOptionsForItem(this.props.id());
  }

  private _getValueLatex(): string {
    return truncatedLatexLabel(Number(this.props.val()), this._getLabelOptions());
  }

  /**
   * Call it only when the type is 'list': the cast checks nothing, and a plain number has no
   * length.
   */
  private _describeList(): string {
    const { length: count } = this.props.val() as unknown[];
    return this.controller.s('graphing-calculator-label-evaluation-list', { count });
  }

  /**
   * Puts name and value together as `a=5`. Without a name the equals sign remains, as in `=5`,
   * just as on the screen; an undefined value stands alone, with neither.
   */
  private _getBrailleLatex(): string {
    const type = this._getType();
    if (type === 'undefined') return type;
    const dependent = this.props.dependent();
    const name = dependent && identifierToLatex(dependent);
    // The colour is written as its text; an array of colours is joined with commas.
    if (type === 'rgbcolor') return `${name}=${this.props.val()}`;
    const value =
      type === 'list' ? this._describeList().replaceAll(' ', '\\ ') : this._getValueLatex();
    return `${name}=${value}`;
  }

  /** Ready to be copied. */
  private _selectValue() {
    // A tap on the name or the equals sign selects the value beside it, so neither of the two is
    // copied along.
    if (this._value) document.getSelection()?.selectAllChildren(this._value);
  }
}
