/** The values of one longest strictly increasing subsequence, in list order, in n log n steps. */
export function longestIncreasingSubsequence(values: readonly number[]): number[] {
  // ends[k] is the index of the smallest value that ends a run of k + 1 values.
  const ends: number[] = [];
  const predecessors: number[] = [];
  for (let i = 0; i < values.length; i++) {
    const value = values[i];
    let low = 0;
    let high = ends.length;
    if (high > 0 && value > values[ends[high - 1]]) low = high;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (values[ends[middle]] < value) low = middle + 1;
      else high = middle;
    }
    predecessors[i] = low > 0 ? ends[low - 1] : -1;
    ends[low] = i;
  }
  const result: number[] = new Array(ends.length);
  for (let k = ends.length - 1, i = ends[k]; k >= 0; k--, i = predecessors[i])
    result[k] = values[i];
  return result;
}
