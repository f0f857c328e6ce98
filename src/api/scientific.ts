/** The scientific calculator that a host page puts on one of its elements. */
import type { BasicOptions } from '#basic/controller';
import BasicCalculator from './basic';
import { withOptionalNew } from './public-object';

export interface ScientificOptions extends Partial<Omit<BasicOptions, 'evaluationMode'>> {
  /** The calculator has one line only. */
  singleExpression?: boolean;
}

class ScientificCalculator extends BasicCalculator {
  constructor(rootElt: HTMLElement, given?: ScientificOptions) {
    super(rootElt);
    const { singleExpression, ...options } = given ?? {};
    this.init({
      ...options,
      evaluationMode: singleExpression ? 'singleExpressionScientific' : 'scientific',
    });
  }
}

export default withOptionalNew(ScientificCalculator);
