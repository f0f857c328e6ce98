/** What the steps between two layouts of the saved state share. */

/**
 * A record of an earlier layout, or of a stranger. Nothing is known of its fields: each step reads
 * the few that it changes and copies the others.
 */
// biome-ignore lint/suspicious/noExplicitAny: see above.
export type Old = Record<string, any>;

type ItemRules = Record<string, (item: Old) => Old>;

export const has = (record: Old, field: string): boolean =>
  Object.hasOwn(record, field) && record[field] !== undefined;

/** The record without some of its fields. */
export function without(record: Old, ...fields: string[]): Old {
  return Object.fromEntries(Object.entries(record).filter(([key]) => !fields.includes(key)));
}

export function expectVersion(state: Old, ...accepted: (number | undefined)[]): void {
  if (!accepted.includes(state.version)) throw new Error(`Unexpected version: ${state.version}`);
}

/** A number as a text; what is neither is damage. */
export function toText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

/**
 * Changes the items of the kinds that have a rule and copies those named as unchanged. An item without
 * a type is damage.
 */
export function changeKnownItems(state: Old, rules: ItemRules, unchanged: string[] = []): Old[] {
  const list: Old[] = state.expressions.list.filter((item: Old) => has(item, 'type'));
  return list.map((item) => {
    if (Object.hasOwn(rules, item.type)) return rules[item.type](item);
    if (unchanged.includes(item.type)) return { ...item };
    throw new Error(`Unexpected expression type: ${item.type}`);
  });
}

/** Changes the items of the kinds that have a rule; later layouts pass every other one through. */
export function changeItems(state: Old, rules: ItemRules): Old[] {
  return state.expressions.list.map((item: Old) =>
    Object.hasOwn(rules, item.type) ? rules[item.type](item) : item,
  );
}

/** The record with every text among these fields rewritten. */
export function rewriteTexts(
  record: Old,
  fields: string[],
  rewrite: (text: string) => string,
): Old {
  const changed = fields
    .filter((field) => typeof record[field] === 'string')
    .map((field) => [field, rewrite(record[field])]);
  return { ...record, ...Object.fromEntries(changed) };
}

/** Rewrites every LaTeX text of an expression, a table or an image. */
export function rewriteLatex(rewrite: (text: string) => string): ItemRules {
  const column = (record: Old) => ({
    ...rewriteTexts(record, ['latex'], rewrite),
    ...(Array.isArray(record.values) && {
      values: record.values.map((value) => (typeof value === 'string' ? rewrite(value) : value)),
    }),
  });
  return {
    expression: (item) => rewriteTexts(item, ['latex'], rewrite),
    table: (item) => changeColumns(item, column),
    image: (item) => rewriteTexts(item, ['width', 'height', 'x', 'y'], rewrite),
  };
}

export function changeColumns(table: Old, change: (column: Old) => Old): Old {
  return Array.isArray(table.columns) ? { ...table, columns: table.columns.map(change) } : table;
}

/** A function that writes each of these command names as an operator name; the first that fits wins. */
export function wrapNames(names: string): (text: string) => string {
  const command = new RegExp(`\\\\(${names.split(' ').join('|')})`, 'g');
  return (text) => text.replace(command, '\\operatorname{$1}');
}
