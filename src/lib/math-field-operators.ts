/** The words that math fields treat in a way of their own while the user types. */
import { get } from '#config';

/** Names set upright, each with the form that a screen reader speaks. */
const operatorNames = [
  // Exponentials and logarithms
  'exp|exponent ln|natural-log log',
  // Statistics
  'total length mean median quantile quartile nCr nPr stats stdev|standard-deviation',
  'stddev|standard-deviation stdDev|standard-deviation stdevp|standard-deviation-population',
  'stddevp|standard-deviation-population stdDevP|standard-deviation-population mad',
  'var|variance varp|variance-population variance cov|co-variance corr|correlation spearman',
  // Number functions
  'lcm mcm gcd mcd gcf mod ceil|ceiling floor round abs|absolute-value min max sign|signum',
  'signum sgn',
  // Trigonometric
  'sin|sine cos|cosine tan|tangent csc|co-secant sec|secant cot|co-tangent',
  // Hyperbolic
  'sinh|hyperbolic-sine cosh|hyperbolic-cosine tanh|hyperbolic-tangent',
  'csch|hyperbolic-co-secant sech|hyperbolic-secant coth|hyperbolic-co-tangent',
  // Inverse trigonometric
  'arcsin|arc-sine arccos|arc-cosine arctan|arc-tangent arccsc|arc-co-secant',
  'arcsec|arc-secant arccot|arc-co-tangent',
  // Inverse hyperbolic, "arc" names
  'arcsinh|hyperbolic-arc-sine arccosh|hyperbolic-arc-cosine arctanh|hyperbolic-arc-tangent',
  'arccsch|hyperbolic-arc-co-secant arcsech|hyperbolic-arc-secant',
  'arccoth|hyperbolic-arc-co-tangent',
  // Inverse hyperbolic, "ar" names
  'arsinh|hyperbolic-ar-sine arcosh|hyperbolic-ar-cosine artanh|hyperbolic-ar-tangent',
  'arcsch|hyperbolic-ar-co-secant arsech|hyperbolic-ar-secant arcoth|hyperbolic-ar-co-tangent',
  // Geometry and lists
  'polygon distance midpoint sort shuffle join',
  // Special function
  'erf|error-function',
  // Tests
  'TTest|t-test ttest|t-test TScore|t-score Tscore|t-score tscore|t-score',
  'iTTest|independent-t-test ittest|independent-t-test IndependentTTest',
  // Distributions
  'normaldist|normal-distribution tdist|t-distribution poissondist|poisson-distribution',
  'binomialdist|binomial-distribution uniformdist|uniform-distribution pdf cdf random',
  'inverseCdf inversecdf',
  // Plots
  'histogram dotplot boxplot',
  // Colours
  'rgb hsv',
  // Matrices
  'det|determinant inv|inverse transpose rref|reduced-row-echelon-form trace',
];
const solidNames = 'cube sphere cone dodecahedron octahedron tetrahedron';

const autoOperators = [...operatorNames, ...(get('3d') ? [solidNames] : [])].join(' ');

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
