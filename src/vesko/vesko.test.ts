/*
 * Checks the conversions of LaTeX and prose to the two braille codes through the package's public
 * functions. The tables hold the expected braille in Braille ASCII, and the cells are turned into
 * it just before the comparison. The remaining tests cover the cells themselves, the option for
 * operator names, and both ways of failing: a thrown error and an error held in the result.
 */
import { expect, test } from 'vitest';
import {
  type BrailleResult,
  latexToNemeth,
  latexToUeb,
  nemethToLatex,
  textToNemeth,
  textToUeb,
  UnicodeBraille,
} from '.';
import { brailleAscii, isSixDotCells } from './cells';

const { coerceToSixDotCells, toBrailleAscii, toExpandedBrailleAscii } = UnicodeBraille;
/**
 * An error takes the place of the value, so a failed conversion shows up as a mismatch in the
 * comparison.
 */
const readValue = (result: BrailleResult) => (result.isError ? result.error : result.value);

test('every text has cells, and letters the same ones in either case', () => {
  // Nine characters give nine cells: é becomes a blank like the line break and the tab, U+28FF
  // keeps only its upper six dots, and U+2840, which has dot 7 alone, ends up blank.
  expect(coerceToSixDotCells('aA\u2801 \n\té\u28ff\u2840')).toBe('⠁⠁⠁⠀⠀⠀⠀⠿⠀');
  const cells = coerceToSixDotCells(brailleAscii);
  expect(coerceToSixDotCells(toExpandedBrailleAscii(cells))).toBe(cells);
  expect(toBrailleAscii(cells)).toBe(brailleAscii);
  expect(toExpandedBrailleAscii('⠸⠈⠁⠻')).toBe('_`a}');
  expect([cells, '', '\u2840', 'a'].map(isSixDotCells)).toEqual([true, true, false, false]);
});

test.for([
  ['x^2+1', 'X^2"+1'],
  ['x^2=1', 'X^2 .K #1'],
  ['x=-3', 'X .K -#3'],
  ['.5', '#.5'],
  ['x2', 'X"2'],
  ['x_1', 'X1'],
  ['x_n', 'X;N'],
  ['x_1^2', 'X1^2'],
  ['x^{2^3}', 'X^2^^3'],
  ['\\frac{1}{2}\\frac{3}{4}', '?1/2#?#3/#4#'],
  ['\\frac{\\frac{1}{2}}{3}', ',??1/2#,/3,#'],
  ['\\frac{x^2}{1}', '?X^2"/1#'],
  ['\\sqrt[3]{x}', '<3>X]'],
  ['\\sqrt{\\sqrt{x}}', '>.>X.]]'],
  ['\\sin^2 x', 'SIN^2 X'],
  ['\\log_2 x', 'LOG2 X'],
  ['\\operatorname{mean}(x)', 'MEAN (X)'],
  ['\\sum_{n=1}^{10}\\frac{1}{n}', '".,S%N .K #1<10]?1/N#'],
  ['x^{a=b}', 'X^A ^.K B'],
  ['a,b', 'A, B'],
  ['x:4-3:-2', 'X_3#4-3_3-#2'],
  ['|x|', '\\X\\'],
  ['\\Gamma X', '.,G,X'],
  ['@', '[TERMINAL: @]'],
])('Nemeth braille writes %s as %s', ([latex, braille]) => {
  expect(toBrailleAscii(String(readValue(latexToNemeth(latex))))).toBe(braille);
});

