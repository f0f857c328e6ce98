/**
 * Builds the table of binding powers from a list of levels, the loosest first. A token attaches to
 * what precedes it as strongly as its left power says, and its right operand takes whatever binds
 * more strongly than its right power. The initial power stands in for the right one where the token
 * begins an operand, as a minus sign can.
 */
import { allTokenTypes, type TokenType } from './expression-token-tables';

export interface PrecEntry {
  type: 'initial' | 'l' | 'r' | 'la' | 'ra';
  tokenType: TokenType;
}

export interface PrecTable {
  leftPrec(type: TokenType): number;
  rightPrec(type: TokenType): number;
  initialPrec(type: TokenType): number;
}

const entry =
  (type: PrecEntry['type']) =>
  (tokenType: TokenType): PrecEntry => ({ type, tokenType });

export const initial = entry('initial');
export const l = entry('l');
export const r = entry('r');
/** Left-associative. */
export const la = entry('la');
/** Right-associative. */
export const ra = entry('ra');

export function precSpec(levels: PrecEntry[][]): PrecTable {
  const powers = {
    initial: new Map<TokenType, number>(),
    left: new Map<TokenType, number>(),
    right: new Map<TokenType, number>(),
  };
  function set(side: keyof typeof powers, type: TokenType, power: number): void {
    if (powers[side].has(type)) {
      throw new Error(`Programming Error: duplicate ${side} entry for token ${type}.`);
    }
    powers[side].set(type, power);
  }
  for (const [level, entries] of levels.entries()) {
    for (const { type, tokenType } of entries) {
      if (type === 'initial') set('initial', tokenType, level);
      if (type !== 'initial' && type !== 'r') set('left', tokenType, level);
      if (type === 'r' || type === 'la') set('right', tokenType, level);
      if (type === 'ra') set('right', tokenType, level - 1);
    }
  }
  for (const side of ['left', 'right'] as const) {
    for (const type of allTokenTypes) {
      if (!powers[side].has(type)) {
        throw new Error(`Programming Error: token ${type} must be a assigned a ${side} precedence`);
      }
    }
  }
  const rightPrec = (type: TokenType) => powers.right.get(type)!;
  return {
    leftPrec: (type) => powers.left.get(type)!,
    rightPrec,
    initialPrec: (type) => powers.initial.get(type) ?? rightPrec(type),
  };
}
