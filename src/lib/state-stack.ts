/** A bounded history of states with a place in it, for undo and redo. */
export default class StateStack<State = unknown> {
  /** The oldest first. */
  private _stack: State[] = [];
  /** The place of the current state; -1 while there is none. */
  private _stackPointer = -1;

  /** Of too many states, the oldest goes, or the one whose place is given. */
  constructor(
    private readonly _sizeLimit = 20,
    private readonly _findSpare: (states: readonly State[]) => number = () => 0,
  ) {}

  clear() {
    this._stack = [];
    this._stackPointer = -1;
  }

  getState(): State | undefined {
    return this._stack[this._stackPointer];
  }

  /** What was undone before can no longer be redone. */
  addState(state: State) {
    this._stack.splice(this._stackPointer + 1, Number.POSITIVE_INFINITY, state);
    if (this._stack.length > this._sizeLimit) this._stack.splice(this._findSpare(this._stack), 1);
    this._stackPointer = this._stack.length - 1;
  }

  /** Puts the state in the place of the current one. */
  replaceState(state: State) {
    this._stackPointer = Math.max(this._stackPointer, 0);
    this._stack.splice(this._stackPointer, Number.POSITIVE_INFINITY, state);
  }

  canUndo(): boolean {
    return this._stackPointer > 0;
  }

  canRedo(): boolean {
    return this._stackPointer < this._stack.length - 1;
  }

  undo() {
    if (this.canUndo()) this._stackPointer--;
  }

  redo() {
    if (this.canRedo()) this._stackPointer++;
  }

  /** The current state and its neighbours as texts. */
  serializeForCrashReport(): { currentState: string; undoState: string; redoState: string } {
    const serialize = (index: number) => {
      try {
        return JSON.stringify(this._stack[index], null, 2) ?? MISSING;
      } catch {
        return MISSING;
      }
    };
    return {
      currentState: serialize(this._stackPointer),
      undoState: serialize(this._stackPointer - 1),
      redoState: serialize(this._stackPointer + 1),
    };
  }
}

const MISSING = '[[could not jsonify]]';
