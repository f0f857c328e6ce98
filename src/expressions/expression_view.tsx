/**
 * The row of an expression: its math, which the user types here, with its icon at the left and what
 * follows from the math below: a value, a slider, or buttons for what is still undefined.
 */
import './expression_view.css';
import { get as getFlag } from '#config';
import * as Expression from '#graphing-calc/models/expression';
import type { FocusLocation } from '#graphing-calc/models/focus';
import { lookup } from '#keys';
import { If, IfElse, SwitchUnion } from '#lmrview';
import MathFieldBrailleWrapper, {
  brailleInputIsEmpty,
  getFocusedBrailleElement,
} from '#lmrview-helpers/math-field-braille-wrapper';
import MathFieldView from '#lmrview-helpers/math-field-view';
import StaticMathView from '#lmrview-helpers/static-math-view';
import { followKey } from '#main/follow-key';
import { manageFocusHelper } from '#main/manage-focus-helper';
import { getMathFieldConfig } from '#main/math-field-names';
import type { TapEvent } from '#touchtracking';
import { AbstractItemView, claimSelectingTap } from './abstract-item-view';
import { ClickableInfoView } from './clickable_info_view';
import DistributionParametersView from './distribution_parameters_view';
import DomainView from './domain_view';
import { EvaluationView } from './evaluation-view';
import { describeFormula, getLabel } from './expression_view/spoken-text';
import { ExpressionIconView } from './expression-icon-view';
import LabelView from './label_view';
import PromptSliderView from './promptslider_view';
import RegressionView from './regression_view';
import SliderView from './slider_view';
import StatsFooterView from './stats_footer_view';
import { SuggestedZoomView } from './suggested-zoom-view';
import TTestFooterView from './ttest_footer_view';
import { UnresolvedView } from './unresolved_view';
import VisualizationParametersView from './visualization_parameters_view';

/** From the math field, or from the field of braille in its place. */
type FocusChange = JQuery.TriggeredEvent | FocusEvent;

/**
 * Each name except "none" has a view in _renderFooter. With "none" the area below the math can
 * still hold the other pieces that shouldShowFooter asks about.
 */
type FooterType =
  | 'regression'
  | 'label'
  | 'slider'
  | 'domain'
  | 'ttest'
  | 'stats'
  | 'evaluation'
  | 'distribution'
  | 'visualization'
  | 'unresolved'
  | 'none';

/**
 * Keeps no state of its own: it reads the model and the controller through callbacks and sends
 * changes out as dispatched actions. Typing, keys and focus thus take effect here only once the
 * controller has handled them.
 */
export class ExpressionView extends AbstractItemView<Expression.ExpressionModel> {
  template() {
    const { controller, id, model } = this;
    return this.renderRow({
      classes: () => ({
        'lmr-mathitem': true,
        'lmr-hasSlider': model.sliderExists,
        'lmr-hasEvaluation': controller.shouldShowEvaluationForItem(id),
        'lmr-hasRegression': Expression.isRegression(model),
        'lmr-hasDomain': Expression.hasDomain(model),
      }),
      main: IfElse(() => controller.isInEditListMode(), {
        true: () => this._renderReadOnlyMath(),
        false: () => this._renderMath(),
      }),
      footers: <If predicate={() => this.shouldShowFooter()}>{() => this._renderFooterArea()}</If>,
      tab: [
        <div class="lmr-tab-interior lmr-action-icon-mouse">
          <ExpressionIconView controller={this.props.controller} model={this.props.model} />
        </div>,
        <SuggestedZoomView controller={this.props.controller} model={this.props.model} />,
      ],
      tabClasses: 'lmr-action-icon-touch',
    });
  }

  // The math

