/*
 * Checks the editor's typing by driving it as a user does: keys go in one by one, and the LaTeX of
 * the resulting formula is compared with what is expected. Tables of cases cover plain typing,
 * keypad commands, pasting, cursor keys and deleting, names that a list defines, and selections.
 * Each key works on the state that the one before it returned, since a state also remembers what
 * the last key did. The last test presses pseudo-random keys and asks only that the LaTeX can be
 * parsed and stays the same when read and written again.
 */
import { expect, test } from 'vitest';
import { parse } from '#core/math/parser/latex-parser';
import { findFunction } from '#lib/foreign-functions';
import { getAutoCommands, getAutoOperators } from '#main/math-field-operators';
import { runCommand } from './commands';
import { pressKey, selectAll } from './keys';
import { ENDINGS } from './leaving';
import { makeRules, type Rules } from './names';
import { readPasted } from './plain';
import { readLatex } from './read';
import { atEnd, type State } from './state';
import { insertRow, typeText, writeRow } from './typing';
import { writeLatex } from './write';

/**
 * The rules that the tests share: operator and command names come from the application's own
 * lists, so a change to those lists can change what is expected here. Tests that need other rules
 * spread this object into a new one and leave it as it is.
 */
const rules = { ...makeRules(getAutoOperators(), getAutoCommands()), findFunction };
/**
 * One character for each named key, so that a whole sequence fits into one string: "x^2→+1" types
 * an exponent, presses the right arrow and goes on. A character listed here can no longer be typed
 * as text through press.
 */
const KEYS = new Map([
  ['→', 'Right'],
  ['←', 'Left'],
  ['↑', 'Up'],
  ['↓', 'Down'],
  ['⇥', 'Tab'],
  ['⌫', 'Backspace'],
  ['⌧', 'Ctrl-Backspace'],
  ['⌦', 'Del'],
  ['⇱', 'Home'],
  ['⇲', 'End'],
]);

/**
 * Plays a string of keys on a state and returns the last state. The loop goes by characters, so
 * "sqrt" arrives as four separate keys and has to be recognised while it grows. The whole state is
 * handed on, not just its root: fields such as `before` and `last` decide what the next key does.
 */
function press(state: State, keys: string, given: Rules = rules): State {
  let now = state;
  for (const key of keys) {
    const name = KEYS.get(key);
    now = name ? pressKey(now, name, given) : typeText(now, key, given);
  }
  return now;
}

