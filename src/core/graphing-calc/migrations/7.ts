/** From version 6 to 7: the domain of a parametric curve gets its own name. */
import { isRecord } from '#core/lib/is-record';
import { lateStep, type Old } from './old-state';

export default lateStep(6, 7, () => ({ expression: migrateExpression }));

function migrateExpression(item: Old): Old {
  if (!isRecord(item.domain)) return item;
  const { domain, ...rest } = item;
  return { ...rest, parametricDomain: { min: domain.min, max: domain.max } };
}
