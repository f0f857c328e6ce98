/** The value of a slider lives in its LaTeX: these read the number after the "=" and rewrite it. */
import { numberToDecimalString } from '#core/lib/number-to-latex';
import builtinframe from '#core/math/builtinframe';
import type { Assignment } from '#core/math/parsenode/assignment';
import type { Constant } from '#core/math/parsenode/constant';
import { PolicyGraphing } from '#core/math/policyGraphing';
import { parse } from '#parser';

/** Blanks that the parser passes over, also within a number. */
const blank = String.raw`(?:\s|\\space|\\[ :,;])`;
const blanks = new RegExp(blank, 'g');
const numberPattern = new RegExp(String.raw`[-.\d](?:${blank}*[-.\d])*`);

/** The LaTeX with another value. A value that is not finite leaves it as it is. */
export function computeNewSliderLatex(latex: string, value: number): string {
  const start = latex.indexOf('=') + 1;
  const match = numberPattern.exec(latex.slice(start));
  if (start === 0 || !match || !Number.isFinite(value)) return latex;
  const [run] = match;
  if (Number.parseFloat(run.replace(blanks, '')) === value) return latex;
  const at = start + match.index;
  return latex.slice(0, at) + numberToDecimalString(value) + latex.slice(at + run.length);
}

// A playing slider asks several times a frame for the value of one text.
let lastRead = { latex: '', value: Number.NaN };

/** The value of a text such as a=3; NaN for anything but a plain definition of a number. */
export function extractSliderValueFromLatex(latex: string): number {
  if (lastRead.latex !== latex) lastRead = { latex, value: readValue(latex) };
  return lastRead.value;
}

function readValue(latex: string): number {
  const node = parse(latex);
  if (node.type !== 'Assignment') return Number.NaN;
  const { _symbol: symbol, _expression: expression } = node as Assignment;
  if (expression.type !== 'Constant') return Number.NaN;
  if (!PolicyGraphing.validLHS(symbol) || builtinframe.has(symbol)) return Number.NaN;
  const value = (expression as Constant).asValue();
  return typeof value === 'number' ? value : Number.NaN;
}
