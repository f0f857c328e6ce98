/** The page's animation frames, or a timer of about the same pace where there are none. */

export function requestAnimationFrame(callback: (time: number) => void): number {
  return globalThis.requestAnimationFrame
    ? globalThis.requestAnimationFrame(callback)
    : Number(setTimeout(() => callback(performance.now()), 16));
}

export function cancelAnimationFrame(handle: number): void {
  if (globalThis.cancelAnimationFrame) globalThis.cancelAnimationFrame(handle);
  else clearTimeout(handle);
}
