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

/** The given arguments, with the defaults for those missing at the end. */
export function withDefaults<Node>(
  args: readonly Node[],
  {
    _requiredArity,
    _optionalArguments,
  }: { _requiredArity: number; _optionalArguments: readonly Node[] },
): readonly Node[] {
  const optionalGiven = args.length - _requiredArity;
  if (optionalGiven < 0 || optionalGiven >= _optionalArguments.length) return args;
  return [...args, ..._optionalArguments.slice(optionalGiven)];
}
