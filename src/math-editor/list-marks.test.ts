/*
 * Feeds texts to withoutListMarks and compares what comes back. The first groups lose their marks;
 * the last one returns unchanged, since there a mark could as well be a sign, a factor or a
 * number.
 */
import { expect, test } from 'vitest';
import { withoutListMarks } from './list-marks';

// In each pair the text comes first and the expected math second. Labels count as a series when
// neighbours follow each other: "[1]" and "[2]" go, but "(a)" twice stays.
test.for([
  ['1. 15 + 27\n2. 30 - 4', '15 + 27\n30 - 4'],
  ['Solve:\n\n(i) y=2x\n\n(ii) y=3x', 'Solve:\n\ny=2x\n\ny=3x'],
  ['Draw:\n- y = 2x\n- y = 3x', 'Draw:\ny = 2x\ny = 3x'],
  ['* 15\n* 30', '15\n30'],
  ['- 5x\n- x', '5x\nx'],
  ['1)(x+1)x\nor:\n2)|x|', '(x+1)x\nor:\n|x|'],
  ['(1) −2x\n(2)−x', '−2x\n−x'],
  ['1.- 2x+1\n2.- x', '2x+1\nx'],
  ['(1)-8\n(2)5·2', '-8\n5·2'],
  ['(1)(1,2)\n(2)(3,4)', '(1,2)\n(3,4)'],
  ['1.−8+3\n2.(4-7)', '−8+3\n(4-7)'],
  ['[1] y=2x\n[2] y=3x', 'y=2x\ny=3x'],
  ['```python\ny=x\ny=2x\n```', 'y=x\ny=2x'],
  // Nothing else can be meant.
  ['a) -x+1', '-x+1'],
  ['• y=2x', 'y=2x'],
  ['3. y=2x', 'y=2x'],
  ['- y = 2x', 'y = 2x'],
  ['2.) x', 'x'],
  ['2º) y=2x', 'y=2x'],
  ['２）y=2x', 'y=2x'],
  ['（2）y=2x', 'y=2x'],
  ['2、y=2x', 'y=2x'],
  ['（1）2x=3\n（2）3x=4', '2x=3\n3x=4'],
  ['１．y=x\n２．y=2x', 'y=x\ny=2x'],
  // A sign, a factor, part of a formula, and numbers.
  ['- x = 2y', '- x = 2y'],
  ['y = x^2\n- 2x\n- 3', 'y = x^2\n- 2x\n- 3'],
  ['(a) y\n(a) x', '(a) y\n(a) x'],
  ['x)+3', 'x)+3'],
  ['(3)-5\n(4)(-7)', '(3)-5\n(4)(-7)'],
  ['```y=x\ny=2x```', '```y=x\ny=2x```'],
  ['(2)(-3) = __\n(3)(-4) = __', '(2)(-3) = __\n(3)(-4) = __'],
  ['(2)²\n(3)²', '(2)²\n(3)²'],
  ['5.-\n6.-', '5.-\n6.-'],
  ['10. -5\n20. 5', '10. -5\n20. 5'],
  ['[1. 2.]\n[2. 3.]', '[1. 2.]\n[2. 3.]'],
  ['- 5.00 €\n- 7 kr', '- 5.00 €\n- 7 kr'],
  ['1.5 + 2\n2.5 + 3', '1.5 + 2\n2.5 + 3'],
  ['1.e+05\n2.e+05', '1.e+05\n2.e+05'],
  ['A.x\nB.x', 'A.x\nB.x'],
  ['1、2、3', '1、2、3'],
])('the math in %j is %j', ([text, math]) => {
  // The comparison covers the whole string, so empty lines must survive, while a line that held
  // just a fence has to vanish with its line break.
  expect(withoutListMarks(text)).toBe(math);
});
