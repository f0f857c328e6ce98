/**
 * The words that stand for themselves in braille: names of operators, which callers may replace, and
 * LaTeX commands that no braille sign renders.
 */

import { losesLetter } from '#math-editor/names';

const defaultOperatorNames = (
  'abs ans arccosh arccot arccoth arccsc arccsch arcsec arcsech arcsinh arctanh binomialdist boxplot ' +
  'cdf ceil corr cov csch distance dotplot erf floor gcf histogram IndependentTTest iTTest ittest lcm ' +
  'length mad mcd mcm mean median midpoint mod nCr normaldist nPr pdf poissondist polygon quantile ' +
  'quartile random round sech sign signum stdDev stddev stdDevP stddevp stdev stdevp tdist total ' +
  'TScore Tscore tscore TTest ttest var variance varp'
).split(' ');

/** Functions that LaTeX has a command for. */
export const functionCommands: ReadonlySet<string> = new Set(
  (
    'sin cos tan cot sec csc sinh cosh tanh coth arcsin arccos arctan ln log exp ' +
    'min max gcd det'
  ).split(' '),
);

/** Signs of LaTeX that braille spells out, each with a blank after it. */
const spelledSigns: ReadonlySet<string> = new Set(
  (
    'pm mp cup cap wedge vee cong equiv propto in notin subset subseteq to rightarrow leftarrow ' +
    'leftrightarrow nparallel dots cdots emptyset varepsilon vartheta varpi varrho varsigma varphi ' +
    'lfloor rfloor lceil rceil backslash circ degree angle triangle partial nabla forall exists neg quad'
  ).split(' '),
);

const longestFunction = Math.max(...Array.from(functionCommands, (name) => name.length));

let operatorNames: ReadonlySet<string>;
/** The longest first; names of one length in descending order. */
let orderedNames: readonly string[];
resetOperatorNames();

/** The names hold until the next call of this or of `resetOperatorNames`. */
export function setOperatorNames(names: readonly string[]): void {
  if (!Array.isArray(names)) {
    throw new Error(`Operator names must be an array, got ${typeof names}`);
  }
  for (const name of names) {
    if (typeof name !== 'string') {
      throw new Error(`Operator names must be strings, found ${typeof name}`);
    }
  }
  operatorNames = new Set(names);
  orderedNames = [...operatorNames]
    .filter((name) => name !== '')
    .sort((a, b) => b.length - a.length || (a < b ? 1 : -1));
}

export function resetOperatorNames(): void {
  setOperatorNames(defaultOperatorNames);
}

export interface NameOptions {
  /** Names of operators that hold in place of the library's own list. */
  operatorNames?: readonly string[];
}

/** Makes the names of one translation current. */
export function installNames({ operatorNames: names }: NameOptions = {}): void {
  if (names) setOperatorNames(names);
  else resetOperatorNames();
}

/** Whether a name is that of an operator when it is written small. Listed capitals are never found. */
export function containsValue(name: string): boolean {
  return operatorNames.has(name.toLowerCase());
}

/** The longest operator name that starts at a place in a text, or `undefined`. */
function operatorNameAt(text: string, at: number): string | undefined {
  return orderedNames.find(
    (name) => text.startsWith(name, at) && !losesLetter(text, at + name.length),
  );
}

/**
 * What a run of letters begins with. A command is read as one, and takes along a blank after it; the
 * letters of other names are found again when LaTeX is written. A single letter is neither.
 */
export function findName(letters: string, hasBlankAfter: boolean) {
  const name = operatorNameAt(letters, 0) ?? '';
  for (let length = longestFunction; length >= name.length; length--) {
    const command = letters.slice(0, length);
    if (functionCommands.has(command)) return { name: command, isCommand: true };
  }
  const isCommand =
    hasBlankAfter && (spelledSigns.has(letters) || (name === letters && /^[a-z]+$/.test(name)));
  return { name: isCommand ? letters : name, isCommand };
}

/** What the letters at the start of some tokens spell, with the operator names among them marked. */
export function getAutoOperator(tokens: readonly { type: string; value?: unknown }[]) {
  let letters = '';
  let terminalCount = 0;
  for (const { type, value } of tokens) {
    if (type !== 'terminal' || typeof value !== 'string' || !/[a-zA-Z]/.test(value)) break;
    letters += value;
    terminalCount++;
  }
  let value = '';
  for (let at = 0; at < letters.length; ) {
    const name = operatorNameAt(letters, at);
    value += name === undefined ? letters[at] : `\\operatorname{${name}}`;
    at += name?.length ?? 1;
  }
  return { modified: value !== letters, terminalCount, value };
}
