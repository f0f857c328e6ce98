/**
 * Resolution of the functions that draw from lists, reorder or join them. The random ones get their
 * seed as first argument: the same seed always gives the same numbers.
 */
import {
  Broadcast,
  BuiltInFunction,
  Constant,
  Distribution,
  type Expression,
  ExtendSeed,
  List,
} from '#parsenodes';
import { BuiltIn } from '../../builtin';
import * as errors from '../../errormsg';
import { maxDescendants } from '../../parsenode/expression';

export function install(): void {
  const { random, shuffle, sort, join, uniformdist } = BuiltInFunction;

  random.prototype._getConcreteTree = function (policy, frame) {
    const [callSeed, ...given] = this.args;
    const hasSource = given[0] instanceof Distribution || given[0] instanceof List;
    const args = hasSource || given.length > 2 ? given : [new uniformdist([]), ...given];
    this.typeCheck(policy, args);
    const [source, count, userSeed] = args as [Distribution | List, Expression?, Expression?];
    const countSymbols = count?.getDependencies() ?? [];
    if (countSymbols.length > 0) throw errors.variableSampleSize(countSymbols);
    const seed = extendSeed(callSeed, userSeed);
    if (!count) return source.sample([seed]).getConcreteTree(policy, frame);

    return new List(
      Array.from({ length: sampleSize(Number(count.asValue())) }, (_, index) => {
        const sampleSeed = new ExtendSeed('lc', [seed, new Constant(index)]);
        return source.sample([sampleSeed]).getConcreteTree(policy, frame);
      }),
    );
  };

  shuffle.prototype._getConcreteTree = function (policy) {
    const [callSeed, ...args] = this.args;
    this.typeCheck(policy, args);
    const [list, userSeed] = args;
    const extendedSeed = extendSeed(callSeed, userSeed);
    // In a sum each term has a seed of its own, but the order must be known now.
    const symbols = extendedSeed.getDependencies();
    if (symbols.length > 0) throw errors.variableSeed(symbols);
    const seed = extendedSeed.asValue() as string;
    if (list instanceof List) {
      // The list may belong to a definition: only a copy is shuffled.
      const elements = [...list.args];
      BuiltIn.shuffle(seed, elements);
      return new List(elements);
    }
    if (list instanceof Broadcast) return reorder(list, BuiltIn.randomPerm(seed, list.length));
    throw errors.parseError();
  };

  sort.prototype._getConcreteTree = function (policy) {
    const args = this.args.length === 1 ? [this.args[0], this.args[0]] : this.args;
    this.typeCheck(policy, args);
    const [list, keys] = args;
    const [variable] = keys.getDependencies();
    if (variable !== undefined) throw errors.functionFreeVariable(this._errorSymbol, variable);
    if (!(keys instanceof List)) throw errors.parseError();
    const positions = BuiltIn.sortPerm(keys.asValue() as number[]);
    if (list instanceof List || list instanceof Broadcast) {
      return reorder(
        list,
        positions.filter((position) => position < list.length),
      );
    }
    throw errors.parseError();
  };

  join.prototype._getConcreteTree = function (policy) {
    this.typeCheck(policy, this.args);
    return new List(
      this.args.flatMap((arg) => {
        if (arg instanceof Broadcast) return arg.asList(policy).args;
        return arg instanceof List ? arg.args : [arg];
      }),
    );
  };
}

function extendSeed(seed: Expression, userSeed: Expression | undefined): Expression {
  if (!userSeed) return seed;
  const symbols = userSeed.getDependencies();
  if (symbols.length > 0) throw errors.variableSeed(symbols);
  return new ExtendSeed('us', [seed, userSeed]);
}

function sampleSize(count: number): number {
  if (count < 1) throw errors.badSampleSize();
  // No list can be that long: refuse it before anything is drawn.
  if (Math.round(count) > maxDescendants) throw errors.deeplyNested();
  return Math.round(count) || 0;
}

/** The elements at these positions. The lists of a broadcast keep their pairing. */
function reorder(list: List | Broadcast, positions: readonly number[]): Expression {
  const pick = ({ args }: List) => new List(positions.map((position) => args[position]));
  if (list instanceof List) return pick(list);
  return list.copyWithArgs([list._expression, ...list._lists.map(pick)]);
}
