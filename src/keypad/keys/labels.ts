/** What the keys are called aloud. A key without a message speaks what it types or does. */
import { functionMenu } from '#core/math/parsenode/builtinfunction';

/**
 * A message id is one of these prefixes plus an ending, so "sqrt" becomes
 * "shared-calculator-narration-keypad-key-sqrt".
 */
const shared = 'shared-calculator-narration-keypad-key-';
const matrix = 'matrix-calculator-narration-keypad-key-';
const graphing = 'graphing-calculator-narration-keypad-key-';

/**
 * Taken from the menu itself, so a function added there gets a message id here without being
 * listed.
 */
const functionsInMenu = Object.values(functionMenu).flatMap(Object.keys);
/**
 * Names kept out of that derivation, which therefore speak themselves. A new menu function without
 * a message belongs here, or the test that looks up the English messages fails.
 */
const speakNames = new Set(
  'total length min max mad var mod sign lcm gcd nCr nPr sort shuffle join exp'.split(' '),
);

/** Message ids by the names of the keys. */
export const labels: ReadonlyMap<string, string> = new Map([
  ...ownNames(shared, 'sqrt nthroot ythroot pi alpha beta theta tau ans abs sum int loga erf'),
  ...ownNames(shared, 'inversecdf enter shift backspace'),
  ...ownNames(shared, functionsInMenu.filter((name) => !speakNames.has(name)).join(' ')),
  ...ownNames(matrix, 'det trace rref'),
  ...ownNames(graphing, 'volume-down volume-up speed-down speed-up previous-point next-point'),
  ...ownNames(graphing, 'previous-poi next-poi previous-curve next-curve'),
  ...otherNames(shared, {
    '(': 'left-paren',
    ')': 'right-paren',
    '{': 'left-bracket',
    '}': 'right-bracket',
    '+': 'plus',
    '-': 'minus',
    '*': 'times',
    '/': 'divide',
    '.': 'decimal',
    '%': 'percent-of',
    '!': 'factorial',
    'n!': 'factorial',
    '|a|': 'abs',
    '|x|': 'abs',
    'a^2': 'squared',
    'x^2': 'squared',
    'A^2': 'squared',
    'a^3': 'cubed',
    'x^3': 'cubed',
    'a^b': 'superscript',
    'x^y': 'superscript',
    a_b: 'subscript',
    'a/b': 'fraction',
    'x/y': 'fraction',
    'e^x': 'exp',
    'A^n': 'exp',
    '10^n': '10-n',
    'a^{-1}': 'reciprocal',
    prod: 'product',
    left: 'left-arrow',
    right: 'right-arrow',
    '123': 'toggle-numbers',
    ABC: 'toggle-letters',
    Audio: 'toggle-audio-trace',
  }),
  ...otherNames(matrix, { 'A^-1': 'inverse', 'A^T': 'transpose' }),
]);

/** The message ids end with the names of the keys. */
function ownNames(prefix: string, keys: string): [string, string][] {
  // The names must be parted by single spaces, since a double one would add an entry for an empty
  // name.
  return keys.split(' ').map((key) => [key, prefix + key]);
}

/**
 * For names that differ from their message's ending. Several may share one: "a^2", "x^2" and "A^2"
 * all end in "squared". Object.entries puts "123" first, which changes nothing, as the names
 * within one record are distinct.
 */
function otherNames(prefix: string, endings: Record<string, string>): [string, string][] {
  return Object.entries(endings).map(([key, ending]) => [key, prefix + ending]);
}
