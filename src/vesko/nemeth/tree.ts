/** A formula as Nemeth braille has it: in one line, the levels marked by what begins them. */
export type NemethNode =
  /** One symbol, as LaTeX; a blank is " ". */
  | { type: 'terminal'; value: string }
  /** The name of a function or sign, as LaTeX with a blank after it. */
  | { type: 'command'; value: string }
  | { type: 'comparison'; value: string }
  | { type: 'level_with_comparison'; level: string; value: string }
  /** What follows stands there: "" is the baseline, "^" above it, ";" below, "^^" above what is above. */
  | { type: 'level'; value: string }
  /** Apostrophes. */
  | { type: 'primes'; value: string }
  | { type: 'fraction'; numerator: NemethNode[]; denominator: NemethNode[] }
  | {
      type: 'modified_expression';
      expression: NemethNode[];
      under?: NemethNode[];
      over?: NemethNode[];
    }
  | { type: 'radical'; value: NemethNode[]; index?: NemethNode[] }
  /** LaTeX that is written as it stands. */
  | { type: 'expression'; value: string }
  /** A letter with digits directly after it, which are its subscript on the baseline only. */
  | { type: 'simple_subscript'; base: BaseNode; subscript: BaseNode };

export type BaseNode = Extract<NemethNode, { value: string }>;

const comparisons = new Map([
  ['"K', '<'],
  ['"K:', '\\leq '],
  ['.1', '>'],
  ['.1:', '\\geq '],
  ['.K', '='],
  ['=', '='],
  ['/.K', '\\neq '],
  ['@:', '\\sim '],
  ['@:@:', '\\approx '],
  ['$L', '\\parallel '],
  ['/$L', '\\nparallel '],
  ['$P', '\\perp '],
]);

export function command(name: string): BaseNode {
  return { type: 'command', value: `\\${name.trim()} ` };
}

/** Takes the braille of the sign. */
export function comparison(sign: string): NemethNode {
  return { type: 'comparison', value: comparisons.get(sign)! };
}

/** Takes the braille of the sign after that of its level. */
export function level_with_comparison(text: string): NemethNode {
  const [level] = /[\^;]+/.exec(text)!;
  const value = comparisons.get(text.slice(text.indexOf(level) + level.length))!;
  return { type: 'level_with_comparison', level, value };
}
