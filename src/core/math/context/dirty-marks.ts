/** What changed since the last analysis, and which statements that reaches. */
import { latexToIdentifier } from '#core/lib/label';
import { Regression, Table } from '#parsenodes';
import type { Base, MetaData } from '../parsenode/base';
import type { Policy } from '../policy';
import type { SymbolFrame } from '../symbolframe';

type Statements = ReadonlyMap<string, Base>;

export interface DirtyMarks {
  /** Statements to analyse anew. */
  ids: Set<string>;
  /** Symbols whose definitions change. */
  symbols: Set<string>;
}

export function noDirtyMarks(): DirtyMarks {
  return { ids: new Set(), symbols: new Set() };
}

interface Definitions {
  symbolMap: SymbolMap;
  statements: Statements;
  policy: Policy;
  frame: SymbolFrame;
}

interface Entry {
  statement: Base;
  metaData: MetaData | undefined;
  symbols: ReadonlySet<string>;
}

/**
 * For each symbol, the statements that are affected when it changes. The map is kept from one update to the
 * next, because most changes are to a single statement.
 */
export class SymbolMap {
  private readonly _ids = new Map<string, Set<string>>();
  private readonly _entries = new Map<string, Entry>();
  private _policy: Policy | undefined = undefined;

  update(statements: Statements, policy: Policy): void {
    for (const [id, { statement, metaData }] of this._entries) {
      const isCurrent =
        statement === statements.get(id) &&
        metaData === statement.metaData &&
        policy === this._policy;
      // The analysis of a regression may have named its residuals.
      if (!isCurrent || statement instanceof Regression) this._remove(id);
    }
    this._policy = policy;
    for (const [id, statement] of statements) {
      if (!this._entries.has(id)) this._add(id, statement, policy);
    }
  }

  idsOf(symbol: string): Iterable<string> {
    return this._ids.get(symbol) ?? [];
  }

  private _add(id: string, statement: Base, policy: Policy): void {
    const symbols = new Set(affectingSymbols(statement, policy));
    this._entries.set(id, { statement, metaData: statement.metaData, symbols });
    for (const symbol of symbols) {
      const ids = this._ids.get(symbol);
      if (ids) ids.add(id);
      else this._ids.set(symbol, new Set([id]));
    }
  }

  private _remove(id: string): void {
    for (const symbol of this._entries.get(id)!.symbols) {
      const ids = this._ids.get(symbol)!;
      ids.delete(id);
      if (ids.size === 0) this._ids.delete(symbol);
    }
    this._entries.delete(id);
  }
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
  yield* metaData?.lettersOfAdvice ?? '';
  for (const formula of metaData?.extraDepNodes ?? []) yield* formula.getDependencies();
  for (const { assignment, expression } of metaData?.clickableRules ?? []) {
    if (assignment) yield* assignment.getDependencies();
    if (expression) yield* expression.getDependencies();
  }
}

/**
 * All that the marks reach: from a symbol to the statements that use or define it, and from there to the
 * symbols that they define. What a statement merely uses stays clean.
 */
export function getDirtyIdsAndSymbols(
  { symbolMap, statements, policy, frame }: Definitions,
  marks: DirtyMarks,
): DirtyMarks {
  const ids = new Set(marks.ids);
  const symbols = new Set<string>();
  const redefined = new Set<string>();
  const waiting = [...marks.symbols];
  for (let symbol = waiting.pop(); symbol !== undefined; symbol = waiting.pop()) {
    if (symbols.has(symbol)) continue;
    symbols.add(symbol);
    for (const id of symbolMap.idsOf(symbol)) {
      ids.add(id);
      const statement = statements.get(id)!;
      // Where only a style follows the symbol, the definition holds.
      const isStyled = !statement.dependsOn(symbol) && isSettled(statement, policy, frame);
      if (isStyled || redefined.has(id)) continue;
      redefined.add(id);
      waiting.push(...statement.getLegalExports(policy));
    }
  }
  return { ids, symbols };
}

/** Whether its symbols mean what the statement says of them, and nothing else has a part in it. */
export function isSettled(statement: Base, policy: Policy, frame: SymbolFrame): boolean {
  return statement
    .getLegalExports(policy)
    .every((symbol) => frame.getOwn(symbol) === statement && !statement.dependsOn(symbol));
}
