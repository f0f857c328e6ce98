/** The saved document of a graphing calculator, and what its items hand to the evaluation engine. */
import type { ExpressionState, ParsableExpression } from './expression';
import type { FolderState } from './folder';
import type { GraphSettingsState } from './graph-settings';
import type { ImageState, ParsableImage } from './image';
import type { ParsableSimulation, SimulationState } from './simulation';
import type { ParsableTable, TableState } from './table';
import type { TextState } from './text';

/** One saved item. */
export type ItemState =
  ExpressionState | TableState | ImageState | FolderState | TextState | SimulationState;

/** One statement for the evaluation engine. Folders and notes have none. */
export type ParsableState = ParsableExpression | ParsableTable | ParsableImage | ParsableSimulation;

export interface ViewportState {
  xmin: number;
  ymin: number;
  xmax: number;
  ymax: number;
}

export interface GrapherState extends Partial<Omit<GraphSettingsState, 'randomSeed'>> {
  viewport?: ViewportState;
}

export interface ListState {
  /** The items in their order; the members of a folder follow it. */
  list: ItemState[];
}

export interface GraphState {
  /** 9 in memory, 8 in every state that is written or handed out. */
  version: number;
  randomSeed?: string;
  graph: GrapherState;
  expressions: ListState;
}
