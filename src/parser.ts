/**
 * The door to the math language. Loading it gives the parse nodes all their operations, so every
 * user of the language takes `parse` from here.
 */
import { install as constantCollapsedCopy } from '#core/math/features/constantcollapsedcopy';
import { install as elementAt } from '#core/math/features/elementAt';
import { install as getConcreteTree } from '#core/math/features/getConcreteTree';
import { install as getDefaultDragMode } from '#core/math/features/getDefaultDragMode';
import { install as getGraphMode } from '#core/math/features/getgraphmode';
import { install as getMoveStrategy } from '#core/math/features/getMoveStrategy';
import { install as getValueType } from '#core/math/features/getValueType';
import { install as scalarEvalExpression } from '#core/math/features/scalarEvalExpression';
import { install as statistics } from '#core/math/features/statistics';
import { install as tableError } from '#core/math/features/tableerror';
import { install as typeCheck } from '#core/math/features/typeCheck';

export { type ParseOptions, parse } from '#core/math/baseparser';

/** A later feature may replace an operation of an earlier one. */
const features = [
  getConcreteTree,
  getValueType,
  typeCheck,
  scalarEvalExpression,
  constantCollapsedCopy,
  getGraphMode,
  getMoveStrategy,
  getDefaultDragMode,
  tableError,
  elementAt,
  statistics,
];

for (const install of features) install();