  private _renderMath() {
    // Both the visible field and the braille field show the same display math and report to the
    // same handlers, so an edit or a change of focus is treated alike whichever of them is in use.
    const { controller, model } = this;
    const latex = () => Expression.getDisplayLatex(model);
    const onFocusedChanged = (focused: boolean, event: FocusChange) =>
      this.handleMathFieldFocusedChanged(focused, event);
    return (
      <MathFieldBrailleWrapper
        controller={this.props.controller}
        latex={latex}
        ariaLabel={() => this.getAriaLabel('braille')}
        brailleShouldFocus={() => this.isFocused()}
        onBrailleInput={(typed) => this.handleLatexChanged(typed)}
        onBrailleFocusedChanged={onFocusedChanged}
        onBrailleKeydown={(event) => this.handleBraillePressedKey(event)}
        hasError={() => this.hasError()}
        postLabel={() => this.getFormulaAria()}
      >
        <MathFieldView
          latex={latex}
          getAriaLabel={() => this.getAriaLabel('speech')}
          getAriaPostLabel={() => this.getFormulaAria()}
          isFocused={() => this.isFocused()}
          capExpressionSize={() => controller.getCapExpressionSize()}
          config={() => this.getMathFieldConfig()}
          hasError={false}
          onUserPressedKey={(key, event) => this.handlePressedKey(key, event)}
          onUserChangedLatex={(typed) => this.handleLatexChanged(typed)}
          onExpressionSizeExceeded={() => controller.dispatch({ type: 'expression-size-exceeded' })}
          onFocusedChanged={onFocusedChanged}
          needsSystemKeypad={() => !controller.isKeypadEnabled()}
        >
          <div class="lmr-expression-math-field" />
        </MathFieldView>
      </MathFieldBrailleWrapper>
    );
  }

  /**
   * Stands in for the field while the list is being edited; a tap on it leaves that mode. In a
   * braille mode the outer element gives up its tab stop and its claim to focus, because the
   * braille field inside claims the same location. Otherwise two elements would compete for one
   * focus.
   */
  private _renderReadOnlyMath() {
    const { controller, id, model } = this;
    const latex = () => Expression.getDisplayLatex(model);
    // A location of its own type, which isFocused does not accept, so focus on the read-only math
    // is not mistaken for focus in the editable field.
    const focus = manageFocusHelper({ controller, location: { type: 'readonly-expression', id } });
    return (
      <div
        class="lmr-edit-list-math-field"
        tabindex={() => (this._isInBraille() ? '-1' : '0')}
        onTap={() => this.exitEditListMode()}
        manageFocus={this.const({
          shouldBeFocused: () => !this._isInBraille() && focus.shouldBeFocused(),
          onFocusedChanged: focus.onFocusedChanged,
        })}
      >
        <MathFieldBrailleWrapper
          controller={this.props.controller}
          latex={latex}
          isStatic={true}
          ariaLabel={() => this.getAriaLabel('braille')}
          brailleShouldFocus={focus.shouldBeFocused}
          onBrailleFocusedChanged={focus.onFocusedChanged}
        >
          <StaticMathView
            latex={latex}
            config={() => this.getMathFieldConfig()}
            getAriaLabel={() => this.getAriaLabel('speech')}
          />
        </MathFieldBrailleWrapper>
      </div>
    );
  }

  getMathFieldConfig() {
    return getMathFieldConfig(this.controller, this.model);
  }

  private _isInBraille(): boolean {
    return this.controller.getBrailleMode() !== 'none';
  }

  // Below the math

  private _renderFooter() {
    // Shows at most one view, chosen by getFooterType. The pieces that may accompany it are added
    // by _renderFooterArea.
    const { controller, id, model } = this;
    const { props } = this;
    const shared = { controller: props.controller, model: props.model };
    return SwitchUnion(() => this.getFooterType(), {
      regression: () => <RegressionView {...shared} />,
      label: () => <LabelView {...shared} />,
      slider: () => <SliderView {...shared} />,
      domain: () => <DomainView {...shared} />,
      ttest: () => <TTestFooterView {...shared} />,
      stats: () => <StatsFooterView {...shared} />,
      evaluation: () => (
        <EvaluationView
          id={() => id}
          dependent={() => Expression.getAssignment(model) ?? ''}
          val={() => controller.getEvaluationValueForItem(id)}
          controller={props.controller}
          focusable={false}
        />
      ),
      distribution: () => <DistributionParametersView {...shared} />,
      visualization: () => <VisualizationParametersView {...shared} />,
      unresolved: () => <UnresolvedView controller={props.controller} />,
    });
  }

