/*
 * Checks the English texts of errors whose constructors choose an id, build an example or join
 * names. Each row of the table makes an error node, and the test unpacks its message and compares
 * the whole sentence, so a wrong id or variable name shows up as well as a wrong word. A second
 * test looks at the dependencies of a node.
 */
import { expect, test } from 'vitest';
import { unpack } from '#lib/i18n';
import * as errors from './errormsg';
import type { ErrorNode } from './parsenode/base';
import { prettyPrint, ValueType } from './types';

/**
 * The order matters: subtractTypeError takes the point as its first operand, and the doubled list
 * of four reaches the text for many arguments.
 */
const types = [prettyPrint(ValueType.Point), prettyPrint(ValueType.Number)];

test.for<[ErrorNode, string]>([
  [
    errors.wrongArity('theta', 1, 0),
    "Function 'θ' requires an argument. For example, try typing: θ(x).",
  ],
  [
    errors.wrongArity('f', 1, 2),
    "Function 'f' requires only 1 argument. For example, try typing: f(x).",
  ],
  [
    errors.wrongArity('f', 3, 1),
    "Function 'f' requires 3 arguments. For example, try typing: f(1, 2, 3).",
  ],
  [
    errors.tooManyVariables(['a', 'b', 'theta']),
    "Too many variables. Try defining 'a', 'b' or 'θ'.",
  ],
  [
    errors.addArgumentsToDefinition(['a', 'b'], 'f', ['x']),
    "Try including 'a' and 'b' as arguments by defining the function as 'f(x,a,b)'.",
  ],
  [
    errors.binaryOperatorMissingOperand('%'),
    "You need something on both sides of the '% of' symbol.",
  ],
  [errors.subtractTypeError(types), 'Cannot subtract a number from a point.'],
  [
    errors.functionTypeError('f', [...types, ...types]),
    "Function 'f' cannot be applied to these arguments.",
  ],
  [errors.cycle(['b']), "'ans' and 'b' can't be defined in terms of each other."],
])('%#: the message reads as meant', ([error, text]) => {
  expect(unpack(error.getError(), 'en')).toBe(text);
});

test('the errors that free symbols cause offer all of them but name the first', () => {
  const error = errors.variableRange(['a', 'b']);
  expect(error.getDependencies()).toEqual(['a', 'b']);
  expect(unpack(error.getError(), 'en')).toContain("'a'");
});
