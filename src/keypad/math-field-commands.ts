/**
 * What the keys do that write more than a text: structures with the cursor in their first gap. What the
 * user selected goes into them.
 */
import type { MathField } from '#lib/math-field';
import { refuseUnknownName } from './unknown-name';

type Method = 'write' | 'cmd' | 'typedText' | 'keystroke';
/** Each step is done by the method of the field that is named first. */
type Step = [Method, string];

/** Letters without a backslash become an upright name as soon as the bracket is typed. */
const inverse = (name: string): Step[] => [
  ['write', `${name}^{-1}`],
  ['typedText', '('],
];

/** Further typing goes on behind the exponent. */
const power = (exponent: string): Step[] => [
  ['typedText', `^${exponent}`],
  ['keystroke', 'Right'],
];

const commands = new Map<string, Step[]>([
  [
    'loga',
    [
      ['write', '\\log_{}'],
      ['typedText', '('],
      // Out of an empty bracket, or over one that took in a selection.
      ['keystroke', 'Ctrl-Left'],
      ['keystroke', 'Down'],
    ],
  ],
  ['nthroot', [['cmd', 'nthroot']]],
  ['a/b', [['cmd', 'frac']]],
  ['ddx', [['write', '\\frac{d}{dx}']]],
  ['arcsin', inverse('sin')],
  ['arccos', inverse('cos')],
  ['arctan', inverse('tan')],
  ['arcsec', inverse('sec')],
  ['arccsc', inverse('csc')],
  ['arccot', inverse('cot')],
  ['A^T', power('T')],
  ['A^-1', power('-1')],
  ['A^2', power('2')],
  ['a^2', power('2')],
  ['a^3', power('3')],
]);

/** The caller reports the field's new LaTeX to its owner. */
export function execute(field: Pick<MathField, Method>, command: string): void {
  const steps = commands.get(command) ?? refuseUnknownName('command', command);
  for (const [method, text] of steps ?? []) field[method](text);
}
