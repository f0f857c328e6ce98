/** Resolution of derivatives, integrals, sums and products. */
import { formatSymbol } from '#core/lib/label';
import type { PackedMessage } from '#core/lib/worker-i18n';
import {
  Derivative,
  DummyIndex,
  type Expression,
  FreeVariable,
  FunctionCall,
  FunctionDefinition,
  Identifier,
  Integral,
  Prime,
  Product,
  Sum,
} from '#parsenodes';
import * as errors from '../../errormsg';
import { ErrorNode } from '../../parsenode/base';
import type { SymbolFrame } from '../../symbolframe';
import { prettyPrint, ValueType } from '../../types';
import { applyToLists, resolveListAware } from './broadcast';

export function install(): void {
  Derivative.prototype._getConcreteTree = function (policy, frame) {
    const typed = this._symbol;
    const slopeBy = (variable: string, local: SymbolFrame) => {
      const body = this.args[0].getConcreteTree(policy, local);
      this.typeCheck(policy, [body]);
      return body.takeDerivative(variable);
    };
    // A free letter needs no other name, and definitions around it keep their trees.
    if (!frame.isLocal && !frame.has(typed)) {
      return slopeBy(typed, frame).getConcreteTree(policy, frame);
    }
    const value = new Identifier(typed).getConcreteTree(policy, frame);
    if (value.valueType !== ValueType.Number && value.valueType !== ValueType.ListOfNumber) {
      throw errors.derivativeVariableTypeError(typed, [prettyPrint(value.valueType)]);
    }
    // The body is differentiated with the variable free, whatever its value. Its name is fresh, because
    // the arguments of a function around can hold the typed one.
    const variable = this.tmpVar();
    const local = frame.bind([[typed, new FreeVariable(variable)]]);
    const slope = withTypedName(variable, typed, () => slopeBy(variable, local));
    return slope.substitute(new Map([[variable, value]])).getConcreteTree(policy, frame);
  };

  Prime.prototype._getConcreteTree = function (policy, frame) {
    const { _identifier, _symbol, args } = this.args[0] as FunctionCall;
    const definition = frame.get(_symbol);
    if (!definition) throw errors.functionNotDefined(_symbol);
    const [arg, ...rest] = args;
    if (args.length !== (_symbol === 'logbase' ? 2 : 1)) throw errors.primedFunctionArity();

    const variable = this.tmpVar();
    const call = new FunctionCall(_identifier, [new Identifier(variable), ...rest]);
    const parameter = definition instanceof FunctionDefinition ? definition._argSymbols[0] : 'x';
    let derivative = withTypedName(variable, parameter, () => call.getConcreteTree(policy, frame));
    for (let order = 0; order < this.order; order++) {
      derivative = derivative.takeDerivative(variable).getConcreteTree(policy, frame);
    }
    return derivative.substitute(new Map([[variable, arg]])).getConcreteTree(policy, frame);
  };

  bindVariable(Integral, errors.shadowedIntegrationVariable, errors.badIntegralBoundDependency);
  bindVariable(Sum, errors.shadowedIndex, errors.badSumBoundDependency);
  bindVariable(Product, errors.shadowedIndex, errors.badProductBoundDependency);
}

type ErrorAboutSymbol = (symbol: string) => ErrorNode;

/**
 * Resolves an operator whose first argument is a variable of its own, followed by the two bounds and
 * the body. The variable gets a fresh name, so that a free variable of the same name, which can come
 * into the body through a parameter, stays free.
 */
function bindVariable(
  { prototype }: { prototype: Sum | Product | Integral },
  shadowed: ErrorAboutSymbol,
  badBoundDependency: ErrorAboutSymbol,
): void {
  prototype._getConcreteTree = function (policy, frame): Expression {
    const [variable, lower, upper, body] = this.args;
    if (!(variable instanceof Identifier)) return resolveListAware(this, policy, frame);

    const symbol = variable._symbol;
    // Definitions may use the letter again, but twice in one formula is a slip.
    const isTaken = frame.global().has(symbol) || body.getDummyDependencies().includes(symbol);
    if (isTaken) throw shadowed(symbol);
    const bounds = [lower, upper].map((bound) => {
      const resolved = bound.getConcreteTree(policy, frame);
      // What a definition brings into the bound is not the operator's variable.
      if (bound.dependsOn(symbol) && resolved.dependsOn(symbol)) throw badBoundDependency(symbol);
      return resolved;
    });

    const bound = new DummyIndex(this.tmpVar());
    const local = frame.bind([[symbol, bound]]);
    return withTypedName(bound._symbol, symbol, () => {
      const args = [bound, ...bounds, body.getConcreteTree(policy, local)];
      return applyToLists(this, policy, args, { dummySymbols: [bound._symbol] });
    });
  };
}

/** A failure that names the variable, such as that of [1...n], names it as the user wrote it. */
function withTypedName(fresh: string, typed: string, resolve: () => Expression): Expression {
  try {
    return resolve();
  } catch (error) {
    if (!(error instanceof ErrorNode)) throw error;
    const message = error.getError();
    const vars = typeof message === 'string' ? [] : Object.entries(message.vars ?? {});
    if (!vars.some(([, value]) => value === fresh)) throw error;
    const named = new ErrorNode({
      ...(message as PackedMessage),
      vars: Object.fromEntries(
        vars.map(([name, value]) => [name, value === fresh ? formatSymbol(typed) : value]),
      ),
    });
    // No slider can give the variable a value.
    named.setDependencies(error.getDependencies().filter((symbol) => symbol !== fresh));
    throw error.blocksExport ? named : named.allowExport();
  }
}
