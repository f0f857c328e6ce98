/**
 * How the statements of the basic calculators are judged, kind by kind. Whatever such a calculator
 * does not support is refused by name.
 */
import {
  And,
  Assignment,
  Base,
  BaseComparator,
  DoubleInequality,
  Equation,
  Expression,
  FunctionDefinition,
  OrderedPair,
  Regression,
  RGBColor,
} from '#parsenodes';
import builtinconstants from '../../builtinconstants';
import builtinframe from '../../builtinframe';
import * as errors from '../../errormsg';
import { builtinfunctions } from '../../frame-builder';
import { ErrorNode } from '../../parsenode/base';
import type { Policy } from '../../policy';
import { StatementAnalysis } from '../../statementanalysis';
import type { SymbolFrame } from '../../symbolframe';
import { conflictingDefinition } from './definitions';

export type AnalyzeBasic = (policy: Policy, frame: SymbolFrame) => StatementAnalysis;

type BasicOperation =
  'analyzeFourFunction' | 'analyzeScientific' | 'analyzeSingleExpressionScientific';

/** Gives every class the operation, with the judge that the rules have for it. */
export function installRules(operation: BasicOperation, rules: readonly Rule[]): void {
  for (const [{ prototype }, judge] of rules) {
    prototype[operation] = function (policy, frame) {
      return new StatementAnalysis(policy, this, judge(this, policy, frame));
    };
  }
}

/** What a statement comes to: its concrete tree or an error. */
type Judge<Node> = (node: Node, policy: Policy, frame: SymbolFrame) => Base;

/** The judge of one class of nodes and of its subclasses without a rule of their own. */
type Rule = readonly [kind: { prototype: Base }, judge: Judge<Base>];

function rule<Node extends Base>(kind: { prototype: Node }, judge: Judge<Node>): Rule {
  return [kind, judge as Judge<Base>];
}

const commonRules: readonly Rule[] = [
  rule(Base, (node, policy, frame) => {
    const tree = node.tryGetConcreteTree(policy, frame);
    return tree instanceof ErrorNode ? tree : errors.parseError();
  }),
  rule(Equation, errors.equationsUnsupported),
  rule(And, errors.inequalitiesUnsupported),
  rule(DoubleInequality, errors.inequalitiesUnsupported),
  rule(BaseComparator, errors.inequalitiesUnsupported),
  rule(Regression, errors.regressionsUnsupported),
  rule(OrderedPair, errors.pointsUnsupported),
  rule(RGBColor, errors.colorsUnsupported),
];

/** Of calculators that compute and define nothing. */
export const calculationRules: readonly Rule[] = [
  ...commonRules,
  rule(Expression, (node, policy, frame) => {
    const tree = node.tryGetConcreteTree(policy, frame);
    const [symbol] = tree.getDependencies();
    return tree instanceof ErrorNode || symbol === undefined ? tree : unsupported(symbol);
  }),
  rule(Assignment, errors.assignmentsUnsupported),
  rule(FunctionDefinition, errors.functionDefinitionsUnsupported),
];

function unsupported(symbol: string): ErrorNode {
  if (builtinfunctions.has(symbol)) return errors.functionUnsupported(symbol);
  return builtinconstants.has(symbol)
    ? errors.constantUnsupported(symbol)
    : errors.variablesUnsupported(symbol);
}

/** Of calculators whose lines can define variables and functions for the others. */
export const definitionRules: readonly Rule[] = [
  ...commonRules,
  rule(Expression, (node, policy, frame) =>
    withoutVariables(node.tryGetConcreteTree(policy, frame)),
  ),

  rule(Assignment, (node, policy, frame) => {
    const tree = resolveDefinition(node, policy, frame);
    if (tree instanceof ErrorNode) return tree;
    return node.isEquation(tree) ? errors.equationsUnsupported() : withoutVariables(tree);
  }),

  rule(FunctionDefinition, (node, policy, frame) => {
    const { _symbol, _argSymbols } = node;
    const tree = resolveDefinition(node, policy, frame);
    if (tree instanceof ErrorNode) return tree;
    const missing = tree.getDependencies().filter((symbol) => !_argSymbols.includes(symbol));
    return missing.length > 0
      ? errors.addArgumentsToDefinition(missing, _symbol, _argSymbols)
      : tree;
  }),
];

function resolveDefinition(
  node: Assignment | FunctionDefinition,
  policy: Policy,
  frame: SymbolFrame,
): Base {
  if (builtinframe.has(node._symbol)) return errors.cannotRedefine(node._symbol);
  return conflictingDefinition(frame, node._symbol) ?? node.tryGetConcreteTree(policy, frame);
}

function withoutVariables(tree: Base): Base {
  const symbols = tree.getDependencies();
  return tree instanceof ErrorNode || symbols.length === 0
    ? tree
    : errors.tooManyVariables(symbols);
}
