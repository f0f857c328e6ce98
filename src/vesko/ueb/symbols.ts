/** The signs of Unified English Braille in Braille ASCII. */

export const terminals: ReadonlyMap<string, string> = new Map([
  ['.', '4'],
  ['|', '_\\'],
  ['\\|', '_\\_\\'],
  ['!', '6'],
  ['(', '"<'],
  [')', '">'],
  ['#', '_?'],
  ['*', '"9'],
  ['+', '"6'],
  [',', '1'],
  ['-', '"-'],
  ['/', '_/'],
  [':', '3'],
  ['<', '@<'],
  ['=', '"7'],
  ['>', '@>'],
  ['?', '8'],
  ['[', '.<'],
  [']', '.>'],
  ['\\ ', ' '],
  ['\\,', ' '],
  ['\\%', '.0'],
  ['\\&', '@&'],
  ['\\infty', '#='],
  ['\\int', '!'],
  ['\\{', '_<'],
  ['\\}', '_>'],
]);

export const commands: ReadonlyMap<string, string> = new Map([
  ['\\space', ''],
  ['\\cdot', '"4'],
  ['\\times', '"8'],
  ['\\div', '"/'],
  ['\\leq', '_@<'],
  ['\\geq', '_@>'],
  ['\\neq', '"7@:'],
  ['\\ne', '"7@:'],
  ['\\approx', '^9'],
  ['\\sim', '@9'],
  ['\\parallel', '#L'],
  ['\\perp', '#-'],
  ['\\langle', '@<'],
  ['\\rangle', '@>'],
  ['\\ldots', '444'],
  ['\\prime', '7'],
  ['\\sum', ',.S'],
  ['\\prod', ',.P'],
]);

/** The letters of the digits from 0 to 9. */
export const digitLetters = 'JABCDEFGHI';

/** A numeral after its indicator. A point belongs to it only before a digit or a fraction line: P_1.x has none. */
export const numeral = '[A-J]*(?:4(?=[A-J/])[A-J]*)*';