  /** The first that applies. */
  getFooterType(): FooterType {
    // The order decides, because several conditions can hold at once. A single point that also has
    // a slider gets the label view when labels are switched on; a polar expression with a slider
    // gets the slider, not the domain; a distribution with a value to show gets the value. Moving
    // a line changes which view wins.
    const { controller, id, model } = this;
    if (Expression.isRegression(model)) return 'regression';
    if (this.shouldShowLabelView()) return 'label';
    if (model.sliderExists) return 'slider';
    if (Expression.hasDomain(model)) return 'domain';
    if (Expression.isTTest(model)) return 'ttest';
    if (Expression.isStats(model)) return 'stats';
    if (controller.shouldShowEvaluationForItem(id)) return 'evaluation';
    if (Expression.isToplevelDistribution(model)) return 'distribution';
    if (Expression.isVisualization(model)) return 'visualization';
    return model.unresolved ? 'unresolved' : 'none';
  }

  /**
   * Has to cover every piece that _renderFooterArea can show. A piece whose condition is missing
   * here would not appear in a row without a main footer.
   */
  shouldShowFooter(): boolean {
    return (
      this.getFooterType() !== 'none' ||
      this.shouldShowClickableProperties() ||
      this.shouldShowBrailleError() ||
      this.shouldShowSliderPrompt()
    );
  }

  /**
   * The extra pieces have conditions of their own, so each can come and go while the main footer
   * stays.
   */
  private _renderFooterArea() {
    const { controller, model } = this;
    const shared = { controller: this.props.controller, model: this.props.model };
    return (
      <div class={this.getFooterClass()}>
        {this._renderFooter()}
        <If predicate={() => this.shouldShowClickableProperties()}>
          {() => <ClickableInfoView {...shared} />}
        </If>
        <If predicate={() => this.shouldShowBrailleError()}>
          {() => this.renderBrailleError(() => (model.error ? controller.unpack(model.error) : ''))}
        </If>
        <If predicate={() => this.shouldShowSliderPrompt()}>
          {() => <PromptSliderView {...shared} />}
        </If>
      </div>
    );
  }

  /**
   * Also decides the spoken name: getAriaLabel passes the result on, so a point is called by its
   * label exactly when this view is offered.
   */
  shouldShowLabelView(): boolean {
    return Boolean(getFlag('labels')) && Expression.isPointOrPointList(this.model);
  }

  /**
   * An empty row does not count as wrong even if its model carries an error, so a fresh row is not
   * flagged before anything is typed.
   */
  hasError(): boolean {
    return this.model.error !== undefined && !Expression.isEmpty(this.model);
  }

  /**
   * Written out below the math in the braille modes only.
   */
  shouldShowBrailleError(): boolean {
    return this._isInBraille() && this.hasError();
  }

  shouldShowClickableProperties(): boolean {
    const { controller, model } = this;
    return controller.canAuthorClickableObjects() && Expression.isClickableObject(model);
  }

  // What is spoken

  getAriaLabel(form: 'speech' | 'braille'): string {
    return getLabel(this.controller, this.model, form, this.shouldShowLabelView());
  }

  /**
   * The slider prompt matters here because the error is not spoken when sliders are offered for
   * the undefined variables.
   */
  getFormulaAria(): string {
    return describeFormula(this.controller, this.model, this.shouldShowSliderPrompt());
  }

  // Keys

  handlePressedKey(key: string, event?: KeyboardEvent) {
    // Handles a key in steps: followKey gets it first and may use it up; then come the keys that
    // can leave or remove the row; whatever is left is typed into the field. Without a focused
    // field nothing happens.
    const field = MathFieldView.getFocusedMathField();
    if (!field || followKey(this.controller, key, event)) return;
    if (key === 'Up' || key === 'Down') {
      // The arrow is first tried inside the math, for example to get from a numerator to its
      // denominator. Only when the cursor was already at the edge does the key go to the
      // controller.
      const wasAtEdge = MathFieldView.applyArrowKeyAndReturnIfWasAtBounds(field, key, event);
      if (wasAtEdge) this._pressSpecialKey(key, event);
    } else if ((key === 'Del' || key === 'Backspace') && Expression.isEmpty(this.model)) {
      // The controller is given "Delete" where the key is called "Del" here. In a row that is not
      // empty, both keys fall through to the last branch and delete within the math.
      this._pressSpecialKey(key === 'Del' ? 'Delete' : key, event);
    } else if (key === 'Enter') {
      event?.stopPropagation();
      this._pressSpecialKey(key, event);
    } else {
      // Read from the field, not from the model: for a stored x^2 the field may give x^{2} both
      // before and after an arrow key, so the two are equal and nothing is dispatched.
      const before = field.latex();
      field.keystroke(key, event);
      // The field may write the math it was given in another way: that is no change by the user.
      if (field.latex() !== before) this.handleLatexChanged(field.latex());
    }
  }

