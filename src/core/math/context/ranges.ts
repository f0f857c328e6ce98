/**
 * Evaluates the ranges that the user sets beside a statement: over which a curve is drawn or a
 * distribution is summed up, and where a box plot stands.
 */
import { Assignment, Constant, type Expression, FunctionCall } from '#parsenodes';
import * as errors from '../errormsg';
import type { EvaluationState } from '../evaluation-state-record';
import { addSliderPrompts } from '../evaluationstate';
import type { Base, ErrorNode, MetaData } from '../parsenode/base';
import type { GraphingPolicy } from '../policy';
import type { StatementAnalysis } from '../statementanalysis';
import type { SymbolFrame } from '../symbolframe';
import { FormulaScope } from './formula-scope';

/**
 * Completes an analysis in place: the bounds go to the metadata and the state, a failure replaces
 * the error of the state, and the prompts for sliders come last. Types without a case of their own
 * are left alone unless the metadata has a distribution spec.
 */
export function evaluateRange(analysis: StatementAnalysis, frame: SymbolFrame): void {
  const { rawTree, evaluationState: state } = analysis;
  const { metaData = {} } = rawTree;
  const policy = analysis.policy as GraphingPolicy;
  const scope = new FormulaScope(policy, frame);
  let failure: ErrorNode | undefined;
  // Only a reference so far: it is read after the formulas have been resolved, by the filter below
  // or by addSliderPrompts.
  let openSymbols: Iterable<string> = scope.openSymbols;
  switch (state.expression_type) {
    case 'PARAMETRIC':
      failure = evaluateDomain(scope, analysis, 'parametric', 1);
      // No slider is offered for a symbol that can be the curve's own parameter.
      openSymbols = [...openSymbols].filter((symbol) => !policy.validParametricVariable(symbol));
      break;
    case 'POLAR': {
      const { polarDomainMin, polarDomainMax } = metaData;
      // One bound is enough, and it counts even if its formula fails.
      metaData.isExplicitDomain = polarDomainMin !== undefined || polarDomainMax !== undefined;
      // With a multiplier of 1 the default end is 12π, about 37.7; with π/180 it is 2160, again
      // six turns.
      const unit = Number((scope.frame.get('trigAngleMultiplier') as Constant).asValue());
      // Without bounds the curve goes round six times.
      failure = evaluateDomain(scope, analysis, 'polar', (12 * Math.PI) / unit);
      openSymbols = [];
      break;
    }
    case 'BOXPLOT':
      failure = evaluateBoxPlot(scope, metaData, state);
      break;
    default:
      if (metaData.distributionSpec) failure = evaluateCdf(scope, rawTree, metaData, state);
  }
  if (failure) state.error = failure.getError();
  addSliderPrompts(state, policy, openSymbols);
}

/**
 * When max is below min, both flags are false though both numbers are kept, so a look for NaN does
 * not replace the flags.
 */
interface Range {
  min: number;
  max: number;
  isMinValid: boolean;
  isMaxValid: boolean;
  failure?: ErrorNode;
}

/** NaN stands for a bound that is no number. */
function checkRange(
  min: number,
  max: number,
  [minInvalid, maxInvalid, maxLessThanMin]: readonly (() => ErrorNode)[],
): Range {
  const isMinValid = !Number.isNaN(min);
  const isMaxValid = !Number.isNaN(max);
  // A comparison with NaN is false, so a bound that is no number goes on to its own message. From
  // 5 to 2 fails here; from 2 to 2 is accepted.
  if (max < min) {
    return { min, max, isMinValid: false, isMaxValid: false, failure: maxLessThanMin() };
  }
  // If both bounds fail, only the lower one is reported.
  const failure = isMinValid ? (isMaxValid ? undefined : maxInvalid()) : minInvalid();
  return { min, max, isMinValid, isMaxValid, failure };
}

/**
 * Turns infinity into NaN, so that checkRange refuses it too. The bounds of a distribution skip
 * this, as they may be infinite.
 */
function finite(value: number): number {
  return Number.isFinite(value) ? value : Number.NaN;
}

