/**
 * What the symbols of a statement mean. Frames are layered: a derived frame sees the bindings of
 * its parent unless it binds the symbol itself, and never changes the parent.
 */
import type { Base } from './parsenode/base';
import type { FunctionEntry } from './parsenode/functionentry';

/** A statement's node, a resolved tree, a constant, a failure, or a built-in function. */
export type Definition = Base | FunctionEntry;

export class SymbolFrame {
  private readonly _definitions = new Map<string, Definition>();

  constructor(private readonly _parent?: SymbolFrame) {}

  get(symbol: string): Definition | undefined {
    for (let frame: SymbolFrame | undefined = this; frame; frame = frame._parent) {
      const definition = frame._definitions.get(symbol);
      if (definition !== undefined) return definition;
    }
    return undefined;
  }

  has(symbol: string): boolean {
    return this.get(symbol) !== undefined;
  }

  /** Whether this frame itself binds the symbol. */
  hasOwn(symbol: string): boolean {
    return this._definitions.has(symbol);
  }

  set(symbol: string, definition: Definition): this {
    this._definitions.set(symbol, definition);
    return this;
  }

  /** Takes the symbol out of this frame; the parent's binding shows again. */
  delete(symbol: string): void {
    this._definitions.delete(symbol);
  }

  derive(): SymbolFrame {
    return new SymbolFrame(this);
  }

  /** The symbols that this frame itself binds, in the order of their first binding. */
  ownSymbols(): string[] {
    return [...this._definitions.keys()];
  }
}
