/*
 * Compares parsed markup with nested arrays, which are shorter to write than the records with
 * their maps.
 */
import { expect, test } from 'vitest';
import { type MarkupNode, parseMarkup } from './markup';

/** Writes tags as [name, attributes, children]. */
function shape(node: MarkupNode): unknown {
  if (typeof node === 'string') return node;
  return [node.name, Object.fromEntries(node.attrs), node.children.map(shape)];
}

// In the last row the first closing tag has no partner and is dropped, while the second also ends
// the unclosed tag 2 inside it.
test.for<[string, unknown[]]>([
  ['a <1>b<2/>c</1> d', ['a ', ['1', {}, ['b', ['2', {}, []], 'c']], ' d']],
  [
    '<token id="x-1"/><a href="/b?c=<d>" class="e" />',
    [
      ['token', { id: 'x-1' }, []],
      ['a', { href: '/b?c=<d>', class: 'e' }, []],
    ],
  ],
  ['1 < 2 & 3 > 2', ['1 < 2 & 3 > 2']],
  ['a</1><1>b<2>c</1>d', ['a', ['1', {}, ['b', ['2', {}, ['c']]]], 'd']],
])('%s is read as texts and tags', ([text, nodes]) => {
  expect(parseMarkup(text).map(shape)).toEqual(nodes);
});