// Each row holds the keys, typed into an empty formula, and the LaTeX they must give. For example,
// "(1,2]" gives a bracket pair inside the parentheses, because "]" does not close "(", and
// "x^2→⌫⌫" loses its 2 but keeps the empty exponent. The last rows come from ENDINGS, so an entry
// added there with its example is tested here as well. test.for hands a row over as one array,
// which is why the callback destructures it.
test.for([
  ['x^2+1', 'x^{2}+1'],
  ['sqrtx+1→+2', '\\sqrt{x+1}+2'],
  ['x^-1', 'x^{-1}'],
  ['x^2{0<x<2}+sqrtx{x>4}', 'x^{2}\\left\\{0<x<2\\right\\}+\\sqrt{x}\\left\\{x>4\\right\\}'],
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
  ['(1/2|3)', '\\left(\\frac{1}{2|3}\\right)'],
  ['x^2→⌫⌫', 'x^{}'],
  ['(1,2]', '\\left(\\left[1,2\\right]\\right)'],
  ['1/2⌫⌫', '1'],
  ['{x>0:1,0}', '\\left\\{x>0:1,0\\right\\}'],
  ['x12⌫', 'x_{1}'],
  ['[1...5/2]', '\\left[1...\\frac{5}{2}\\right]'],
  ['(x)⌫+1', '\\left(x+1\\right)'],
  ['x<=3', 'x\\le3'],
  ['x<=⌫', 'x<'],
  // An x in front of a power of ten, unless it stands at the number
  ['3x10^8+2 x 10^-3-2x 10^2', '3\\times10^{8}+2\\times10^{-3}-2x\\space10^{2}'],
  ['y1~mx1+b', 'y_{1}\\sim mx_{1}+b'],
  ['25% of 12', '25\\%\\operatorname{of}12'],
  ['25% * 12+5%×8', '25\\%\\operatorname{of}12+5\\%\\operatorname{of}8'],
  // Blanks around a slash or a caret
  ['x ^ 2 + 1', 'x^{2}\\space+\\space1'],
  ['f(x) = sin(x) / x', 'f\\left(x\\right)\\space=\\space\\frac{\\sin\\left(x\\right)}{x}'],
  ['2 1 / 2', '2\\space\\frac{1}{2}'],
  ['1+2 1/4→/3', '1+\\frac{2\\space\\frac{1}{4}}{3}'],
  ['x 1/4→/3', 'x\\space\\frac{\\frac{1}{4}}{3}'],
  // Behind "d/dx"
  ['d/dx x^2', '\\frac{d}{dx}\\space x^{2}'],
  ['d/dx_1(1/x_1)', '\\frac{d}{dx_{1}}\\left(\\frac{1}{x_{1}}\\right)'],
  ['d/dtheta3theta/2', '\\frac{d}{d\\theta}\\frac{3\\theta}{2}'],
  ['d/dth(t)+d/det(A)', '\\frac{d}{dt}h\\left(t\\right)+\\frac{d}{\\det\\left(A\\right)}'],
  // Behind a complete exponent, base or limit
  ['sin^2(x)+sin^-1(x)', '\\sin^{2}\\left(x\\right)+\\sin^{-1}\\left(x\\right)'],
  ['sin^2x+log_2 x', '\\sin^{2}x+\\log_{2}\\space x'],
  ['int_0^1 e^-x^2 dx', '\\int_{0}^{1}\\space e^{-x^{2}}\\space dx'],
  ['sin^2 (x) / 3', '\\frac{\\sin^{2}\\left(x\\right)}{3}'],
  ['2^sin x + 1', '2^{\\sin\\space x}\\space+\\space1'],
  ['{x^2≤4:(t^2,t)}', '\\left\\{x^{2}\\le4:\\left(t^{2},t\\right)\\right\\}'],
  ['e^2(x+1)', 'e^{2\\left(x+1\\right)}'],
  ['int_0^x(t)+int0⇥x^2', '\\int_{0}^{x}\\left(t\\right)+\\int_{0}^{x^{2}}'],
  ['sum_n=1^10 n+prod_k=0^5(k)', '\\sum_{n=1}^{10}\\space n+\\prod_{k=0}^{5}\\left(k\\right)'],
  ['sum_(n=1)^(10)n', '\\sum_{n=1}^{10}n'],
  // A fraction, root or exponent ends where what follows cannot belong to it
  ['1/f(2,3)<=x<sqrtt=1', '\\frac{1}{f\\left(2,3\\right)}\\le x<\\sqrt{t}=1'],
  ['{x<1/2:t^2,1/4}', '\\left\\{x<\\frac{1}{2}:t^{2},\\frac{1}{4}\\right\\}'],
  ['int_0^pi/2 1/x dx', '\\int_{0}^{\\frac{\\pi}{2}}\\space\\frac{1}{x}\\space dx'],
  // or where a bracket that would say nothing else ends it
  ['1/(x-2)+3', '\\frac{1}{x-2}+3'],
  ['(1+sqrt(5))/2', '\\frac{\\left(1+\\sqrt{5}\\right)}{2}'],
  ['sqrt(1-x^2)dx', '\\sqrt{1-x^{2}}dx'],
  ['int0⇥1⇥1/(x+1)dx', '\\int_{0}^{1}\\frac{1}{x+1}dx'],
  ['1/(x+1)(x-1)', '\\frac{1}{\\left(x+1\\right)\\left(x-1\\right)}'],
  ['e^(a-b)t+1/(a+b)C', 'e^{a-b}t+\\frac{1}{\\left(a+b\\right)C}'],
  ['sqrt(a+5)/3+x^(n+1)/2', '\\frac{\\sqrt{a+5}}{3+\\frac{x^{n+1}}{2}}'],
  ['1/(n+1)/2', '\\frac{\\frac{1}{n+1}}{2}'],
  ['e^sqrt(x)+1', 'e^{\\sqrt{x}}+1'],
  ['sqrt9)+1', '\\sqrt{9}+1'],
  // but no longer after an arrow key
  ['1/(x+1)←→+3', '\\frac{1}{\\left(x+1\\right)+3}'],
  // A blank before a sign ends a denominator, and before a slash an exponent
  ['5 / 9 * (F - 3)', '\\frac{5}{9}\\space\\cdot\\space\\left(F\\space-\\space3\\right)'],
  ['a / b / 2', '\\frac{\\frac{a}{b}}{2}'],
  ['x^2 / 4 + y^2 / 9 = 1', '\\frac{x^{2}}{4}\\space+\\space\\frac{y^{2}}{9}\\space=\\space1'],
  ['1/x^2 + 1', '\\frac{1}{x^{2}}\\space+\\space1'],
  // A number in an index ends where a letter behind it gets something of its own, or a function begins
  ['v_0costheta+N_0e^-t+c_1f(x)', 'v_{0}\\cos\\theta+N_{0}e^{-t}+c_{1}f\\left(x\\right)'],
  ['m_1gh_2+v_0s-a_1q+{v_{1a}^2}', 'm_{1}gh_{2}+v_{0s}-a_{1q}+\\left\\{v_{1a}^{2}\\right\\}'],
  // or where the formula is about the letter
  ['y=a_1x+v_0yt-w_0z', 'y=a_{1}x+v_{0y}t-w_{0z}'],
  ['f(u)=c_1u+u_{1u}+g_1f+v_0y^2', 'f\\left(u\\right)=c_{1}u+u_{1u}+g_{1f}+v_{0}y^{2}'],
  // and a word where a letter has an index or a function a bracket
  ['a_nb_n+x_max^2sin→', 'a_{n}b_{n}+x_{max}^{2\\sin}'],
  ['x_maxsin^2(t)+d_distance', 'x_{max}\\sin^{2}\\left(t\\right)+d_{distance}'],
  ['p_ilog_2p_i+p_ilnp_i', 'p_{i}\\log_{2}p_{i}+p_{i}\\ln p_{i}'],
  ['x_max_1-a_nb_n', 'x_{max1}-a_{n}b_{n}'],
  // A function that is being defined keeps all of its index, and a name that is in use stays whole
  ['v_1x(t) = t', 'v_{1x}\\left(t\\right)\\space=\\space t'],
  ['v_1x=t⇱→→→→(t)', 'v_{1x}\\left(t\\right)=t'],
  ['a_1x(x-1)=0', 'a_{1}x\\left(x-1\\right)=0'],
  ['f(v_0x)=v_0x^2', 'f\\left(v_{0x}\\right)=v_{0x}^{2}'],
  // In the same way a limit ends
  [
    'int_0^xf(t)dt+sum_k=1^nL_1[k]',
    '\\int_{0}^{x}f\\left(t\\right)dt+\\sum_{k=1}^{n}L_{1}\\left[k\\right]',
  ],
  ['int_0^1x^2dx+int_0^pisinxdx', '\\int_{0}^{1}x^{2}dx+\\int_{0}^{\\pi}\\sin xdx'],
  ['int_0^1int_0^2sqrt(x)dxdy', '\\int_{0}^{1}\\int_{0}^{2}\\sqrt{x}dxdy'],
  ['int_0^1sen(x)dx', '\\int_{0}^{1}\\operatorname{sen}\\left(x\\right)dx'],
  [
    'sum_k=1^L.length |L.max|',
    '\\sum_{k=1}^{L.\\operatorname{length}}\\space\\left|L.\\max\\right|',
  ],
  // The variable of an integral stands in no limit that the user has not ended
  ['int_0^1xdx+int_0^pixsin(x)dx', '\\int_{0}^{1}xdx+\\int_{0}^{\\pi}x\\sin\\left(x\\right)dx'],
  ['int_0^1int_0^2xydydx', '\\int_{0}^{1}\\int_{0}^{2x}ydydx'],
  ['int_0^2x f(x)dx', '\\int_{0}^{2x}\\space f\\left(x\\right)dx'],
  ['int_0^1x dx+int_0^a dx', '\\int_{0}^{1}x\\space dx+\\int_{0}^{a}\\space dx'],
  // but a blank ends a limit, unless that would hold the variable
  [
    'int_0^2sqrt3 x dx+int_0^3x^2 y dy',
    '\\int_{0}^{2\\sqrt{3}}\\space x\\space dx+\\int_{0}^{3x^{2}}\\space y\\space dy',
  ],
  [
    'int_0^2x^2 sin(x)dx+int_0^1x^2 y dy',
    '\\int_{0}^{2}x^{2}\\space\\sin\\left(x\\right)dx+\\int_{0}^{1}x^{2}\\space y\\space dy',
  ],
  // and a factor stands before it
  [
    'int_0^5v_0 + a t dt+int_0^TI^2 R dt+int_0^3x^2 - a dy+int_0^2sqrt(3)k y dy',
    '\\int_{0}^{5}v_{0}\\space+\\space a\\space t\\space dt+\\int_{0}^{T}I^{2}\\space R\\space dt+\\int_{0}^{3}x^{2}\\space-\\space a\\space dy+\\int_{0}^{2}\\sqrt{3}k\\space y\\space dy',
  ],
  ['int_0^pi/2xdx', '\\int_{0}^{\\frac{\\pi}{2}}xdx'],
  // The variable of a sum may be typed behind the "n=" that is there
  ['sum k=1^10 k+prodn=1⇥5⇥n', '\\sum_{k=1}^{10}\\space k+\\prod_{n=1}^{5}n'],
  ['sum_n=1^10sen(n)', '\\sum_{n=1}^{10}\\operatorname{sen}\\left(n\\right)'],
  ['sum_n=1^length(L)n', '\\sum_{n=1}^{\\operatorname{length}\\left(L\\right)}n'],
  [
    'absinC+abs(x)+absec2+cosec(2)+absqrt2',
    'ab\\sin C+\\operatorname{abs}\\left(x\\right)+ab\\sec2+\\operatorname{cosec}\\left(2\\right)+ab\\sqrt{2}',
  ],
  // A slash behind "sin x" divides the angle, but not by itself or a function, nor behind a blank
  [
    '2 sin x / 3 - sin pi/2',
    '2\\space\\frac{\\sin\\space x}{3}\\space-\\space\\sin\\space\\frac{\\pi}{2}',
  ],
  ['ln 8/ln 2', '\\frac{\\ln\\space8}{\\ln\\space2}'],
  ['cos^2 theta/theta', '\\frac{\\cos^{2}\\space\\theta}{\\theta}'],
  ['sin 3x/(3x)y', '\\frac{\\sin\\space3x}{3x}y'],
  ['ln p/(1-p)+1', '\\ln\\space\\frac{p}{1-p}+1'],
  ['ln p/1-p', '\\ln\\space\\frac{p}{1-p}'],
  ['ln N/N_0', '\\ln\\space\\frac{N}{N_{0}}'],
  ['sin t/tau', '\\sin\\space\\frac{t}{\\tau}'],
  ['sin x/(1+cos x)', '\\frac{\\sin\\space x}{\\left(1+\\cos\\space x\\right)}'],
  // "dx" belongs to the integral that lacks it
  ['int0⇥1⇥x^2dx+x^2dx', '\\int_{0}^{1}x^{2}dx+x^{2dx}'],
  ['int0⇥1⇥1/e^xdtheta', '\\int_{0}^{1}\\frac{1}{e^{x}}d\\theta'],
  ['int0⇥1⇥e^xdet(A)', '\\int_{0}^{1}e^{x\\det\\left(A\\right)}'],
  ['sqrt(x-1)^2+(y-2)^2', '\\sqrt{\\left(x-1\\right)^{2}+\\left(y-2\\right)^{2}}'],
  // Bars with blanks
  ['| x | + 1', '\\left|\\space x\\space\\right|\\space+\\space1'],
  ['|2 |x|+1|', '\\left|2\\space\\left|x\\right|+1\\right|'],
  [
    '| |x| - 2 | |y |/2',
    '\\left|\\space\\left|x\\right|\\space-\\space2\\space\\right|\\space\\frac{\\left|y\\space\\right|}{2}',
  ],
  // Powers of functions and bases of logarithms
  ['sin^(-1)(0.5)+cos^(2)x', '\\sin^{-1}\\left(0.5\\right)+\\cos^{2}x'],
  ['log_2x+log_(10)x+log2(8)', '\\log_{2}x+\\log_{10}x+\\log_{2}\\left(8\\right)'],
  // Chinese and Japanese input, and small characters
  ['ｙ＝２ｘ＋（1、2）ー【3，x≦4】', 'y=2x+\\left(1,2\\right)-\\left[3,x\\le4\\right]'],
  ['x₁₂²+log₂(8)', 'x_{12}^{2}+\\log_{2}\\left(8\\right)'],
  ['¹⁰log(2)+³√8→+x³√8', '\\log_{10}\\left(2\\right)+\\sqrt[3]{8}+x^{3}\\sqrt{8}'],
  // Keyboards of other countries
  ['f`(2)+g_1´(2)+h″(2)', "f'\\left(2\\right)+g_{1}'\\left(2\\right)+h''\\left(2\\right)"],
  ['`x`+1', 'x+1'],
  ['5sen(2t)+Sin(1)', '5\\operatorname{sen}\\left(2t\\right)+\\sin\\left(1\\right)'],
  [
    'tg^-1(x)lg²(x)+tg',
    '\\operatorname{tg}^{-1}\\left(x\\right)\\operatorname{lg}^{2}\\left(x\\right)+tg',
  ],
  ['2senpi+Log 5+log2 8', '2\\operatorname{sen}\\pi+\\log\\space5+\\log_{2}8'],
  ['2senx-tg 5 / 2', '2\\operatorname{sen}x-\\frac{\\operatorname{tg}\\space5}{2}'],
  ['Zinsen 5-mlg sin a', 'Zinsen\\space5-mlg\\space\\sin\\space a'],
  ['sin-1(0.5)-tg-1(3)', '\\sin^{-1}\\left(0.5\\right)-tg-1\\left(3\\right)'],
  ['y1ãx1+b', 'y_{1}\\sim ax_{1}+b'],
  // Words that hold the name of a structure, and formulas that look like them
  ['interest = 5', 'interest\\space=\\space5'],
  ['sum=5', 'sum=5'],
  ['percentage=20', 'percentage=20'],
  ['1/points=2', '\\frac{1}{points}=2'],
  ['randint(1,6)+product(2,3)', 'randint\\left(1,6\\right)+product\\left(2,3\\right)'],
  ['fraction=0', 'fraction=0'],
  ['sqrtab=fracGMmr(1+x)→2', '\\sqrt{ab}=\\frac{GMmr\\left(1+x\\right)}{2}'],
  ['intxdx=', '\\int_{xdx=}^{}'],
  ['mgintkxf(x)dx', 'mg\\int_{kxf\\left(x\\right)dx}^{}'],
  ['intcos(0)⇥1⇥x', '\\int_{\\cos\\left(0\\right)}^{1}x'],
  // Words after a backslash
  ['2\\pi r\\le\\sigma', '2\\pi r\\le\\sigma'],
  ['2\\sinh\\left(x\\right)\\foo', '2\\sinh\\left(x\\right)foo'],
  ['x^2\\le4x^2\\cdot3', 'x^{2}\\le4x^{2}\\cdot3'],
  ['\\fran⌫c→1→2', '\\frac{1}{2}'],
  // A backslash that was meant as a slash stays, for the error that tells of it
  ['6\\2+1\\x+1 \\ 2+x\\ y', '6\\backslash2+1\\backslash x+1\\space\\backslash\\space2+x\\space y'],
  ['\\frac{x_{12}}{2}+\\sqrt[3]{8}^{2}', '\\frac{x_{12}}{2}+\\sqrt[3]{8}^{2}'],
  ['10⁻¹²', '10^{-12}'],
  ['2½x', '2\\frac{1}{2}x'],
  ['xâ+1', 'x^{a}+1'],
  ...Object.values(ENDINGS).map(({ example }) => example),
])('typing %s gives %s', ([keys, latex]) => {
  // Compares the written formula alone; cursor and selection are not looked at. A bracket side
  // that was not typed is written like any other, so "midpoint(" is expected with both of its
  // parentheses.
  expect(writeLatex(press(atEnd([]), keys).root)).toBe(latex);
});

