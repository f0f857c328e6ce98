/** The values of a longest strictly increasing subsequence, in order. */
export function findLongestSubsequence(numbers: readonly number[]): number[] {
  /** At n: where the subsequence of n + 1 values ends whose last value is the smallest so far. */
  const ends: number[] = [];
  const previous: (number | undefined)[] = [];
  for (const [position, number] of numbers.entries()) {
    let low = 0;
    let high = ends.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (numbers[ends[middle]] < number) low = middle + 1;
      else high = middle;
    }
    previous.push(ends[low - 1]);
    ends[low] = position;
  }
  const values: number[] = [];
  for (let at = ends.at(-1); at !== undefined; at = previous[at]) values.push(numbers[at]);
  return values.reverse();
}
