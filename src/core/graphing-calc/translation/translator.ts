/** Lists the texts that users wrote into a graph, for translators, and puts translations in. */
import deepCopy from '#core/lib/deepCopy';
import { findSavedKind, type GraphState } from '../json/state';
import {
  deserializeTranslationKey,
  findString,
  mutateString,
  serializeTranslationKey,
  type TextPlace,
  type TranslationKey,
} from './common';

/**
 * Applying a map reads the value alone; type and context are there for whoever translates.
 */
export interface Translatable {
  value: string;
  type: TextPlace[1];
  context: string;
}

/** The texts by their translation key. */
export type LocalizationMap = Record<string, Translatable>;

/**
 * The record key is the object's id, which becomes the middle part of its translation keys.
 */
export interface GeometryState {
  objects?: Record<string, { type?: string; [field: string]: unknown }>;
}

type Source =
  { type: 'graph'; graphState: GraphState } | { type: 'geometry'; geometryState: GeometryState };

const settingPlaces: TextPlace[] = [
  ['xAxisLabel', 'string', 'settings-xaxis-label'],
  ['yAxisLabel', 'string', 'settings-yaxis-label'],
];
const objectPlaces: TextPlace[] = [['label', 'string', 'geometry-object-label']];
/**
 * Pictures keep the label place, so a picture with both texts gives two entries, label first.
 */
const imageObjectPlaces: TextPlace[] = [
  ...objectPlaces,
  ['url', 'image', 'geometry-object-image-url'],
];

/**
 * Items that share an id also share keys, so the later text replaces the earlier one here; the
 * finder likewise keeps the last such item.
 */
export function extractLocalizationMap(source: Source): LocalizationMap {
  const texts =
    source.type === 'graph' ? findInGraph(source.graphState) : findInGeometry(source.geometryState);
  return Object.fromEntries(texts);
}

type Entry = [key: string, text: Translatable];

/**
 * A type without a saved kind yields undefined places, which findTexts takes as an empty list, so
 * such items are passed over.
 */
function findInGraph({ graph, expressions }: GraphState): Entry[] {
  const ofItems = expressions.list.flatMap((item) =>
    findTexts(item, findSavedKind(item.type)?.texts, { location: 'expression', id: item.id }),
  );
  return [...ofItems, ...findTexts(graph, settingPlaces, { location: 'settings' })];
}

function findInGeometry({ objects = {} }: GeometryState): Entry[] {
  return Object.entries(objects).flatMap(([id, object]) => {
    const places = object.type === 'image' ? imageObjectPlaces : objectPlaces;
    return findTexts(object, places, { location: 'object', id });
  });
}

function findTexts(
  record: unknown,
  places: TextPlace[] = [],
  owner: Omit<TranslationKey, 'path'>,
): Entry[] {
  // flatMap removes one level of nesting: an empty list drops the place, and the double brackets
  // keep the key and text together as one entry.
  return places.flatMap(([path, type, context]): Entry[] => {
    const value = findString(record, path);
    if (value === undefined) return [];
    return [[serializeTranslationKey({ ...owner, path }), { value, type, context }]];
  });
}

/** A new state with the texts of the map. A text that the state lacks stays away. */
export function applyLocalizationMap<State extends GraphState | GeometryState>(
  state: State,
  map: LocalizationMap,
  type: Source['type'],
): State {
  // The finder must be built from the copy, because mutateString writes into the records that it
  // returns; built from the state, it would change the caller's data.
  const copy = deepCopy(state);
  const find =
    type === 'graph' ? makeFinder(copy as GraphState) : makeObjectFinder(copy as GeometryState);
  for (const [name, { value }] of Object.entries(map)) {
    // A malformed key throws here and ends the whole call, while a well-formed key without a text
    // is skipped by mutateString.
    const key = deserializeTranslationKey(name);
    mutateString(find(key), key.path, value);
  }
  return copy;
}

/** Gives the record that holds the text of a key. */
type Finder = (key: TranslationKey) => unknown;

/**
 * Ids are compared as text, since a key holds text even where the item's id is a number. A missing
 * list gives an empty map.
 */
function makeFinder({ graph, expressions }: GraphState): Finder {
  const items = new Map(expressions?.list?.map((item) => [String(item.id), item]));
  return ({ location, id = '' }) => (location === 'expression' ? items.get(id) : graph);
}

function makeObjectFinder({ objects = {} }: GeometryState): Finder {
  // Looking up in a Map keeps an id such as "constructor" from reaching an inherited member, as
  // plain indexing would.
  const byId = new Map(Object.entries(objects));
  return ({ location, id = '' }) => (location === 'object' ? byId.get(id) : undefined);
}
