/** The words that math fields treat in a way of their own while the user types. */
import { get } from '#config';
import { namedFunctions } from '#core/math/parsenode/builtinfunction';

/** Other spellings of functions, each with the form that a screen reader speaks. */
const otherSpellings = [
  'stddev|standard-deviation stdDev|standard-deviation stddevp|standard-deviation-population',
  'stdDevP|standard-deviation-population variance mcm mcd gcf signum sgn',
  'arsinh|hyperbolic-ar-sine arcosh|hyperbolic-ar-cosine artanh|hyperbolic-ar-tangent',
  'arcsch|hyperbolic-ar-co-secant arsech|hyperbolic-ar-secant arcoth|hyperbolic-ar-co-tangent',
  'TTest|t-test TScore|t-score Tscore|t-score iTTest|independent-t-test IndependentTTest',
  'inverseCdf inversecdf',
];
const solidNames = 'cube sphere cone dodecahedron octahedron tetrahedron';

const autoOperators = [
  ...Object.entries(namedFunctions).map(([name, [, spoken]]) => `${name}|${spoken}`),
  ...otherSpellings,
  ...(get('3d') ? [solidNames] : []),
].join(' ');

/** The names that every math field sets upright, separated by blanks. */
export function getAutoOperators(_options?: object): string {
  return autoOperators;
}

/** The words that turn into symbols and structures, separated by blanks. */
export function getAutoCommands(options: { disallowFrac?: boolean } = {}): string {
  const words =
    'alpha beta sqrt theta phi pi tau nthroot cbrt sum prod int ans percent infinity infty';
  return options.disallowFrac ? words : `${words} frac`;
}