// For 1.5 over 2 both parts are plain numerals, so #A4E and #B join as #A4E/B with one indicator.
// With x on top the parts stay whole between brackets. In 2a the semicolon keeps A from being read
// as the digit 1; X stands for no digit, so 2x needs none.
test.for([
  ['3.5', '#C4E'],
  ['1,2', '#A1#B'],
  ['(1,b)', '"<#A1;B">'],
  ['2a', '#B;A'],
  ['2x', '#BX'],
  ['x^2+1', 'X9#B"6#A'],
  ['x=-3', 'X"7"-#C'],
  ['ABc', ",,AB,'C"],
  ['A', ',A'],
  ['x_{12}', 'X5#AB'],
  ['x_{n+1}', 'X5<N"6#A>'],
  ['x^{ab}', 'X9<AB>'],
  ['x^{(a)}', 'X9"<A">'],
  ['\\frac{1.5}{2}', '#A4E/B'],
  ['\\frac{1}{2}3', '#A/B#C'],
  ['\\frac{x}{2}3', '(X./#B)#C'],
  ['\\sqrt[3]{x}', '%9#CX+'],
  ['2\\cos x', '#B;COS X'],
  ['\\operatorname{mean}(x)', 'MEAN"<X">'],
  ['\\operatorname{sech}x', 'SECH X'],
  ["f''^2", 'F779#B'],
  ['|x|...', '_\\X_\\444'],
  ['\\Gamma\\alpha', ',.G.A'],
])('Unified English Braille writes %s as %s', ([latex, braille]) => {
  expect(toBrailleAscii(String(readValue(latexToUeb(latex))))).toBe(braille);
});

test('lone braces and scripts without an end are taken as they are', () => {
  const result = latexToUeb("50%\\ {off}:\\ don't\\ }\\ &\\ x^");
  expect(toBrailleAscii(String(readValue(result)))).toBe('#EJ.0 OFF3 DON7T _> @& X');
});

test.for([
  ['Two lines.', ',TWO LINES4', ',TWO LINES4'],
  ['A "b": c; d, e!', ',A 8B03 C2 D1 E6', ',A 8B03 C2 D1 E6'],
  ['“No” – don’t…', "8,NO0 -- DON'T'''", "8,NO0 ,- DON'T444"],
  ['Élan, café, Ångström', ',@ELAN1 CAF@E1 ,@ANGSTR@OM', ',^/ELAN1 CAF^/E1 ,^$ANGSTR^3OM'],
  ['straße ŁÓDŹ æ', 'STRASSE ,,@L@OD@Z AE', 'STRASSE ,,@*L^/OD^/Z AE'],
  ['USA IDs', ",,USA ,,ID,'S", ",,USA ,,ID,'S"],
  ['It is 5.', ',IT IS #5_4', ',IT IS #E4'],
  ['1,000 or 3.5, 4a', '#1,000 OR #3.5, #4A', '#A1JJJ OR #C4E1 #D;A'],
  ['2½ km', '#2 #1_/2 KM', '#B #A_/#B KM'],
  ['at 5:30', 'AT #5_3#30', 'AT #E3#CJ'],
  ['$5 or 3€', '@S5 OR #3@E', '@S#E OR #C@E'],
  ['20 °C, 90°.', '#20 ^.*",C1 #90^.*"_4', '#BJ ^J,C1 #IJ^J4'],
  ['50% {off} x^y', '#50@0 .(OFF.) X_<Y', '#EJ.0 _<OFF_> X@5Y'],
  ['π ≤ Δ×2', '.P "K: .,D@*2', '.P _@< ,.D"8#B'],
  ['Привет, 你好 👍🏽!', '=1 = =_6', '=1 = =6'],
])(
  'the prose "%s" is written as %s in Nemeth braille and as %s in the unified code',
  ([text, nemeth, ueb]) => {
    expect([textToNemeth(text), textToUeb(text)].map(toBrailleAscii)).toEqual([nemeth, ueb]);
  },
);

test('names of operators hold for one call', () => {
  const latex = '\\total \\sort';
  const write = (operatorNames?: string[]) =>
    toBrailleAscii(String(readValue(latexToUeb(latex, operatorNames && { operatorNames }))));
  // A given list replaces the default names. An unknown command is written with a blank behind it,
  // a known name without: \total is known only in the second call, \sort only in the first. The
  // second call also shows that the first list was not kept.
  expect([write(['sort']), write()]).toEqual(['TOTAL SORT', 'TOTALSORT ']);
  expect(() => write([3] as never)).toThrow('Operator names must be strings, found number');
});

test('a reader takes cells only, and says where LaTeX nests too deeply', () => {
  expect(() => nemethToLatex('⠁a')).toThrow(
    'EncodingError: Expected input to be six-dot unicode braille characters.',
  );
  // Nesting too deep comes back as an error result and is not thrown; it points at offset 500, far
  // before the end of the input.
  expect(readValue(latexToUeb('{'.repeat(10_000)))).toMatchObject({
    _diagnostic: { token: '{' },
    location: { start: 500 },
  });
});
