/*
 * Checks the expression parser end to end by comparing one-line strings. `read` sends a LaTeX
 * string through the LaTeX parser and then the expression parser, and `write` flattens the result
 * into nested text such as `Add(a,b)`. The parser returns input errors as values, so the table of
 * good input and the table of faulty input share this path. The last test covers the one option
 * used here, `trailingComma`.
 */
import { expect, test } from 'vitest';
import { type ParserOptions, parse } from './expression-parser';
import { slice } from './input-span';
import { parse as parseLatex } from './latex-parser';
import type { Err, SurfaceNode, TrailingInequalityPiece } from './surface-node';

/**
 * Leaving out `options` gives the parser's defaults, under which a comma may not end a list.
 */
function read(latex: string, options?: Partial<ParserOptions>): string {
  return write(parse(parseLatex(latex), options));
}

/** A tree in one line; an error with its fields and the text it points at. */
function write(tree: SurfaceNode | TrailingInequalityPiece | Err): string {
  // The result is an array, and putting it in a template string joins it with commas and no
  // spaces. An empty array becomes nothing, hence `List()` for `[]`.
  const all = (trees: readonly (SurfaceNode | TrailingInequalityPiece)[]) => trees.map(write);
  switch (tree.type) {
    case 'Err': {
      // The remaining fields print in the order the error object holds them, so reordering those
      // fields changes the expected strings.
      const { type, ...fields } = tree.error;
      // A field may hold a list of nodes, which are written one by one: the two numbers in `7\ 1`
      // come out as `7 1`. Other values print as they are, so a command's name keeps its
      // backslash, as in `FunctionMissingArgument \sin`.
      const values = Object.values(fields).flatMap((value) =>
        Array.isArray(value) ? all(value) : [value],
      );
      // Quoting the source under the span makes each error row check the position as well as the
      // kind. An empty span prints as `""`.
      return `${[type, ...values].join(' ')} at "${slice(tree.span)}"`;
    }
    case 'Letter':
    case 'Cmd':
    case 'Decimal':
      return tree.val;
    case 'MixedNumber':
      return `${tree.whole}_${tree.num}/${tree.den}`;
    // The second argument is a name rather than a subtree, so its `val` is used directly: `a_1`.
    case 'Subscript':
      return `${write(tree.args[0])}_${tree.args[1].val}`;
    // The symbol takes the place of the type name. A trailing piece carries just its right
    // operand, so `<=(1)` has one argument where `<(0,x)` has two.
    case 'Inequality':
    case 'TrailingInequalityPiece':
      return `${tree.symbol}(${all(tree.args)})`;
    // The first comparison is complete and each later piece adds a sign and a right operand:
    // `0<x<=1` gives `Chain(<(0,x),<=(1))`.
    case 'InequalityChain':
      return `Chain(${all([tree.first, ...tree.chain])})`;
    // The count of primes is joined to the name, so `f''(x)` shows as `Prime2(Call(f,x))`.
    case 'Prime':
      return `Prime${tree.nprimes}(${all(tree.args)})`;
    case 'EmptyPiecewise':
    case 'EmptyRangeEnd':
      return tree.type;
    default:
      return `${tree.type}(${all(tree.args)})`;
  }
}

