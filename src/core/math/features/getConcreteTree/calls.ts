/**
 * Resolution of names: variables, calls, and what only looks like a call. Whether `f(2)` calls a
 * function or multiplies is settled here, by what the frame holds for f.
 */
import { latexToIdentifier } from '#core/lib/label';
import {
  Ans,
  BuiltInFunction,
  Constant,
  DotAccess,
  DotAccessExponent,
  Exponent,
  type Expression,
  FreeVariable,
  FunctionCall,
  FunctionDefinition,
  FunctionExponent,
  FunctionFactorial,
  Identifier,
  Multiply,
  OrderedPairAccess,
  SeededFunctionCall,
} from '#parsenodes';
import * as errors from '../../errormsg';
import { ErrorNode } from '../../parsenode/base';
import { isBuiltInFunction } from '../../parsenode/builtinfunction';
import type { FunctionEntry } from '../../parsenode/functionentry';
import type { Policy } from '../../policy';
import type { Definition, SymbolFrame } from '../../symbolframe';
import { isList, prettyPrint, ValueType } from '../../types';
import { resolveArgs } from './broadcast';
import { completeArguments } from './columns';

export function install(): void {
  // A name the frame does not hold becomes a free variable, so `x` in `x+1` stays symbolic instead
  // of failing. Operators such as derivatives and sums rely on this lookup: they bind a fresh
  // variable under the typed name in a derived frame and resolve the body there.
  Identifier.prototype._getConcreteTree = function (policy, frame) {
    const definition = frame.get(this._symbol);
    if (!definition) {
      // The language has the function, but this kind of calculator does not.
      if (isBuiltInFunction(this._symbol)) throw errors.functionUnsupported(typedName(this));
      return new FreeVariable(this._symbol);
    }
    // A function needs arguments to have a value, so its bare name is refused before the
    // definition is resolved as a value.
    if (isFunctionEntry(definition)) throw errors.identifierAsFunction(typedName(this));
    // In the frame of the reference: a definition sees the parameters of a function around it.
    const value = definition.getConcreteTree(policy, frame);
    // A definition can hand back its failure as a node; throwing it keeps the error from becoming
    // an operand of the tree around the name.
    if (value instanceof ErrorNode) throw value;
    return value as Expression;
  };
  Ans.prototype._getConcreteTree = function (policy, frame) {
    // Must come before the identifier lookup, which would turn a missing answer into a free
    // variable instead of an error.
    if (!frame.has(this._symbol)) throw errors.ansUndefined();
    return Identifier.prototype._getConcreteTree.call(this, policy, frame);
  };

  FunctionCall.prototype._getConcreteTree = function (policy, frame) {
    const definition = frame.get(this._symbol);
    // A failed definition is no function entry either, so without this throw the call would go on
    // to be read as a product.
    if (definition instanceof ErrorNode) throw definition;
    const name = this._symbol === 'logbase' ? 'log' : typedName(this._identifier);
    if (!isFunctionEntry(definition)) {
      return resolveImplicitProduct(this, definition, policy, frame, name);
    }
    // The arguments are resolved first, because whether a table column has to be completed to a
    // list depends on the value type of the resolved argument.
    const args = completeArguments(definition, resolveArgs(this, policy, frame), policy, frame);
    return definition.getConcreteInvocationTree(policy, frame, args, name) as Expression;
  };
  // The power belongs to the call if f is a function, and otherwise to the argument alone. With
  // f(x)=x+1, `f(2)^2` is 3^2=9; with f=3 it is 3*2^2=12. The new node is then resolved like typed
  // input, so its call or product gets the usual checks.
  FunctionExponent.prototype._getConcreteTree = function (policy, frame) {
    const [f, arg, exponent] = this.args as [Identifier, Expression, Expression];
    const power = isFunctionEntry(frame.get(f._symbol))
      ? new Exponent([new FunctionCall(f, [arg]), exponent])
      : new Multiply([f, new Exponent([arg, exponent])]);
    return power.getConcreteTree(policy, frame);
  };
  // The same choice as for powers: with f=2, `f(3)!` is 2*3!=12, while for a function the
  // factorial is taken of the result of the call.
  FunctionFactorial.prototype._getConcreteTree = function (policy, frame) {
    const { factorial } = BuiltInFunction;
    const [f, arg] = this.args as [Identifier, Expression];
    const product = isFunctionEntry(frame.get(f._symbol))
      ? new factorial([new FunctionCall(f, [arg])])
      : new Multiply([f, new factorial([arg])]);
    return product.getConcreteTree(policy, frame);
  };

  FunctionDefinition.prototype._getConcreteTree = function (policy, frame) {
    if (this.failure) throw this.failure;
    for (const parameter of this._argSymbols) {
      // A parameter may not share its name with the function or with anything in the frame. The
      // body below is resolved without binding the parameters, so a name already in the frame
      // would be replaced by its value there instead of staying free.
      if (parameter === this._symbol || frame.has(parameter)) {
        throw errors.parameterAlreadyDefined(parameter);
      }
    }
    // A sum in the body may have an index of that name.
    const isIndex = this._expression.getDummyDependencies().includes(this._symbol);
    if (this._expression.dependsOn(this._symbol) && !isIndex) {
      throw errors.selfReferentialFunction(this._symbol);
    }
    return this._expression.getConcreteTree(policy, frame);
  };

  DotAccess.prototype._getConcreteTree = function (policy, frame) {
    const [receiver, member] = this.args;
    // Without parentheses, as in `L.max`, the receiver is the sole argument.
    if (member instanceof Identifier) {
      return resolveDotCall(member, [receiver], policy, frame);
    }
    if (member instanceof SeededFunctionCall) {
      // The seed has to stay in front, so the receiver is put in second place; checkDotCall counts
      // on this order.
      const [seed, ...rest] = member.args;
      return resolveDotCall(member._identifier, [seed, receiver, ...rest], policy, frame);
    }
    if (!(member instanceof FunctionCall)) throw errors.unexpectedSymbol('.');
    // Gives 1 for x, 2 for y and 0 for other names. With P=(2,5), `P.y(3)` is no call but the
    // second coordinate times 3, which is 15.
    const coordinate = ['x', 'y'].indexOf(member._symbol) + 1;
    if (coordinate > 0 && member.args.length === 1) {
      const access = new OrderedPairAccess([receiver, new Constant(coordinate)]);
      return new Multiply([access, member.args[0]]).getConcreteTree(policy, frame);
    }
    return resolveDotCall(member._identifier, [receiver, ...member.args], policy, frame);
  };
  DotAccessExponent.prototype._getConcreteTree = function (policy, frame) {
    const [receiver, member, exponent] = this.args;
    const isProduct =
      member instanceof FunctionCall &&
      member.args.length === 1 &&
      !isFunctionEntry(frame.get(member._symbol));
    const power = isProduct
      ? new Multiply([
          new DotAccess([receiver, member._identifier]),
          new Exponent([member.args[0], exponent]),
        ])
      : new Exponent([new DotAccess([receiver, member]), exponent]);
    return power.getConcreteTree(policy, frame);
  };
}

