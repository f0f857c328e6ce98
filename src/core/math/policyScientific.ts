/*
 * Two policies without graphs. The first lets statements define whatever isn't a temporary and has
 * `ans`; the second allows only ans symbols and refuses one more node class.
 */
import { defaultPolicy, isAnsSymbol, isTmpSymbol, type Policy } from './policy';

const disabledFeatures = ['Sum', 'Product', 'Integral', 'Derivative', 'Piecewise'];
const disabledInSingleExpression = [...disabledFeatures, 'PercentOf'];

export const PolicyScientific: Policy = {
  ...defaultPolicy,
  assignmentForbidden: isTmpSymbol,
  ansEnabled: () => true,
  disabledFeatures: () => disabledFeatures,
};
export const PolicySingleExpressionScientific: Policy = {
  ...defaultPolicy,
  assignmentForbidden: (symbol) => !isAnsSymbol(symbol),
  disabledFeatures: () => disabledInSingleExpression,
};
