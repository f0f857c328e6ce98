/** Repairs a state of the present layout: its settings, ids and runs of folder members. */
import deepCopy from '#core/lib/deepCopy';
import { isRecord } from '#core/lib/is-record';
import numberToLatex from '#core/lib/number-to-latex';
import { repairSaved } from '#core/lib/read-saved';
import { SliderLoopMode } from '#core/types/slider-loop-modes';
import { DefaultGraphSettings } from './json/graph-settings';
import type { GraphState } from './json/state';
import { getLargestId } from './largest-id';
import { impliedType } from './migrations/0';
import type { Old } from './migrations/old-state';

const defaultViewport = { xmin: -10, ymin: -10, xmax: 10, ymax: 10 };
const loopModes = Object.keys(SliderLoopMode);
const sliderTexts = ['min', 'max', 'step'];

/** A copy in which no two items or table columns share an id and members follow their folder. */
export function validateState(state: object): GraphState {
  const copy: Old = repairSaved(deepCopy(state) as Old, { randomSeed: '' });
  copy.graph = isRecord(copy.graph) ? repairSaved(copy.graph, DefaultGraphSettings) : {};
  const { viewport } = copy.graph;
  if (isRecord(viewport)) copy.graph.viewport = repairSaved(viewport, defaultViewport);
  const list: Old[] = copy.expressions.list;
  const ids = new IdRegister(list);
  let folder: { idAsRead: string; id: string } | undefined;
  for (const item of list) {
    item.type ??= impliedType(item);
    if (isRecord(item.slider)) repairSlider(item.slider);
    const idAsRead = String(item.id);
    if (item.type === 'folder') {
      item.id = ids.register(item.id);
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
    for (const column of item.columns ?? []) column.id = ids.register(column.id);
    item.id = ids.register(item.id);
  }
  return copy as GraphState;
}

/** Gives out each id once. */
class IdRegister {
  private readonly _used = new Set<string>();
  private _free: number;

  constructor(list: Old[]) {
    this._free = 1 + getLargestId(list, Number.parseFloat);
  }

  /** The id as text, or the next free one when it is missing or taken. */
  register(id: unknown): string {
    let own = String(id ?? this._free++);
    while (this._used.has(own)) own = String(this._free++);
    this._used.add(own);
    return own;
  }
}

function repairSlider(slider: Old) {
  for (const field of sliderTexts) {
    if (typeof slider[field] === 'number') slider[field] = numberToLatex(slider[field]);
  }
  if (slider.loopMode !== undefined && !loopModes.includes(slider.loopMode)) {
    slider.loopMode = SliderLoopMode.LOOP_FORWARD_REVERSE;
  }
}
