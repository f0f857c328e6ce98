/** Other spellings of function names, and the names that the language knows. */
const aliases = new Map([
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
