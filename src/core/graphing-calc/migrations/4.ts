/** From version 3 to 4: style words become style names. */
import { changeColumns, earlyStep, type Old } from './old-state';

const names = new Map<unknown, string>([
  ['point', 'POINT'],
  ['cross', 'CROSS'],
  ['open', 'OPEN'],
  ['normal', 'SOLID'],
  ['dashed', 'DASHED'],
  ['dotted', 'DOTTED'],
]);

/**
 * A style without an entry, such as one that already has its new name, stays as it is; normal
 * becomes SOLID. The record is copied either way.
 */
const restyle = (record: Old) => {
  const style = names.get(record.style);
  return style === undefined ? { ...record } : { ...record, style };
};

export default earlyStep([3], 4, {
  expression: restyle,
  table: (item) => changeColumns(item, restyle),
});
