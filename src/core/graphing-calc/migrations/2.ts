/** From version 1 to 2: the colours of the first palette become those of the present one. */
import { colors } from '#core/lib/color-helpers';
import { changeColumns, earlyStep, type Old } from './old-state';

const present = new Map<unknown, string>([
  ['#C0504D', colors.RED],
  ['#4F81BD', colors.BLUE],
  ['#9BBB59', colors.GREEN],
  ['#8064A2', colors.PURPLE],
  ['#F79646', colors.ORANGE],
  ['#000000', colors.BLACK],
]);

const recolor = (record: Old) => {
  const color = present.get(record.color);
  return color === undefined ? { ...record } : { ...record, color };
};

export default earlyStep([undefined, 0, 1], 2, {
  expression: recolor,
  table: (item) => changeColumns(item, recolor),
});
