import type { DrawingContext } from './drawing-context';
import type { ScaleAxis } from './grapher';
import type { Projection } from './projection';

export class GridLayer {
  redrawToCtx(_ctx: DrawingContext, _projection: Projection, _scaleAxis: ScaleAxis) {}
}
