import type { DrawingContext } from './drawing-context';
import type { Grapher } from './grapher';
import type { Projection } from './projection';

export class POIDotsLayer {
  redrawToCtx(_ctx: DrawingContext, _projection: Projection, _grapher: Grapher) {}
}
