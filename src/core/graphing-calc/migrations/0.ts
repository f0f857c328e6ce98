/** From states without a version to version 0: items get a type, named functions are marked. */
import { earlyTypes, has, type Old, rewriteLatex, without, wrapNames } from './old-state';

/**
 * The order of the names matters, because the first one that fits wins. The longer arccsch stands
 * before arccsc, so its h is not cut off, while \stdevp comes out as \operatorname{stdev}p, the
 * form that cutNames in the step to version 8 looks for.
 */
const rules = rewriteLatex(
  wrapNames(
    'total length mean median quantile stdev stddev stdDev stdevp stddevp stdDevP var variance cov corr ceil floor round abs mod lcm mcm mcd nCr nPr signum sign arcsinh arccosh arctanh arccsch arcsech arccoth arccsc arcsec arccot',
  ),
);
/**
 * A word that is not among these keys gives an undefined mode, which has() counts as missing.
 */
const arrowModes = new Map([
  ['none', 'NONE'],
  ['both', 'BOTH'],
  ['positive', 'POSITIVE'],
]);

export default function migrateState(state: Old): Old {
  const { xAxisArrows = 'none', yAxisArrows = 'none' } = state.graph;
  return {
    version: 0,
    graph: {
      ...without(state.graph, 'xAxisArrows', 'yAxisArrows'),
      xAxisArrowMode: arrowModes.get(xAxisArrows),
      yAxisArrowMode: arrowModes.get(yAxisArrows),
    },
    expressions: { list: state.expressions.list.map(migrateItem) },
  };
}

function migrateItem(item: Old): Old {
  const type = has(item, 'type') ? item.type : impliedType(item);
  if (!earlyTypes.includes(type)) throw new Error(`Invalid item type: '${type}'.`);
  const typed = { ...item, type };
  // Folders and texts pass the check above but have no rule, so they leave with nothing but their
  // type settled.
  return Object.hasOwn(rules, type) ? rules[type](typed) : typed;
}

/** Who writes a list by hand may leave the type out. */
export function impliedType(item: Old): string {
  // The text field is tested first, so an item with both text and columns counts as a text.
  if (has(item, 'text')) return 'text';
  return has(item, 'columns') || has(item, 'headings') ? 'table' : 'expression';
}
