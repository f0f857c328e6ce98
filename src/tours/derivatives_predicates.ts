/** What the tour of derivatives looks for. */
import {
  COMPLEX_EXP,
  DEFINES,
  DEPENDS_ON,
  GRAPHABLE_EXP,
  getLatex,
  type Predicate,
} from '#predicates/common';

/**
 * A plain text search, so only a derivative by x in exactly this form counts; one by t does not.
 */
const hasDerivative: Predicate = (item) => getLatex(item).includes('\\frac{d}{dx}');

export const DEFINE_F: Predicate = (item, sketch) =>
  DEFINES('f')(item) && COMPLEX_EXP(item, sketch);

export const DEFINE_G: Predicate = (item) =>
  DEFINES('g')(item) && DEPENDS_ON('f')(item) && GRAPHABLE_EXP(item) && hasDerivative(item);

/**
 * Ruling out f keeps the definition of g from passing as the third expression.
 */
export const INLINE_DERIVATIVE: Predicate = (item, sketch) =>
  COMPLEX_EXP(item, sketch) && !DEPENDS_ON('f')(item) && hasDerivative(item);
