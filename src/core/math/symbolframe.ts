/**
 * What the symbols of a statement mean. Frames are layered: a derived frame sees the bindings of
 * its parent unless it binds the symbol itself, and never changes the parent.
 */
import { type Base, none, type Symbols } from './parsenode/base';
import type { FunctionEntry } from './parsenode/functionentry';

/** A statement's node, a resolved tree, a constant, a failure, or a built-in function. */
export type Definition = Base | FunctionEntry;

/** What a frame held for some symbols, and for all that their definitions lead to. */
export interface LookUps {
  readonly symbols: Symbols;
  readonly definitions: (Definition | undefined)[];
  /** What those definitions look up. */
  readonly below: LookUps[];
}

/** What a frame shares with those derived from it. */
interface History {
  /** Grows with each change of a symbol that was looked up. No other change can matter to anyone. */
  revision: number;
  /** Since this revision began: whoever knows an earlier one looks again. */
  lookedUp: Set<string>;
}

export class SymbolFrame {
  private readonly _definitions = new Map<string, Definition>();
  private readonly _history: History;
  /**
   * Those of the latest revision, by their symbols: many nodes share one list. Held weakly, for a
   * frame that never changes serves new nodes all the time.
   */
  private _lookUps?: WeakMap<Symbols, LookUps>;
  private _lookUpsRevision = 0;

  constructor(
    private readonly _parent?: SymbolFrame,
    /** Whether the frame lives for one call or loop only. */
    readonly isLocal = false,
  ) {
    this._history = _parent?._history ?? { revision: 0, lookedUp: new Set() };
  }

  /** While it stays the same, so does the answer to everything that was looked up. */
  get revision(): number {
    return this._history.revision;
  }

  get(symbol: string): Definition | undefined {
    for (let frame: SymbolFrame | undefined = this; frame; frame = frame._parent) {
      const definition = frame._definitions.get(symbol);
      if (definition !== undefined) return definition;
    }
    return undefined;
  }

  /** The frame without the bindings of calls and loops. */
  global(): SymbolFrame {
    let frame: SymbolFrame = this;
    while (frame.isLocal && frame._parent) frame = frame._parent;
    return frame;
  }

  has(symbol: string): boolean {
    return this.get(symbol) !== undefined;
  }

  /** What this frame itself binds to the symbol. */
  getOwn(symbol: string): Definition | undefined {
    return this._definitions.get(symbol);
  }

  set(symbol: string, definition: Definition): this {
    this._definitions.set(symbol, definition);
    this._noteChange(symbol);
    return this;
  }

  /** Takes the symbol out of this frame; the parent's binding shows again. */
  delete(symbol: string): void {
    this._definitions.delete(symbol);
    this._noteChange(symbol);
  }

  derive(): SymbolFrame {
    return new SymbolFrame(this);
  }

  /** A frame for one call or loop, with the bindings that it adds. It never changes. */
  bind(bindings: Iterable<readonly [string, Definition]>): SymbolFrame {
    const local = new SymbolFrame(this, true);
    for (const [symbol, definition] of bindings) local._definitions.set(symbol, definition);
    return local;
  }

  /** The symbols that this frame itself binds, in the order of their first binding. */
  ownSymbols(): string[] {
    return [...this._definitions.keys()];
  }

  /** Looks up the symbols, those that their definitions look up, and so on. */
  lookUpAll(symbols: Symbols): LookUps {
    if (!this._lookUps || this._lookUpsRevision !== this.revision) {
      this._lookUps = new WeakMap();
      this._lookUpsRevision = this.revision;
    }
    return this._lookUps.get(symbols) ?? this._followDefinitions(symbols, this._lookUps);
  }

  /** Whether this frame holds the same definitions. What calls give to the inner symbols doesn't count. */
  agreesWith(lookUps: LookUps, inner: Symbols = none): boolean {
    const all = new Set([lookUps]);
    for (const found of all) {
      if (!this._holds(found, inner)) return false;
      for (const next of found.below) all.add(next);
    }
    return true;
  }

  private _holds({ symbols, definitions }: LookUps, inner: Symbols): boolean {
    for (let index = 0; index < symbols.length; index++) {
      const symbol = symbols[index];
      this._history.lookedUp.add(symbol);
      const frame = inner.includes(symbol) ? this.global() : this;
      if (frame.get(symbol) !== definitions[index]) return false;
    }
    return true;
  }

  private _followDefinitions(start: Symbols, known: WeakMap<Symbols, LookUps>): LookUps {
    const open: LookUps[] = [];
    const find = (symbols: Symbols): LookUps => {
      let lookUps = known.get(symbols);
      if (!lookUps) {
        lookUps = { symbols, definitions: [], below: [] };
        known.set(symbols, lookUps);
        open.push(lookUps);
      }
      return lookUps;
    };
    const all = find(start);
    for (const { symbols, definitions, below } of open) {
      for (const symbol of symbols) {
        this._history.lookedUp.add(symbol);
        const definition = this.get(symbol);
        definitions.push(definition);
        const keys = definition?.getCacheKeys();
        if (keys && keys.length > 0) below.push(find(keys));
      }
    }
    return all;
  }

  private _noteChange(symbol: string): void {
    if (!this._history.lookedUp.has(symbol)) return;
    this._history.revision++;
    this._history.lookedUp.clear();
  }
}
