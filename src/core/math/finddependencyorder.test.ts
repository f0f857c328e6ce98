/*
 * Defines symbols in conflicting or circular rows and reads the message that the last row then
 * shows. The rows are evaluated together, so each case ends with the row or table whose message
 * matters. The last test leaves messages aside and looks at the order itself, for a table that
 * needs values made from its own columns.
 */
import { expect, test } from 'vitest';
import { unpack } from '#lib/i18n';
import { Context } from './context';
import { evaluate, type Row, statementsOf } from './context/test-calculator';
import { findDependencyOrder } from './finddependencyorder';

function table(id: string, ...headers: string[]): Row {
  const columns = headers.map((latex, index) => ({ id: `${id}-${index}`, latex, values: ['1'] }));
  return { type: 'table', id, columns } as unknown as Row;
}

const twice = (name: string) =>
  `You've defined '${name}' in more than one place. Try deleting some of the definitions of '${name}'.`;
const cycle = (...names: string[]) =>
  `'${names.join("' and '")}' can't be defined in terms of each other.`;

/** The message of the last row, or that of its last column. */
test.for<[Row[], string]>([
  [['a=1', 'a=2', 'a'], twice('a')],
  [['a=b', 'b=a', 'b'], cycle('a', 'b')],
  [['a=b', 'a=2', 'b=a'], twice('a')],
  [['f(x)=g(x)', 'g(x)=x', 'g(x)=f(x)', 'f(1)'], twice('g')],
  [[table('1', 'x_1', 'y_1'), table('2', 'x_1', 'y_1')], twice('y_1')],
  [[table('1', 'x_1', 'y_1'), table('2', 'x_1', 'y_1'), 'y_1+1'], twice('y_1')],
  [[table('1', 'x_1', 'y_1'), table('2', 'x_1', '2x_1')], twice('x_1')],
])('%j: %s', ([rows, message]) => {
  const state = evaluate(rows)[rows.length - 1];
  // A table may carry its errors on the columns instead of the row.
  const error = state.error ?? state.column_data?.at(-1)?.error;
  expect(error && unpack(error, 'en')).toBe(message);
});

test('a table comes again only once for all its deviations', () => {
  const columns = table('1', 'x_1', 'y_1', 'x_1-a', 'y_1-b');
  const context = new Context();
  const statements = statementsOf([columns, 'a=\\max(x_1)', 'b=\\max(y_1)']);
  // Fills context.statements, from which the order is then computed.
  context.processChangeSet({ statements });
  const { resolved } = findDependencyOrder(context.policy, context.statements);
  // Both deviations wait for a and b and share the second visit, so the table stands here twice,
  // not three times.
  expect(resolved).toEqual(['1', '2', '3', '1']);
});
