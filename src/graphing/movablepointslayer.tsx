import type { Rect } from '#core/math/recttransformation';
import { Class } from '#lmrview';
import type { DrawingContext } from './drawing-context';
import type { Grapher } from './grapher';
import type { Projection } from './projection';

export class MovablePointsLayer extends Class<{ grapher: () => Grapher }> {
  template() {
    return <div class="lmr-graph-outer" />;
  }
  redraw(_ctx: DrawingContext, _projection: Projection, _obstacles: Rect[]) {}
}
