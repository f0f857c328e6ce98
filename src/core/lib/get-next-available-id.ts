/** The next id for a list whose entries have whole numbers as ids; other ids count as none. */
export function getNextAvailableId(items: readonly { id: string }[]): string {
  const numbers = items.map(({ id }) => Number.parseInt(id, 10)).filter(Number.isFinite);
  return String(1 + Math.max(0, ...numbers));
}
