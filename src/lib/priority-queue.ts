/**
 * A queue that gives its smallest item first, kept as a binary heap: the children of the item at i
 * are at 2i + 1 and 2i + 2. Equal items leave in any order.
 */
export class PriorityQueue<T> {
  private _data: T[] = [];

  /** The comparison is below 0 when its first item leaves first. */
  constructor(readonly comparator: (a: T, b: T) => number) {}

  queue(item: T) {
    const data = this._data;
    let index = data.length;
    while (index > 0) {
      const parent = (index - 1) >> 1;
      if (this.comparator(item, data[parent]) >= 0) break;
      data[index] = data[parent];
      index = parent;
    }
    data[index] = item;
  }

  dequeue(): T | undefined {
    const data = this._data;
    const first = data[0];
    const last = data.pop();
    if (last !== undefined && data.length > 0) this._sink(last);
    return first;
  }

  peek(): T | undefined {
    return this._data[0];
  }

  size(): number {
    return this._data.length;
  }

  clear() {
    this._data = [];
  }

  /** Puts the item in place of the first one and lets it down to where it belongs. */
  private _sink(item: T) {
    const data = this._data;
    let index = 0;
    for (;;) {
      let child = 2 * index + 1;
      if (child >= data.length) break;
      if (child + 1 < data.length && this.comparator(data[child + 1], data[child]) < 0) child++;
      if (this.comparator(data[child], item) >= 0) break;
      data[index] = data[child];
      index = child;
    }
    data[index] = item;
  }
}