// These words contain "int", "sum", "prod" or "frac", which by themselves begin a structure. While
// such a word is typed the structure may exist for a moment: after "inte" there is still an
// integral with e in its lower limit, and the next letter has to turn it back into letters.
test.for(
  'intersection|x intercept|points|constraint|summary|consumption|producto|fraction|fracción'.split(
    '|',
  ),
)('the word "%s" stays letters', (word) => {
  const typed = writeLatex(press(atEnd([]), word).root);
  // The expected text is made by reading the word as LaTeX and writing it again, so both sides are
  // spelled by the same writer. The blank behind "\space" ends the command; without it, "x
  // intercept" would run on into one long command name.
  expect(typed).toBe(writeLatex(readLatex(word.replaceAll(' ', '\\space '), rules)));
});

// Before the bar stands the LaTeX that a keypad button inserts, behind it the steps that follow,
// separated by blanks. "\log_{}| ( Left Down" inserts a logarithm, opens its bracket, steps back
// out and goes down into the empty base, where the user's 2 then lands. The row with an empty
// formula and "^2 Right" expects that nothing is left of a power without a base.
test.for([
  ['\\log_{}| ( Left Down', '2→→8', '\\log_{2}\\left(8\\right)'],
  ['\\log_{}| ( Left Down', '2→8→+1', '\\log_{2}\\left(8\\right)+1'],
  ['\\log_{}| ( Left Down', '2→(8)+1', '\\log_{2}\\left(8\\right)+1'],
  ['\\log_{}| ( Left Down', '2(8)+1', '\\log_{2}\\left(8\\right)+1'],
  ['\\log_{}| ( Left Down', '2→⌫⌫3→x', '\\log_{3}\\left(x\\right)'],
  ['\\sqrt[]{}| Left Left', '3→x', '\\sqrt[3]{x}'],
  ['\\frac{}{}| Left', '1→2→+3', '\\frac{1}{2}+3'],
  ['\\frac{d}{dx}|', 'x^2', '\\frac{d}{dx}x^{2}'],
  ['\\frac{d}{d\\exp}| Left Down', '⇱⇲1', '\\frac{d}{de}xp_{1}'],
  ['sin^{-1}| (', '1)+x', '\\sin^{-1}\\left(1\\right)+x'],
  ['A| ^T Right', '+1', 'A^{T}+1'],
  ['A| ^-1 Right', '2', 'A^{-1}2'],
  ['| ^2 Right', '', ''],
  ['x| ^2 Right ^2 Right', '+1', 'x^{2}+1'],
])('the keypad writing %s, then %s, gives %s', ([command, keys, latex]) => {
  // Relies on exactly one bar in the command, so LaTeX with bars of its own cannot be written in
  // this table.
  const [written, steps] = command.split('|');
  let state = insertRow(atEnd([]), readLatex(written, rules), rules);
  // The blank after the bar yields an empty first step, as does a command that has no steps; the
  // filter drops both. A blank can therefore not be typed as a step.
  for (const step of steps.split(' ').filter(Boolean)) {
    // A capital letter at the start marks a named key, so no step can type text that begins with
    // one. Text goes in with a single call: "^2" arrives whole, while press would send "^" and "2"
    // one after the other.
    state = /^[A-Z]/.test(step) ? pressKey(state, step, rules) : typeText(state, step, rules);
  }
  expect(writeLatex(press(state, keys).root)).toBe(latex);
});

