/** From version 6 to 7: the domain of a parametric curve gets its own name. */
import { isRecord } from '#core/lib/is-record';
import { changeItems, expectVersion, type Old } from './old-state';

export default function migrateState(state: Old): Old {
  expectVersion(state, 6);
  const list = changeItems(state, { expression: migrateExpression });
  return {
    version: 7,
    graph: state.graph,
    randomSeed: state.randomSeed,
    expressions: { list },
  };
}

function migrateExpression(item: Old): Old {
  if (!isRecord(item.domain)) return item;
  const { domain, ...rest } = item;
  return { ...rest, parametricDomain: { min: domain.min, max: domain.max } };
}
