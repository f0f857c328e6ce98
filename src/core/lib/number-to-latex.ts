/** Writes numbers into math fields and saved states. */

/** The number as LaTeX. Texts pass unchanged, any other value gives the empty text. */
export default function numberToLatex(value: unknown): string {
  if (typeof value === 'string') return value;
  if (typeof value !== 'number') return '';
  const text = String(value);
  const [mantissa, exponent] = text.split('e');
  if (exponent === undefined) return text;
  const power = `10^{${exponent.replace('+', '')}}`;
  if (mantissa === '1') return power;
  return mantissa === '-1' ? `-${power}` : `${mantissa}\\cdot ${power}`;
}

/** The shortest decimal text of the number, without an exponent. */
export function numberToDecimalString(value: number): string {
  const text = String(value);
  const [mantissa, exponent] = text.split('e');
  if (exponent === undefined) return text;
  const sign = mantissa.startsWith('-') ? '-' : '';
  const [whole, decimals = ''] = mantissa.replace('-', '').split('.');
  const power = Number(exponent);
  return power < 0
    ? `${sign}0.${'0'.repeat(-power - 1)}${whole}${decimals}`
    : `${sign}${whole}${decimals}${'0'.repeat(power - decimals.length)}`;
}

/** A text with its numbers such as 1.5e-3 written out: for math, that e is a factor. */
export function writeOutExponents(text: string): string {
  return text.replace(/(?<![\w.])(?:\d+(?:\.\d*)?|\.\d+)e[-+]?\d+(?!\.?\w)/gi, (number) => {
    const value = Number(number);
    return Number.isFinite(value) ? numberToDecimalString(value) : number;
  });
}

/** The math of a table's cell. Data such as 1.6e-19 are no differences there, and editors make 1e_{5} of 1e5. */
export function cellToMath(latex: string): string {
  const [, mantissa, exponent] = /^(-?\d*\.?\d+)e(?:_\{?)?([-+]?\d+)\}?$/i.exec(latex) ?? [];
  return exponent ? writeOutExponents(`${mantissa}e${exponent}`) : latex;
}

/** Four decimals, or as many as it takes to see past a run of zeros or nines behind the point. */
export function numberToStatsConfidenceLatex(value: number, extraDigits = 2): string {
  const text = numberToDecimalString(value);
  const point = text.indexOf('.');
  if (point < 0) return text;
  const run = /^(0+|9+)?/.exec(text.slice(point + 1))![0].length;
  return text.slice(0, point + 1 + Math.max(4, run + extraDigits));
}
