/** Whether the value is a number, or a text of nothing but one in plain decimals. */
export function isNumber(value: unknown): boolean {
  if (typeof value === 'number') return true;
  return typeof value === 'string' && /^-?\d*(\.\d*)?$/.test(value.trim());
}
