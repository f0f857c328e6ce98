/**
 * Feature: trees as LaTeX that reads back as the same tree. Every operand stands in brackets, so that
 * no precedence is needed.
 */
import { identifierToLatex } from '#core/lib/label';
import numberToLatex from '#core/lib/number-to-latex';
import * as nodes from '#parsenodes';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The tree as LaTeX. Nodes that nobody can type have none. */
    printLatex(): string;
  }
}

/**
 * The keys are what `getOperator` returns and what a double inequality holds among its arguments.
 * A comparison missing here would print as `undefined`. The space at the end of a command keeps a
 * letter that follows from becoming part of its name.
 */
const operators: Record<string, string> = {
  '>': '\\gt ',
  '<': '\\lt ',
  '>=': '\\ge ',
  '<=': '\\le ',
  '=': '=',
};

export function install(): void {
  // Node classes inherit this unless they or a class between get a method below, so a type that
  // was forgotten fails with its name instead of printing something wrong.
  nodes.Base.prototype.printLatex = function () {
    throw new Error(`Programming Error: no LaTeX for a node of type ${this.type}`);
  };
  installOperators();
  installStatements();
  installFunctions();
  installLists();
}

function installOperators(): void {
  for (const { prototype } of [nodes.Identifier, nodes.FreeVariable]) {
    prototype.printLatex = function (this: nodes.Identifier | nodes.FreeVariable) {
      // The space ends a name that is a command, such as `\theta`, before a letter that may come
      // next.
      return `${identifierToLatex(this._symbol)} `;
    };
  }
  nodes.Constant.prototype.printLatex = function () {
    // `Number` turns a constant true into 1. `printPiecewise` therefore has to take out such
    // conditions before they are printed.
    return numberToLatex(Number(this.asValue()));
  };
  nodes.Negative.prototype.printLatex = function () {
    return `-${inBrackets(this.args[0])}`;
  };
  for (const [sign, { prototype }] of [
    ['+', nodes.Add],
    ['-', nodes.Subtract],
    ['*', nodes.Multiply],
  ] as const) {
    prototype.printLatex = function () {
      return `${inBrackets(this.args[0])}${sign}${inBrackets(this.args[1])}`;
    };
  }
  nodes.Divide.prototype.printLatex = function () {
    // The braces already hold both operands together, so they need no brackets. The same goes for
    // the exponent below.
    return `\\frac{${this.args[0].printLatex()}}{${this.args[1].printLatex()}}`;
  };
  nodes.Exponent.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}^{${this.args[1].printLatex()}}`;
  };
  nodes.PercentOf.prototype.printLatex = function () {
    return `${this.args[0].printLatex()} \\% \\operatorname{of} ${this.args[1].printLatex()}`;
  };
  nodes.BaseComparator.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}${operators[this.getOperator()]}${inBrackets(this.args[1])}`;
  };
  // These two are plain functions that read the node from `this`, so they work only as methods.
  nodes.And.prototype.printLatex = printChain;
  nodes.Piecewise.prototype.printLatex = printPiecewise;
}

function installStatements(): void {
  nodes.Assignment.prototype.printLatex = function () {
    return `${identifierToLatex(this._symbol)}=${this._expression.printLatex()}`;
  };
  nodes.FunctionDefinition.prototype.printLatex = function () {
    const parameters = this._argSymbols.map(identifierToLatex).join(', ');
    const head = `${identifierToLatex(this._symbol)}\\left(${parameters}\\right)`;
    return `${head} = ${this._expression.printLatex()}`;
  };
  nodes.Equation.prototype.printLatex = function () {
    return `${this._lhs.printLatex()}=${this._rhs.printLatex()}`;
  };
  nodes.Regression.prototype.printLatex = function () {
    return `${inBrackets(this._lhs)}\\sim${inBrackets(this._rhs)}`;
  };
  nodes.DoubleInequality.prototype.printLatex = function () {
    // Operands and operators take turns in the arguments: the second and fourth are keys of
    // `operators`, not trees to print. `1\le x<2` becomes `\left(1\right)\le x \lt
    // \left(2\right)`.
    const [lower, first, variable, second, upper] = this.args;
    const start = `${inBrackets(lower)}${operators[first]}${variable.printLatex()}`;
    return `${start}${operators[second]}${inBrackets(upper)}`;
  };

  // These names are written as commands just as they stand, without `identifierToLatex`. The
  // parser has to know each of them in this form for the text to read back.
  const commands: [string, { prototype: nodes.Expression }][] = [
    ['polygon', nodes.Polygon],
    ['histogram', nodes.Histogram],
    ['dotplot', nodes.DotPlot],
    ['boxplot', nodes.BoxPlot],
    ['TTest', nodes.TTest],
    ['IndependentTTest', nodes.IndependentTTest],
    ['Stats', nodes.Stats],
  ];
  for (const [name, { prototype }] of commands) {
    prototype.printLatex = function (this: nodes.Expression) {
      return `\\${name}${listInBrackets(this.args)}`;
    };
  }
  nodes.Object3D.prototype.printLatex = function () {
    return `\\${this._symbol}${listInBrackets(this.args)}`;
  };
}

