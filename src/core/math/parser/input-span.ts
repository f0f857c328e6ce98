/** Stretches of the text being parsed. Positions count UTF-16 code units; `end` is exclusive. */
export interface Span {
  /** The whole text, shared by all its spans. */
  readonly input: string;
  readonly start: number;
  readonly end: number;
}

export function Span(input: string, start: number, end: number): Span {
  return { input, start, end };
}

export function emptySpanAt(input: string, pos: number): Span {
  return Span(input, pos, pos);
}

/** From the start of `a` to the end of `b`. */
export function joinSpans(a: Span, b: Span): Span {
  if (a.input !== b.input) {
    throw new Error('Programming Error: cannot form a span on different inputs');
  }
  return Span(a.input, a.start, b.end);
}

/** The text covered. The span of an empty group may start after its end: that covers nothing. */
export function slice({ input, start, end }: Span): string {
  return end > start ? input.slice(start, end) : '';
}