// The first column is read as LaTeX, with the cursor at its end, and the second is pasted there. A
// pasted script joins the one that is already there: "_{2}" behind "a_{1}" gives the index 12, and
// "^2+3" behind "x_1" adds an exponent beside the index. Behind "3+" there is no base, and the
// exponent stays without one.
test.for([
  ['x', '²', 'x^{2}'],
  ['x+n!', '⁻¹', 'x+n!^{-1}'],
  ['x_1', '^2+3', 'x_{1}^{2}+3'],
  ['\\left(x+1\\right)', '^(n+1)', '\\left(x+1\\right)^{n+1}'],
  ['\\log', '₂', '\\log_{2}'],
  ['a_{1}', '_{2}', 'a_{12}'],
  ['3+', '²', '3+^{2}'],
])('behind %s the pasted %s gives %s', ([before, text, latex]) => {
  // atEnd puts the cursor behind the last node of the outermost row, so what is pasted meets the
  // end of the formula directly.
  const state = atEnd(readLatex(before, rules));
  expect(writeLatex(insertRow(state, readPasted(text, rules), rules).root)).toBe(latex);
});

// The first column is only the title. A closing "!" makes the cursor visible, since it is a plain
// symbol that lands where the cursor stands: "a/b→←!" gives "\frac{a!}{b}", so the left arrow
// entered the numerator and not the denominator. In "(12←)!" the bracket closes between 1 and 2,
// the 2 moves out, and the mark shows the cursor between the bracket and the 2.
test.for([
  ['right goes through both parts of a fraction', 'a/b→⇱→→→→!', '\\frac{a}{b!}'],
  ['left enters a fraction at its numerator', 'a/b→←!', '\\frac{a!}{b}'],
  ['down leads to the denominator from beside the fraction', 'a/b→+c←←↓!', '\\frac{a}{b!}+c'],
  ['down leaves a script without a partner', 'x^2↓!', 'x^{2}!'],
  ['up goes from the lower limit to the upper one', 'sum1↑!', '\\sum_{n=1}^{!}'],
  ['a closing bracket is stepped over', '(1←→)!', '\\left(1\\right)!'],
  ['a closing bracket typed in the middle moves there', '(12←)!', '\\left(1\\right)!2'],
  ['Backspace steps into a fraction before it deletes', '1/23→⌫⌫!', '\\frac{1}{2!}'],
  ['Backspace at its start takes a script back into the line', 'x^a←⌫!', 'x!a'],
  ['Backspace selects a sum first', '1+sum⇥⇥⌫!', '1+!'],
  ['Backspace reopens a bracket and then takes it away', '(1)⌫⌫⌫2', '2'],
  [
    'a deleted bracket moves to where it is typed anew',
    'sin(x)+1←←⌫→→→)!',
    '\\sin\\left(x+1\\right)!',
  ],
  ['also when the cursor has passed its place', '2(x+1)⌫→+3)!', '2\\left(x+1+3\\right)!'],
  ['and one that nobody has typed yet', 'f(x→)=!', 'f\\left(x\\right)=!'],
  ['and so does a deleted start', '2(x+3)⇱→⌦⇱(!', '\\left(!2x+3\\right)'],
  ['and signs that meet by that become one', 'a<(=3)⇱→→⌦⇱(!', '\\left(!a\\le3\\right)'],
  ['also when it is typed anew first', '2(x+3)⇱(→⌦!', '\\left(2!x+3\\right)'],
  ['or the end is', 'sin(x)+1)←←←⌫!', '\\sin\\left(x!+1\\right)'],
  ['the start of a bracket may be typed last', 'x+1)+3⇱2(!', '2\\left(!x+1\\right)+3'],
  ['not with a pair in front', 'x)^2→⇱2+⇱f(x)!', 'f\\left(x\\right)!2+\\left(x\\right)^{2}'],
  ['and so may that of bars', 'y=x-2←←|←←|!', 'y=\\left|!x\\right|-2'],
  ['End at the end of an exponent leads to that of the formula', 'x^2+1⇱→→→⇲!', 'x^{2}+1!'],
  ['but not out of a bracket that is still open', 'sin(x^2⇲⇲+1)!', '\\sin\\left(x^{2}+1\\right)!'],
  ['Home leads to its start first', '1+x^23⇱!', '1+x^{!23}'],
  ['and then to that of the formula', '1+x^23⇱⇱!', '!1+x^{23}'],
  ['End leads out of it', 'sin(x)+1←←⌫⇲)!', '\\sin\\left(x+1\\right)!'],
  ['and goes back when it is deleted at once', 'sin(x)+1←←⌫→→→)⌫!', '\\sin\\left(x\\right)+1!'],
  ['a digit behind the base of a power is its index', 'x^2←←1+', 'x_{1}^{2}+'],
  ['and one in front of the index comes first', 'x3⇱→12+', 'x_{123}+'],
  ['and goes without the base', 'x^2←←1⌫!', 'x!^{2}'],
  ['Backspace takes back that an index ended', 'x_1y_⌫z', 'x_{1yz}'],
  ['or a limit', 'int_0^xf(⌫!', '\\int_{0}^{xf!}'],
  ['or that a word holds no integral', 'inter⌫!', '\\int_{e!}^{}'],
  ['or that a name took the place of another', 'sumk=⌫!', '\\sum_{n=k!}^{}'],
  ['or that "^" led to the upper limit', 'int_0^⌫1!', '\\int_{01!}^{}'],
  ['or that a function was divided', 'sin x/x⌫2', '\\sin\\space\\frac{x}{2}'],
  ['Backspace takes away a bracket with the side that nobody typed', 'y=2x)⌫!', 'y=2x!'],
  ['Delete mirrors it', 'x12⇱→⌦⌦⌦!', 'x!'],
  ['Delete takes away a bracket that it stands in front of the end of', '(x)+1⇱→→⌦!', 'x!+1'],
  ['and one of which the end is gone', '(x)+1←←⌫⇱←⌦!', '!x+1'],
  ['and Backspace one of which the start is gone', '(x)+1⇱⌦→→⌫!', 'x!+1'],
  ['or that nobody has closed', '(x⇱←⌦!', '!x'],
  ['and goes on behind one that has lost its end', '(x)+1←←⌫⌦⌦!', '\\left(x\\right)!1'],
  ['as behind an exponent', 'x^2+1⇱→→→⌦⌦!', 'x^{2}!1'],
  ['but only if something is there to delete', '/(x⌦!', '\\frac{\\left(x!\\right)}{}'],
  ['Backspace takes back a bracket that was closed too early', '(12)←←)⌫!', '\\left(1!2\\right)'],
  ['deleted letters let a name go, and joined ones make one', 'si+n←⌫⇲!', '\\sin!'],
  ['a cube root takes its 3 with it', 'cbrt⌫!', '!'],
  ['the point at the end of a number goes with it', 'x+12.⌧!', 'x+!'],
  ['the end of a range goes alone', '1...10⌧!', '1...!'],
])('%s', ([, keys, latex]) => {
  // A wrong cursor place fails here only through the typed mark, because the state's head is never
  // compared. A new row about movement needs such a mark to prove anything.
  expect(writeLatex(press(atEnd([]), keys).root)).toBe(latex);
});

