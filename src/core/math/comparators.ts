/** The comparison operators and which way they point. */
export interface ComparatorInfo {
  inclusive: boolean;
  /** -1 when the left side is the smaller one, 1 when it is the greater one, 0 for equality. */
  direction: -1 | 0 | 1;
}
export type ComparatorOperator = '<' | '!=' | '>' | '<=' | '=' | '>=';

export const table: Readonly<Record<ComparatorOperator, ComparatorInfo>> = {
  '<': { inclusive: false, direction: -1 },
  '!=': { inclusive: false, direction: 0 },
  '>': { inclusive: false, direction: 1 },
  '<=': { inclusive: true, direction: -1 },
  '=': { inclusive: true, direction: 0 },
  '>=': { inclusive: true, direction: 1 },
};

/** The operator with this direction. */
export function get(inclusive: boolean, direction: number): ComparatorOperator {
  switch (direction) {
    case -1:
      return inclusive ? '<=' : '<';
    case 0:
      return inclusive ? '=' : '!=';
    case 1:
      return inclusive ? '>=' : '>';
    default:
      throw new Error('Programming error.  Comparators must have a direction of -1, 0, or 1');
  }
}
