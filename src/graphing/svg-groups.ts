/** Names the parts of a vector picture. On an ordinary canvas nothing happens. */
import type { DrawingContext } from './drawing-context';

/** What is drawn from now on belongs to a group of that name. */
export function save(ctx: DrawingContext, name: string) {
  ctx._lmrStartNamedGroup?.(name);
}

/** Describes the group that has just begun, for those who only hear the picture. */
export function setTitle(ctx: DrawingContext, title: string) {
  ctx._lmrSetTitle?.(title);
}

export function restore(ctx: DrawingContext) {
  ctx._lmrEndNamedGroup?.();
}
