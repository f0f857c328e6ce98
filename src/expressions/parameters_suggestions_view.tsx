/** Names what a distribution or a plot is to be given, and fills in what may be left out. */
import './parameters_suggestions_view.css';
import type { FunctionSpec } from '#core/math/distribution-spec';
import * as Expression from '#graphing-calc/models/expression';
import { For, If, SwitchUnion } from '#lmrview';
import { ItemPartView } from './item-part-view';

/** The others are shown as they are called in the math. */
const translatedNames = new Set(
  'mean stdev dof probsuccess trials data binwidth min max height offset'.split(' '),
);

/**
 * With 'none' the template has no branch to draw, so the view stays empty. 'listWithDefault'
 * differs from 'list' in that a tap fills in the defaults.
 */
type SuggestionType = 'list' | 'listWithDefault' | 'individual' | 'none';

export class ParametersSuggestionsView extends ItemPartView<Expression.ExpressionModel> {
  template() {
    return SwitchUnion(() => this.getSuggestionType(), {
      list: () => this._renderNames(),
      listWithDefault: () => this._renderNames(() => this.fillInDefaults()),
      individual: () => (
        <div class={() => this._getClasses()}>
          <span class="lmr-parameter-name">{() => this.getMissingRequiredParamText()}</span>
        </div>
      ),
    });
  }

  /**
   * The handler decides two things at once: whether a tap does anything, and whether the defaults
   * are shown behind the names. Without it the names are plain text, so no default is shown that a
   * tap could not fill in.
   */
  private _renderNames(onTap?: () => void) {
    return (
      <For each={() => this.getListOfParameters()}>
        <div class={() => this._getClasses()} onTap={onTap}>
          {(parameter: string) => (
            <span class="lmr-parameter-name">
              {() => this.getParamName(parameter)}
              <If predicate={() => onTap && this.shouldShowDefaultValue(parameter)}>
                {() => (
                  <span class="lmr-default-marker">
                    {() => `= ${this.getDefaultValue(parameter)}`}
                  </span>
                )}
              </If>
            </span>
          )}
        </div>
      </For>
    );
  }

  private _getClasses() {
    return {
      'lmr-parameter-suggestion-container': true,
      'lmr-parameter-suggestion-braille': this.controller.getBrailleMode() !== 'none',
    };
  }

  // What was written and what may be left out

  private _getSpec(): FunctionSpec | undefined {
    // Parsed again at each call and not kept, so the methods below follow the model as it is.
    // Undefined here becomes an empty parameter list, and that in turn the suggestion type 'none'.
    return Expression.parseToplevelFunction(this.model);
  }

  getListOfParameters(): readonly string[] {
    return this._getSpec()?.params ?? [];
  }

  /**
   * Names outside the set are returned unchanged. The message for 'stdev' has a key spelled
   * 'stddev', hence the exception.
   */
  getParamName(parameter: string): string {
    if (!translatedNames.has(parameter)) return parameter;
    const name = parameter === 'stdev' ? 'stddev' : parameter;
    return this.controller.s(`graphing-calculator-text-parameter-name-${name}`);
  }

  /**
   * Defaults are stored by position, in the order of the parameters. A name that is not among them
   * has index -1 and so gets undefined.
   */
  getDefaultValue(parameter: string): string | undefined {
    return this._getSpec()?.defaults?.[this.getListOfParameters().indexOf(parameter)];
  }

  getParameterExtractedValue(parameter: string): string {
    return this._getSpec()?.values[parameter] ?? '';
  }

  shouldShowDefaultValue(parameter: string): boolean {
    return (
      this.getParameterExtractedValue(parameter) === '' &&
      this.getDefaultValue(parameter) !== undefined
    );
  }

  /**
   * While the formula is not valid no defaults are offered, so a list of several parameters then
   * shows as 'list' and a tap does not rewrite it.
   */
  isMissingDefault(): boolean {
    return (
      Expression.isPrimaryLatexValid(this.model) &&
      this.getListOfParameters().some((parameter) => this.shouldShowDefaultValue(parameter))
    );
  }

  /** The only parameter, while it must be given and is not. */
  missingRequiredParam(): string | undefined {
    const [parameter, ...others] = this.getListOfParameters();
    if (parameter === undefined || others.length > 0) return undefined;
    const isGiven =
      this.getParameterExtractedValue(parameter) !== '' ||
      this.getDefaultValue(parameter) !== undefined;
    return isGiven ? undefined : parameter;
  }

  getMissingRequiredParamText(): string {
    const parameter = this.missingRequiredParam();
    if (parameter === undefined) return '';
    const param = this.getParamName(parameter);
    return this.controller.s('graphing-calculator-text-enter-pareneter', { param });
  }

  /**
   * Two parameters with defaults 0 and 1 and nothing written give 'listWithDefault'; once both are
   * written, 'list'. A single parameter is asked for only if it has neither a value nor a default.
   */
  getSuggestionType(): SuggestionType {
    if (this.getListOfParameters().length > 1) {
      return this.isMissingDefault() ? 'listWithDefault' : 'list';
    }
    return this.missingRequiredParam() === undefined ? 'none' : 'individual';
  }

  // Filling in

  /** The arguments of the call; what must be given and is not stays empty. */
  getExtractedAndDefaultArgString({ params, values, defaults }: FunctionSpec): string {
    // An empty string must fall through to the default, which ?? would not allow. With values '3'
    // and '' and defaults '0' and '1' the result is '3,1'.
    return params.map((name, index) => values[name] || defaults?.[index] || '').join(',');
  }

  fillInDefaults() {
    const { controller, id } = this;
    const spec = this._getSpec();
    // Without a span there is no telling which part of the text to replace.
    if (!spec?.span) return;
    const { input, start, end } = spec.span;
    const args = this.getExtractedAndDefaultArgString(spec);
    const call = `\\operatorname{${spec.symbol}}\\left(${args}\\right)`;
    // Only the call is rewritten. With start 4 and end 15 in a text of 20 characters, the first
    // four and the last five stay as they were.
    const latex = input.slice(0, start) + call + input.slice(end);
    controller.dispatch({ type: 'set-item-latex', id, latex });
    // The key press below names no item, so the focus has to be set before it.
    controller.dispatch({ type: 'set-focus-location', location: { type: 'expression', id } });
    // Into the parentheses, behind the last argument.
    controller.dispatch({ type: 'keypad/press-key', key: 'Left' });
  }
}
