/** How strongly each kind of token binds, the loosest level first. */
import { initial, l, la, precSpec, r, ra } from '../precspec';

export const { leftPrec, rightPrec, initialPrec } = precSpec([
  [
    initial('('),
    la(')'),
    initial('\\{'),
    la('\\}'),
    r('['),
    la(']'),
    initial('(|'),
    la('|)'),
    la('Differential'),
    la('End'),
  ],
  [ra('...')],
  [la(',')],
  [ra(':')],
  [la('='), la('>'), la('<'), la('>='), la('<='), la('~')],
  [la('+'), la('-')],
  [
    la('*'),
    la('/'),
    la('Decimal'),
    la('MixedNumber'),
    la('Letter'),
    la('Cmd'),
    la('%'),
    r('('),
    la('\\{'),
    la('(|'),
    la('Frac'),
    la('Sqrt'),
    la('Trig'),
    la('Ln'),
    la('Log'),
    ra('Int'),
    ra('Sum'),
    ra('Prod'),
  ],
  [initial('+'), initial('-')],
  [la('!')],
  [la('SupSub')],
  [l('['), la('.')],
  [l('(')],
  [la('Err')],
]);

/** The argument of sin without parentheses, or of d/dx: products and quotients, but no sums. */
export const factorPrec = leftPrec('*') - 1;
