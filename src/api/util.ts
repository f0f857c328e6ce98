/** What the public objects of all calculators share. */

/** Also for an element of another window. */
export function isElement(value: unknown): value is HTMLElement {
  return (value as Partial<Node> | undefined)?.nodeType === 1;
}