/** Without a lower bound the domain begins at 0. */
function evaluateDomain(
  scope: FormulaScope,
  { rawTree: { metaData = {} }, evaluationState: state }: StatementAnalysis,
  kind: 'parametric' | 'polar',
  defaultMax: number,
): ErrorNode | undefined {
  const from = scope.resolveNumber(metaData[`${kind}DomainMin`], 0);
  const to = scope.resolveNumber(metaData[`${kind}DomainMax`], defaultMax);
  const range = checkRange(finite(from), finite(to), [
    errors.domainMinInvalid,
    errors.domainMaxInvalid,
    errors.domainMaxLessThanMin,
  ]);
  metaData.evaluatedDomainMin = range.min;
  metaData.evaluatedDomainMax = range.max;
  state.domain_min_number = range.min;
  state.domain_max_number = range.max;
  state.domain_min_valid = range.isMinValid;
  state.domain_max_valid = range.isMaxValid;
  return range.failure;
}

function evaluateBoxPlot(
  scope: FormulaScope,
  metaData: MetaData,
  state: EvaluationState,
): ErrorNode | undefined {
  const axisOffset = finite(scope.resolveNumber(metaData.vizAxisOffset, 1));
  const breadth = finite(scope.resolveNumber(metaData.vizBreadth, 1));
  // Any finite number passes, 0 and negative ones included.
  const valids = { axisOffset: !Number.isNaN(axisOffset), breadth: !Number.isNaN(breadth) };
  metaData.evaluatedAxisOffset = axisOffset;
  metaData.evaluatedBreadth = breadth;
  state.viz_values = { axisOffset, breadth };
  state.viz_valids = valids;
  if (!valids.axisOffset) return errors.boxplotOffsetInvalid();
  return valids.breadth ? undefined : errors.boxplotBreadthInvalid();
}

function evaluateCdf(
  scope: FormulaScope,
  rawTree: Base,
  metaData: MetaData,
  state: EvaluationState,
): ErrorNode | undefined {
  const { distributionSpec, cdfMin, cdfMax } = metaData;
  const distribution = (
    rawTree instanceof Assignment ? rawTree._expression : rawTree
  ) as Expression;
  const { min, max, isMinValid, isMaxValid, failure } = checkRange(
    scope.resolveNumber(cdfMin, Number.NEGATIVE_INFINITY),
    scope.resolveNumber(cdfMax, Number.POSITIVE_INFINITY),
    [errors.cdfMinInvalid, errors.cdfMaxInvalid, errors.cdfMaxLessThanMin],
  );
  metaData.evaluatedCDFMin = min;
  metaData.evaluatedCDFMax = max;
  state.cdf_min_valid = isMinValid;
  state.cdf_max_valid = isMaxValid;
  // The bounds go in as numbers already computed, while the distribution is resolved in the same
  // scope as they were. With a bad range cdf_evaluation is not set here.
  if (isMinValid && isMaxValid) {
    const bounds = [new Constant(min), new Constant(max)];
    state.cdf_evaluation = scope.resolveNumber(new FunctionCall('cdf', [distribution, ...bounds]));
  }
  // These defaults are only reported: the evaluation above uses the infinities where a bound is
  // missing. For binomialdist(10,0.5) the upper default is 10.
  state.cdf_min_default = distributionSpec?.discrete ? 0 : Number.NEGATIVE_INFINITY;
  state.cdf_max_default = countOfTrials(distribution) ?? Number.POSITIVE_INFINITY;
  state.is_single_identifier = false;
  return failure;
}

/** Of a binomial distribution whose trials are written as a number. */
function countOfTrials(distribution: Expression): number | undefined {
  const isBinomial =
    distribution instanceof FunctionCall && distribution._symbol === 'binomialdist';
  const trials = isBinomial ? distribution.args[0] : undefined;
  // Trials that are not a Constant, such as a letter, give NaN here and so undefined, and the
  // caller falls back to infinity.
  const count = trials instanceof Constant ? Number(trials.asValue()) : Number.NaN;
  return Number.isFinite(count) ? count : undefined;
}
