/** The kinds of value that an expression can have. Lists are one level deep. */
import { type PackedMessage, s } from '#core/lib/worker-i18n';

/** The numbers are stored and compared elsewhere: never change them. */
export const ValueType = {
  Any: 0,
  Number: 1,
  Bool: 2,
  Point: 3,
  Distribution: 4,
  ListOfAny: 5,
  ListOfNumber: 6,
  ListOfBool: 7,
  ListOfPoint: 8,
  ListOfDistribution: 9,
  EmptyList: 10,
  ErrorType: 11,
  SeedType: 12,
  RGBColor: 13,
  ListOfColor: 14,
} as const;
export type ValueType = (typeof ValueType)[keyof typeof ValueType];

interface TypeInfo {
  name: string;
  /** The end of the id of the phrase that names the type to the user. */
  phrase: string;
  /** The type of the elements, for list types. */
  element?: ValueType;
  /** The type of a list of such values, if there are any. */
  list?: ValueType;
}

const T = ValueType;
/** By the number of the type. */
const table: readonly TypeInfo[] = [
  { name: 'Any', phrase: 'any', list: T.ListOfAny },
  { name: 'Number', phrase: 'number', list: T.ListOfNumber },
  { name: 'Bool', phrase: 'bool', list: T.ListOfBool },
  { name: 'Point', phrase: 'point', list: T.ListOfPoint },
  { name: 'Distribution', phrase: 'distribution', list: T.ListOfDistribution },
  { name: 'ListOfAny', phrase: 'list-of-any', element: T.Any },
  { name: 'ListOfNumber', phrase: 'list-of-numbers', element: T.Number },
  { name: 'ListOfBool', phrase: 'list-of-bool', element: T.Bool },
  { name: 'ListOfPoint', phrase: 'list-of-points', element: T.Point },
  { name: 'ListOfDistribution', phrase: 'list-of-distributions', element: T.Distribution },
  { name: 'EmptyList', phrase: 'empty-list', element: T.Number },
  { name: 'ErrorType', phrase: 'error' },
  { name: 'SeedType', phrase: 'seed' },
  { name: 'RGBColor', phrase: 'color', list: T.ListOfColor },
  { name: 'ListOfColor', phrase: 'list-of-colors', element: T.RGBColor },
];

function infoOf(type: ValueType): TypeInfo {
  const info = table[type];
  if (info === undefined) throw new Error(`Invalid type: ${type}`);
  return info;
}

/** The English name, for developers. */
export function repr(type: ValueType): string {
  return infoOf(type).name;
}

/** The phrase that names the type in a message to the user, such as "a list of points". */
export function prettyPrint(type: ValueType): PackedMessage {
  return s(`shared-calculator-label-value-type-${infoOf(type).phrase}`);
}

export function isList(type: ValueType): boolean {
  return infoOf(type).element !== undefined;
}

/** What a list of this type holds; `Any` for a type that is no list. */
export function elementType(type: ValueType): ValueType {
  return infoOf(type).element ?? ValueType.Any;
}

export function hasListType(type: ValueType): boolean {
  return infoOf(type).list !== undefined;
}

/** The type of a list of such values. Ask `hasListType` first. */
export function listType(type: ValueType): ValueType {
  const { name, list } = infoOf(type);
  if (list === undefined) throw new Error(`Type ${name} does not implement listType.`);
  return list;
}

export function isOneOf(type: ValueType, types: readonly ValueType[]): boolean {
  return types.includes(type);
}
