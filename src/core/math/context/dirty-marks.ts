/** What changed since the last analysis, and which statements that reaches. */
import { latexToIdentifier } from '#core/lib/label';
import { Regression, Table } from '#parsenodes';
import type { Base, MetaData } from '../parsenode/base';
import type { Policy } from '../policy';

type Statements = ReadonlyMap<string, Base>;

/** For each symbol, the statements that are affected when it changes. */
export type SymbolMap = ReadonlyMap<string, ReadonlySet<string>>;

export interface DirtyMarks {
  ids: Set<string>;
  symbols: Set<string>;
  /** Every statement may use what a regression finds, so one of them makes all analysis start afresh. */
  hasRegression: boolean;
}

export function noDirtyMarks(): DirtyMarks {
  return { ids: new Set(), symbols: new Set(), hasRegression: false };
}

export function buildSymbolToExpressionDirtyMap(statements: Statements, policy: Policy): SymbolMap {
  const map = new Map<string, Set<string>>();
  for (const [id, statement] of statements) {
    for (const symbol of affectingSymbols(statement, policy)) {
      const ids = map.get(symbol);
      if (ids) ids.add(id);
      else map.set(symbol, new Set([id]));
    }
  }
  return map;
}

function* affectingSymbols(statement: Base, policy: Policy): Generator<string> {
  yield* statement.getDependencies();
  yield* statement.getLegalExports(policy);
  const residualVariable = statement.userData?.residualVariable;
  if (statement instanceof Regression && residualVariable)
    yield latexToIdentifier(residualVariable);
  yield* symbolsOfFormulas(statement.metaData);
  if (statement instanceof Table) {
    for (const { header } of statement.columns) yield* symbolsOfFormulas(header.metaData);
  }
}

function* symbolsOfFormulas(metaData: MetaData | undefined): Generator<string> {
  for (const formula of metaData?.extraDepNodes ?? []) yield* formula.getDependencies();
  for (const { assignment, expression } of metaData?.clickableRules ?? []) {
    if (assignment) yield* assignment.getDependencies();
    if (expression) yield* expression.getDependencies();
  }
}

/**
 * All that the marks reach: from a statement to the symbols that it defines, and from a symbol to the
 * statements that use or define it. What a statement merely uses stays clean.
 */
export function getDirtyIdsAndSymbols(
  marks: DirtyMarks,
  symbolMap: SymbolMap,
  statements: Statements,
  policy: Policy,
): DirtyMarks {
  const ids = new Set<string>();
  const symbols = new Set<string>();
  let { hasRegression } = marks;
  const waiting = [...marks.symbols];
  const reach = (id: string) => {
    if (ids.has(id)) return;
    ids.add(id);
    const statement = statements.get(id);
    if (statement instanceof Regression) hasRegression = true;
    if (statement) waiting.push(...statement.getLegalExports(policy));
  };

  for (const id of marks.ids) reach(id);
  for (let symbol = waiting.pop(); symbol !== undefined; symbol = waiting.pop()) {
    if (symbols.has(symbol)) continue;
    symbols.add(symbol);
    for (const id of symbolMap.get(symbol) ?? []) reach(id);
  }
  return { ids, symbols, hasRegression };
}
