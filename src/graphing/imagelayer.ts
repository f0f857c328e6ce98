/** The images that lie below the grid. */
import { drawImageToCtx } from './draw-image-to-ctx';
import type { Frame } from './frame';
import * as SvgGroups from './svg-groups';

export class ImageLayer {
  redrawToCtx(frame: Frame) {
    const { ctx, images, order } = frame;
    SvgGroups.save(ctx, 'background-images');
    // Until the list has told its order, every image is drawn.
    for (const id of order.length >= images.size ? order : images.keys()) {
      const image = images.get(id);
      if (image?.shouldGraph && !image.foreground) drawImageToCtx(image, frame);
    }
    SvgGroups.restore(ctx);
  }
}
