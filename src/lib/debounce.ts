/** Puts a call off until nobody has asked for it for a while; only the latest request counts. */

export interface Debounced<Arguments extends unknown[]> {
  (...values: Arguments): void;
  /** Drops the waiting call. */
  cancel(): void;
}

export function debounce<Arguments extends unknown[]>(
  callback: (...values: Arguments) => void,
  milliseconds: number,
): Debounced<Arguments> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const request = (...values: Arguments) => {
    clearTimeout(timer);
    timer = setTimeout(() => callback(...values), milliseconds);
  };
  return Object.assign(request, { cancel: () => clearTimeout(timer) });
}