// What is defined decides where an index ends. "v_0y^2" becomes "v_{0y}^{2}" because v_{0y} is in
// the list, while the first table expects "v_{0}y^{2}" for the same keys. "v_0x" splits into v_{0}
// and x, as both are defined and v_{0x} is not, and "v_0ma" does not reach the longer name
// v_{0max}.
test.for([
  ['v_0y^2-v_0yt_1', 'v_{0y}^{2}-v_{0y}t_{1}'],
  ['a_1f(x)=2', 'a_{1}f\\left(x\\right)=2'],
  ['k_BT+v_0x-v_12', 'k_{B}T+v_{0}x-v_{12}'],
  ['v_0max+v0max+v_0ma', 'v_{0max}+v_{0max}+v_{0}ma'],
  // An equals sign defines a longer one, however its index was typed
  ['v_0x = v_0', 'v_{0x}\\space=\\space v_{0}'],
  ['v0x=k_Bx', 'v_{0x}=k_{B}x'],
  ['v1sin(m)=2', 'v_{1}\\sin\\left(m\\right)=2'],
  ['v1sinm=2', 'v_{1}\\sin m=2'],
  ['v_0→x=2', 'v_{0}x=2'],
  ['v0m=', 'v_{0}m='],
  ['v_0x=⌫+1', 'v_{0}x+1'],
  ['=5⇱v_0x', 'v_{0x}=5'],
  // but letters go into an index that other keys lead to
  ['v_0x⌫m+v_0→←x', 'v_{0}m+v_{0x}'],
  ['v_{0x}+v0_x', 'v_{0x}+v_{0x}'],
])('where the list defines v_0, v_0y, v_0max, k_B, m, x and f, %s gives %s', ([keys, latex]) => {
  // Names are spelled as LaTeX with the index in braces. The comparison is exact, so "v_0" without
  // braces would match nothing in this list.
  const names = ['v_{0}', 'v_{0y}', 'v_{0max}', 'k_{B}', 'm', 'x', 'f'];
  // A copy with one more rule; the shared rules stay without this list for the other tests.
  const withList = { ...rules, isDefined: (name: string) => names.includes(name) };
  expect(writeLatex(press(atEnd([]), keys, withList).root)).toBe(latex);
});

