/** Formulas that the engine keeps as texts of the language. */
import { parse } from './baseparser';
import { Expression } from './parsenode/expression';

/** Reads the text at the first call, and gives the same tree ever after. */
export function formula(latex: string): () => Expression {
  let tree: Expression | undefined;
  return () => {
    tree ??= read(latex);
    return tree;
  };
}

function read(latex: string): Expression {
  const tree = parse(latex);
  if (!(tree instanceof Expression)) throw new Error(`Programming Error: ${latex} is no formula`);
  return tree;
}
