/** The settings of the axes: whether each shows, its label, and the range that the graph paper shows. */
import { Class, If, Input } from '#lmrview';
import StaticMathView from '#lmrview-helpers/static-math-view';
import type { AxisLimit } from '#main/controller/actions';
import { MathInput } from './math-input';
import { at, renderCheckbox } from './settings-controls';
import type { GraphSettingsView } from './settings-view';

/**
 * The parent view owns the state: the text of each limit, its validity and which limit has the
 * focus. The input keeps nothing itself.
 */
interface AxisLimitProps {
  parent: () => GraphSettingsView;
  limit: () => AxisLimit;
  ariaLabel: () => string;
}

/** Whatever is typed stays, and the graph paper follows as long as it makes sense. */
export class AxisLimitInput extends Class<AxisLimitProps> {
  template() {
    const { ariaLabel } = this.props;
    // Limit and parent are read once, when the template runs, so an input stays tied to one limit.
    // Text, error and focus go through functions and can change afterwards.
    const limit = this.props.limit();
    const parent = this.props.parent();
    // Serves both the `hasError` of the math input and the `lmr-invalid` class, so the two cannot
    // disagree.
    const isInvalid = () => parent.isLimitInvalid(limit);
    return (
      <MathInput
        controller={parent.props.controller}
        location={() => at(limit)}
        latex={() => parent.getLimitLatex(limit)}
        label={ariaLabel}
        brailleLabel={ariaLabel}
        onLatexChanged={(typed) => parent.setLimitLatex(limit, typed)}
        hasError={isInvalid}
        selectOnFocus={true}
        dataLimit={limit}
      >
        <div
          class={() => ({
            'lmr-math-field': true,
            'lmr-math-input': true,
            'lmr-no-fadeout': true,
            'lmr-invalid': isInvalid(),
            'lmr-focus': parent.getFocusedLimit() === limit,
          })}
          data-lmr-limit={limit}
        />
      </MathInput>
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
  // Fetched once per rendering, while the functions below read its fields later. They see a change
  // only if it is made on this same object.
  const settings = controller.getGraphSettings();
  const isShown = () => (axis === 'x' ? settings.showXAxis : settings.showYAxis);
  // Axis and end together form the name of the limit: 'x' and 'min' give `xmin`, which must be a
  // valid `AxisLimit`. The same two parts choose the narration text.
  const renderLimit = (end: 'min' | 'max' | 'step') => (
    <AxisLimitInput
      parent={() => parent}
      limit={`${axis}${end}`}
      ariaLabel={() => s(`graphing-calculator-narration-settings-${axis}-axis-${end}`)}
    />
  );
  // A hidden axis disables only its label field; its limits can still be edited. They read as a
  // chain, min ≤ x ≤ max, and the step is left out in polar mode.
  return (
    <div>
      <div class="lmr-settings-row">
        {renderCheckbox(controller, {
          label: `graphing-calculator-label-settings-${axis}-axis`,
          isChecked: isShown,
          // Hands over just the one field that changed, named after the axis.
          onChange: (isOn) =>
            parent.setGraphSettings(axis === 'x' ? { showXAxis: isOn } : { showYAxis: isOn }),
        })}
        <Input
          class="lmr-axis-label"
          value={() => (axis === 'x' ? settings.xAxisLabel : settings.yAxisLabel)}
          onInput={(text) =>
            parent.setGraphSettings(axis === 'x' ? { xAxisLabel: text } : { yAxisLabel: text })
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
