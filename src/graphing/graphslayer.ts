/** The graphs, with the images among them, in the order of the list. */
import type { ImageModel } from '#graphing-calc/models/image';
import type { GraphSettings } from '#main/graph_settings';
import type { ClickableObjectsLayer } from './clickableobject-layer';
import { drawImageToCtx } from './draw-image-to-ctx';
import type { DrawingContext } from './drawing-context';
import type { GraphSketch } from './graphsketch';
import { loadPlaid } from './graphslayer/plaid';
import { drawSketchToCtx, type SketchOptions } from './graphslayer/sketch';
import type { POILabelsLayer } from './poilabelslayer';
import type { Projection } from './projection';
import * as SvgGroups from './svg-groups';

export class GraphsLayer {
  constructor(
    settings: GraphSettings,
    /** How an item is called aloud; the title of its graph in a vector picture. */
    private readonly _getAriaLabel: (id: string) => string,
  ) {
    if (settings.config.getProperty('plaidMode')) loadPlaid();
  }

  redrawToCtx(
    ctx: DrawingContext,
    projection: Projection,
    sketches: ReadonlyMap<string, GraphSketch>,
    images: ReadonlyMap<string, ImageModel>,
    drawOrder: readonly string[],
    labels: POILabelsLayer,
    clickables: ClickableObjectsLayer,
    options: SketchOptions = {},
  ) {
    SvgGroups.save(ctx, 'expressions');
    for (const id of drawOrder) {
      const sketch = sketches.get(id);
      if (sketch?.visible) {
        SvgGroups.save(ctx, 'sketch');
        if (projection.settings.takingScreenshot) {
          SvgGroups.setTitle(ctx, this._getAriaLabel(id));
        }
        drawSketchToCtx(sketch, ctx, projection, labels, clickables, options);
        SvgGroups.restore(ctx);
      }
      const image = images.get(id);
      if (image?.shouldGraph && image.foreground) drawImageToCtx(image, ctx, projection);
    }
    SvgGroups.restore(ctx);
  }
}
