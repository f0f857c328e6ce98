import type { ValueType } from '../types';
import { setClassData } from './classdata';
import { NativeFunction } from './nativefunction';

/** A built-in function that takes or gives more than numbers. */
export class TypedFunction extends NativeFunction {
  /** For each argument its type, or the types that it may have. */
  declare readonly _inputTypes: readonly (ValueType | readonly ValueType[])[];
  declare readonly _outputType: ValueType;

  static createTyped(
    symbol: string,
    head: string,
    inputTypes: readonly (ValueType | readonly ValueType[])[],
    outputType: ValueType,
  ): typeof TypedFunction {
    const created = TypedFunction.create(symbol, head, inputTypes.length);
    setClassData<TypedFunction>(created, { _inputTypes: inputTypes, _outputType: outputType });
    return created;
  }
}
