import { defaultPolicy, isAnsSymbol, type Policy } from './policy';

class FourFunctionPolicy implements Policy {
  constructor(readonly singleExpression: boolean) {}

  assignmentForbidden(symbol: string): boolean {
    return !isAnsSymbol(symbol);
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
    return defaultPolicy.disabledFeatures();
  }
}

export const PolicyFourFunction = new FourFunctionPolicy(false);
export const PolicySingleExpressionFourFunction = new FourFunctionPolicy(true);
