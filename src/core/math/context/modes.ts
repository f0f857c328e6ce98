/** The kinds of calculator that a context can serve. */
import { GraphMode } from '#core/types/graphmode';
import { Assignment, FreeVariable } from '#parsenodes';
import type { EvaluationMode } from '../change-set';
import type { Context } from '../context';
import type { FrameOptions } from '../frame-builder';
import { getFrame as getFourFunctionFrame } from '../frameFourFunction';
import { getFrame as getGraphingFrame } from '../frameGraphing';
import { getFrame as getScientificFrame } from '../frameScientific';
import { getFrame as getSingleExpressionScientificFrame } from '../frameSingleExpressionScientific';
import type { Base } from '../parsenode/base';
import type { GraphingPolicy, Policy } from '../policy';
import { PolicyFourFunction, PolicySingleExpressionFourFunction } from '../policyFourFunction';
import { PolicyGraphing, PolicyGraphing3D } from '../policyGraphing';
import { PolicyScientific, PolicySingleExpressionScientific } from '../policyScientific';
import type { StatementAnalysis } from '../statementanalysis';
import type { SymbolFrame } from '../symbolframe';

type Analyses = ReadonlyMap<string, StatementAnalysis>;

/**
 * An entry of the table below, through which a context reaches the code of its calculator. The
 * analyses handed to analyze are those of the context; only the graphing modes pass them on, the
 * others work from the statement and the frame alone.
 */
export interface Mode {
  policy: Policy;
  /** What the language offers, and the settings that formulas can read. */
  getFrame(options: FrameOptions): SymbolFrame;
  analyze(statement: Base, frame: SymbolFrame, analyses: Analyses): StatementAnalysis;
}

/**
 * Keyed by the whole EvaluationMode type, so a new mode fails to compile until it has an entry
 * here.
 */
export const modes: Readonly<Record<EvaluationMode, Mode>> = {
  graphing: graphing(PolicyGraphing),
  graphing_3d: graphing(PolicyGraphing3D),
  scientific: {
    policy: PolicyScientific,
    getFrame: getScientificFrame,
    analyze: (statement, frame) => statement.analyzeScientific(PolicyScientific, frame),
  },
  singleExpressionScientific: {
    policy: PolicySingleExpressionScientific,
    getFrame: getSingleExpressionScientificFrame,
    analyze: (statement, frame) =>
      statement.analyzeSingleExpressionScientific(PolicySingleExpressionScientific, frame),
  },
  fourFunction: fourFunction(PolicyFourFunction),
  singleExpressionFourFunction: fourFunction(PolicySingleExpressionFourFunction),
};

/** Judges a statement in the mode of its context. */
export function judge(
  { evaluationMode, analysis }: Context,
  statement: Base,
  frame: SymbolFrame,
): StatementAnalysis {
  return modes[evaluationMode].analyze(statement, frame, analysis);
}

/**
 * Both four-function calculators share the frame and the method of analysis and differ only in the
 * policy, which the closure keeps.
 */
function fourFunction(policy: Policy): Mode {
  return {
    policy,
    getFrame: getFourFunctionFrame,
    analyze: (statement, frame) => statement.analyzeFourFunction(policy, frame),
  };
}

function graphing(policy: GraphingPolicy): Mode {
  return {
    policy,
    getFrame: getGraphingFrame,
    // Where r is defined a row may be analysed twice: first with r free, then, unless that result
    // is kept, with the r of the frame. Without r one pass is enough.
    analyze(statement, frame, analyses) {
      // Polar curves can be drawn even where r has a value, and may lack sliders until then.
      if (frame.has('r')) {
        // The replacement goes into a derived frame because the last line still needs the r of the
        // given one.
        const polarFrame = frame.derive().set('r', new FreeVariable('r'));
        const analysis = statement.analyze(policy, polarFrame, analyses);
        // With r=a and no a, the first pass names a as a variable, and its result is kept even if
        // its graph mode is not polar.
        const lacksSliders =
          statement instanceof Assignment &&
          statement._symbol === 'r' &&
          Boolean(analysis.evaluationState.variables?.length);
        if (lacksSliders || analysis.getGraphMode() === GraphMode.POLAR) return analysis;
      }
      return statement.analyze(policy, frame, analyses);
    },
  };
}
