/** What many countries call the trigonometric functions and the common logarithm. */
export const foreignNames = new Map([
  ['sen', 'sin'],
  ['tg', 'tan'],
  ['ctg', 'cot'],
  ['cotg', 'cot'],
  ['cosec', 'csc'],
  ['arcsen', 'arcsin'],
  ['arctg', 'arctan'],
  ['arcctg', 'arccot'],
  ['arccotg', 'arccot'],
  ['senh', 'sinh'],
  ['tgh', 'tanh'],
  ['lg', 'log'],
]);

/** Other spellings of function names, and the names that the language knows. */
const aliases = new Map([
  ...foreignNames,
  ['mcd', 'gcd'],
  ['gcf', 'gcd'],
  ['mcm', 'lcm'],
  ['signum', 'sign'],
  ['sgn', 'sign'],
  ['stdDevP', 'stdevp'],
  ['stddevp', 'stdevp'],
  ['stdDev', 'stdev'],
  ['stddev', 'stdev'],
  ['variance', 'var'],
  ['TTest', 'ttest'],
  ['Stats', 'stats'],
  ['TScore', 'tscore'],
  ['IndependentTTest', 'ittest'],
  ['iTTest', 'ittest'],
  ['inverseCdf', 'quantile'],
  ['inversecdf', 'quantile'],
  ['arsinh', 'arcsinh'],
  ['arcosh', 'arccosh'],
  ['artanh', 'arctanh'],
  ['arcsch', 'arccsch'],
  ['arsech', 'arcsech'],
  ['arcoth', 'arccoth'],
]);

/** The name that a command stands for: "\\arsinh" gives "arcsinh", "\\theta" gives "theta". */
export function translateCmd(name: string): string {
  let start = 0;
  while (name[start] === '\\') start++;
  const bare = name.slice(start);
  return aliases.get(bare) ?? bare;
}
