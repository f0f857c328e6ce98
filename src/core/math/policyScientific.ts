import { isAnsSymbol, isTmpSymbol, type Policy } from './policy';

const disabledFeatures = ['Sum', 'Product', 'Integral', 'Derivative', 'Piecewise'];
const disabledInSingleExpression = [...disabledFeatures, 'PercentOf'];

class ScientificPolicy implements Policy {
  constructor(readonly singleExpression: boolean) {}

  assignmentForbidden(symbol: string): boolean {
    return this.singleExpression ? !isAnsSymbol(symbol) : isTmpSymbol(symbol);
  }

  isValidSlider(): boolean {
    return false;
  }

  sliderVariables(): string[] {
    return [];
  }

  graphingEnabled(): boolean {
    return false;
  }

  ansEnabled(): boolean {
    return !this.singleExpression;
  }

  disabledFeatures(): readonly string[] {
    return this.singleExpression ? disabledInSingleExpression : disabledFeatures;
  }
}

export const PolicyScientific = new ScientificPolicy(false);
export const PolicySingleExpressionScientific = new ScientificPolicy(true);
