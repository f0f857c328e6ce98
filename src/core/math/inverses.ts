/** The name of the inverse of each trigonometric function: "arcsin" for "sin", and back. */
export const inverses: ReadonlyMap<string, string> = new Map(
  ['sin', 'cos', 'tan', 'cot', 'sec', 'csc']
    .flatMap((name) => [name, `${name}h`])
    .flatMap((name) => [
      [name, `arc${name}`],
      [`arc${name}`, name],
    ]),
);
