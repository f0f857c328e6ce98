/**
 * The root of all parse nodes, and the node of a failure that the user is told of.
 *
 * The classes hold fields, flags and the bookkeeping of symbols. What can be done with a tree is
 * installed on them by the modules in `features/`. Nodes are shared between trees and do not change
 * once they are built, apart from what the evaluation context attaches to them.
 */
import type { ParsableState } from '#core/graphing-calc/json/state';
import type { ParsableTableColumn } from '#core/graphing-calc/json/table';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { CompiledFunction, Value } from '../functions';
import { type Span, slice } from '../parser/input-span';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';

type Sent = ParsableState | ParsableTableColumn;
type FieldOf<Item> = Item extends unknown ? keyof Item : never;
type ValueOf<Item, Field> = Item extends unknown
  ? Field extends keyof Item
    ? Item[Field]
    : never
  : never;

/**
 * The item behind a statement, as the page sent it: a field that is no longer sent cannot be read.
 * Basic calculators and helpers of the host page send little more than the text.
 */
export type UserData = { id: string } & {
  [Field in FieldOf<Sent>]?: ValueOf<Sent, Field>;
};

/** The side formulas of a statement. The evaluation context adds the fields. */
// biome-ignore lint/suspicious/noEmptyInterface: other modules add the fields.
export interface MetaData {}

/** Lists of symbols are replaced, never changed, so that many nodes can share one. */
export type Symbols = readonly string[];
export const none: Symbols = [];

/** Both lists without duplicates, in the order of first appearance. */
export function union(list: Symbols, more: Symbols): Symbols {
  if (more.length === 0 || list === more) return list;
  if (list.length === 0) return more;
  let result: string[] | undefined;
  for (const symbol of more) {
    if (!list.includes(symbol)) {
      result ??= [...list];
      result.push(symbol);
    }
  }
  return result ?? list;
}

let tmpCounter = 0;

export class Base {
  /** The free symbols that the node reads. */
  _dependencies: Symbols;
  /** The symbols bound inside the node, such as the index of a sum. */
  _dummyDependencies: Symbols;
  /** The symbols that the node defines. */
  _exports: Symbols;
  /** The stretch of the user's input that the node was made from. */
  _inputSpan?: Span;
  userData?: UserData;
  metaData?: MetaData;

  constructor(dependencies = none, dummyDependencies = none) {
    this._dependencies = dependencies;
    this._dummyDependencies = dummyDependencies;
    this._exports = none;
    this.__cachedConcreteTree = undefined;
  }

  /** The name of the class. Loading `parser.ts` gives it to each. */
  get type(): string {
    return 'Base';
  }

  get isError(): boolean {
    return false;
  }
  get isConstant(): boolean {
    return false;
  }
  get is_mixed_number(): boolean {
    return false;
  }
  get isFreeVariable(): boolean {
    return false;
  }
  get isList(): boolean {
    return false;
  }
  get isBroadcast(): boolean {
    return false;
  }
  get isMovablePoint(): boolean {
    return false;
  }
  get isString(): boolean {
    return false;
  }
  get isFunction(): boolean {
    return false;
  }
  get isImage(): boolean {
    return false;
  }
  get isSimulation(): boolean {
    return false;
  }
  get isSlider(): boolean {
    return false;
  }
  get isTable(): boolean {
    return false;
  }
  get isRegression(): boolean {
    return false;
  }

  /** The comparison operator, on comparators. */
  get operator(): string | undefined {
    return undefined;
  }

  /** Of two statements that define one symbol, the one with the lower penalty gets it. */
  get exportPenalty(): number {
    return 0;
  }

  /** A symbol that no other node of this thread has and no user can define. */
  tmpVar(): string {
    return `tmp${tmpCounter++}`;
  }

  dependencies(): Symbols {
    return this.getDependencies();
  }

  setInputSpan(span: Span): void {
    this._inputSpan = span;
  }

  getInputSpan(): Span | undefined {
    return this._inputSpan;
  }

  getInputString(): string {
    return this._inputSpan ? slice(this._inputSpan) : '';
  }

  shouldExportAns(): boolean {
    return false;
  }