function installFunctions(): void {
  for (const { prototype } of [nodes.NativeFunction, nodes.FunctionCall]) {
    prototype.printLatex = function (this: nodes.Expression & { _symbol: string }) {
      return printCall(this._symbol, this.args);
    };
  }
  nodes.SeededFunctionCall.prototype.printLatex = function () {
    // The first argument stays out of the text: a call that holds three arguments prints the last
    // two.
    return printCall(this._symbol, this.args.slice(1));
  };
  nodes.Prime.prototype.printLatex = function () {
    // The node wraps a call, whose name and arguments are printed here with the primes between
    // them. Order 2 on `f` at 2 gives `f''\left(2\right)`. The cast relies on the wrapped node
    // having a symbol.
    const { _symbol, args } = this.args[0] as nodes.FunctionCall;
    return printCall(_symbol, args, "'".repeat(this.order));
  };
  nodes.FunctionExponent.prototype.printLatex = function () {
    const [name, argument, exponent] = this.args;
    return `${name.printLatex()}${inBrackets(argument)}^{${exponent.printLatex()}}`;
  };
  nodes.FunctionFactorial.prototype.printLatex = function () {
    return `${this.args[0].printLatex()}${inBrackets(this.args[1])}!`;
  };
  nodes.DotAccess.prototype.printLatex = function () {
    return `(${this.args[0].printLatex()}).(${this.args[1].printLatex()})`;
  };
  nodes.DotAccessExponent.prototype.printLatex = function () {
    const [receiver, member, exponent] = this.args.map((arg) => arg.printLatex());
    return `(${receiver}).(${member})^{${exponent}}`;
  };
  nodes.Derivative.prototype.printLatex = function () {
    // The brackets mark where the body ends. Without them, a term that follows could be read as
    // part of what is differentiated. Integrals, sums and products below do the same.
    return `\\frac{d}{d${identifierToLatex(this._symbol)}}${inBrackets(this.args[0])}`;
  };
  nodes.Integral.prototype.printLatex = function () {
    // The order of the arguments matters: variable, lower bound, upper bound, body. `\int_0^1xdx`
    // prints as `\int_{0}^{1}\left(x \right)dx `.
    const [variable, lower, upper, body] = this.args;
    const bounds = `_{${lower.printLatex()}}^{${upper.printLatex()}}`;
    return `\\int${bounds}${inBrackets(body)}d${variable.printLatex()}`;
  };
  for (const [name, { prototype }] of [
    ['sum', nodes.Sum],
    ['prod', nodes.Product],
  ] as const) {
    prototype.printLatex = function (this: nodes.Expression) {
      const [index, lower, upper, body] = this.args;
      const bounds = `_{${index.printLatex()}=${lower.printLatex()}}^{${upper.printLatex()}}`;
      return `\\${name}${bounds}${inBrackets(body)}`;
    };
  }
}

