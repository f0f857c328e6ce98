/** What a frame holds for a function: a built-in class, or the definition that a user wrote. */
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';
import type { Base } from './base';
import type { Expression } from './expression';

/** How a function may be called on the value before a dot, and what its arity errors recommend. */
export interface DotCallRules {
  allowDotCalls?: boolean;
  dotMinArity?: number;
  dotMaxArity?: number;
  dotMinArityUsageExample?: string;
  dotMaxArityUsageExample?: string;
  minArityUsageExample?: string;
  maxArityUsageExample?: string;
}

export interface FunctionEntry extends DotCallRules {
  readonly isFunction: boolean;
  /** The concrete tree of a call with resolved arguments; `name` is the function as typed. */
  getConcreteInvocationTree(
    policy: Policy,
    frame: SymbolFrame,
    args: readonly Expression[],
    name: string,
  ): Base;
  /** The frame's symbols, besides those that a call depends on, which change its concrete tree. */
  getCacheKeys(): readonly string[];
}
