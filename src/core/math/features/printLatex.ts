/**
 * Feature: trees as LaTeX that reads back as the same tree. Every operand stands in brackets, so that
 * no precedence is needed.
 */
import { identifierToLatex } from '#core/lib/label';
import numberToLatex from '#core/lib/number-to-latex';
import {
  Add,
  And,
  Assignment,
  Base,
  BaseComparator,
  BoxPlot,
  Constant,
  Derivative,
  Divide,
  DotAccess,
  DotAccessExponent,
  DotPlot,
  DoubleInequality,
  Equation,
  Exponent,
  type Expression,
  FreeVariable,
  FunctionCall,
  FunctionDefinition,
  FunctionExponent,
  FunctionFactorial,
  Histogram,
  Identifier,
  IndependentTTest,
  Integral,
  List,
  ListAccess,
  Multiply,
  NativeFunction,
  Negative,
  Object3D,
  OrderedPair,
  PercentOf,
  Piecewise,
  Polygon,
  Prime,
  Product,
  Range,
  Regression,
  SeededFunctionCall,
  Stats,
  Subtract,
  Sum,
  TTest,
} from '#parsenodes';

declare module '#core/math/parsenode/base' {
  interface Base {
    /** The tree as LaTeX. Nodes that nobody can type have none. */
    printLatex(): string;
  }
}

const operators: Record<string, string> = {
  '>': '\\gt ',
  '<': '\\lt ',
  '>=': '\\ge ',
  '<=': '\\le ',
  '=': '=',
};

export function install(): void {
  Base.prototype.printLatex = function () {
    throw new Error(`Programming Error: no LaTeX for a node of type ${this.type}`);
  };
  installOperators();
  installStatements();
  installFunctions();
  installLists();
}

function installOperators(): void {
  for (const { prototype } of [Identifier, FreeVariable]) {
    prototype.printLatex = function (this: Identifier | FreeVariable) {
      return `${identifierToLatex(this._symbol)} `;
    };
  }
  Constant.prototype.printLatex = function () {
    return numberToLatex(Number(this.asValue()));
  };
  Negative.prototype.printLatex = function () {
    return `-${inBrackets(this.args[0])}`;
  };
  Add.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}+${inBrackets(this.args[1])}`;
  };
  Subtract.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}-${inBrackets(this.args[1])}`;
  };
  Multiply.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}*${inBrackets(this.args[1])}`;
  };
  Divide.prototype.printLatex = function () {
    return `\\frac{${this.args[0].printLatex()}}{${this.args[1].printLatex()}}`;
  };
  Exponent.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}^{${this.args[1].printLatex()}}`;
  };
  PercentOf.prototype.printLatex = function () {
    return `${this.args[0].printLatex()} \\% \\operatorname{of} ${this.args[1].printLatex()}`;
  };
  BaseComparator.prototype.printLatex = function () {
    return `${inBrackets(this.args[0])}${operators[this.getOperator()]}${inBrackets(this.args[1])}`;
  };
  And.prototype.printLatex = printChain;
  Piecewise.prototype.printLatex = printPiecewise;
}

function installStatements(): void {
  Assignment.prototype.printLatex = function () {
    return `${identifierToLatex(this._symbol)}=${this._expression.printLatex()}`;
  };
  FunctionDefinition.prototype.printLatex = function () {
    const parameters = this._argSymbols.map(identifierToLatex).join(', ');
    const head = `${identifierToLatex(this._symbol)}\\left(${parameters}\\right)`;
    return `${head} = ${this._expression.printLatex()}`;
  };
  Equation.prototype.printLatex = function () {
    return `${this._lhs.printLatex()}=${this._rhs.printLatex()}`;
  };
  Regression.prototype.printLatex = function () {
    return `${inBrackets(this._lhs)}\\sim${inBrackets(this._rhs)}`;
  };
  DoubleInequality.prototype.printLatex = function () {
    const [lower, first, variable, second, upper] = this.args;
    const start = `${inBrackets(lower)}${operators[first]}${variable.printLatex()}`;
    return `${start}${operators[second]}${inBrackets(upper)}`;
  };

  const commands: [string, { prototype: Expression }][] = [
    ['polygon', Polygon],
    ['histogram', Histogram],
    ['dotplot', DotPlot],
    ['boxplot', BoxPlot],
    ['TTest', TTest],
    ['IndependentTTest', IndependentTTest],
    ['Stats', Stats],
  ];
  for (const [name, { prototype }] of commands) {
    prototype.printLatex = function (this: Expression) {
      return `\\${name}${listInBrackets(this.args)}`;
    };
  }
  Object3D.prototype.printLatex = function () {
    return `\\${this._symbol}${listInBrackets(this.args)}`;
  };
}