function installLists(): void {
  nodes.List.prototype.printLatex = function () {
    return `\\left[${commaList(this.args)}\\right]`;
  };
  nodes.Range.prototype.printLatex = function () {
    // Both ends are lists, of which only the entries are printed, so that no inner brackets
    // appear: `[1,2...9]` becomes `\left[1, 2 ... 9\right]`.
    return `\\left[${commaList(this.beginning.args)} ... ${commaList(this.end.args)}\\right]`;
  };
  nodes.ListAccess.prototype.printLatex = function () {
    return `${inBrackets(this.list)}\\left[${this.index.printLatex()}\\right]`;
  };
  nodes.OrderedPair.prototype.printLatex = function () {
    return listInBrackets(this.args);
  };
}

/** A call; roots and logarithms with a base have a form of their own. */
function printCall(symbol: string, args: readonly nodes.Expression[], primes = ''): string {
  const [first, second] = args;
  // The root sign has no place for primes, so a root with primes falls through to the general form
  // at the end.
  if (symbol === 'sqrt' && args.length === 1 && !primes) return `\\sqrt{${first.printLatex()}}`;
  if (symbol === 'nthroot' && args.length === 2 && !primes) {
    // The degree is the second argument but is printed first: x and 3 give `\sqrt[3]{x }`.
    return `\\sqrt[${second.printLatex()}]{${first.printLatex()}}`;
  }
  if (symbol === 'logbase' && args.length === 2) {
    // The base is the second argument too. Primes fit in here, after the base, as in
    // `\log_{2}'\left(3\right)`.
    return `\\log_{${second.printLatex()}}${primes}${inBrackets(first)}`;
  }
  return `${identifierToLatex(symbol)}${primes}${listInBrackets(args)}`;
}

/** Two comparisons that share their middle, as in a < x < b. */
function printChain(this: nodes.And): string {
  const [first, second] = this.args;
  const isChain =
    first instanceof nodes.BaseComparator &&
    second instanceof nodes.BaseComparator &&
    first.args[1].printLatex() === second.args[0].printLatex();
  // Printing the chain anyway would lose one of the two middles: 0 < 2x and 2y < 1 would turn into
  // a statement about 2x alone.
  if (!isChain) throw new Error('Not implemented');
  const start = `${inBrackets(first.args[0])}${operators[first.getOperator()]}`;
  const end = `${operators[second.getOperator()]}${inBrackets(second.args[1])}`;
  return `${start}${inBrackets(first.args[1])}${end}`;
}

/** Nested piecewise nodes are one list of parts. */
function printPiecewise(this: nodes.Piecewise): string {
  // A condition that is constantly true leaves nothing to choose, so the value stands without
  // braces. After this line, `parts` gets at least one entry.
  if (isTrue(this.args[0])) return this.args[1].printLatex();
  const parts: string[] = [];
  let rest: nodes.Expression = this;
  // Each further case sits in the last argument of the one before. For `\{x>0:1,x<-1:2,3\}` the
  // loop adds two parts and stops with `rest` at 3, which is added below without a condition.
  while (rest instanceof nodes.Piecewise && !isTrue(rest.args[0])) {
    const [condition, value, otherwise]: readonly nodes.Expression[] = rest.args;
    parts.push(`${condition.printLatex()}: ${value.printLatex()}`);
    rest = otherwise;
  }
  // The loop also stops at a condition that is constantly true. Its value is the final part, and
  // whatever comes after it can't be reached and is left out. A NaN at the end means that there
  // was no last value, so nothing is added.
  if (rest instanceof nodes.Piecewise) parts.push(rest.args[1].printLatex());
  else if (!(rest instanceof nodes.Constant && rest.isNaN())) parts.push(rest.printLatex());
  return `\\left\\{${parts.join(', ')}\\right\\}`;
}

function isTrue(condition: nodes.Expression): boolean {
  // Compares with true itself, so a constant 1 does not count as a condition that holds.
  return condition instanceof nodes.Constant && condition.asValue() === true;
}

function inBrackets(node: nodes.Expression): string {
  return `\\left(${node.printLatex()}\\right)`;
}

function listInBrackets(args: readonly nodes.Expression[]): string {
  return `\\left(${commaList(args)}\\right)`;
}

function commaList(args: readonly nodes.Expression[]): string {
  // Without arguments this is an empty string, so an empty list prints as `\left[\right]`.
  return args.map((arg) => arg.printLatex()).join(', ');
}
