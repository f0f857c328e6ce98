/** From version 0 to 1: the last two hyperbolic functions are marked as operator names. */
import { earlyStep, rewriteLatex, wrapNames } from './old-state';

export default earlyStep([undefined, 0], 1, rewriteLatex(wrapNames('sech csch')));