/** The name as the user wrote it, which can be another one than the symbol. */
function typedName(identifier: Identifier): string {
  return latexToIdentifier(identifier.getInputString());
}

/**
 * An undefined name answers false as well, so callers treat it like a variable.
 */
function isFunctionEntry(definition: Definition | undefined): definition is FunctionEntry {
  return definition?.isFunction === true;
}

/** `a(3)` where a is no function: a times 3. */
function resolveImplicitProduct(
  call: FunctionCall,
  definition: Definition | undefined,
  policy: Policy,
  frame: SymbolFrame,
  name: string,
): Expression {
  const { _symbol, args } = call;
  // A built-in function gets here when the frame has no function for it. Its name must not be
  // taken for a factor, so this is an error whatever the arguments are.
  if (isBuiltInFunction(_symbol)) {
    // The name passed for `logbase` is `log`. Where the frame has `log` itself, calling that
    // unsupported would be misleading, hence the separate message.
    const hasOtherLogarithms = frame.has('ln') && frame.has('log');
    throw _symbol === 'logbase' && hasOtherLogarithms
      ? errors.logbaseUnsupported()
      : errors.functionUnsupported(name);
  }
  const factor = new Identifier(_symbol);
  // The check for a definition comes first, as an undefined name would just resolve to a free
  // variable.
  if (definition && factor.getConcreteTree(policy, frame).valueType === ValueType.Distribution) {
    throw errors.distributionAsFunction(_symbol);
  }
  // A product needs exactly one argument: `a(2,3)` fails with a message that depends on whether a
  // has a definition.
  if (args.length !== 1) {
    throw definition ? errors.variableAsFunction(name) : errors.functionNotDefined(name);
  }
  // An undefined name with one argument ends here too and gives a free variable times the
  // argument.
  return new Multiply([factor, args[0]]).getConcreteTree(policy, frame);
}

/** The call of a function on the value before the dot, which is the first of the arguments. */
function resolveDotCall(
  identifier: Identifier,
  rawArgs: readonly Expression[],
  policy: Policy,
  frame: SymbolFrame,
): Expression {
  const { _symbol } = identifier;
  const name = typedName(identifier);
  // Resolved before the name is looked up, so a failure in the receiver is reported ahead of an
  // unknown function.
  const given = rawArgs.map((arg) => arg.getConcreteTree(policy, frame));
  const entry = frame.get(_symbol);
  if (entry instanceof ErrorNode) throw entry;
  if (!isFunctionEntry(entry)) throw errors.unexpectedSymbol('.');
  // Has to precede the check: in a table heading, the receiver of `y_1.max` is a number until it
  // is completed to the whole column, and checkDotCall would refuse a number.
  const args = completeArguments(entry, given, policy, frame);
  checkDotCall(entry, _symbol, name, args);
  return entry.getConcreteInvocationTree(policy, frame, args, name) as Expression;
}

function checkDotCall(
  entry: FunctionEntry,
  symbol: string,
  name: string,
  args: readonly Expression[],
): void {
  if (!entry.allowDotCalls) throw errors.illegalDotCall(name);

  // Seeded calls have their seed before the receiver, and their rules count the receiver.
  const offset = symbol === 'random' || symbol === 'shuffle' ? 1 : 0;
  const { valueType } = args[offset];
  if (valueType !== ValueType.Distribution && !isList(valueType)) {
    throw errors.dotLHSTypeError(`.${name}`, prettyPrint(valueType));
  }

  // Leaves out the first argument, which is the receiver or, in a seeded call, the seed. `L.max`
  // counts 0, and `L.random(3)`, with the arguments seed, L and 3, counts 2.
  const count = args.length - 1;
  const { dotMinArity = 0, dotMaxArity = Number.POSITIVE_INFINITY } = entry;
  // The offset is taken off again for the message, so that a seeded call is told the number of
  // arguments between its parentheses, without the receiver.
  const refuse = (arity: number, example?: string) =>
    symbol === 'random'
      ? errors.randomArity()
      : errors.wrongArity(`.${name}`, arity - offset, count - offset, example);
  if (count < dotMinArity) throw refuse(dotMinArity, entry.dotMinArityUsageExample);
  if (count > dotMaxArity) throw refuse(dotMaxArity, entry.dotMaxArityUsageExample);
}
