/** The settings of the axes: whether each shows, its label, and the range that the graph paper shows. */
import '#expressions/footer-input.css';
import { getAutoOperators } from '#lib/math-field-operators';
import { Class, If, Input } from '#lmrview';
import MathFieldBrailleWrapper from '#lmrview-helpers/math-field-braille-wrapper';
import MathFieldView from '#lmrview-helpers/math-field-view';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type GraphingController from '#main/controller';
import type { AxisLimit } from '#main/controller/actions';
import { renderCheckbox } from './settings-controls';
import type { GraphSettingsView } from './settings-view';

interface AxisLimitProps {
  controller: () => GraphingController;
  parent: () => GraphSettingsView;
  limit: () => AxisLimit;
  ariaLabel: () => string;
  needsSystemKeypad: () => boolean;
}

/** Whatever is typed stays, and the graph paper follows as long as it makes sense. */
export class AxisLimitInput extends Class<AxisLimitProps> {
  template() {
    const { ariaLabel, controller, needsSystemKeypad } = this.props;
    const limit = this.props.limit();
    const parent = this.props.parent();
    const latex = () => parent.getLimitLatex(limit);
    const isFocused = () => parent.getFocusedLimit() === limit;
    const isInvalid = () => parent.isLimitInvalid(limit);
    const postLabel = () =>
      isInvalid() ? controller().s('shared-calculator-narration-input-error') : '';
    const onChange = (typed: string) => parent.setLimitLatex(limit, typed);
    const onFocusedChanged = (focused: boolean) => parent.onFocusedChanged(limit, focused);
    return (
      <MathFieldBrailleWrapper
        controller={controller}
        latex={latex}
        ariaLabel={ariaLabel}
        onBrailleInput={onChange}
        onBrailleFocusedChanged={onFocusedChanged}
        brailleShouldFocus={isFocused}
        hasError={isInvalid}
        postLabel={postLabel}
        onExpressionSizeExceeded={() => {}}
        dataLMRLimit={limit}
      >
        <MathFieldView
          latex={latex}
          isFocused={isFocused}
          onFocusedChanged={onFocusedChanged}
          onUserChangedLatex={onChange}
          capExpressionSize={() => controller().getCapExpressionSize()}
          config={() => ({ autoOperatorNames: getAutoOperators() })}
          getAriaLabel={ariaLabel}
          getAriaPostLabel={postLabel}
          hasError={false}
          selectOnFocus={true}
          needsSystemKeypad={needsSystemKeypad}
        >
          <div
            class={() => ({
              'lmr-math-field': true,
              'lmr-math-input': true,
              'lmr-no-fadeout': true,
              'lmr-invalid': isInvalid(),
              'lmr-focus': isFocused(),
            })}
            data-lmr-limit={limit}
          />
        </MathFieldView>
      </MathFieldBrailleWrapper>
    );
  }
}

export function renderAxes(parent: GraphSettingsView) {
  return (
    <div class="lmr-settings-section">
      {renderAxis(parent, 'x')}
      {renderAxis(parent, 'y')}
    </div>
  );
}

function renderAxis(parent: GraphSettingsView, axis: 'x' | 'y') {
  const { controller } = parent;
  const { s } = controller;
  const settings = controller.getGraphSettings();
  const isShown = () => (axis === 'x' ? settings.showXAxis : settings.showYAxis);
  const renderLimit = (end: 'min' | 'max' | 'step') => (
    <AxisLimitInput
      controller={parent.props.controller}
      parent={() => parent}
      limit={`${axis}${end}`}
      ariaLabel={() => s(`graphing-calculator-narration-settings-${axis}-axis-${end}`)}
      needsSystemKeypad={() => !controller.isKeypadEnabled()}
    />
  );
  return (
    <div>
      <div class="lmr-settings-row">
        {renderCheckbox(controller, {
          label: `graphing-calculator-label-settings-${axis}-axis`,
          isChecked: isShown,
          onChange: (isOn) =>
            parent.setGraphSettings(axis === 'x' ? { showXAxis: isOn } : { showYAxis: isOn }),
        })}
        <Input
          class="lmr-axis-label"
          value={() => (axis === 'x' ? settings.xAxisLabel : settings.yAxisLabel)}
          onInput={(text) =>
            axis === 'x' ? parent.onXAxisLabelInput(text) : parent.onYAxisLabelInput(text)
          }
          placeholder={() => s('graphing-calculator-label-settings-add-label')}
          aria-label={() => s(`graphing-calculator-narration-settings-${axis}-axis-label`)}
          disabled={() => !isShown()}
          aria-disabled={() => (isShown() ? undefined : 'true')}
        />
      </div>
      <div class="lmr-axis-limits lmr-math-underline-container">
        {renderLimit('min')}
        <StaticMathView config={() => ({})} latex={`\\le ${axis}\\le`} />
        {renderLimit('max')}
        <If predicate={() => !settings.polarMode}>
          {() => (
            <div class="lmr-axis-step">
              <span aria-hidden="true">{() => s('graphing-calculator-label-settings-step')}</span>
              {renderLimit('step')}
            </div>
          )}
        </If>
      </div>
    </div>
  );
}
