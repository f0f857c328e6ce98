/** Writes the numbers of a regression as LaTeX. */
import { truncatedLatexLabel } from '#core/lib/label';
import type { RegressionEvaluation, RegressionStatistics } from './evaluation-state-record';

export type StatisticName = keyof RegressionStatistics;

/** What stands before the numbers, in the order of the rows. */
export const statisticPrefixes: Record<StatisticName, string> = {
  Rsquared: 'R^2=',
  rsquared: 'r^2=',
  r: 'r=',
  RMSE: '\\operatorname{RMSE}=',
};
export const statisticNames = Object.keys(statisticPrefixes) as StatisticName[];

const cutoffs = { smallCutoff: 1e-6, bigCutoff: 1e9 };

export function getRoundedParam({ parameters }: RegressionEvaluation, name: string): string {
  return truncatedLatexLabel(parameters[name], { ...cutoffs, digits: 6 });
}

export function getRoundedStat({ statistics }: RegressionEvaluation, name: StatisticName): string {
  const value = statistics[name] ?? Number.NaN;
  return truncatedLatexLabel(value, { ...cutoffs, digits: 4, zeroCutoff: 1e-15 });
}