// The nesting in the second column shows which operator took which operand. In `-2x` the sign
// takes just the 2 and the product is formed afterwards, while in `-x^2` the superscript binds
// first. For `\int_0^1\int_0^1ddddx` the inner integral reads `d` as its body and `dd` as its
// differential, which leaves `dx` to close the outer one.
test.for([
  // What binds to what
  ['a+b-c', 'Sub(Add(a,b),c)'],
  ['-x^2', 'Neg(Superscript(x,2))'],
  ['-2x', 'Juxt(Neg(2),x)'],
  ['1/2x', 'Juxt(Div(1,2),x)'],
  ['a\\cdot b\\div c', 'Div(Mul(a,b),c)'],
  ['2x!', 'Juxt(2,Bang(x))'],
  ['2^{3}!', 'Bang(Superscript(2,3))'],
  ['a=b=c', 'Equals(Equals(a,b),c)'],
  ['y_1~mx_1+b', 'Tilde(y_1,Add(Juxt(m,x_1),b))'],
  ['p.x^2', 'Superscript(Dot(p,x),2)'],
  ['25\\%\\operatorname{of}12+1', 'Add(PercentOf(25,12),1)'],
  // Names, calls and products
  ['ab', 'Juxt(a,b)'],
  ['x_{12ab}^2', 'Superscript(x_12ab,2)'],
  ['f(x)^2', 'Superscript(Call(f,x),2)'],
  ['a_1\\left(s,t\\right)', 'Call(a_1,Seq(s,t))'],
  ['\\operatorname{constructor}()', 'Call(constructor,Seq())'],
  ["f''(x)", 'Prime2(Call(f,x))'],
  ['2(x+1)', 'Juxt(2,Paren(Add(x,1)))'],
  ['x^2(3)', 'Juxt(Superscript(x,2),Paren(3))'],
  ['\\max x', 'Juxt(max,x)'],
  ['\\operatorname{stddev}(L)', 'Call(stdev,L)'],
  // Functions without parentheses
  ['\\sin x\\cos x+1', 'Add(ImplicitCall(sin,Juxt(x,ImplicitCall(cos,x))),1)'],
  ['\\operatorname{arsinh}^2(x)', 'Call(Superscript(arcsinh,2),x)'],
  ["\\sin'(x)", 'Prime1(Call(sin,x))'],
  ['\\log_2 8', 'ImplicitCall(logbase,Seq(8,2))'],
  ['\\log_{b}^2(x)', 'Call(Superscript(logbase,2),Seq(x,b))'],
  // Operators with bounds or a variable
  ['\\sum_{n=1}^{3}n^2+1', 'Add(Sum(Superscript(n,2),Equals(n,1),3),1)'],
  ['\\int_0^1x^2dx', 'Integral(x,0,1,Superscript(x,2))'],
  ['\\int_0^1d\\theta_1', 'EmptyIntegral(theta_1,0,1)'],
  ['\\int_0^1\\int_0^1ddddx', 'Integral(x,0,1,Integral(d,0,1,d))'],
  ['\\int_0^1x\\space d\\space d\\space x', 'Integral(x,0,1,Juxt(x,d))'],
  ['\\int_0^1\\frac{dx}{2}dx', 'Integral(x,0,1,Frac(Juxt(d,x),2))'],
  ['\\frac{d}{dx}x^2+1', 'Add(Derivative(x,Superscript(x,2)),1)'],
  ['\\frac{dy}{dx}', 'Frac(Juxt(d,y),Juxt(d,x))'],
  // Numbers
  ['1\\,000.5', '1000.5'],
  ['12\\ 345.678\\ 9', '12345.6789'],
  ['7\\ 1\\div2', 'AdjacentNumbers 7 1 at "7\\ 1"'],
  ['1.\\ 2+3', 'AdjacentNumbers 1. 2 at "1.\\ 2"'],
  // Plain bars, and other spellings
  ['2|x|+|y|', 'Add(Juxt(2,Pipes(x)),Pipes(y))'],
  ['||x|-\\lvert f(|y|)\\rvert|', 'Pipes(Sub(Pipes(x),Pipes(Call(f,Pipes(y)))))'],
  ['\\dfrac{a}{2}\\ast b', 'Mul(Frac(a,2),b)'],
  ['\\int_0^1v_{\\text{max}}\\!\\mathrm{d}t', 'Integral(t,0,1,v_max)'],
  ['.5', '.5'],
  ['2\\space\\frac{1}{3}', '2_1/3'],
  ['1.5\\frac{1}{2}', 'Juxt(1.5,Frac(1,2))'],
  ['2\\frac{x}{3}', 'Juxt(2,Frac(x,3))'],
  // Brackets, lists and comparisons
  ['\\left(\\left(1,2\\right)\\right)3', 'Juxt(Paren(Paren(Seq(1,2))),3)'],
  ['\\left|x\\right|\\sqrt[3]{x}', 'Juxt(Pipes(x),Nthroot(3,x))'],
  ['[]', 'List()'],
  ['[1,2,...,10]', 'List(Ellipsis(Seq(1,2),10))'],
  ['L[2...]', 'Index(L,Ellipsis(2,EmptyRangeEnd))'],
  ['\\left\\{x>0:1,0\\right\\}', 'Piecewise(Seq(Colon(>(x,0),1),0))'],
  ['0<x<=1', 'Chain(<(0,x),<=(1))'],
  ['a\\ge b=c', 'Equals(>=(a,b),c)'],
])('reads %s as %s', ([latex, tree]) => {
  // Should a row stop parsing, `read` still returns text, so the failed comparison shows the error
  // and its position.
  expect(read(latex)).toBe(tree);
});

