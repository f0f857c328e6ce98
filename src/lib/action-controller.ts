/**
 * A controller that only actions change, one at a time. What an action causes outside, such as events
 * for the host, waits until it has ended: hosts may answer an event with another action.
 */
export abstract class ActionController<Action extends { type: string }, EventName extends string> {
  onEventEmitted?: (name: EventName) => void;

  private _isDispatching = false;
  private _queuedCallbacks: (() => void)[] = [];

  /** Views may pass the function on by itself. */
  dispatch = (action: Action): void => {
    if (this._isDispatching) {
      throw new Error(`Cannot dispatch "${action.type}" in the middle of a dispatch.`);
    }
    this._isDispatching = true;
    try {
      this._handle(action);
    } finally {
      this._isDispatching = false;
    }
    for (let next = this._queuedCallbacks.shift(); next; next = this._queuedCallbacks.shift()) {
      next();
    }
  };

  runAfterDispatch(callback: () => void) {
    this._queuedCallbacks.push(callback);
  }

  enqueueEvent(name: EventName) {
    this.runAfterDispatch(() => this.onEventEmitted?.(name));
  }

  protected abstract _handle(action: Action): void;
}
