/** A number between a and b with few significant digits, such as a slider takes while it is dragged. */
export function shortestDecimalBetween(a: number, b: number): number {
  if (!Number.isFinite(a)) return a;
  if (!Number.isFinite(b)) return b;
  if (a === 0 || b === 0 || a > 0 !== b > 0) return 0;
  const [digitsOfA, exponentOfA] = scientific(a);
  const [digitsOfB, exponentOfB] = scientific(b);
  if (exponentOfA !== exponentOfB) {
    return Math.sign(a) * Number(`1e${Math.max(exponentOfA, exponentOfB)}`);
  }
  const shorter = Math.min(digitsOfA.length, digitsOfB.length);
  let significant = 1;
  while (significant < shorter && digitsOfA[significant - 1] === digitsOfB[significant - 1]) {
    significant++;
  }
  return Number((a + (b - a) / 2).toPrecision(significant));
}

/** The digits of the mantissa and the exponent. */
function scientific(value: number): [digits: string, exponent: number] {
  const [mantissa, exponent] = Math.abs(value).toExponential().split('e');
  return [mantissa.replace('.', ''), Number(exponent)];
}
