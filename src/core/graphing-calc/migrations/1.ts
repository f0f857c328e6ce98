/** From version 0 to 1: the last two hyperbolic functions are marked as operator names. */
import { changeKnownItems, expectVersion, type Old, rewriteLatex, wrapNames } from './old-state';

const rules = rewriteLatex(wrapNames('sech csch'));

export default function migrateState(state: Old): Old {
  expectVersion(state, undefined, 0);
  const list = changeKnownItems(state, rules, ['folder', 'text']);
  return { version: 1, graph: state.graph, expressions: { list } };
}
