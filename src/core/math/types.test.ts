/*
 * Checks that the type functions agree with each other: from a type to its list type and back
 * leads to the same type.
 */
import { expect, test } from 'vitest';
import { elementType, hasListType, isList, listType, repr, ValueType } from './types';

const types = Object.values(ValueType);

test('a list of values of one type has that type for its elements', () => {
  const listable = types.filter(hasListType);
  expect(listable.map(repr).join(' ')).toBe('Any Number Bool Point Distribution RGBColor');
  for (const type of listable) {
    expect(isList(listType(type))).toBe(true);
    expect(elementType(listType(type))).toBe(type);
  }
});

// The way back differs here: `listType` of Number is ListOfNumber, not EmptyList.
test('an empty list passes for one of numbers, and lists hold no lists', () => {
  expect(elementType(ValueType.EmptyList)).toBe(ValueType.Number);
  for (const type of types.filter(isList)) expect(() => listType(type)).toThrow('listType');
});
