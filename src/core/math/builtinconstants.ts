/** The constants of the language. */
import { maybeRational } from './maybe-rational';
import { Constant } from './parsenode/constant';

const builtinconstants: ReadonlyMap<string, Constant> = new Map([
  ['pi', new Constant(Math.PI)],
  ['tau', new Constant(2 * Math.PI)],
  ['e', new Constant(Math.E)],
  // Angles are in radians. The frame of a calculator in degree mode binds another multiplier.
  ['trigAngleMultiplier', new Constant(maybeRational(1, 1))],
  ['infty', new Constant(Number.POSITIVE_INFINITY)],
]);
export default builtinconstants;
