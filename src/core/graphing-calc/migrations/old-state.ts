/** What the steps between two layouts of the saved state share. */

/**
 * A record of an earlier layout, or of a stranger. Nothing is known of its fields: each step reads
 * the few that it changes and copies the others.
 */
// biome-ignore lint/suspicious/noExplicitAny: see above.
export type Old = Record<string, any>;

type ItemRules = Record<string, (item: Old) => Old>;
type Step = (state: Old) => Old;

/** The kinds of items before version 7. */
export const earlyTypes = ['expression', 'table', 'image', 'folder', 'text'];

export const has = (record: Old, field: string): boolean =>
  Object.hasOwn(record, field) && record[field] !== undefined;

/** The record without some of its fields. */
export function without(record: Old, ...fields: string[]): Old {
  return Object.fromEntries(Object.entries(record).filter(([key]) => !fields.includes(key)));
}

/**
 * The step to a version up to 6, which changes the items that have a rule. An item without a type is
 * damage, and one of an unknown type stops the step.
 */
export function earlyStep(
  accepted: (number | undefined)[],
  version: number,
  rules: ItemRules,
): Step {
  return (state) => {
    expectVersion(state, accepted);
    const known: Old[] = state.expressions.list.filter((item: Old) => has(item, 'type'));
    for (const { type } of known) {
      if (!earlyTypes.includes(type)) throw new Error(`Unexpected expression type: ${type}`);
    }
    return { version, graph: state.graph, expressions: { list: changeItems(known, rules) } };
  };
}

/** The step from one of the later versions to another. Items of every other type pass through. */
export function lateStep(from: number, version: number, rulesFor: (state: Old) => ItemRules): Step {
  return (state) => {
    expectVersion(state, [from]);
    const list = changeItems(state.expressions.list, rulesFor(state));
    return { version, randomSeed: state.randomSeed, graph: state.graph, expressions: { list } };
  };
}

function expectVersion({ version }: Old, accepted: (number | undefined)[]): void {
  if (!accepted.includes(version)) throw new Error(`Unexpected version: ${version}`);
}

function changeItems(list: Old[], rules: ItemRules): Old[] {
  return list.map((item) => (Object.hasOwn(rules, item.type) ? rules[item.type](item) : item));
}

/** A number as a text; what is neither is damage. */
export function toText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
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
