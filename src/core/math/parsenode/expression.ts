/** The bases of all nodes that have a value. */
import { deeplyNested, parseError } from '../errormsg';
import { noteSource } from '../exactness';
import { type CompiledFunction, closureFunctionWithBuiltIn, type EvalStrings } from '../functions';
import { ValueType } from '../types';
import { Base, none, type Symbols, union } from './base';

/** More nodes than this below one node are refused, so that no walk over a tree runs too deep. */
export const maxDescendants = 10000;

export class Expression extends Base {
  readonly args: readonly Expression[];
  /** Only analysis sets it later, on nodes that stand for something else. */
  valueType: ValueType;
  /** How many nodes the tree has. */
  readonly treeSize: number;

  /** The node depends on the symbols given and on those of its arguments. */
  constructor(args: readonly Expression[], symbols = none) {
    if (!Array.isArray(args)) {
      throw new Error('Argument to expression constructor must be an Array.');
    }
    let dependencies = symbols;
    let dummyDependencies = none;
    let descendants = 0;
    for (const arg of args) {
      dependencies = union(dependencies, arg._dependencies);
      dummyDependencies = union(dummyDependencies, arg._dummyDependencies);
      // Known values are no structure: several lists as long as can be fit into one expression.
      const isData = arg._dependencies.length === 0 && arg.isList;
      descendants += isData ? Math.ceil(arg.treeSize / 10) : (arg.treeSize ?? 0);
    }
    if (descendants > maxDescendants) throw deeplyNested();
    super(dependencies, dummyDependencies);
    this.args = args;
    this.valueType = this._getValueType(args);
    this.treeSize = descendants + 1;
  }

  override shouldExportAns(): boolean {
    return true;
  }

  /** The type of the value. Construction asks for it, before the class has set its own fields. */
  _getValueType(_args: readonly Expression[]): ValueType {
    return ValueType.Any;
  }

  /** A node of the same class, and with the same settings, over other arguments. */
  copyWithArgs(args: readonly Expression[]): Expression {
    return new (this.constructor as typeof Expression)(args);
  }

  /** The code that computes the value. Nodes without it are replaced in concrete trees. */
  getEvalStrings(): EvalStrings {
    throw new Error(`Programming Error: no code for a node of type ${this.type}`);
  }

  override getCompiledFunction<Result = number>(
    parameters: Symbols = this._dependenciesWithXFirst(),
  ): Required<CompiledFunction<Result>> {
    const args = [...parameters];
    try {
      const { statements, expression } = this.getEvalStrings();
      const source = `${statements.join('\n')}\nreturn ${expression};`;
      const fn = closureFunctionWithBuiltIn<Result>(args, source);
      noteSource(fn, this, args);
      return { args, source, fn };
    } catch (error) {
      // The tree, or the code made from it, is too deep for the call stack.
      if (error instanceof RangeError) throw parseError();
      throw error;
    }
  }

  private _dependenciesWithXFirst(): Symbols {
    const index = this._dependencies.indexOf('x');
    if (index > 0) {
      const symbols = [...this._dependencies];
      symbols[index] = symbols[0];
      symbols[0] = 'x';
      this._dependencies = symbols;
    }
    return this._dependencies;
  }
}

/** An expression whose value is computed from the single values of its arguments. */
export class ScalarExpression extends Expression {
  /** Whether its code computes an argument again and again. */
  get isLoop(): boolean {
    return false;
  }

  /** Whether nothing has to be rounded off its value, as that is a whole number or a truth value. */
  get isExact(): boolean {
    return this.valueType === ValueType.Bool;
  }

  override _getValueType(_args: readonly Expression[]): ValueType {
    return ValueType.Number;
  }

  /** The code that combines the code of the arguments. */
  scalarEvalExpression(_operands: string[]): string {
    throw new Error(`Programming Error: no code for a node of type ${this.type}`);
  }

  override getEvalStrings(): EvalStrings {
    const { statements, expressions } = evalStringsOf(this.args);
    return { statements, expression: this.scalarEvalExpression(expressions) };
  }
}

/** The code of several nodes, one after the other. */
export function evalStringsOf(nodes: readonly Expression[]): {
  statements: string[];
  expressions: string[];
} {
  const statements: string[] = [];
  const expressions: string[] = [];
  for (const node of nodes) {
    const code = node.getEvalStrings();
    statements.push(...code.statements);
    expressions.push(code.expression);
  }
  return { statements, expressions };
}
