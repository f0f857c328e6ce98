/** What a translation gives: the translated text, or what could not be read. */

/** A stretch of the text that is read, from its first character to the one after its last. */
export interface TextRange {
  start: number;
  end: number;
}

/** Why a text does not parse, and where. */
export interface ParseDiagnostic {
  _diagnostic: {
    /** The tokens that could have stood there. */
    expected: string[];
    message: string;
    /** The offending token. */
    text: string;
    token: string;
  };
  location: TextRange | undefined;
}

/** A repair, or the words for something irregular. */
export type BrailleWarning = { location: TextRange } | string;

export interface BrailleSuccess<Value = string> {
  isError: false;
  value: Value;
  /** From readers of braille only. */
  warnings?: BrailleWarning[];
}

export interface BrailleFailure {
  isError: true;
  error: ParseDiagnostic | string;
}

export type BrailleResult<Value = string> = BrailleSuccess<Value> | BrailleFailure;

export function isErr(result: BrailleResult<unknown>): result is BrailleFailure {
  return result.isError;
}

export function isOk<Value>(result: BrailleResult<Value>): result is BrailleSuccess<Value> {
  return !result.isError;
}

/** Goes on with the value of a success. Warnings stay with it. */
export function map<Value, Next>(
  result: BrailleResult<Value>,
  change: (value: Value) => Next,
): BrailleResult<Next> {
  return isErr(result) ? result : { ...result, value: change(result.value) };
}

/** Ends a parse. Everything else that is thrown is no matter of the text. */
export class ParseFailure extends Error {
  readonly diagnostic: ParseDiagnostic;

  constructor(
    message: string,
    details: { expected?: string[]; text?: string; token?: string; location?: TextRange } = {},
  ) {
    super(message);
    const { expected = [], text = '', token = '', location } = details;
    this.diagnostic = { _diagnostic: { expected, message, text, token }, location };
  }
}

/** The result of a parse that may end with a `ParseFailure`, or nested deeper than the call stack. */
export function attempt<Value>(parse: () => BrailleResult<Value>): BrailleResult<Value> {
  try {
    return parse();
  } catch (error) {
    if (error instanceof ParseFailure) return { isError: true, error: error.diagnostic };
    if (error instanceof RangeError) return { isError: true, error: 'Nested too deeply.' };
    throw error;
  }
}