test('a selection grows by whole nodes, and typing acts on it', () => {
  // Types the keys and then extends the selection to the left a number of times. A step takes a
  // whole node: after "1+x^2→" the first one selects the exponent and the second adds the x.
  const select = (keys: string, times: number) => {
    let state = press(atEnd([]), keys);
    for (let time = 0; time < times; time++) state = pressKey(state, 'Shift-Left', rules);
    return state;
  };
  const typed = (keys: string, times: number, then: string) =>
    writeLatex(press(select(keys, times), then).root);
  // The selection becomes the numerator, so only the power is divided and "1+" stays outside.
  expect(typed('1+x^2→', 2, '/3')).toBe('1+\\frac{x^{2}}{3}');
  expect(typed('1+x', 3, '(')).toBe('\\left(1+x\\right)');
  // A letter replaces what is selected, whereas the bracket above encloses it.
  expect(typed('1+x', 1, 'y')).toBe('1+y');
  // The replacement stays in the row of the selection: only b goes, and "+c" continues the
  // exponent.
  expect(typed('x^-ab', 1, '+c')).toBe('x^{-a+c}');
  // Index and exponent share one node, yet only the exponent is exchanged and the index 1
  // survives.
  expect(typed('x_1^2→', 1, '^3')).toBe('x_{1}^{3}');
  expect(typed('x^2→!', 2, '^3')).toBe('x^{3}');
  // The new exponent, and no index
  expect(typed('x^2→', 1, '3')).toBe('x^{3}');
  // From the middle of a numerator: to its start, then the whole fraction.
  expect(typed('1+a/b↑', 2, '7')).toBe('1+7');
  // And back again, when that was one step too far.
  const back = pressKey(select('1+a/b↑', 2), 'Shift-Right', rules);
  // Two steps to the left had selected the whole fraction, which gave "1+7" above. One step to the
  // right narrows the selection to the a, so the 7 replaces the numerator alone.
  expect(writeLatex(press(back, '7').root)).toBe('1+\\frac{7}{b}');
  // A command encloses the selection in the same way as typed keys do.
  expect(writeLatex(runCommand(select('1+x', 3), 'sqrt', rules).root)).toBe('\\sqrt{1+x}');
});

