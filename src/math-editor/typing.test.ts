import { expect, test } from 'vitest';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { pressKey } from './keys';
import { makeRules } from './names';
import { atEnd, type State } from './state';
import { typeText } from './typing';
import { writeLatex } from './write';

const rules = makeRules(getAutoOperators(), getAutoCommands());
const KEYS = new Map([
  ['→', 'Right'],
  ['←', 'Left'],
  ['↑', 'Up'],
  ['↓', 'Down'],
  ['⇥', 'Tab'],
  ['⌫', 'Backspace'],
]);

function press(state: State, keys: string): State {
  let now = state;
  for (const key of keys) {
    const name = KEYS.get(key);
    now = name ? pressKey(now, name, rules) : typeText(now, key, rules);
  }
  return now;
}

test.for([
  ['x^2+1', 'x^{2}+1'],
  ['sqrtx+1→+2', '\\sqrt{x+1}+2'],
  ['x^-1', 'x^{-1}'],
  ['cbrt8', '\\sqrt[3]{8}'],
  ['e^-x^2', 'e^{-x^{2}}'],
  ['nthroot4→16', '\\sqrt[4]{16}'],
  ['x12+y3', 'x_{12}+y_{3}'],
  ['sum1⇥10⇥1/n', '\\sum_{n=1}^{10}\\frac{1}{n}'],
  ['x_max+1', 'x_{max}+1'],
  ['int0⇥1⇥sint', '\\int_{0}^{1}\\sin t'],
  ['(x_1,y_1)', '\\left(x_{1},y_{1}\\right)'],
  ['cosh', '\\cosh'],
  ['x_1^2', 'x_{1}^{2}'],
  ['2pir', '2\\pi r'],
  ['1+2x/3→+4', '1+\\frac{2x}{3}+4'],
  ['midpoint(', '\\operatorname{midpoint}\\left(\\right)'],
  ['2 1/2', '2\\space\\frac{1}{2}'],
  ['transpose(', '\\operatorname{transpose}\\left(\\right)'],
  ['3*4/5', '3\\cdot\\frac{4}{5}'],
  ['log_2→(8)', '\\log_{2}\\left(8\\right)'],
  ['(1/2)', '\\left(\\frac{1}{2}\\right)'],
  ['ans*2', '\\operatorname{ans}\\cdot2'],
  ['sin(x)/2', '\\frac{\\sin\\left(x\\right)}{2}'],
  ['infinity', '\\infty'],
  ["f'(x)", "f'\\left(x\\right)"],
  ['theta1', '\\theta_{1}'],
  ['|x+|y||', '\\left|x+\\left|y\\right|\\right|'],
  ['d/dx→x^2', '\\frac{d}{dx}x^{2}'],
  ['x)', '\\left(x\\right)'],
  ['x^2→⌫⌫', 'x^{}'],
  ['(1,2]', '\\left(\\left[1,2\\right]\\right)'],
  ['1/2⌫⌫', '1'],
  ['{x>0:1,0}', '\\left\\{x>0:1,0\\right\\}'],
  ['x12⌫', 'x_{1}'],
  ['[1...5/2]', '\\left[1...\\frac{5}{2}\\right]'],
  ['(x)⌫+1', '\\left(x+1\\right)'],
  ['x<=3', 'x\\le3'],
  ['x<=⌫', 'x<'],
  ['y1~mx1+b', 'y_{1}\\sim mx_{1}+b'],
  ['25% of 12', '25\\%\\operatorname{of}12'],
])('typing %s gives %s', ([keys, latex]) => {
  expect(writeLatex(press(atEnd([]), keys).root)).toBe(latex);
});