  /**
   * Characters are not handled here: the braille input takes them itself and reports the result
   * through handleLatexChanged. Up and Down go straight to the controller, with no attempt to move
   * within the math first.
   */
  handleBraillePressedKey(event: KeyboardEvent) {
    const key = lookup(event);
    if (!key || followKey(this.controller, key, event)) return;
    if (key === 'Up' || key === 'Down' || key === 'Enter') {
      this._pressSpecialKey(key, event);
    } else if (key === 'Del' || key === 'Backspace') {
      // Both the input and the model must be empty. The input can hold braille that has not become
      // math, and then the key must edit that text instead of acting on the row.
      const isEmpty = brailleInputIsEmpty(getFocusedBrailleElement());
      if (!isEmpty || !Expression.isEmpty(this.model)) return;
      this._pressSpecialKey(key === 'Del' ? 'Delete' : key);
      event.preventDefault();
      event.stopPropagation();
    }
  }

  /**
   * Passes the key on as an action, so what it does to the list is decided by the controller.
   */
  private _pressSpecialKey(key: string, event?: KeyboardEvent) {
    // Otherwise the browser would also press it in the row that has the focus by then.
    event?.preventDefault();
    this.controller.dispatch({ type: 'on-special-key-pressed', key });
  }

  /**
   * Example: if a stored a=12 is displayed as a=10 because of a slider limit, the field reporting
   * a=10 is no edit. Dispatching it would overwrite the 12.
   */
  handleLatexChanged(latex: string) {
    // A limit may have made another number of the one that is stored.
    if (latex === Expression.getDisplayLatex(this.model)) return;
    this.controller.dispatch({ type: 'set-item-latex', id: this.id, latex });
  }

  // Focus and taps

  isFocused(): boolean {
    // Type and id must both match; by type alone, every expression row would claim the focus.
    const focus = this.controller.getFocusLocation();
    return focus?.type === 'expression' && focus.id === this.id;
  }

  /**
   * On losing focus, relatedTarget is the element that receives it. If it is a slider limit of
   * this row, the location stays set; in every other case, including no target at all, the row
   * gives up its focus.
   */
  handleMathFieldFocusedChanged(focused: boolean, event: FocusChange) {
    if (focused) this._setFocus(this._getLocation());
    else if (!this.doesNodeBelongToSliderLimit((event as FocusEvent).relatedTarget)) {
      this.controller.dispatch({ type: 'blur-focus-location', location: this._getLocation() });
    }
  }

  /** The limits are there only while the row has the focus: it must not be lost on the way. */
  doesNodeBelongToSliderLimit(node: unknown): boolean {
    // Rejects null and anything else that is not an element, then elements outside this row, so a
    // limit in another row does not keep the focus here. The closest call also accepts something
    // nested inside a limit.
    if (!(node instanceof Element) || !this.findRootNode().contains(node)) return false;
    return node.closest('[data-lmr-limit]') !== null;
  }

  /** A press anywhere on the row is a press on its math. */
  override onMouseSelect(event: TapEvent) {
    // The order matters: for a keyboard event claimSelectingTap is not called at all, so the tap
    // stays unclaimed. For other devices a refused claim leaves the focus where it is.
    if (event.device === 'keyboard' || !claimSelectingTap(event)) return;
    this._setFocus(this._getLocation());
  }

  /**
   * Used for setting and for blurring, so that both actions name the same place.
   */
  private _getLocation(): FocusLocation {
    return { type: 'expression', id: this.id };
  }

  private _setFocus(location: FocusLocation) {
    this.controller.dispatch({ type: 'set-focus-location', location });
  }
}
