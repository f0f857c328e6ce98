/** Runs a call at most once in a while: at the end of each pause in which it was asked for. */
export function throttle(callback: () => void, milliseconds: number): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return () => {
    timer ??= setTimeout(() => {
      timer = undefined;
      callback();
    }, milliseconds);
  };
}
