/*
 * Two policies on top of the default one: statements may define only ans symbols, and the second
 * also has `ans`.
 */
import { defaultPolicy, isAnsSymbol, type Policy } from './policy';

export const PolicySingleExpressionFourFunction: Policy = {
  ...defaultPolicy,
  assignmentForbidden: (symbol) => !isAnsSymbol(symbol),
};
export const PolicyFourFunction: Policy = {
  ...PolicySingleExpressionFourFunction,
  ansEnabled: () => true,
};
