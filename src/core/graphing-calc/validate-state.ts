/** Repairs the ids and the runs of folder members in a state of the present layout. */
import deepCopy from '#core/lib/deepCopy';
import { SliderLoopMode } from '#core/types/slider-loop-modes';
import type { GraphState } from './json/state';
import { isRecord, type Old } from './migrations/old-state';

const sliderTexts = ['min', 'max', 'step'];

/** A copy in which no two items or table columns share an id and members follow their folder. */
export function validateState(state: object): GraphState {
  const copy: Old = deepCopy(state);
  const list: Old[] = copy.expressions.list;
  const ids = new IdRegister(list);
  let folder: { idAsRead: string; id: string } | undefined;
  for (const item of list) {
    if (isRecord(item.slider)) repairSlider(item.slider);
    const idAsRead = String(item.id);
    if (item.type === 'folder') {
      item.id = ids.register(idAsRead);
      folder = { idAsRead, id: item.id };
      delete item.folderId;
      continue;
    }
    if (folder && item.folderId !== undefined && String(item.folderId) === folder.idAsRead) {
      item.folderId = folder.id;
    } else {
      if (item.folderId) item.folderId = '';
      folder = undefined;
    }
    if (Array.isArray(item.columns)) {
      for (const column of item.columns) column.id = ids.register(String(column.id));
    }
    item.id = ids.register(idAsRead);
  }
  return copy as GraphState;
}

/** Gives out each id once. */
class IdRegister {
  private readonly _used = new Set<string>();
  private _free: number;

  constructor(list: Old[]) {
    const ids = list.flatMap((item) => [item, ...(item.columns ?? [])]).map(({ id }) => id);
    const numbers = ids.map((id) => Number.parseFloat(id)).filter(Number.isSafeInteger);
    this._free = 1 + numbers.reduce((largest, id) => Math.max(largest, id), 0);
  }

  /** The id itself, or the next free one when it is taken. */
  register(id: string): string {
    const own = this._used.has(id) ? String(this._free++) : id;
    this._used.add(own);
    return own;
  }
}

function repairSlider(slider: Old) {
  for (const field of sliderTexts) {
    if (typeof slider[field] === 'number') slider[field] = String(slider[field]);
  }
  if (slider.loopMode !== undefined && !Object.hasOwn(SliderLoopMode, slider.loopMode)) {
    slider.loopMode = SliderLoopMode.LOOP_FORWARD_REVERSE;
  }
}