// Each expected string holds the error's kind, its fields and the text it covers. The text often
// runs past the obvious spot because the offending token is consumed before the error is thrown:
// `1+\cdot2` is reported at `1+\cdot`. In `3[1,2)` the span starts at the bracket that was left
// open, not at the 3.
test.for([
  ['\\ \\,', 'EmptyInput at ""'],
  ['1+', 'BinaryOperatorMissingRight + at "1+"'],
  ['1+\\cdot2', 'BinaryOperatorMissingRight + at "1+\\cdot"'],
  ['a<b>', 'BinaryOperatorMissingRight > at "a<b>"'],
  ['12\\%\\operatorname{of}', 'BinaryOperatorMissingRight \\% at "12\\%\\operatorname{of}"'],
  ['x=*2', 'BinaryOperatorMissingRight = at "x=*"'],
  ['*2', 'BinaryOperatorMissingLeft * at "*"'],
  ['x\\le-', 'UnaryOperatorMissingRight - at "-"'],
  ['!3', 'UnaryOperatorMissingLeft ! at "!"'],
  ['^2', 'UnaryOperatorMissingLeft superscript at "^2"'],
  ['(1,2', 'MissingCloseDelimiter ( ) at "(1,2"'],
  ['3[1,2)', 'MissingCloseDelimiter [ ] at "[1,2"'],
  ['1)', 'UnexpectedCloseDelimiter ( ) at ")"'],
  ['\\left(1)\\right)+5', 'UnexpectedCloseDelimiter ( ) at ")"'],
  ['1.2.3', 'AdjacentNumbers 1.2 .3 at "1.2.3"'],
  ['2\\frac{1}{2}3', 'AdjacentNumbers 2_1/2 3 at "2\\frac{1}{2}3"'],
  ['25\\%3', 'PercentMissingOf at "\\%"'],
  ['x+#', 'UnrecognizedSymbol # at "#"'],
  ['x+\\operatorname{f2}', 'UnrecognizedSymbol f2 at "\\operatorname{f2}"'],
  ['x_{a_b}', 'InvalidSubscript _b at "_b"'],
  ['x_{}', 'EmptySubscript at ""'],
  ['x^{}', 'EmptySuperscript at ""'],
  ["2'", 'UnexpectedPrime at "2\'"'],
  ["x^2'", 'SuperscriptWithPrime at "^2\'"'],
  ['1+\\sin', 'FunctionMissingArgument \\sin at "\\sin"'],
  ['\\operatorname{arsinh}_2x', 'UnexpectedSubscript arcsinh at "\\operatorname{arsinh}_2"'],
  ["\\sin'x", 'PrimeWithoutParen at "\\sin\'x"'],
  ['\\sqrt[]{2}', 'EmptyRadicalIndex at ""'],
  ['\\sqrt{}', 'EmptyRadical at ""'],
  ['L[]', 'EmptySquareBracket at "[]"'],
  ['2\\left|\\right|', 'EmptyPipe at "\\left|\\right|"'],
  ['\\frac{}{2}', 'FractionMissingNumerator at "\\frac{}{2}"'],
  ['\\frac{1}{}', 'FractionMissingDenominator at "\\frac{1}{}"'],
  ['\\frac{}{}', 'FractionEmpty at "\\frac{}{}"'],
  ['\\frac{d}{dx}', 'DerivativeMissingBody at "\\frac{d}{dx}"'],
  ['\\sum_{n=1}^{}n', 'SumMissingBound at "\\sum_{n=1}^{}"'],
  ['\\prod_{n=1}^{3}', 'ProductMissingBody at ""'],
  ['\\int_0^1)', 'IntegralMissingBody at ")"'],
  ['\\int_0^1x+1dx', 'IntegralMissingDifferential at "\\int_0^1x"'],
  ['\\int_0^1xdx^2', 'DifferentialWithSuperscript at "dx^2"'],
])('finds what is wrong with %s: %s', ([latex, error]) => {
  expect(read(latex)).toBe(error);
});

test('a comma may end an argument list only where that is allowed', () => {
  // After the second comma `parseSeq` sees the closing parenthesis and stops with two items,
  // leaving that token for `parseParen` to consume.
  expect(read('f(1,2,)', { trailingComma: true })).toBe('Call(f,Seq(1,2))');
  // Without the option the comma demands an operand. The span starts at the first item of the
  // list, not at `f`, and includes the parenthesis found instead.
  expect(read('f(1,2,)')).toBe('BinaryOperatorMissingRight , at "1,2,)"');
});
