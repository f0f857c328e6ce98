import type { ImageModel } from '#graphing-calc/models/image';
import type { GraphSettings } from '#main/graph_settings';
import type { DrawingContext } from './drawing-context';
import type { GraphSketch } from './graphsketch';
import type { Projection } from './projection';
import type { ClickableObjectsLayer, POILabelsLayer } from './seams';

export class GraphsLayer {
  constructor(_settings: GraphSettings, readonly _label: (id: string) => string) {}
  redrawToCtx(
    _ctx: DrawingContext,
    _projection: Projection,
    _sketches: ReadonlyMap<string, GraphSketch>,
    _images: ReadonlyMap<string, ImageModel>,
    _order: readonly string[],
    _labels: POILabelsLayer,
    _clickables: ClickableObjectsLayer,
  ) {}
}
