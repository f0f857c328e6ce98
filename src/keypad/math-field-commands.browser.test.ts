/*
 * Runs the commands on a real math field in the page and compares the LaTeX that results. Each
 * test gets a fresh field, and typing one more character after a command shows where the cursor
 * was left.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type MathField, MathFieldInterface } from '#lib/math-field';
import { execute } from './math-field-commands';

let host: HTMLElement;
let field: MathField;
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  field = MathFieldInterface.makeField(host, {});
});
afterEach(() => host.remove());

test.for([
  ['loga', '\\log_{7}\\left(\\right)'],
  ['nthroot', '\\sqrt[7]{}'],
  ['a/b', '\\frac{7}{}'],
  ['ddx', '\\frac{d}{dx}7'],
  ['arcsin', '\\sin^{-1}\\left(7\\right)'],
  ['arccos', '\\cos^{-1}\\left(7\\right)'],
  ['arctan', '\\tan^{-1}\\left(7\\right)'],
  ['arcsec', '\\sec^{-1}\\left(7\\right)'],
  ['arccsc', '\\csc^{-1}\\left(7\\right)'],
  ['arccot', '\\cot^{-1}\\left(7\\right)'],
])('after %s the next digit goes where it is missing', ([command, latex]) => {
  execute(field, command);
  field.typedText('7');
  expect(field.latex()).toBe(latex);
});

test.for([
  ['loga', '\\log_{7}\\left(b+1\\right)c'],
  ['nthroot', '\\sqrt[7]{b+1}c'],
  ['a/b', '\\frac{b+1}{7}c'],
])('%s takes in what the user selected', ([command, latex]) => {
  // Left steps back over the c and Shift-Home selects from there to the start, so b+1 is selected
  // and c must stay outside the structure.
  field.latex('b+1c');
  field.keystroke('Left');
  field.keystroke('Shift-Home');
  execute(field, command);
  field.typedText('7');
  expect(field.latex()).toBe(latex);
});

// Without the step to the right that ends these commands, the plus would land in the exponent.
test.for([
  ['a^2', 'b^{2}+'],
  ['A^2', 'b^{2}+'],
  ['a^3', 'b^{3}+'],
  ['A^T', 'b^{T}+'],
  ['A^-1', 'b^{-1}+'],
])('after %s typing goes on behind the exponent', ([command, latex]) => {
  field.typedText('b');
  execute(field, command);
  field.typedText('+');
  expect(field.latex()).toBe(latex);
});

// The error is thrown because tests do not run with NODE_ENV set to production.
test('a misspelt command is reported to the developer', () => {
  expect(() => execute(field, 'a^4')).toThrow('There is no command "a^4"');
});
