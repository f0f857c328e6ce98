/** Finds where new ids can go on from. */

/** Beyond half of the exact whole numbers there might be no room left to count. */
const LIMIT = 2 ** 52;

interface Item {
  id?: string;
  columns?: readonly { id?: string }[];
}

/**
 * The largest whole number among the ids of items and table columns, 0 when there is none. Ids that
 * are more than digits are passed over unless `toNumber` reads them.
 */
export function getLargestId(list: readonly Item[], toNumber = readDigits): number {
  let largest = 0;
  for (const item of list) {
    for (const { id = '' } of [item, ...(item.columns ?? [])]) {
      const number = toNumber(id);
      if (Number.isInteger(number) && number < LIMIT && number > largest) largest = number;
    }
  }
  return largest;
}

function readDigits(id: string): number {
  return /^\d+$/.test(id) ? Number(id) : 0;
}
