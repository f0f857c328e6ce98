/** How the user may drag a point. */
export const DragMode = {
  NONE: 'NONE',
  /** Only along x. */
  X: 'X',
  /** Only along y. */
  Y: 'Y',
  XY: 'XY',
  /** Whatever the definition of the point allows. */
  AUTO: 'AUTO',
} as const;
export type DragMode = keyof typeof DragMode;

/** One entry a coordinate, x first; "none" marks a coordinate that dragging cannot change. */
type Strategy = readonly { type: string }[];

/** The drag mode in force: what the item asks for, as far as the point's definition allows it. */
export function reconcileDragMode(mode: string, moveStrategy: Strategy | undefined): DragMode {
  const allowed = allowedDragMode(moveStrategy);
  switch (mode) {
    case DragMode.AUTO:
    case DragMode.XY:
      return allowed;
    case DragMode.X:
    case DragMode.Y:
      return allowed === mode || allowed === DragMode.XY ? mode : DragMode.NONE;
    default:
      return DragMode.NONE;
  }
}

function allowedDragMode(strategy: Strategy | undefined): DragMode {
  if (!strategy) return DragMode.NONE;
  const [x, y] = strategy.map((entry) => entry.type !== 'none');
  if (x) return y ? DragMode.XY : DragMode.X;
  return y ? DragMode.Y : DragMode.NONE;
}
