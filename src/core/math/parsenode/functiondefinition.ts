import { tooManyCalls, wrongArity } from '../errormsg';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import { Base, type ErrorNode, type Symbols } from './base';
import { Equation } from './equation';
import type { Expression } from './expression';
import { FreeVariable } from './freevariable';
import { FunctionCall } from './functioncall';
import { Identifier } from './identifier';

/**
 * How many calls may be written out for one call. More take seconds, and when each definition calls the
 * one before twice, the next takes double the time.
 */
const MOST_CALLS = 40_000;
let calls = 0;
let depth = 0;

/** The definition of a function by the user, which frames also hold for the function. */
export class FunctionDefinition extends Base {
  readonly _symbol: string;
  readonly _argSymbols: Symbols;
  readonly _expression: Expression;

  constructor(
    identifier: Identifier,
    parameters: readonly Identifier[],
    expression: Expression,
    /** What is wrong with the parameters, so that f stays a function in f(time)=2time. */
    readonly failure?: ErrorNode,
  ) {
    super();
    this._symbol = identifier._symbol;
    this._argSymbols = parameters.map((parameter) => parameter._symbol);
    this._exports = [this._symbol];
    this._expression = expression;
    this.addDependencies(this._argSymbols);
    this.addDummyDependencies(this._argSymbols);
    this.mergeDependencies(expression);
  }

  override get isFunction(): boolean {
    return true;
  }

  /** The body with the arguments in place of the parameters. */
  getConcreteInvocationTree(
    policy: Policy,
    frame: SymbolFrame,
    args: readonly Expression[],
    name: string,
  ): Base {
    const arity = this._argSymbols.length;
    if (args.length !== arity) throw wrongArity(name, arity, args.length);
    const bindings = this._argSymbols
      .map((symbol, index) => [symbol, args[index]] as const)
      .filter(([symbol, arg]) => !isMeaning(frame, symbol, arg));
    const local = bindings.length > 0 ? frame.bind(bindings) : frame;
    if (depth === 0) calls = 0;
    if (++calls > MOST_CALLS) throw tooManyCalls();
    depth++;
    try {
      return this._expression.getConcreteTree(policy, local);
    } finally {
      depth--;
    }
  }

  override getSliderVariables(policy: Policy, concreteTree: Base): string[] {
    return super
      .getSliderVariables(policy, concreteTree)
      .filter((symbol) => !this._argSymbols.includes(symbol));
  }

  asEquation(): Equation {
    const parameters = this._argSymbols.map((symbol) => new Identifier(symbol));
    const equation = new Equation(new FunctionCall(this._symbol, parameters), this._expression);
    equation.userData = this.userData;
    equation.metaData = this.metaData;
    return equation;
  }
}

/**
 * Whether the symbol stands for the node already. In the definition of g(x) a call of f(x) then takes
 * the body of f as it was resolved before: long chains of functions would take ages otherwise.
 */
function isMeaning(frame: SymbolFrame, symbol: string, node: Expression): boolean {
  const definition = frame.get(symbol);
  if (definition) return definition === node;
  return node instanceof FreeVariable && node._symbol === symbol;
}
