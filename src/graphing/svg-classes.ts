/**
 * Class names in vector pictures, by which others can restyle them: what is drawn between `save` and
 * `restore` carries the name. On an ordinary canvas nothing happens.
 */
import type { DrawingContext } from './drawing-context';

export function save(ctx: DrawingContext, className: string) {
  ctx._lmrSaveClassName?.(className);
}

export function restore(ctx: DrawingContext) {
  ctx._lmrRestoreClassName?.();
}