  /** The symbol under which later lines find the value of this one. */
  getAnsVariable(): Symbols {
    const index = this.userData?.index;
    return index !== undefined && this.shouldExportAns() ? [`ans_${index}`] : none;
  }

  addDependency(symbol: string): void {
    this.addDependencies([symbol]);
  }

  addDependencies(symbols: Symbols): void {
    this._dependencies = union(this._dependencies, symbols);
  }

  addDummyDependency(symbol: string): void {
    this.addDummyDependencies([symbol]);
  }

  addDummyDependencies(symbols: Symbols): void {
    this._dummyDependencies = union(this._dummyDependencies, symbols);
  }

  mergeDependencies(...nodes: Base[]): void {
    for (const node of nodes) {
      this._dependencies = union(this._dependencies, node._dependencies);
      this._dummyDependencies = union(this._dummyDependencies, node._dummyDependencies);
    }
  }

  getDependencies(): Symbols {
    return this._dependencies;
  }

  getDummyDependencies(): Symbols {
    return this._dummyDependencies;
  }

  removeDependency(symbol: string): void {
    if (!this.dependsOn(symbol)) return;
    this._dependencies = this._dependencies.filter((dependency) => dependency !== symbol);
  }

  dependsOn(symbol: string): boolean {
    return this._dependencies.includes(symbol);
  }

  getExports(): Symbols {
    return [...this._exports, ...this.getAnsVariable()];
  }

  getLegalExports(policy: Policy): Symbols {
    return this.getExports().filter((symbol) => !policy.assignmentForbidden(symbol));
  }

  exportsSymbol(symbol: string): boolean {
    return this._exports.includes(symbol);
  }

  /**
   * Publishes the definitions of the node. The first symbol that the frame already knows ends it:
   * that symbol and the later ones stay as they are.
   */
  exportTo(policy: Policy, concreteTree: Base, frame: SymbolFrame): void {
    const isBlocked = concreteTree instanceof ErrorNode && concreteTree.blocksExport;
    for (const symbol of this.getLegalExports(policy)) {
      if (frame.has(symbol)) return;
      frame.set(symbol, isBlocked ? concreteTree : this);
    }
  }

  getOperator(): string {
    return this.operator ?? '=';
  }

  isInequality(): boolean {
    return false;
  }

  isShadeBetween(): boolean {
    return false;
  }

  getAllIds(): string[] {
    return this.userData ? [this.userData.id] : [];
  }

  /** The values to show for a constant, if there are any. */
  getEvaluationInfo(): { val: Value }[] | false {
    return false;
  }

  shouldPromoteToSlider(_policy: Policy): boolean {
    return false;
  }

  /** The symbols for which the user is offered sliders. */
  getSliderVariables(policy: Policy, concreteTree: Base): string[] {
    return policy.sliderVariables(concreteTree.getDependencies());
  }

  /**
   * The node as a function of the parameters, or of its dependencies with "x" first. Only
   * expressions and the nodes that wrap one can be compiled.
   */
  getCompiledFunction<Result = number>(_parameters?: Symbols): Required<CompiledFunction<Result>> {
    throw new Error(`Programming Error: cannot compile a node of type ${this.type}`);
  }

  /** The derivative by the first dependency: call `getCompiledFunction` before, to have "x" first. */
  getCompiledDerivative(): Required<CompiledFunction> {
    return this.takeDerivative(this._dependencies[0] ?? 'x').getCompiledFunction();
  }

  /** The value of a node without free symbols. */
  asValue(): Value | undefined {
    return undefined;
  }
}

/** A failure that the user is told of. The constructors in `errormsg` make them. */
export class ErrorNode extends Base {
  /** Whether the failure keeps its statement from defining its symbols. */
  blocksExport = true;

  /** The message is a plain text where the reader refused malformed input. */
  constructor(readonly _msg: PackedMessage | string) {
    super();
  }

  override get isError(): boolean {
    return true;
  }

  getError(): PackedMessage | string {
    return this._msg;
  }

  /** Names the symbols that caused the failure, so that sliders can be offered for them. */
  setDependencies(symbols: Symbols): this {
    this._dependencies = symbols;
    return this;
  }

  allowExport(): this {
    this.blocksExport = false;
    return this;
  }
}
