/** Getters are functions without arguments; those made by `constant` are read once and never again. */

export type Getter<T> = () => T;

export interface ConstGetter<T> extends Getter<T> {
  readonly isLMRViewConst: true;
}

/** A getter that always yields `value` and costs nothing at an update. Exported as `const`. */
export function constant<T>(value: T): ConstGetter<T> {
  return Object.assign(() => value, { isLMRViewConst: true as const });
}

export function isConst(value: unknown): value is ConstGetter<unknown> {
  return typeof value === 'function' && 'isLMRViewConst' in value && value.isLMRViewConst === true;
}

/** Copies the own enumerable keys of each source onto the target; later sources win. */
export function spread<T extends object, S extends object[]>(
  target: T,
  ...sources: S
): T & S[number] {
  return Object.assign(target, ...sources);
}

/** A value as error texts show it. What has no JSON form shows as plain text. */
export function jsonText(value: unknown): string {
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
}
