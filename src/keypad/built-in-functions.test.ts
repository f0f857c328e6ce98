/** Lists outside the engine name its functions, too: these tests tell which of them lacks a new one. */
import { expect, test } from 'vitest';
import { BuiltInFunction } from '#core/math/parsenode/builtinfunction';
import { getAutoCommands, getAutoOperators } from '#lib/math-field-operators';
import { brailleToLatex, latexToBraille } from '#lib/vesko-helpers';
import { functionCommands } from '#vesko/names';
import { table as keys } from './keys/table';

/** Only formulas of the program itself name these. */
const internal =
  /^(rtxsq.one|logbase|factorial|polyGamma|arg(min|max)|covp|.*Index|.*Sample|(\w+|negate)Points?|t[cp]df|(normal|binom|poisson|uniform)[cp]df|inv(Norm|T|Binom|Poisson|Uniform))$/;
const typedWithoutKey = 'arcsinh arccosh arctanh arccoth arcsech arccsch rgb hsv inv transpose';

const functions = Object.keys(BuiltInFunction).filter((name) => !internal.test(name));
const lacking = (has: (name: string) => boolean) => functions.filter((name) => !has(name));

test('math fields set every function upright', () => {
  const words = `${getAutoOperators()} ${getAutoCommands()}`.split(' ');
  const names = new Set(words.map((word) => word.split('|')[0]));
  expect(lacking((name) => names.has(name))).toEqual([]);
});

test('every function has a key, but for a few', () => {
  expect(lacking((name) => name in keys).join(' ')).toBe(typedWithoutKey);
});

test('every function is read and written in braille', () => {
  // Roots have a sign of their own.
  const survives = (name: string) => {
    const command = functionCommands.has(name) ? `\\${name}` : `\\operatorname{${name}}`;
    const call = `${command}\\left(x\\right)`;
    const cells = latexToBraille(call, 'nemeth');
    const latex = cells.isError ? cells : brailleToLatex(cells.value, 'nemeth');
    return !latex.isError && latex.value.replaceAll(' ', '') === call;
  };
  expect(lacking(survives)).toEqual(['sqrt', 'nthroot']);
});
