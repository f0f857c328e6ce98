/** The four-function calculator that a host page puts on one of its elements. */
import type { AdditionalFunction } from '#basic/model';
import withoutUndefined from '#core/lib/without-undefined';
import { warn } from '#lib/console';
import BasicCalculator from './basic';
import { withOptionalNew } from './public-object';
import type { ScientificOptions } from './scientific';

export interface FourFunctionOptions extends Omit<ScientificOptions, 'additionalFunctions'> {
  /** One or two of "sqrt", "exponent", "percent" and "fraction". */
  additionalFunctions?: string | string[];
  /** An old name for the additional function "exponent". */
  exponentButtonForSquareRoot?: boolean;
}

const knownFunctions = ['sqrt', 'exponent', 'percent', 'fraction'];

class FourFunctionCalculator extends BasicCalculator {
  constructor(rootElt: HTMLElement, given?: FourFunctionOptions) {
    super(rootElt);
    // These three are taken out of the rest because they are translated below; what remains in
    // options is handed to init as it is.
    const { singleExpression, exponentButtonForSquareRoot, additionalFunctions, ...options } =
      withoutUndefined(given ?? {});
    if (exponentButtonForSquareRoot) {
      warn(
        "As of API version 1.0, the 'exponentButtonForSquareRoot' option is deprecated." +
          'Use \'additionalFunctions: "exponent"\' instead.',
      );
    }
    // The order of the spread sets who wins: a host may override the three values before it, but
    // not the two after it, which are always computed here.
    this.init({
      typingSlashWritesDivisionSymbol: true,
      typingAsteriskWritesTimesSymbol: true,
      decimalToFraction: false,
      ...options,
      additionalFunctions: readFunctions(
        exponentButtonForSquareRoot ? 'exponent' : additionalFunctions,
      ),
      evaluationMode: singleExpression ? 'singleExpressionFourFunction' : 'fourFunction',
    });
  }
}

/**
 * Returns one or two known names. Too many or unknown names lead to warnings, not to an exception.
 */
function readFunctions(given: string | string[] | undefined): AdditionalFunction[] {
  // A single name and a list end up alike: 'percent' gives ['percent'], while undefined and an
  // empty string give [].
  const names = [given || []].flat();
  if (names.length > 2) {
    warn('additionalFunctions can only take up to 2 new functions. Using the first two.');
  }
  const firstTwo = names.slice(0, 2);
  const unknown = firstTwo.filter((name) => !knownFunctions.includes(name));
  for (const name of unknown) {
    warn(
      `Unrecognized value: '${name}' for 'additionalFunction'. ` +
        `Valid values are 'sqrt', 'percent', 'exponent', or 'fraction'. Using default ("sqrt")`,
    );
  }
  // One unknown name discards its valid neighbour too: ['percent', 'cube'] gives ['sqrt']. A third
  // name is cut off before this check and so cannot cause it.
  if (unknown.length > 0 || firstTwo.length === 0) return ['sqrt'];
  return firstTwo as AdditionalFunction[];
}

export default withOptionalNew(FourFunctionCalculator);
