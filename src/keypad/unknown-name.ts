/** A misspelt name stops the developer at once, but never a user. */
export function refuseUnknownName(kind: 'key' | 'command', name: string): undefined {
  if (process.env.NODE_ENV !== 'production') throw new Error(`There is no ${kind} "${name}"`);
}
