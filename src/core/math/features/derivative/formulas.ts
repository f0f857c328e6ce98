/**
 * The derivatives of the built-in functions, in the language itself. There is a term for each
 * argument: x, y, z and u stand for the arguments and x_1, y_1, z_1 and u_1 for their derivatives.
 * The derivative of a call is the sum of the terms of those arguments that vary.
 *
 * 0/0 stands where there is no derivative.
 */
import type { BuiltInFunctionName } from '#core/math/parsenode/builtinfunction';

const tex = String.raw;

/** Random values, and what is no number. */
type WithoutFormula =
  | `${'normal' | 'uniform' | 't' | 'poisson' | 'binom'}Sample`
  | `${'normal' | 'uniform' | 't' | 'poisson' | 'binomial'}dist`
  | ('random' | 'shuffle' | 'sort' | 'join' | 'pdf' | 'cdf' | 'rgb' | 'hsv')
  | ('polygon' | 'histogram' | 'dotplot' | 'boxplot' | 'ttest' | 'ittest' | 'stats')
  | ('det' | 'inv' | 'transpose' | 'rref' | 'trace');

export const formulas: Record<Exclude<BuiltInFunctionName, WithoutFormula>, readonly string[]> = {
  exp: [tex`\exp(x)*x_1`],
  ln: [tex`\{x >= 0: x_1/x \}`],
  log: [tex`\{ x >= 0: x_1/(x*\ln(10)) \}`],
  sqrt: [tex`x_1/(2*\sqrt{x})`],
  rtxsqpone: [tex`x*x_1/\rtxsqpone(x)`],
  rtxsqmone: [tex`x*x_1/\rtxsqmone(x)`],
  sin: [tex`\cos(x)*x_1`],
  cos: [tex`-\sin(x)*x_1`],
  tan: [tex`\sec(x)^2*x_1`],
  arcsin: [tex`x_1/\sqrt{1 - x^2}`],
  arccos: [tex`-x_1/\sqrt{1 - x^2}`],
  sinh: [tex`\cosh(x)*x_1`],
  cosh: [tex`\sinh(x)*x_1`],
  tanh: [tex`(\sech(x))^2*x_1`],
  arcsinh: [tex`x_1/\sqrt{x^2 + 1}`],
  arccosh: [tex`\{ x > 0: x_1/\rtxsqmone(x) \}`],
  arctanh: [tex`\{ \abs(x) < 1: x_1/(1 - x^2) \}`],
  csc: [tex`-\cot(x)*\csc(x)*x_1`],
  sec: [tex`\tan(x)*\sec(x)*x_1`],
  cot: [tex`-\csc(x)^2*x_1`],
  arccsc: [tex`-x_1/(\abs(x)*\rtxsqmone(x))`],
  arcsec: [tex`x_1/(\abs(x)*\rtxsqmone(x))`],
  arccot: ['-x_1/(1+x^2)'],
  csch: [tex`-\coth(x)*\csch(x)*x_1`],
  sech: [tex`-\tanh(x)*\sech(x)*x_1`],
  coth: [tex`-(\csch(x))^2*x_1`],
  arccsch: [tex`-x_1/(\abs(x)*\rtxsqpone(x))`],
  arcsech: [tex`\{ x >= 0: -x_1/(x*\sqrt{1 - x^2}) \}`],
  arccoth: [tex`\{ \abs(x) > 1 : x_1/(1 - x^2) \}`],
  factorial: [tex`(x)!*\polyGamma(0, x + 1)*x_1`],
  floor: [tex`\{ \mod(x, 1) > 0: 0*x_1 \}`],
  ceil: [tex`\{ \mod(x, 1) > 0: 0*x_1 \}`],
  abs: [tex`\{ \abs(x) > 0: \sign(x)*x_1 \}`],
  sign: [tex`\{ \abs(x) > 0: 0*x_1 \}`],
  mean: [tex`\mean(x_1)`],
  total: [tex`\total(x_1)`],
  length: ['0'],
  var: [tex`2*\cov(x, x_1)`],
  varp: [tex`2*\cov(x, x_1)*(\length(x)-1)/\length(x)`],
  stdev: [tex`\cov(x, x_1)/\stdev(x)`],
  stdevp: [tex`\covp(x, x_1)/\stdevp(x)`],
  mad: [tex`\mean(\sign(x-\mean(x))*(x_1 - \mean(x_1)))`],
  min: [tex`x_1[\argmin(x)]`],
  max: [tex`x_1[\argmax(x)]`],
  median: [tex`0.5*(x_1[\lowerQuantileIndex(x, 0.5)] + x_1[\upperQuantileIndex(x, 0.5)])`],
  argmin: ['0/0'],
  argmax: ['0/0'],
  gcd: ['0/0'],
  lcm: ['0/0'],
  erf: [tex`\frac{2x_1}{\sqrt{\pi }}e^{-x^2}`],
  invNorm: [tex`\frac{x_1}{\pdf(\normaldist(0,1),\invNorm(x))}`],
  negatePoint: ['-x_1'],
  logbase: [tex`\{x > 0: \frac{x_1}{x*\ln(y)}\}`, tex`\frac{-\log_{y}(x)*y_1}{y*\ln(y)}`],
  nthroot: ['x^{1/y - 1}/y*x_1', tex`-\frac{x^{1/y}*\ln(x)*y_1}{y^2}`],
  polyGamma: ['0/0', tex`\polyGamma(1 + x, y)*y_1`],
  mod: [tex`\{ \abs(\mod(x, y)) > 0: x_1 \}`, tex`\{ \mod(x/y, 1) > 0: -\floor(x/y)*y_1 \}`],
  round: [tex`\{ \abs(\mod(x, 1) - 0.5) > 0: 0*x_1 \}`, '0/0'],
  cov: [tex`\cov(x_1, y)`, tex`\cov(x, y_1)`],
  covp: [tex`\covp(x_1, y)`, tex`\covp(x, y_1)`],
  corr: [
    tex`(\cov(x_1, y) - (\cov(x, y)*\cov(x, x_1)/\var(x)))/(\stdev(x)\stdev(y))`,
    tex`(\cov(x, y_1) - (\cov(x, y)*\cov(y, y_1)/\var(y)))/(\stdev(x)\stdev(y))`,
  ],
  spearman: ['0/0', '0/0'],
  quantile: [
    tex`\{ \floor(y*(\length(x)-1)) = y*(\length(x)-1) : x_1[\upperQuantileIndex(x, y)], (\ceil(y*(\length(x)-1)) - y*(\length(x)-1))*x_1[\lowerQuantileIndex(x, y)] + (y*(\length(x)-1) - \floor(y*(\length(x)-1)))*x_1[\upperQuantileIndex(x, y)]\}`,
    tex`\{ \floor(y*(\length(x)-1)) < y*(\length(x)-1) : (x[\upperQuantileIndex(x, y)] - x[\lowerQuantileIndex(x, y)])*(\length(x)-1)*y_1\}`,
  ],
  quartile: [tex`0.5*(x_1[\lowerQuartileIndex(x, y)] + x_1[\upperQuartileIndex(x, y)])`, '0/0'],
  tscore: [
    tex`\frac{\sqrt{\length(x)}(\stdev(x)*\mean(x_1)-(\mean(x)-y)*\frac{\cov(x,x_1)}{\stdev(x)})}{\stdev(x)^2}`,
    tex`-y_1*\sqrt{\length(x)}/\stdev(x)`,
  ],
  quartileIndex: ['0/0', '0/0'],
  upperQuartileIndex: ['0/0', '0/0'],
  lowerQuartileIndex: ['0/0', '0/0'],
  upperQuantileIndex: ['0/0', '0/0'],
  lowerQuantileIndex: ['0/0', '0/0'],
  nCr: ['0/0', '0/0'],
  nPr: ['0/0', '0/0'],
  arctan: ['x_1*y/(y^2+x^2)', '-y_1*x/(y^2+x^2)'],
  poissonpdf: ['0/0', tex`y_1\frac{e^{-y}(\round(x)-y)y^{(\round(x)-1)}}{\round(x)!}`],
  invPoisson: ['0/0', '0/0'],
  tpdf: [
    tex`x_1*\pdf(\tdist(y),x)*\frac{-(y+1)*x}{y+x^2}`,
    tex`y_1*\frac{1}{2}\pdf(\tdist(y),x)( \frac{x^2-1}{y + x^2} + \ln(\frac{y}{y + x^2}) + \polyGamma(0, \frac{1+y}{2}) - \polyGamma(0, y/2))`,
  ],
  invT: [tex`x_1/\pdf(\tdist(y),\invT(x, y))`, '0/0'],
  addPoints: ['x_1', 'y_1'],
  subtractPoints: ['x_1', '-y_1'],
  multiplyPoint: ['x_1*y', 'x*y_1'],
  dividePoint: ['x_1/y', '-x*(y_1/y^2)'],
  midpoint: ['x_1/2', 'y_1/2'],
  distance: [
    tex`-((y.x-x.x)*x_1.x+(y.y-x.y)*x_1.y)/\distance(x,y)`,
    tex`((y.x-x.x)*y_1.x+(y.y-x.y)*y_1.y)/\distance(x,y)`,
  ],
  tcdf: [tex`-x_1*\pdf(\tdist(z),x)`, tex`y_1*\pdf(\tdist(z),y)`, '0/0'],
  poissoncdf: [
    '0/0',
    '0/0',
    tex`z_1\sum _{n=\max(0,\ceil(\min(x,y)))}^{\floor(\max(x,y))}\frac{e^{-z}(n-z)z^{(n-1)}}{n!}`,
  ],
  normalpdf: [
    tex`-x_1*\frac{x-y}{z^2} \pdf(\normaldist(y,z),x)`,
    tex`y_1*\frac{x-y}{z^2} \pdf(\normaldist(y,z),x)`,
    tex`z_1*(\frac{(x-y-z)*(x-y+z)}{z^3}) \pdf(\normaldist(y,z),x)`,
  ],
  binompdf: [
    '0/0',
    '0/0',
    tex`\{0<=z<=1: z_1*\pdf(\binomialdist(y,z),x)*(\frac{\round(x)}{z}-\frac{\round(y)-\round(x)}{1-z}), 0 \}`,
  ],
  invBinom: ['0/0', '0/0', '0/0'],
  uniformpdf: [
    '0',
    tex`\{y<=x<=z: \frac{y_1}{(z-y)^2}, 0\}`,
    tex`\{y<=x<=z: -\frac{z_1}{(z-y)^2}, 0\}`,
  ],
  invUniform: [
    tex`\{0<=x<=1: x_1*(z-y), 0\}`,
    tex`\{0<=x<=1: y_1*(1-x), 0\}`,
    tex`\{0<=x<=1: z_1*x, 0\}`,
  ],
  normalcdf: [
    tex`-x_1\pdf(\normaldist(z,u), x)`,
    tex`y_1\pdf(\normaldist(z,u), y)`,
    tex`-z_1*(\pdf(\normaldist(z,u), y) - \pdf(\normaldist(z,u), x))`,
    tex`u_1*( \{\abs(y)=1/0:0,\frac{z-y}{u}\pdf(\normaldist(z,u),y)\} - \{\abs(x)=1/0:0,\frac{z-x}{u}\pdf(\normaldist(z,u),x)\})`,
  ],
  binomcdf: [
    '0/0',
    '0/0',
    '0/0',
    tex`\{0<=u<=1: u_1*\sum _{n=\max(0,\ceil(\min(x,y)))}^{\floor(\max(x,y))}( \pdf(\binomialdist(z,u),n)*(\frac{n}{u}-\frac{\round(z)-n}{1-u})), 0 \}`,
  ],
  uniformcdf: [
    tex`\{z>u: 0/0, -x_1\pdf(\uniformdist(z,u), x)\}`,
    tex`\{z>u: 0/0, y_1\pdf(\uniformdist(z,u), y)\}`,
    tex`\{z>u: 0/0, z_1*(\frac{\{z<x<u:u-x,0\} + \{z<y<u:y-u,0\}}{(u-z)^2})\}`,
    tex`\{z>u: 0/0, u_1*(\frac{\{z<x<u:x-z,0\} + \{z<y<u:z-y,0\}}{(u-z)^2})\}`,
  ],
};
