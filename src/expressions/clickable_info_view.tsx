/** The rules that change variables when an object is clicked, or at every step of a simulation. */
import './clickable_info_view.css';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import {
  type ClickableItem,
  getClickableInfoPropLatex,
  getClickableInfoRulePackedError,
} from '#graphing-calc/models/clickable-rules';
import { For, If, Input } from '#lmrview';
import { TooltippedError } from '#lmrview-helpers/tooltipped-error';
import { MathInput } from '#main/math-input';
import { Localize } from '#shared/lmrviews/localize';
import { ItemPartView } from './item-part-view';

/**
 * Names the field of a rule, both in the location of its input and in the action that changes it.
 */
type RuleProp = 'assignment' | 'expression';

/**
 * The same view serves clickable objects and simulations, which differ only in the heading and in
 * the description. The rows follow the list of rule ids, and each field finds its rule by id in
 * the model. Edits leave as actions that carry the id of the item, and come back through the
 * model.
 */
export class ClickableInfoView extends ItemPartView<Extract<ItemModel, ClickableItem>> {
  template() {
    const { controller, id, model } = this;
    // Read once, while the template runs, and not again at later updates.
    const isSimulation = model.type === 'simulation';
    return (
      <div
        class="lmr-clickable-info-container lmr-math-underline-container lmr-do-blur"
        tapboundary="true"
        handleevent="true"
      >
        <div class="lmr-smaller-font">
          <div
            role="group"
            aria-label={this.say('graphing-calculator-narration-clickable-properties')}
          >
            <div role="heading" aria-level="2" class="lmr-expression-footer-title">
              <div class="lmr-footer-label">
                {this.say(
                  isSimulation
                    ? 'graphing-calculator-heading-on-every-update'
                    : 'graphing-calculator-heading-when-clicked',
                )}
              </div>
              <div
                class="lmr-add-new-rule"
                role="button"
                tabindex="0"
                onTap={() => controller.dispatch({ type: 'add-clickableinfo-rule', id })}
              >
                <i class="lmr-icon-plus" aria-hidden="true" />{' '}
                <span class="lmr-add-new-rule-label">
                  {this.say('graphing-calculator-label-add-update-rule')}
                </span>
              </div>
            </div>
            <For each={() => model.clickableInfo.rules.map((rule) => rule.id)}>
              <div>{(ruleId: string) => this._renderRule(ruleId)}</div>
            </For>
          </div>
          {isSimulation ? undefined : this._renderDescription()}
        </div>
      </div>
    );
  }

  /**
   * Takes the id and not the position, so a row keeps to its rule when others go: after rule 1 is
   * removed, the row of rule 2 still edits rule 2. Removing by keyboard also asks for the focus to
   * be moved, because the focused button disappears together with its row; by mouse or touch this
   * is not asked for.
   */
  private _renderRule(ruleId: string) {
    const { controller, id, model } = this;
    // Looked up anew each time, both to decide whether the icon is there and to fill in its text.
    // The empty string given to `unpack` covers a lookup that finds no error.
    const getError = () => getClickableInfoRulePackedError(model, ruleId);
    return (
      <div class="lmr-clickable-property-row">
        <div class="lmr-clickable-property">
          <Localize i18n={controller} key="graphing-calculator-label-clickable-object-set-property">
            Set{' '}
            {Localize.subview('assignment', () =>
              this._renderInput(ruleId, 'assignment', 'graphing-calculator-label-assignment'),
            )}
            to{' '}
            {Localize.subview('expression', () =>
              this._renderInput(ruleId, 'expression', 'graphing-calculator-label-expression'),
            )}
          </Localize>
        </div>
        <If predicate={getError}>
          {() => (
            <span class="lmr-clickable-info-error-container">
              <TooltippedError
                error={() => controller.unpack(getError() ?? '')}
                gravity="sw"
                size="small"
              />
            </span>
          )}
        </If>
        <span
          class="lmr-remove-rule"
          role="button"
          tabindex="0"
          aria-label={this.say('graphing-calculator-label-expression-delete-tooltip')}
          onTap={({ device }) =>
            controller.dispatch({
              type: 'remove-clickableinfo-rule',
              id,
              ruleId,
              setFocusAfterDelete: device === 'keyboard',
            })
          }
        >
          <i class="lmr-icon-remove" aria-hidden="true" />
        </span>
      </div>
    );
  }

  /**
   * `name` is the key of a message, not the text itself. The location needs the rule as well as
   * the field, since every row has an assignment and an expression. Typing 2 into the second field
   * of rule 2 dispatches the value "2" with `ruleId` "2" and `prop` "expression", and the field
   * then shows what the model holds for that pair.
   */
  private _renderInput(ruleId: string, prop: RuleProp, name: string) {
    const { controller, id, model } = this;
    return (
      <MathInput
        controller={this.props.controller}
        location={{ type: 'clickableinfo-rule', id, location: { ruleId, prop } }}
        latex={() => getClickableInfoPropLatex(model, ruleId, prop)}
        onLatexChanged={(value) =>
          controller.dispatch({ type: 'set-clickableinfo-rule-prop', id, ruleId, prop, value })
        }
        label={this.say(name)}
      />
    );
  }

  /**
   * One text for the whole object, so its action names a property and no rule. It is plain text
   * and therefore uses an ordinary input instead of a math field. A simulation does not get it.
   */
  private _renderDescription() {
    const { controller, id, model } = this;
    return (
      <Input
        class="lmr-clickable-description"
        value={() => model.clickableInfo.description}
        placeholder={this.say('graphing-calculator-text-add-screen-reader-label-placeholder')}
        aria-label={this.say('graphing-calculator-narration-screen-reader-label')}
        onInput={(value) =>
          controller.dispatch({ type: 'set-clickableinfo-prop', id, prop: 'description', value })
        }
      />
    );
  }
}
