/*
 * Holds the way from LaTeX text to parse nodes to its results, compared as short strings. `read`
 * parses a text and has `write` print the tree, while `problem` parses it and prints the message
 * of the error node that comes back. Two tables feed these helpers, and single tests cover seeds,
 * `ans`, features that are switched off and the text that nodes remember. The last table looks at
 * size and asks only for an error node. No state passes between tests, as each parse counts its
 * seeds from 0.
 */
import { expect, test } from 'vitest';
import {
  type Assignment,
  type Base,
  type Constant,
  DoubleInequality,
  type Equation,
  Error as ErrorNode,
  Expression,
  type ExtendSeed,
  type FunctionCall,
  type FunctionDefinition,
  type Identifier,
  type Prime,
  type Seed,
} from '#parsenodes';
import { type ParseOptions, parse } from '#parser';

function read(latex: string, options?: ParseOptions): string {
  return write(parse(latex, options));
}

/** A tree in one line, calls by their name. */
function write(node: Base | string): string {
  // Args can hold bare strings next to nodes, such as the signs in `DoubleInequality(1,<,y,<=,3)`.
  if (typeof node === 'string') return node;
  switch (node.type) {
    case 'Identifier':
    case 'Ans':
      return (node as Identifier)._symbol;
    case 'Constant':
      return String((node as Constant).asValue());
    case 'Seed':
      return (node as Seed).asValue();
    case 'ExtendSeed': {
      const { tag, args } = node as ExtendSeed;
      // An array in a template is joined by commas without blanks, so expected trees have none
      // after a comma. The tag "ro" gives `Seedro(…)`.
      return `Seed${tag}(${args.map(write)})`;
    }
    case 'FunctionCall':
    case 'SeededFunctionCall': {
      const { _symbol, args } = node as FunctionCall;
      return `${_symbol}(${args.map(write)})`;
    }
    case 'Prime':
      // The order is part of the name: f''(x) is written as `Prime2(f(x))`.
      return `Prime${(node as Prime).order}(${write((node as Prime).args[0])})`;
    case 'Assignment': {
      const { _symbol, _expression } = node as Assignment;
      return `Assignment(${_symbol},${write(_expression)})`;
    }
    case 'FunctionDefinition': {
      const { _symbol, _argSymbols, _expression } = node as FunctionDefinition;
      return `FunctionDefinition(${_symbol},[${_argSymbols}],${write(_expression)})`;
    }
    case 'Equation':
    case 'Regression': {
      const { _lhs, _rhs } = node as Equation;
      return `${node.type}(${write(_lhs)},${write(_rhs)})`;
    }
  }
  // Reached only by types without a case above, for which the type and the args tell enough.
  if (node instanceof Expression || node instanceof DoubleInequality) {
    return `${node.type}(${node.args.map(write)})`;
  }
  // Other nodes show their type alone, so two of them with different contents look the same in a
  // result.
  return node.type;
}

/** The message's id, without what all ids share, and its variables; or the plain text. */
function problem(latex: string, options?: ParseOptions): string {
  const node = parse(latex, options);
  // Returned rather than thrown, so that a failing row shows the tree that came out in place of
  // the message.
  if (!(node instanceof ErrorNode)) return `no error but ${write(node)}`;
  const message = node.getError();
  if (typeof message === 'string') return message;
  const name = message.key.replace('shared-calculator-error-', '');
  // The values follow in the order in which the message holds them, and their names are not
  // compared: "adjacent-numbers 2 1/2 3".
  return [name, ...Object.values(message.vars ?? {})].join(' ');
}

