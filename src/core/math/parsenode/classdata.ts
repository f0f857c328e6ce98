/** Gives every node of a class the same values, without a field in each node. */
export function setClassData<Node extends object>(
  nodeClass: { prototype: Node },
  data: Partial<Node>,
): void {
  for (const [name, value] of Object.entries(data)) {
    Object.defineProperty(nodeClass.prototype, name, { value, configurable: true });
  }
}

/** The `type` text of the nodes of a built-in function. */
export function builtInType(symbol: string): string {
  return `BuiltInFunction['${symbol}']`;
}
