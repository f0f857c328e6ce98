/** What a host page may use of the math engine without a calculator on the screen. */
import { applyDiff } from '#core/graphing-calc/diffs/apply-diff';
import { calculateDiff } from '#core/graphing-calc/diffs/calculate-diff';
import { migrateToLatest } from '#core/graphing-calc/migrate-state';
import {
  applyLocalizationMap,
  extractLocalizationMap,
} from '#core/graphing-calc/translation/translator';
import * as colorHelpers from '#core/lib/color-helpers';
import * as Label from '#core/lib/label';
import builtInFrame from '#core/math/builtinframe';
import { Context } from '#core/math/context';
import { parse as parseExpression } from '#core/math/parser/expression-parser';
import { Span } from '#core/math/parser/input-span';
import { parse as parseLatex } from '#core/math/parser/latex-parser';
import { Err } from '#core/math/parser/surface-node';
import { UnexpectedParseError } from '#core/math/parser/surface-node-error';
import { PolicyFourFunction } from '#core/math/policyFourFunction';
import { PolicyGraphing } from '#core/math/policyGraphing';
import { PolicyScientific } from '#core/math/policyScientific';
import { countNumbers } from '#core/math/tree-queries/count-numbers';
import * as types from '#core/math/types';
import { VXCalculator } from '#core/vx-calculator';
import * as parseNodes from '#parsenodes';
import { type ParseOptions, parse } from '#parser';

type Latex = string | null | undefined;

/**
 * The two parsers differ in result and in how they take missing text: `parser.parse` reads null
 * and undefined as empty text, while `expressionParser.parse` answers them with undefined.
 */
export const Mathtools = {
  Label,
  parser: {
    parse: (latex: Latex, options?: ParseOptions) => parse(latex ?? '', options),
  },
  expressionParser: { parse: parseSurface },
  treeQueries: { countNumbers },
  context: Context,
  builtInFrame,
  types,
  parseNodes,
  policies: {
    graphing: PolicyGraphing,
    scientific: PolicyScientific,
    fourFunction: PolicyFourFunction,
  },
  colorHelpers,
  VXCalculator,
  calculateDiff,
  applyDiff,
  migrateToLatest,
  extractLocalizationMap,
  applyLocalizationMap,
};

/** The expression as it is written. Whatever is wrong with it comes back as an `Err`. */
function parseSurface(latex: Latex) {
  // Compares with null and undefined instead of testing for a falsy value, since the empty string
  // must go on to the parser and come back as an `Err` of type EmptyInput.
  if (latex === null || latex === undefined) return undefined;
  try {
    // An `Err` that the parser returns passes through unchanged; only what is thrown gets wrapped
    // below.
    return parseExpression(parseLatex(latex));
  } catch (originalError) {
    // What is thrown may be a parse node that knows its place in the input. For anything else this
    // is false.
    const place = originalError instanceof parseNodes.Base && originalError.getInputSpan();
    // Keeps the thrown value next to the fields of the general error, so that a caller can still
    // look at the cause.
    const error = { ...UnexpectedParseError(), originalError };
    // Without a place of its own the failure covers the whole text, for instance 0 to 7 for one of
    // seven characters, so a caller can rely on a span.
    return Err(place || Span(latex, 0, latex.length), error);
  }
}