// Neighbouring rows mark where a choice tips. Between two signs, a plain y gives a
// `DoubleInequality`, but 2y gives an `And` of two comparisons. In braces, a condition without a
// value counts as 1, and without a last value the result is NaN.
test.for([
  // The kind of the statement
  ['a=1', 'Assignment(a,1)'],
  ['f\\left(x,y\\right)=x', 'FunctionDefinition(f,[x,y],x)'],
  ['f(2)=3', 'Equation(f(2),3)'],
  ['y~mx', 'Regression(y,Multiply(m,x))'],
  ['1<y\\le3', 'DoubleInequality(1,<,y,<=,3)'],
  ['1<2y<3', "And(Comparator['<'](1,Multiply(2,y)),Comparator['<'](Multiply(2,y),3))"],
  ['(1,2),(3,4)', 'List(OrderedPair(1,2),OrderedPair(3,4))'],
  ['\\operatorname{TTest}(L)', 'TTest(L)'],
  ['1+\\operatorname{stats}(L)', 'Add(1,stats(L))'],
  // Signs
  ['-(-3)', '3'],
  ['--x', 'x'],
  ['-(1,2)', 'Negative(OrderedPair(1,2))'],
  // What a power or a factorial belongs to is open until definitions are known
  ['f(x)^2', 'FunctionExponent(f,x,2)'],
  ['f_1(x)!', 'FunctionFactorial(f_1,x)'],
  ['\\max(2,3)!', 'factorial(max(2,3))'],
  ['\\cos(x)^2', 'Exponent(cos(x),2)'],
  ['p.y^2', 'Exponent(OrderedPairAccess(p,2),2)'],
  ['p.x(3)^2', 'Multiply(OrderedPairAccess(p,1),Exponent(3,2))'],
  ['D.\\operatorname{pdf}(x)^2', 'DotAccessExponent(D,pdf(x),2)'],
  ["f''(x)^2", 'Exponent(Prime2(f(x)),2)'],
  // Exponents of functions
  ['\\sin^2x', 'Exponent(sin(x),2)'],
  ['\\arccos^{-1}(x)', 'cos(x)'],
  ['\\log_2^2(x)', 'Exponent(logbase(x,2),2)'],
  // Lists and conditions
  ['[1,2...9]', 'Range(List(1,2),List(9))'],
  ['L[2...]', 'ListAccess(L,Range(List(2),List()))'],
  ['L[1,3]', 'ListAccess(L,List(1,3))'],
  ['L[L>2]', "ListAccess(L,Comparator['>'](L,2))"],
  ['\\{x>0:1,x=0,2\\}', "Piecewise(Comparator['>'](x,0),1,Piecewise(Comparator['='](x,0),1,2))"],
  ['\\{x>0\\}', "Piecewise(Comparator['>'](x,0),1,NaN)"],
  ['\\int_0^1dx', 'Integral(x,0,1,1)'],
  // Names are data, whatever they are
  ['\\operatorname{constructor}(3)', 'constructor(3)'],
  ['x_{proto}', 'x_proto'],
])('%s becomes %s', ([latex, tree]) => {
  expect(read(latex)).toBe(tree);
});

test('every random call draws from a seed of its own, and every term of a sum from another', () => {
  // Numbers are given from the inside out: the inner call has vc0 and the outer one vc1.
  expect(read('\\operatorname{random}(\\operatorname{random}(5))', { seedPrefix: 's' })).toBe(
    'random(Seed(globalRandomSeed,s::vc1),random(Seed(globalRandomSeed,s::vc0),5))',
  );
  // One call needs one number, here without a prefix. Its seed is extended by n and then by m,
  // outer index first, so each pair of values draws anew.
  expect(read('\\sum_{n=1}^3\\prod_{m=1}^nL.\\operatorname{random}')).toBe(
    'Sum(n,1,3,Product(m,1,n,DotAccess(L,random(Seedro(Seedro(Seed(globalRandomSeed,::vc0),n),m)))))',
  );
});

test('ans is the line before, where lines have a position', () => {
  expect(read('\\operatorname{ans}+1', { index: 5 })).toBe('Add(ans_4,1)');
  expect(problem('\\operatorname{ans}+1')).toBe('bad-ans-context');
});