function installFunctions(): void {
  for (const { prototype } of [NativeFunction, FunctionCall]) {
    prototype.printLatex = function (this: Expression & { _symbol: string }) {
      return printCall(this._symbol, this.args);
    };
  }
  SeededFunctionCall.prototype.printLatex = function () {
    return printCall(this._symbol, this.args.slice(1));
  };
  Prime.prototype.printLatex = function () {
    const { _symbol, args } = this.args[0] as FunctionCall;
    return printCall(_symbol, args, "'".repeat(this.order));
  };
  FunctionExponent.prototype.printLatex = function () {
    const [name, argument, exponent] = this.args;
    return `${name.printLatex()}${inBrackets(argument)}^{${exponent.printLatex()}}`;
  };
  FunctionFactorial.prototype.printLatex = function () {
    return `${this.args[0].printLatex()}${inBrackets(this.args[1])}!`;
  };
  DotAccess.prototype.printLatex = function () {
    return `(${this.args[0].printLatex()}).(${this.args[1].printLatex()})`;
  };
  DotAccessExponent.prototype.printLatex = function () {
    const [receiver, member, exponent] = this.args.map((arg) => arg.printLatex());
    return `(${receiver}).(${member})^{${exponent}}`;
  };
  Derivative.prototype.printLatex = function () {
    return `\\frac{d}{d${identifierToLatex(this._symbol)}}${inBrackets(this.args[0])}`;
  };
  Integral.prototype.printLatex = function () {
    const [variable, lower, upper, body] = this.args;
    const bounds = `_{${lower.printLatex()}}^{${upper.printLatex()}}`;
    return `\\int${bounds}${inBrackets(body)}d${variable.printLatex()}`;
  };
  for (const [name, { prototype }] of [
    ['sum', Sum],
    ['prod', Product],
  ] as const) {
    prototype.printLatex = function (this: Expression) {
      const [index, lower, upper, body] = this.args;
      const bounds = `_{${index.printLatex()}=${lower.printLatex()}}^{${upper.printLatex()}}`;
      return `\\${name}${bounds}${inBrackets(body)}`;
    };
  }
}

function installLists(): void {
  List.prototype.printLatex = function () {
    return `\\left[${commaList(this.args)}\\right]`;
  };
  Range.prototype.printLatex = function () {
    return `\\left[${commaList(this.beginning.args)} ... ${commaList(this.end.args)}\\right]`;
  };
  ListAccess.prototype.printLatex = function () {
    return `${inBrackets(this.list)}\\left[${this.index.printLatex()}\\right]`;
  };
  OrderedPair.prototype.printLatex = function () {
    return listInBrackets(this.args);
  };
}

/** A call; roots and logarithms with a base have a form of their own. */
function printCall(symbol: string, args: readonly Expression[], primes = ''): string {
  const [first, second] = args;
  if (symbol === 'sqrt' && args.length === 1 && !primes) return `\\sqrt{${first.printLatex()}}`;
  if (symbol === 'nthroot' && args.length === 2 && !primes) {
    return `\\sqrt[${second.printLatex()}]{${first.printLatex()}}`;
  }
  if (symbol === 'logbase' && args.length === 2) {
    return `\\log_{${second.printLatex()}}${primes}${inBrackets(first)}`;
  }
  return `${identifierToLatex(symbol)}${primes}${listInBrackets(args)}`;
}

/** Two comparisons that share their middle, as in a < x < b. */
function printChain(this: And): string {
  const [first, second] = this.args;
  const isChain =
    first instanceof BaseComparator &&
    second instanceof BaseComparator &&
    first.args[1].printLatex() === second.args[0].printLatex();
  if (!isChain) throw new Error('Not implemented');
  const start = `${inBrackets(first.args[0])}${operators[first.getOperator()]}`;
  const end = `${operators[second.getOperator()]}${inBrackets(second.args[1])}`;
  return `${start}${inBrackets(first.args[1])}${end}`;
}

/** Nested piecewise nodes are one list of parts. */
function printPiecewise(this: Piecewise): string {
  if (isTrue(this.args[0])) return this.args[1].printLatex();
  const parts: string[] = [];
  let rest: Expression = this;
  while (rest instanceof Piecewise && !isTrue(rest.args[0])) {
    const [condition, value, otherwise]: readonly Expression[] = rest.args;
    parts.push(`${condition.printLatex()}: ${value.printLatex()}`);
    rest = otherwise;
  }
  if (rest instanceof Piecewise) parts.push(rest.args[1].printLatex());
  else if (!(rest instanceof Constant && rest.isNaN())) parts.push(rest.printLatex());
  return `\\left\\{${parts.join(', ')}\\right\\}`;
}

function isTrue(condition: Expression): boolean {
  return condition instanceof Constant && condition.asValue() === true;
}

function inBrackets(node: Expression): string {
  return `\\left(${node.printLatex()}\\right)`;
}

function listInBrackets(nodes: readonly Expression[]): string {
  return `\\left(${commaList(nodes)}\\right)`;
}

function commaList(nodes: readonly Expression[]): string {
  return nodes.map((node) => node.printLatex()).join(', ');
}
