/** The view library beside a library with a virtual page, both showing the same list of rows. */
import { h, render } from 'preact';
import { Class, For, mountToNode } from '#lmrview';
import type { BenchLine } from './bench';

/**
 * Shows equal lists with `#lmrview` and with Preact and times the update after one label changes
 * or the order is reversed. Each side has its own array and host and is mounted at load, so the
 * timed work is a change to the data followed by that side's update. Our templates read the data
 * through functions, while Preact is handed a newly built tree.
 */
interface Row {
  id: number;
  label: string;
}

const rowCount = 1000;

function makeRows(): Row[] {
  return Array.from({ length: rowCount }, (_, id) => ({ id, label: `row ${id}` }));
}

let ourRows = makeRows();
const selected = 0;

class RowView extends Class<{ id: () => number }> {
  private _row!: Row;

  override init() {
    // An id equals its index just in the initial order, so this lookup relies on running before
    // the first reversal. The view then keeps the object, which is why labels are changed in
    // place.
    this._row = ourRows[this.props.id()];
  }

  template() {
    const row = this._row;
    return (
      <li class={() => ({ row: true, selected: row.id === selected })}>
        <b>{() => row.id}</b>
        <span title={() => row.label}>{() => row.label}</span>
      </li>
    );
  }
}

class ListView extends Class {
  template() {
    return (
      <For each={() => ourRows} key={(row) => row.id}>
        <ul>{(row: Row) => <RowView id={row.id} />}</ul>
      </For>
    );
  }
}

let theirRows = makeRows();

function TheirRow({ row }: { row: Row }) {
  return h(
    'li',
    { class: row.id === selected ? 'row selected' : 'row' },
    h('b', null, row.id),
    h('span', { title: row.label }, row.label),
  );
}

function TheirList({ rows }: { rows: Row[] }) {
  return h(
    'ul',
    null,
    rows.map((row) => h(TheirRow, { key: row.id, row })),
  );
}

const ourHost = document.body.appendChild(document.createElement('div'));
const theirHost = document.body.appendChild(document.createElement('div'));
const ourList = mountToNode(ListView, ourHost);
const updateTheirs = () => render(h(TheirList, { rows: theirRows }), theirHost);
updateTheirs();

let changes = 0;

/** The clock of the page is coarse: one round does the work several times. */
function repeat(times: number, work: () => void) {
  return () => {
    for (let i = 0; i < times; i++) work();
  };
}

function changeOne(rows: Row[]): void {
  changes++;
  // 7 shares no factor with 1,000, so 1,000 changes in a row reach each index once: 7, 14, 21 and
  // so on. The count in the label makes it differ from the old one.
  rows[(changes * 7) % rowCount].label = `change ${changes}`;
}

export const lines: BenchLine[] = [
  {
    name: 'views: 1,000 rows, one changed',
    limit: 0.5,
    ours: repeat(20, () => {
      changeOne(ourRows);
      ourList.update();
    }),
    peer: repeat(20, () => {
      changeOne(theirRows);
      updateTheirs();
    }),
  },
  {
    name: 'views: 1,000 rows reversed',
    limit: 1,
    ours: repeat(4, () => {
      // The copy holds the same row objects, so keys still match. Four reversals bring back the
      // order in which the round began.
      ourRows = [...ourRows].reverse();
      ourList.update();
    }),
    peer: repeat(4, () => {
      theirRows = [...theirRows].reverse();
      updateTheirs();
    }),
  },
];
