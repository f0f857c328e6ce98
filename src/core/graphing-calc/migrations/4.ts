/** From version 3 to 4: style words become style names. */
import { changeColumns, changeKnownItems, expectVersion, type Old } from './old-state';

const names = new Map<unknown, string>([
  ['point', 'POINT'],
  ['cross', 'CROSS'],
  ['open', 'OPEN'],
  ['normal', 'SOLID'],
  ['dashed', 'DASHED'],
  ['dotted', 'DOTTED'],
]);

const restyle = (record: Old) => {
  const style = names.get(record.style);
  return style === undefined ? { ...record } : { ...record, style };
};

export default function migrateState(state: Old): Old {
  expectVersion(state, 3);
  const rules = { expression: restyle, table: (item: Old) => changeColumns(item, restyle) };
  const list = changeKnownItems(state, rules, ['image', 'folder', 'text']);
  return { version: 4, graph: state.graph, expressions: { list } };
}
