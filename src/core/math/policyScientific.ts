import { BasicPolicy, isAnsSymbol, isTmpSymbol } from './policy';

const disabledFeatures = ['Sum', 'Product', 'Integral', 'Derivative', 'Piecewise'];
const disabledInSingleExpression = [...disabledFeatures, 'PercentOf'];

class ScientificPolicy extends BasicPolicy {
  assignmentForbidden(symbol: string): boolean {
    return this.singleExpression ? !isAnsSymbol(symbol) : isTmpSymbol(symbol);
  }

  disabledFeatures(): readonly string[] {
    return this.singleExpression ? disabledInSingleExpression : disabledFeatures;
  }
}

export const PolicyScientific = new ScientificPolicy(false);
export const PolicySingleExpressionScientific = new ScientificPolicy(true);
