/** Handlers of the actions on images, and of what their pictures report. */
import { DragMode } from '#core/lib/dragmode';
import * as Expression from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import type { Handlers } from './handlers';
import { keepingRowInView, onImage, taking } from './item-handlers';
import { setItemHidden, toplevelNewItemAtSelection } from './item-helpers';
import { createItemModel } from './new-items';
import { showToast } from './toast';

export const imageActions = {
  'set-image-math-attribute': keepingRowInView(
    onImage((image, { attribute, latex }) => Image.setMathAttribute(image, attribute, latex)),
  ),
  'set-image-name': keepingRowInView(onImage(taking('name', Image.setName))),
  'set-image-opacity': onImage((image, { opacity }, controller) => {
    Image.setOpacity(image, opacity);
    setItemHidden(controller, image.id, false);
  }),
  'set-image-in-foreground': onImage(taking('foreground', Image.setForeground)),
  /** The image follows the point that its centre names, so that point must be free to move. */
  'set-image-draggable': onImage((image, { draggable }) => {
    const point = Image.getCenterExternalReferencedModel(image);
    if (!point) return;
    Image.setDraggable(image, draggable);
    const isFixed = point.reconciledDragMode === DragMode.NONE || point.dragMode === DragMode.AUTO;
    if (draggable && isFixed) Expression.setDragMode(point, DragMode.XY);
  }),
  'set-hovered-image': onImage((image, { url }) =>
    Image.setClickableInfoProp(image, 'hoveredImage', url),
  ),
  'set-depressed-image': onImage((image, { url }) =>
    Image.setClickableInfoProp(image, 'depressedImage', url),
  ),

  'image-upload-success'(controller, { token, id, url, width, height, name }) {
    const isAwaited = controller.__pendingImageUploads.delete(token);
    if (isAwaited && id !== undefined) {
      const image = controller.getItemModel(id);
      if (image?.type === 'image') Image.setImageURL(image, url);
    } else if (isAwaited) {
      const state = { id: controller.generateId(), width, height, image_url: url, name };
      const image = createItemModel(controller, { type: 'image', ...state });
      toplevelNewItemAtSelection(controller, image, { shouldFocus: false });
    }
    if (controller.isUploadingImages() || controller.toastData.outlivesUploads) return;
    controller.toastData = {};
  },
  'image-upload-error'(controller, { token }) {
    if (!controller.__pendingImageUploads.delete(token)) return;
    const message = controller.s('graphing-calculator-text-toast-image-upload-failed');
    showToast(controller, { message, outlivesUploads: true });
  },
  'image-load-success': onImage((image, _, controller) => {
    Image.setLoadStatus(image, 'loaded');
    controller.imageRetryState = { lastAttemptTime: 0, attempts: 0 };
  }),
  'image-load-error': onImage((image) => Image.setLoadStatus(image, 'failed')),
  'image-retry-loading': onImage((image) => Image.retryLoading(image)),
} satisfies Partial<Handlers>;
