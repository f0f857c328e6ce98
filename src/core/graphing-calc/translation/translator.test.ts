/*
 * Runs the translation functions on small states built in memory. Texts are extracted to a map of
 * keys, changed there, applied to the state and, for a whole graph, extracted again to show that
 * both directions agree. Other cases feed in well-formed keys that lead to no text, and malformed
 * keys, which must throw.
 */
import { expect, test } from 'vitest';
import type { GraphState } from '../json/state';
import { deserializeTranslationKey } from './common';
import { applyLocalizationMap, extractLocalizationMap, type LocalizationMap } from './translator';

/**
 * The cast lets a test give just the fields that the translator reads.
 */
const makeState = (list: object[], graph: object) =>
  ({ graph, expressions: { list } }) as GraphState;

test('every text of a graph is listed, and its translation comes back to its place', () => {
  const info = { description: 'a dot', hoveredImage: 'h.png' };
  // The ids are chosen to strain the keys: "a:b" holds the separator itself, and "__proto__" would
  // misbehave as a plain record key.
  const graphState = makeState(
    [
      { type: 'expression', id: 'a:b', label: 'speed', clickableInfo: info },
      { type: 'expression', id: '2', label: '' },
      { type: 'image', id: '__proto__', image_url: 'i.png', clickableInfo: info },
      { type: 'text', id: '4', text: 'note' },
      { type: 'folder', id: '5', title: 'folder' },
      { type: 'simulation', id: '6', clickableInfo: info },
    ],
    { xAxisLabel: 'time', yAxisLabel: '' },
  );
  const map = extractLocalizationMap({ type: 'graph', graphState });
  // Comparing entries also fixes their order, items in list order and then settings. Empty texts
  // are missing, as is the hoveredImage of the expression, since the places depend on the item's
  // type.
  expect(Object.entries(map).map(([key, { value, type }]) => [key, value, type])).toEqual([
    ['expression:a:b:label', 'speed', 'interpolated-string'],
    ['expression:a:b:clickableInfo.description', 'a dot', 'string'],
    ['expression:__proto__:image_url', 'i.png', 'image'],
    ['expression:__proto__:clickableInfo.description', 'a dot', 'string'],
    ['expression:__proto__:clickableInfo.hoveredImage', 'h.png', 'image'],
    ['expression:4:text', 'note', 'string'],
    ['expression:5:title', 'folder', 'string'],
    ['settings:xAxisLabel', 'time', 'string'],
  ]);
  const before = structuredClone(graphState);
  // The three items share one info object, so the round trip also needs the copy to give each its
  // own.
  for (const text of Object.values(map)) text.value += '!';
  const translated = applyLocalizationMap(graphState, map, 'graph');
  expect(extractLocalizationMap({ type: 'graph', graphState: translated })).toEqual(map);
  expect(graphState).toEqual(before);
});

test('a translation makes no text that the state lacks', () => {
  const state = makeState([{ type: 'expression', id: '1', label: '' }], {});
  const text = { value: 'x', type: 'string', context: '' } as const;
  // These keys all parse, but lead to an empty label, an unknown item, an inherited member, a
  // prototype and an absent setting.
  const map: LocalizationMap = {
    'expression:1:label': text,
    'expression:2:label': text,
    'expression:1:constructor.name': text,
    'settings:__proto__.polluted': text,
    'settings:xAxisLabel': text,
  };
  expect(applyLocalizationMap(state, map, 'graph')).toEqual(state);
});

test('objects of a geometry have a label, pictures an address too', () => {
  // Object a has a url too, but without the type "image" it is not listed.
  const geometryState = {
    objects: { a: { label: 'A', url: 'x' }, b: { type: 'image', url: 'y' } },
  };
  const map = extractLocalizationMap({ type: 'geometry', geometryState });
  expect(Object.keys(map)).toEqual(['object:a:label', 'object:b:url']);
  map['object:b:url'].value = 'z';
  const { objects } = applyLocalizationMap(geometryState, map, 'geometry');
  expect(objects.b.url).toBe('z');
});

// The refused keys have an unknown or empty location, too few parts, or a colon in a settings
// path.
test.for(['label:1:x', 'settings', 'settings:a:b', 'expression:1', ':1:label', ''])(
  'the key "%s" is refused',
  (key) => {
    expect(() => deserializeTranslationKey(key)).toThrow(`Invalid key: ${key}`);
  },
);