// For brackets, the variables are the opening one and the partner it needs, not what was found:
// `\left|x\right)` gives "| |".
test.for([
  [' ', 'blank-expression'],
  ['x^2^3', 'Parse Error: double superscript.'],
  ['1+\\frac{2}{}', 'fraction-missing-denominator'],
  ['2\\frac{}{3}', 'fraction-missing-numerator'],
  ['25\\%\\operatorname{of}', 'binary-operator-missing-operand % of'],
  ['\\left.x\\right)', 'unexpected-symbol .'],
  ['\\{x>0', 'mismatched-braces { }'],
  ['\\left|x\\right)', 'mismatched-braces | |'],
  ['2\\frac{1}{2}3', 'adjacent-numbers 2 1/2 3'],
  ['(1,2),3', 'malformed-point'],
  ['P\\left(A|B\\right)', 'unrecognized-symbol |'],
  ['1,5', 'malformed-point'],
  ['1+(a=2)', 'unexpected-symbol ='],
  ['1<x<3<4', 'inequality-chain-too-long'],
  ['\\sin^3(x)', 'bad-trig-exponent sin^2 sin^-1'],
  ['\\log_2^{-1}(x)', 'bad-log-exponent log^2'],
  ['\\sin f(x)', 'bad-implicit-call sin'],
  ['\\log_2\\sqrt{x}', 'bad-implicit-call log'],
  ['\\{x>0:1,2,3\\}', 'piecewise-part-missing-condition'],
  ['\\{1,x>0:2\\}', 'piecewise-missing-condition'],
  ['\\{1:2\\}', 'colon-missing-condition'],
  ['[1...]', 'invalid-half-empty-range'],
  ['\\prod_{n}^3n', 'incorrect-product-lower-bound'],
  ["f'(x,y)", 'primed-function-arity'],
])('the user is told what is wrong with %s: %s', ([latex, message]) => {
  expect(problem(latex)).toBe(message);
});

test('features that are switched off are refused wherever they would be needed', () => {
  const disabledFeatures = ['Exponent', 'Piecewise'];
  // Neither name has to be visible as such: the square of a sine becomes an `Exponent` too, and
  // empty braces count as a `Piecewise` though they have no branch.
  for (const latex of ['1+x^2', '\\sin^2x', '\\{x>0:1\\}', '\\{\\}']) {
    expect(problem(latex, { disabledFeatures })).toBe('feature-unavailable');
  }
  // Switching off works on a copy of the node table, so the next parse without options has all
  // classes again.
  expect(read('x^2')).toBe('Exponent(x,2)');
  expect(problem('1\\frac12', { disallowFrac: true })).toBe(
    'basic-calculator-error-fractions-unavailable',
  );
  // This one is thrown, not returned as a node, because the table is made before `parse` begins to
  // catch. Every object inherits a `constructor`, so the name is refused only if the lookup is
  // limited to own properties.
  expect(() => parse('x', { disabledFeatures: ['constructor'] })).toThrow(
    'Programming Error: constructor cannot be disabled because it is not a parsenode.',
  );
});

test('nodes know the text they were read from', () => {
  const sum = parse('  1+\\left(a_{1}^{2}\\right) ') as Expression;
  // Blanks around the whole text don't belong to the span, but brackets around a term do, as the
  // next check shows.
  expect(sum.getInputString()).toBe('1+\\left(a_{1}^{2}\\right)');
  expect(sum.args[1].getInputString()).toBe('\\left(a_{1}^{2}\\right)');
  // Messages quote names.
  expect(parse('-(-(f))').getInputString()).toBe('f');
});

// Size alone is enough for an error: the sum and the list are well formed. In the last row,
// reading each of the 40 levels twice would take 2^40 steps, about 10^12.
test.for([
  ['opening brackets', '('.repeat(10_000)],
  ['opening braces', '{'.repeat(10_000)],
  ['a megabyte of terms', `${'1+'.repeat(500_000)}1`],
  ['many list elements', `[${'1,'.repeat(50_000)}1]`],
  [
    'many letters inside many braces',
    `${'{'.repeat(3000)}${'a'.repeat(900_000)}${'}'.repeat(3000)}`,
  ],
  [
    'a run of the letter d after many integrals',
    `${'\\int_0^1'.repeat(2000)}${'d'.repeat(900_000)}`,
  ],
  ['conditions that double at each level', `${'\\{0<'.repeat(40)}1${'<2\\}'.repeat(40)}`],
] as const)('%s give an error and take linear time', ([, latex]) => {
  // An exception that got out of `parse` would fail the row as well, since the check needs a
  // returned node.
  expect(parse(latex)).toBeInstanceOf(ErrorNode);
});
