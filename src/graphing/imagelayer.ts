/** The images that lie below the grid. */
import type { ImageModel } from '#graphing-calc/models/image';
import { drawImageToCtx } from './draw-image-to-ctx';
import type { DrawingContext } from './drawing-context';
import type { Projection } from './projection';
import * as SvgGroups from './svg-groups';

export class ImageLayer {
  redrawToCtx(
    ctx: DrawingContext,
    projection: Projection,
    images: ReadonlyMap<string, ImageModel>,
    order?: readonly string[],
  ) {
    SvgGroups.save(ctx, 'background-images');
    // Until the list has told its order, every image is drawn.
    const ids = order && order.length >= images.size ? order : images.keys();
    for (const id of ids) {
      const image = images.get(id);
      if (image?.shouldGraph && !image.foreground) drawImageToCtx(image, ctx, projection);
    }
    SvgGroups.restore(ctx);
  }
}
