/**
 * The keys of dialogs: the handler that came last runs first, and can keep the event from those
 * below it.
 */

export type KeyHandler = (event: KeyboardEvent, stop: () => void) => void;

let handlers: readonly { run: KeyHandler }[] = [];

export const Delegator = {
  /** Returns the function that takes the handler away again. */
  push(handler: KeyHandler): () => void {
    const entry = { run: handler };
    handlers = [...handlers, entry];
    return () => {
      handlers = handlers.filter((other) => other !== entry);
    };
  },

  handleEvent(event: KeyboardEvent): void {
    if (event.defaultPrevented) return;
    let isStopped = false;
    const stop = () => {
      isStopped = true;
    };
    for (const { run } of [...handlers].reverse()) {
      run(event, stop);
      if (isStopped) return;
    }
  },
};

document.addEventListener('keydown', Delegator.handleEvent);
