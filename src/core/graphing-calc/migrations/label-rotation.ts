/** How vertical labels were saved, and how they are now: as labels turned by a quarter turn. */
import type { Old } from './old-state';

export const turned = new Map<unknown, string>([
  ['above', 'right'],
  ['below', 'left'],
  ['left', 'above'],
  ['right', 'below'],
]);

export const turnedBack = new Map<unknown, string>([...turned].map(([a, b]) => [b, a as string]));

export function quarterTurn(graph: Old | undefined): string {
  return graph?.degreeMode === true ? '90' : '\\frac{\\pi}{2}';
}
