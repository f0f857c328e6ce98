/**
 * Feature: the type of a node's value, from its arguments. The constructor of expressions asks for it
 * once, so a rule may read the arguments and the data of the class, but no field of the node.
 */
import {
  Add,
  And,
  BaseComparator,
  Broadcast,
  Distribution,
  Divide,
  type Expression,
  ExtendSeed,
  List,
  ListAccess,
  Multiply,
  Negative,
  OrderedPair,
  Piecewise,
  RGBColor,
  Seed,
  Subtract,
  TypedFunction,
} from '#parsenodes';
import { elementType, hasListType, listType, ValueType } from '../types';

export function install(): void {
  for (const { prototype } of [Add, Subtract, Multiply, Divide, Negative]) {
    prototype._getValueType = (args) =>
      args.some((arg) => arg.valueType === ValueType.Point) ? ValueType.Point : ValueType.Number;
  }
  Piecewise.prototype._getValueType = ([, whereTrue]) => whereTrue.valueType;
  List.prototype._getValueType = typeOfList;
  ListAccess.prototype._getValueType = ([list]) => elementType(list.valueType);
  Broadcast.prototype._getValueType = ([body]) => listType(body.valueType);
  TypedFunction.prototype._getValueType = function () {
    return this._outputType;
  };

  const fixed: [type: ValueType, ...classes: { prototype: Expression }[]][] = [
    [ValueType.Bool, And, BaseComparator],
    [ValueType.Point, OrderedPair],
    [ValueType.RGBColor, RGBColor],
    [ValueType.SeedType, Seed, ExtendSeed],
    [ValueType.Distribution, Distribution],
  ];
  for (const [type, ...classes] of fixed) {
    for (const { prototype } of classes) prototype._getValueType = () => type;
  }
}

function typeOfList(elements: readonly Expression[]): ValueType {
  if (elements.length === 0) return ValueType.EmptyList;
  const type = elements[0].valueType;
  const isUniform = elements.every((element) => element.valueType === type);
  return isUniform && hasListType(type) ? listType(type) : ValueType.ListOfAny;
}
