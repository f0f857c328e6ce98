/*
 * Lists are rebuilt item by item through recursion on their element type, while a switch wraps
 * numbers, booleans, points and colours in constant nodes; a type without a case throws.
 */
import { Constant, type Expression, List, OrderedPair, RGBColor } from '#parsenodes';
import type { Value } from './functions';
import { elementType, isList, repr, ValueType } from './types';

/** Turns a computed value of this type back into nodes. */
export default function reconstituteNode(type: ValueType, value: Value): Expression {
  if (isList(type)) {
    const element = elementType(type);
    const list = new List((value as Value[]).map((item) => reconstituteNode(element, item)));
    list.valueType = type;
    return list;
  }
  switch (type) {
    case ValueType.Number:
    case ValueType.Bool:
      return new Constant(value as number | boolean);
    case ValueType.Point:
      return new OrderedPair(constants(value, 2));
    case ValueType.RGBColor:
      return new RGBColor(constants(value, 3));
    default:
      throw new Error(`Cannot reconstitute value of a ${repr(type)}.`);
  }
}

function constants(value: Value, count: number): Constant[] {
  // Components past the count are dropped, while a shorter array gives fewer constants and no
  // error.
  return (value as number[]).slice(0, count).map((part) => new Constant(part));
}
