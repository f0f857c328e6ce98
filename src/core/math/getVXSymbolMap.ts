/** Which statement defines which symbol, and what each depends on, for callers outside. */
import { compareIds } from '#core/lib/compare-ids';
import { latexToIdentifier } from '#core/lib/label';
import { Error as ErrorNode, Regression } from '#parsenodes';
import type { Context } from './context';

export interface VXSymbolMap {
  /** The statement that defines a symbol. */
  exportMap: Record<string, string>;
  /** Definitions that give way to others: table columns, residuals and parameters of regressions. */
  weakExportMap: Record<string, string>;
  /** The symbols that a statement depends on; for regressions also those behind definitions. */
  dependencyMap: Record<string, string[]>;
}

export function getVXSymbolMap({ statements, policy }: Context): VXSymbolMap {
  const exportMap: VXSymbolMap['exportMap'] = Object.create(null);
  const weakExportMap: VXSymbolMap['weakExportMap'] = Object.create(null);
  const dependencyMap: VXSymbolMap['dependencyMap'] = Object.create(null);
  const regressions: [id: string, regression: Regression][] = [];

  for (const id of [...statements.keys()].sort(compareIds)) {
    const statement = statements.get(id)!;
    if (statement instanceof ErrorNode) continue;
    dependencyMap[id] = [];
    if (statement instanceof Regression) {
      regressions.push([id, statement]);
      continue;
    }
    const exports = statement.getLegalExports(policy);
    const map = statement.exportPenalty > 0 ? weakExportMap : exportMap;
    for (const symbol of exports) map[symbol] = id;
    const own = new Set([...exports, ...statement.getDummyDependencies()]);
    dependencyMap[id] = statement.getDependencies().filter((symbol) => !own.has(symbol));
  }

  for (const [id, regression] of regressions) {
    const residual = latexToIdentifier(regression.userData?.residualVariable ?? '');
    if (residual !== '') weakExportMap[residual] = id;
    const waiting = [...regression.getDependencies()];
    const seen = new Set<string>();
    for (let symbol = waiting.pop(); symbol !== undefined; symbol = waiting.pop()) {
      if (seen.has(symbol)) continue;
      seen.add(symbol);
      const source = exportMap[symbol] ?? weakExportMap[symbol];
      if (source === undefined) {
        weakExportMap[symbol] = id;
      } else {
        waiting.push(...dependencyMap[source]);
        dependencyMap[id].push(symbol);
      }
    }
  }
  return { exportMap, weakExportMap, dependencyMap };
}
