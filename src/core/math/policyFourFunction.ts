import { BasicPolicy, defaultPolicy, isAnsSymbol } from './policy';

class FourFunctionPolicy extends BasicPolicy {
  assignmentForbidden(symbol: string): boolean {
    return !isAnsSymbol(symbol);
  }

  disabledFeatures(): readonly string[] {
    return defaultPolicy.disabledFeatures();
  }
}

export const PolicyFourFunction = new FourFunctionPolicy(false);
export const PolicySingleExpressionFourFunction = new FourFunctionPolicy(true);