test('keys without arrows lead out of an exponent and through a fraction', () => {
  // With this setting a slash writes "\div" and builds no fraction. "as const" keeps the literal
  // type 'division', which would otherwise widen to string.
  const withoutFractions = { ...rules, slash: 'division' } as const;
  const typed = (state: State, text: string) =>
    writeLatex(typeText(state, text, withoutFractions).root);
  // The key of the exponent types "^" alone.
  expect(typed(typeText(atEnd([]), '2^', withoutFractions), '3/4')).toBe('2^{3}\\div4');
  // The command leaves an empty fraction with the cursor in its numerator, ready for the text
  // below.
  const fraction = runCommand(atEnd([]), 'frac', withoutFractions);
  // No bracket is open here, so each ")" leads onward instead: the first from the numerator "1+2"
  // to the denominator, the second out of the fraction, where "+5" follows.
  expect(typed(fraction, '1+2)4)+5')).toBe('\\frac{1+2}{4}+5');
});

test('a power, a root and a function of the keypad enclose what the user selected', () => {
  // Each text is one call to typeText, as when a single key of the keypad enters several
  // characters. The split matters: sent letter by letter, the s of "sin(" would act on the
  // selection as a lone letter and replace it. "^" and "2" are passed apart to cover a keypad that
  // sends them separately.
  const typed = (latex: string, ...texts: string[]) => {
    const selected = selectAll(atEnd(readLatex(latex, rules)));
    return writeLatex(texts.reduce((now, text) => typeText(now, text, rules), selected).root);
  };
  // A sum gets brackets before it is raised to a power, since the exponent would otherwise belong
  // to the 1 alone; the number 12 in the next case needs none.
  expect(typed('x+1', '^2')).toBe('\\left(x+1\\right)^{2}');
  expect(typed('12', '^', '2')).toBe('12^{2}');
  expect(typed('x+1', 'sqrt')).toBe('\\sqrt{x+1}');
  expect(typed('h', 'sin(')).toBe('\\sin\\left(h\\right)');
  expect(typed('30', 'sin(')).toBe('\\sin\\left(30\\right)');
  // Here the function comes as a finished row and its bracket follows as a separate key. The
  // selected x must end up inside that bracket, so the state returned by writeRow has to be passed
  // on whole.
  const written = writeRow(
    selectAll(atEnd(readLatex('x', rules))),
    readLatex('sin^{-1}', rules),
    rules,
  );
  expect(writeLatex(typeText(written, '(', rules).root)).toBe('\\sin^{-1}\\left(x\\right)');
});

