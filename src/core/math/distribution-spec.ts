/** Calls of a distribution or a statistical plot that a whole statement consists of. */
import { Assignment, Expression, FunctionCall } from '#parsenodes';
import { parse } from './baseparser';
import type { Base } from './parsenode/base';
import type { Span } from './parser/input-span';

interface Spec {
  type: 'distribution' | 'visualization';
  symbol: string;
  /** The names of the parameters, in the order of the arguments. */
  params: readonly string[];
  /** What an empty argument stands for, one entry a parameter. */
  defaults?: readonly (string | undefined)[];
  /** Only of distributions. */
  discrete?: boolean;
}

export interface FunctionSpec extends Spec {
  /** The stretch of the input that the call covers. */
  span: Span | undefined;
  /** The text of each argument, by the name of its parameter; empty where it is missing. */
  values: Record<string, string>;
}

function distribution(
  symbol: string,
  discrete: boolean,
  params: string[],
  defaults?: Spec['defaults'],
): Spec {
  return { type: 'distribution', symbol, params, defaults, discrete };
}

/** By the name of the function. */
export const DistributionParameterDefaultsMap: ReadonlyMap<string, Spec> = new Map(
  [
    distribution('normaldist', false, ['mean', 'stdev'], ['0', '1']),
    distribution('tdist', false, ['dof']),
    distribution('binomialdist', true, ['trials', 'probsuccess'], [undefined, '0.5']),
    distribution('poissondist', true, ['mean']),
    distribution('uniformdist', false, ['min', 'max'], ['0', '1']),
  ].map((spec) => [spec.symbol, spec]),
);

function binned(symbol: string): Spec {
  const params = ['data', 'binwidth'];
  return { type: 'visualization', symbol, params, defaults: [undefined, '1'] };
}

/** By the type of the node. */
const visualizations: ReadonlyMap<string, Spec> = new Map<string, Spec>([
  ['Histogram', binned('histogram')],
  ['DotPlot', binned('dotplot')],
  ['BoxPlot', { type: 'visualization', symbol: 'boxplot', params: ['data'] }],
]);

/** The call that a statement consists of. A distribution may also be assigned to a name. */
export function getFunctionSpecFromTree(tree: Base): FunctionSpec | undefined {
  const call = tree instanceof Assignment ? tree._expression : tree;
  const spec =
    call instanceof FunctionCall
      ? DistributionParameterDefaultsMap.get(call._symbol)
      : visualizations.get(tree.type);
  if (!spec || !(call instanceof Expression)) return undefined;
  const values = spec.params.map((name, index) => [name, call.args[index]?.getInputString() ?? '']);
  return { ...spec, span: call.getInputSpan(), values: Object.fromEntries(values) };
}

export function parseToplevelFunction(latex: string): FunctionSpec | undefined {
  return getFunctionSpecFromTree(parse(latex, { trailingComma: true }));
}
