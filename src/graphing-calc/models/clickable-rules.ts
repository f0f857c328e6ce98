/**
 * The rules that run when an expression or image is clicked, and on every step of a simulation:
 * each gives one variable a new value. The engine answers what each rule assigns now.
 */
import {
  CLICKABLEINFO_DEFAULTS,
  type ClickableInfo,
  type ClickableRule,
} from '#core/graphing-calc/json/expression';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { ClickableRuleEvaluation, EvaluationState } from '#core/math/evaluation-state-record';

export interface ClickableItem<Info extends ClickableInfo = ClickableInfo> {
  clickableInfo: Info;
  formula?: EvaluationState;
}

export function isClickableRuleDefined(model: ClickableItem, ruleId: string): boolean {
  return model.clickableInfo.rules.some((rule) => rule.id === ruleId);
}

export function getClickableInfoPropLatex(
  model: ClickableItem,
  ruleId: string,
  prop: 'assignment' | 'expression',
): string {
  return model.clickableInfo.rules.find((rule) => rule.id === ruleId)?.[prop] ?? '';
}

/** The engine's answer to one rule. */
export function getEvaluatedClickableRule(
  model: ClickableItem,
  ruleId: string,
): ClickableRuleEvaluation | undefined {
  const answers = model.formula?.clickableinfo_data;
  return answers && Object.hasOwn(answers, ruleId) ? answers[ruleId] : undefined;
}

/** The definition that the rule writes, such as a=3. */
export function getClickableInfoUpdateLatex(
  model: ClickableItem,
  ruleId: string,
): string | undefined {
  return getEvaluatedClickableRule(model, ruleId)?.latex;
}

/** The variable that the rule assigns. */
export function getClickableInfoUpdateIdentifier(
  model: ClickableItem,
  ruleId: string,
): string | undefined {
  return getEvaluatedClickableRule(model, ruleId)?.identifier;
}

export function getClickableInfoRulePackedError(
  model: ClickableItem,
  ruleId: string,
): PackedMessage | undefined {
  return getEvaluatedClickableRule(model, ruleId)?.error;
}

export function setClickableInfoProp<Info extends ClickableInfo, Prop extends keyof Info>(
  model: ClickableItem<Info>,
  prop: Prop,
  value: Info[Prop],
) {
  model.clickableInfo = { ...model.clickableInfo, [prop]: value };
}

export function setClickableInfoRuleProp(
  model: ClickableItem,
  ruleId: string,
  prop: 'assignment' | 'expression',
  value: string,
) {
  setRules(model, (rule) => (rule.id === ruleId ? [{ ...rule, [prop]: value }] : [rule]));
}

export function addClickableInfoRule(model: ClickableItem, ruleId: string) {
  const rule = { id: ruleId, assignment: '', expression: '' };
  setClickableInfoProp(model, 'rules', [...model.clickableInfo.rules, rule]);
}

/** Without any rule left, clicking is switched off and an empty rule waits for the next time. */
export function removeClickableInfoRule(model: ClickableItem, ruleId: string) {
  setRules(model, (rule) => (rule.id === ruleId ? [] : [rule]));
  if (model.clickableInfo.rules.length > 0) return;
  const { rules } = CLICKABLEINFO_DEFAULTS;
  model.clickableInfo = { ...model.clickableInfo, rules, enabled: false };
}

function setRules(model: ClickableItem, change: (rule: ClickableRule) => ClickableRule[]) {
  setClickableInfoProp(model, 'rules', model.clickableInfo.rules.flatMap(change));
}
