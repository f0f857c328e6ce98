/** Feature: how a point is dragged when the user has chosen nothing else. */
import { DragMode } from '#core/lib/dragmode';
import { Assignment, Base, OrderedPair } from '#parsenodes';
import type { MoveStrategy, MoveStrategyEntry } from '../evaluation-state-record';

declare module '#core/math/parsenode/base' {
  interface Base {
    getDefaultDragMode(moveStrategy: MoveStrategy): DragMode;
  }
}

export function install(): void {
  Base.prototype.getDefaultDragMode = () => DragMode.NONE;
  // A bare point only moves sliders: its own numbers were typed on purpose.
  OrderedPair.prototype.getDefaultDragMode = (strategy) =>
    dragModeOf(strategy, ({ type }) => type === 'updateSlider');
  Assignment.prototype.getDefaultDragMode = (strategy) =>
    dragModeOf(strategy, ({ type }) => type !== 'none');
}

function dragModeOf(
  strategy: MoveStrategy,
  isDragged: (entry: MoveStrategyEntry) => boolean,
): DragMode {
  const [x, y] = strategy.map(isDragged);
  if (x) return y ? DragMode.XY : DragMode.X;
  return y ? DragMode.Y : DragMode.NONE;
}
