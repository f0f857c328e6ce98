/**
 * Feature: resolution. The concrete tree of a statement is its tree with every name replaced by what
 * the frame says of it: definitions and calls written out, lists walked, types checked and constants
 * computed. All that follows, from analysis to graphing, works on concrete trees.
 *
 * Concrete trees are shared between statements, so nothing changes one. Each node keeps the tree it
 * was resolved to, and gives it again as long as the frame holds the same definitions: a definition
 * is resolved once, however often it is used, and all its users get the identical tree.
 */
import {
  Base,
  Constant,
  Distribution,
  Expression,
  FreeVariable,
  ScalarExpression,
  Seed,
} from '#parsenodes';
import { parseError } from '../errormsg';
import { ErrorNode } from '../parsenode/base';
import { defaultPolicy, type Policy } from '../policy';
import { type LookUps, SymbolFrame } from '../symbolframe';
import { resolveArgs, resolveListAware } from './getConcreteTree/broadcast';
import * as calculus from './getConcreteTree/calculus';
import * as calls from './getConcreteTree/calls';
import * as items from './getConcreteTree/items';
import * as lists from './getConcreteTree/lists';
import * as operators from './getConcreteTree/operators';
import * as plots from './getConcreteTree/plots';
import * as random from './getConcreteTree/random';
import * as reducers from './getConcreteTree/reducers';
import * as sliders from './getConcreteTree/sliders';
import * as statements from './getConcreteTree/statements';

/** What a node was resolved to. */
interface ConcreteTreeRecord {
  value: Base;
  /** Where that was last found to hold. */
  frame: SymbolFrame;
  revision: number;
  /** What it rests on. Without them it holds in its frame only, which is that of a call or loop. */
  lookUps?: LookUps;
}

type Resolve<Tree> = (policy: Policy, frame: SymbolFrame) => Tree;

interface Resolution<Tree> {
  /**
   * The concrete tree. Throws the node of the failure. Constants, and lists and ranges of them, need
   * neither policy nor frame.
   */
  getConcreteTree: (...args: Partial<Parameters<Resolve<Tree>>>) => Tree;
  /** The concrete tree, or the failure. */
  tryGetConcreteTree: Resolve<Tree | ErrorNode>;
  /** How this kind of node is resolved; only `getConcreteTree` asks. */
  _getConcreteTree: Resolve<Tree>;
}

declare module '#core/math/parsenode/base' {
  interface Base extends Resolution<Base> {
    /** Resolved trees meet resolution again, as arguments of calls: they are their own result. */
    __cachedConcreteTree: ConcreteTreeRecord | 'itself' | undefined;
    /** The symbols that resolving the node looks up, without those that its definitions look up. */
    getCacheKeys(): readonly string[];
    isConcreteTreeCacheValid(frame: SymbolFrame): boolean;
  }
  interface ErrorNode {
    getConcreteTree: Resolution<ErrorNode>['getConcreteTree'];
    tryGetConcreteTree: Resolution<ErrorNode>['tryGetConcreteTree'];
    _getConcreteTree: Resolution<ErrorNode>['_getConcreteTree'];
  }
}
declare module '#core/math/parsenode/expression' {
  interface Expression {
    getConcreteTree: Resolution<Expression>['getConcreteTree'];
    tryGetConcreteTree: Resolution<Expression>['tryGetConcreteTree'];
    _getConcreteTree: Resolution<Expression>['_getConcreteTree'];
  }
}

const emptyFrame = new SymbolFrame();

export function install(): void {
  Base.prototype.tryGetConcreteTree = function (policy, frame) {
    try {
      return this.getConcreteTree(policy, frame);
    } catch (error) {
      // Anything else is a broken invariant, or a resolution too deep for the call stack.
      return error instanceof ErrorNode ? error : parseError();
    }
  };
  Base.prototype.getConcreteTree = function (policy = defaultPolicy, frame = emptyFrame) {
    if (this.isConcreteTreeCacheValid(frame)) {
      const cached = this.__cachedConcreteTree as ConcreteTreeRecord | 'itself';
      return cached === 'itself' ? this : cached.value;
    }
    const value = this._getConcreteTree(policy, frame);
    if (value !== this) {
      const lookUps = frame.isLocal ? undefined : frame.lookUpAll(this.getCacheKeys());
      this.__cachedConcreteTree = { value, frame, revision: frame.revision, lookUps };
    }
    // A distribution still has its lists to be walked, by the operation that is asked of it.
    if (value instanceof Expression && !(value instanceof Distribution)) {
      value.__cachedConcreteTree = 'itself';
    }
    return value;
  };
  Base.prototype.getCacheKeys = function () {
    return this.getDependencies();
  };
  Base.prototype.isConcreteTreeCacheValid = function (frame) {
    const cached = this.__cachedConcreteTree;
    if (!cached) return false;
    if (cached === 'itself') return true;
    if (cached.frame === frame && cached.revision === frame.revision) return true;
    if (!cached.lookUps) return false;
    // A function around may have a parameter of the name that a sum or integral gives to its variable.
    const inner = this.getDummyDependencies().filter((symbol) => !cached.value.dependsOn(symbol));
    if (!frame.agreesWith(cached.lookUps, inner)) return false;
    cached.frame = frame;
    cached.revision = frame.revision;
    return true;
  };

  for (const { prototype } of [Constant, Seed, FreeVariable, ErrorNode]) {
    prototype.getConcreteTree = itself;
  }
  Expression.prototype._getConcreteTree = function (policy, frame) {
    const args = resolveArgs(this, policy, frame);
    this.typeCheck(policy, args);
    return this._constantCollapsedCopy(policy, args);
  };
  ScalarExpression.prototype._getConcreteTree = function (policy, frame) {
    return resolveListAware(this, policy, frame);
  };

  operators.install();
  calls.install();
  calculus.install();
  lists.install();
  reducers.install();
  random.install();
  statements.install();
  sliders.install();
  items.install();
  plots.install();
}

function itself<Node>(this: Node): Node {
  return this;
}
