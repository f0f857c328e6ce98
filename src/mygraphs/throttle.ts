/** Runs a call at most once in a while: at the end of each pause in which it was asked for. */
export function throttle(callback: () => void, milliseconds: number): () => void {
  let isWaiting = false;
  return () => {
    if (isWaiting) return;
    isWaiting = true;
    setTimeout(() => {
      isWaiting = false;
      callback();
    }, milliseconds);
  };
}
