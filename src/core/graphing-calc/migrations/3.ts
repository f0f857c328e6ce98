/** From version 2 to 3: the numbers of sliders and domains become LaTeX texts. */

import { isRecord } from '#core/lib/is-record';
import numberToLatex from '#core/lib/number-to-latex';
import { earlyStep, has, type Old } from './old-state';

const sliderFields = ['sliderMax', 'sliderMin', 'sliderInterval'];

export default earlyStep([undefined, 0, 1, 2], 3, { expression: migrateExpression });

function migrateExpression(item: Old): Old {
  const changed = { ...item };
  for (const field of sliderFields) {
    // The converted value goes into the copy; the tests below still read the original item.
    if (Object.hasOwn(item, field)) changed[field] = numberToLatex(item[field]);
  }
  // This has to follow the loop: an interval that is present but undefined counts as missing here,
  // and the empty text replaces what the loop wrote.
  if (has(item, 'sliderMin') && !has(item, 'sliderInterval')) changed.sliderInterval = '';
  if (isRecord(item.domain)) {
    const { max, min } = item.domain;
    // The domain is built anew, so fields other than max and min are dropped.
    changed.domain = { max: numberToLatex(max), min: numberToLatex(min) };
  }
  return changed;
}
