/** The scientific calculator that a host page puts on one of its elements. */
import type { BasicOptions } from '#basic/controller';
import { validateLanguage } from '#lib/enabled-languages';
import BasicCalculator, { withoutUndefined } from './basic';
import { withOptionalNew } from './public-object';

export interface ScientificOptions extends Partial<Omit<BasicOptions, 'evaluationMode'>> {
  /** The calculator has one line only. */
  singleExpression?: boolean;
}

class ScientificCalculator extends BasicCalculator {
  constructor(rootElt: HTMLElement, given?: ScientificOptions) {
    super(rootElt);
    const { singleExpression, ...options } = withoutUndefined(given ?? {});
    if (options.language) options.language = validateLanguage(options.language);
    this.init({
      ...options,
      evaluationMode: singleExpression ? 'singleExpressionScientific' : 'scientific',
    });
  }
}

export default withOptionalNew(ScientificCalculator);
