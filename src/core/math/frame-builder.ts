/** What the frames of all calculator kinds are made with. */
import { BuiltInFunction } from './parsenode/builtinfunction';
import type { Constant } from './parsenode/constant';
import type { Seed } from './parsenode/seed';
import { type Definition, SymbolFrame } from './symbolframe';

export interface FrameOptions {
  /** Leaves out the functions that some host pages don't want. */
  restrictedFunctions?: boolean;
  /** Keeps distance and midpoint among the restricted functions. */
  forceEnableGeometryFunctions?: boolean;
  replaceRoundWithReciprocal?: boolean;
  distributions?: boolean;
  additionalFunctions?: readonly string[];
  /** What an angle is multiplied by to give radians. */
  trigAngleMultiplier?: Constant;
  /** 1 while a whole state is evaluated for the first time, else 0. */
  initialEvaluation?: Constant;
  globalRandomSeed?: Seed;
}

export const builtinfunctions: ReadonlyMap<string, Definition> = new Map(
  Object.entries(BuiltInFunction),
);

/** The named entries of a table. Every name must be there. */
export function pick(
  table: ReadonlyMap<string, Definition>,
  names: readonly string[],
): [string, Definition][] {
  return names.map((name) => {
    const definition = table.get(name);
    if (definition) return [name, definition];
    const keys = [...table.keys()].join('\n');
    throw new Error(
      `Programming Error: key '${name}' does not exist in table. Must be one of:\n${keys}`,
    );
  });
}

/** A root frame of these entries and, in place of any of the same name, the settings that are given. */
export function makeFrame(
  entries: Iterable<readonly [string, Definition]>,
  settings: Record<string, Definition | undefined> = {},
): SymbolFrame {
  const frame = new SymbolFrame();
  for (const [symbol, definition] of entries) frame.set(symbol, definition);
  for (const [symbol, definition] of Object.entries(settings)) {
    if (definition) frame.set(symbol, definition);
  }
  return frame;
}
