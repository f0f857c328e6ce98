/** The saved document of a graphing calculator, and what its items hand to the evaluation engine. */
import type { TextPlace } from '../translation/common';
import * as Expression from './expression';
import * as Folder from './folder';
import type { GraphSettingsState } from './graph-settings';
import * as Image from './image';
import * as Simulation from './simulation';
import * as Table from './table';
import * as Text from './text';

/**
 * The kinds of items, in the order in which users are offered them. Each has a row here for its saved
 * records, and one in the lists of models and views, which the compiler asks for.
 */
export const savedKinds = {
  expression: Expression,
  text: Text,
  table: Table,
  folder: Folder,
  image: Image,
  simulation: Simulation,
};

type SavedKinds = typeof savedKinds;
export type ItemType = keyof SavedKinds;
export const itemTypes = Object.keys(savedKinds) as ItemType[];

/** One saved item. */
export type ItemState = Parameters<SavedKinds[ItemType]['inflateDefaults']>[0];

/** One statement for the evaluation engine. */
export type ParsableState = StatementOf<SavedKinds[ItemType]> & {
  /** The position in the list, set by the model. */
  index?: number;
};
type StatementOf<Kind> = Kind extends { computeParsableState(record: never): infer Statement }
  ? Statement
  : never;

interface SavedKind {
  inflateDefaults(state: ItemState): object;
  /** Folders and notes hold nothing that the engine evaluates. */
  computeParsableState?(record: object): ParsableState;
  /** For translators. */
  texts: TextPlace[];
}

/** States from outside may name a kind that there is not. */
export function findSavedKind(type: unknown): SavedKind | undefined {
  return isItemType(type) ? savedKinds[type] : undefined;
}

export function isItemType(type: unknown): type is ItemType {
  return typeof type === 'string' && Object.hasOwn(savedKinds, type);
}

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
