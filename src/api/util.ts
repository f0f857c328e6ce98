/** What the public objects of all calculators share. */

/** Also for an element of another window. */
export function isElement(value: unknown): value is HTMLElement {
  return (value as Partial<Node> | undefined)?.nodeType === 1;
}

/** The fields of a form give their numbers as texts; an empty one gives none. */
export function readNumber(value: unknown): unknown {
  return typeof value === 'string' ? Number(value.trim() || Number.NaN) : value;
}
