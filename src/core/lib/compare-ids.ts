/** The order of statements: whole numbers ascending, then the others as they were added. */
export function compareIds(a: string, b: string): number {
  const [first, second] = [a, b].map((id) => (/^(0|[1-9]\d*)$/.test(id) ? Number(id) : Infinity));
  return first === second ? 0 : first - second;
}
