/** The graphs, with the images among them, in the order of the list. */

import { drawImageToCtx } from './draw-image-to-ctx';
import type { Frame } from './frame';
import type { GraphSettings } from './graph-settings';
import { loadPlaid } from './graphslayer/plaid';
import { drawSketchToCtx } from './graphslayer/sketch';
import * as SvgGroups from './svg-groups';

export class GraphsLayer {
  constructor(
    settings: GraphSettings,
    /** How an item is called aloud; the title of its graph in a vector picture. */
    private readonly _getAriaLabel: (id: string) => string,
  ) {
    if (settings.config.getProperty('plaidMode')) loadPlaid();
  }

  redrawToCtx(frame: Frame) {
    const { ctx, projection, sketches, images, order } = frame;
    SvgGroups.save(ctx, 'expressions');
    for (const id of order) {
      const sketch = sketches.get(id);
      if (sketch?.visible) {
        SvgGroups.save(ctx, 'sketch');
        if (projection.settings.takingScreenshot) {
          SvgGroups.setTitle(ctx, this._getAriaLabel(id));
        }
        drawSketchToCtx(sketch, frame);
        SvgGroups.restore(ctx);
      }
      const image = images.get(id);
      if (image?.shouldGraph && image.foreground) drawImageToCtx(image, frame);
    }
    SvgGroups.restore(ctx);
  }
}