// Whether a bracket or root encloses the selection or replaces it depends on what is selected. A
// point such as "(1,2)" gives way to a new "(" but is enclosed by "[". "(1+x)(1-x)" begins and
// ends with parentheses without being one pair, so it is enclosed. An equation or inequality is
// replaced by "(" or a root, while "{" encloses "x>2" as a condition.
test.for([
  ['(1,2)', '(3', '(3)'],
  ['(1,2), (3,4)', '(3', '(3)'],
  ['(1,2)', '[', '[(1,2)]'],
  ['(1+x)(1-x)', '(', '((1+x)(1-x))'],
  ['y<2x', '(3', '(3)'],
  ['y=2x', '√3', 'sqrt3'],
  ['x>2', '{', '{x>2}'],
])('over %s, selected, %s gives %s', ([selected, keys, expected]) => {
  const state = selectAll(press(atEnd([]), selected));
  // The third column is typed as well, not read as LaTeX. The written texts are compared and not
  // the nodes, because "(3" still lacks its closing side where "(3)" has it.
  expect(writeLatex(press(state, keys).root)).toBe(writeLatex(press(atEnd([]), expected).root));
});

// Covers keys that would otherwise enclose a selection. With the `entered` mark they must start
// afresh, as if the field had been empty.
test.for(['(1+2)', '[1]', '{1}', '|1|', 'sqrt2', '√2'])(
  '%s replaces what entering the field selected',
  (keys) => {
    // selectAll alone describes a selection made by the user, and "(" would then enclose the 12.
    // The mark is added by hand because no field is involved in this test.
    const entered: State = { ...selectAll(atEnd(readLatex('12', rules))), entered: true };
    // Compares the nodes themselves with those typed into an empty formula, which is stricter than
    // comparing LaTeX: marks such as a missing bracket side have to agree too.
    expect(press(entered, keys).root).toEqual(press(atEnd([]), keys).root);
  },
);

/**
 * Says whether the parser of the math language accepts a text. The parsed result is dropped, and
 * whatever parse throws counts as unreadable, so the reason for a failure does not show in the
 * test's output.
 */
function isReadable(latex: string): boolean {
  try {
    parse(latex);
    return true;
  } catch {
    return false;
  }
}

// Goes through 1500 runs of 40 keys and checks the formula after each key, 60,000 states in all.
// Half-typed formulas are included on purpose: the text has to be readable and stable at every
// moment, not only once typing is done.
test('whatever keys are pressed, the math language reads the text, and it is stable', () => {
  // The spread turns the string into single characters. Those that occur more than once are drawn
  // more often: "^" stands there twice and ")" three times. The longer entries get a run quickly
  // into structures that random letters would hardly spell.
  const typed = [
    ..."xyn1237+-*/=<>^^__(()))[]{}||,.:!'% ~²₂½（",
    'sqrt',
    'nthroot',
    'sum',
    'int',
    'sin',
    'log',
    'ans',
    'd/dx',
    '\\',
    '\\frac{',
    'int_',
  ];
  // Splitting at any run of blanks also removes the line break and the indentation inside the
  // template. Backspace is listed twice to come up more often.
  const pressed = `Left Right Up Down Tab Shift-Tab Home End Backspace Backspace Del Shift-Left
    Shift-Right Ctrl-Left Ctrl-A Ctrl-Backspace Ctrl-Del Shift-Up`.split(/\s+/);
  // A fixed seed makes the whole sequence the same each time, so a failure can be repeated. Any
  // change to the lists, the counts or the number of draws shifts the keys that follow.
  let seed = 7;
  const pick = (from: string[]) => {
    // The product stays below 2^53, so the arithmetic is exact. The modulus is prime and the seed
    // starts above zero, so it never becomes 0 and gets stuck there. The first draw turns 7 into
    // 337897, which modulo 3 is 1 and picks the second "yes".
    seed = (seed * 48271) % 2147483647;
    return from[seed % from.length];
  };
  const failures: string[] = [];
  // Each run starts with an empty formula, but the seed carries on from the run before.
  for (let run = 0; run < 1500; run++) {
    let state = atEnd([]);
    let log = '';
    for (let key = 0; key < 40; key++) {
      // Draws text about twice as often as a named key, so that formulas grow faster than deleting
      // and moving take them apart.
      const isTyped = pick(['yes', 'yes', 'no']) === 'yes';
      const keys = pick(isTyped ? typed : pressed);
      log += ` ${keys}`;
      // Text goes through press and so arrives character by character, "\frac{" included. Named
      // keys go straight to pressKey, as they are written out here and not as the arrows of KEYS.
      state = isTyped ? press(state, keys) : pressKey(state, keys, rules);
      const latex = writeLatex(state.root);
      // Stable means that reading the text and writing it again changes nothing, so a formula that
      // is saved and loaded keeps its LaTeX.
      const isStable = writeLatex(readLatex(latex, rules)) === latex;
      // The log holds all keys of the run so far, and a run goes on after a failure. Of several
      // entries from one run the shortest is therefore the first, and its last key is where to
      // look.
      if (!isStable || !isReadable(latex)) failures.push(`${log}: ${latex}`);
    }
  }
  // Comparing the list with an empty one reports the collected failures together instead of
  // stopping at the first.
  expect(failures).toEqual([]);
});
