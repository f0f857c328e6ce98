/** Handlers of the actions on images, and of what their pictures report. */
import { DragMode } from '#core/lib/dragmode';
import { identifierToLatex } from '#core/lib/label';
import {
  closeItemSettingsMenu,
  createItemModel,
  setItemHidden,
  toplevelInsertItemAt,
  toplevelNewItemAtSelection,
  updateLayout,
} from '#graphing-calc/actions/list-operations';
import * as Expression from '#graphing-calc/models/expression';
import * as Image from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import type GraphingController from '#main/controller';
import type { Handlers } from './handlers';
import { keepingRowInView, onImage, taking } from './item-handlers';
import { showToast } from './toast';

/** With an id, the picture replaces that of an image. */
function upload(controller: GraphingController, chosen: Iterable<File>, id?: string) {
  const { s, __pendingImageUploads: pending } = controller;
  // The files are copied into an array because an Iterable has no length and may allow only one
  // pass.
  const files = [...chosen];
  if (files.length === 0) {
    showToast(controller, { message: s('graphing-calculator-text-toast-no-file-selected') });
    return;
  }
  if (id !== undefined && files.length > 1) {
    showToast(controller, { message: s('graphing-calculator-text-toast-choose-one-file') });
    return;
  }
  const { errors, tokens } = Image.uploadImages({ controller, files, id });
  // These tokens decide whether a result still counts: the success and error handlers below ignore
  // one whose token has left the set. They are added before the errors are looked at, so files
  // that did start are still awaited when another was refused.
  for (const token of tokens) pending.add(token);
  if (errors.length > 0) {
    showToast(controller, { message: errors[0], outlivesUploads: true });
    return;
  }
  // However slow the upload is, only the user ends it.
  const message = s('graphing-calculator-text-toast-uploading-images');
  // Hiding the toast empties the set, so pictures that arrive later are dropped.
  showToast(controller, { message, hideAfter: 0, onHide: () => pending.clear() });
}

/**
 * With satisfies, the object keeps its exact keys, so the spread in handlers.ts can be checked for
 * a missing action. A Partial annotation would make every key optional there.
 */
export const imageActions = {
  'new-images'(controller, { files }) {
    upload(controller, files);
    updateLayout(controller, { addExpressionOpen: false });
  },
  'change-image'(controller, { files, id }) {
    upload(controller, files, id);
  },
  'set-image-math-attribute': keepingRowInView(
    onImage((image, { attribute, latex }) => Image.setMathAttribute(image, attribute, latex)),
  ),
  'set-image-name': keepingRowInView(onImage(taking('name', Image.setName))),
  'set-image-opacity': onImage((image, { opacity }, controller) => {
    Image.setOpacity(image, opacity);
    // A new opacity also shows the image, whatever the value, 0 included.
    setItemHidden(controller, image.id, false);
  }),
  'set-image-in-foreground': onImage(taking('foreground', Image.setForeground)),
  /** The image follows the point that its centre names, so that point must be free to move. */
  'set-image-draggable': onImage((image, { draggable }) => {
    const point = Image.getCenterExternalReferencedModel(image);
    if (!point) return;
    Image.setDraggable(image, draggable);
    // A point whose own mode is AUTO gets XY outright, even if its reconciled mode already lets it
    // move. One set to X that can move keeps X. Turning dragging off leaves the mode of the point
    // alone.
    const isFixed = point.reconciledDragMode === DragMode.NONE || point.dragMode === DragMode.AUTO;
    if (draggable && isFixed) Expression.setDragMode(point, DragMode.XY);
  }),
  /** Moves the centre to a point of its own, which can then be dragged. */
  'convert-image-to-draggable': onImage((image, _, controller) => {
    const { listModel } = controller;
    const name = identifierToLatex(`C_${List.findAvailableColumnSubscript(listModel)}`);
    // The point must read the centre before the centre is overwritten below, or it would be
    // defined by its own name. With free subscript 1 and centre (2,3), the point defines C_1 as
    // (2,3) and the centre becomes C_1.
    const point = createItemModel(controller, {
      type: 'expression',
      id: controller.generateId(),
      latex: `${name}=${image.center}`,
      dragMode: DragMode.XY,
      hidden: true,
    });
    toplevelInsertItemAt(controller, image.index + 1, point, { folderId: image.folderId });
    Image.setMathAttribute(image, 'center', name);
    Image.setDraggable(image, true);
    Image.setForeground(image, true);
    closeItemSettingsMenu(controller);
  }),
  'set-hovered-image': onImage((image, { url }) =>
    Image.setClickableInfoProp(image, 'hoveredImage', url),
  ),
  'set-depressed-image': onImage((image, { url }) =>
    Image.setClickableInfoProp(image, 'depressedImage', url),
  ),

  'image-upload-success'(controller, { token, id, url, width, height, name }) {
    // Deleting tells whether the token was still awaited. It is not after the toast was hidden or
    // another graph was loaded, and then no item changes.
    const isAwaited = controller.__pendingImageUploads.delete(token);
    if (isAwaited && id !== undefined) {
      const image = controller.getItemModel(id);
      // The image may have been deleted during the upload.
      if (image?.type === 'image') Image.setImageURL(image, url);
    } else if (isAwaited) {
      const state = { id: controller.generateId(), width, height, image_url: url, name };
      const image = createItemModel(controller, { type: 'image', ...state });
      toplevelNewItemAtSelection(controller, image, { shouldFocus: false });
    }
    // Of two uploads, the first to finish leaves one token, so the progress toast stays until the
    // second. An error toast stays even then.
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
    // The controller has one retry state for all images, so one success resets the count for the
    // others too.
    controller.imageRetryState = { lastAttemptTime: 0, attempts: 0 };
  }),
  'image-load-error': onImage((image) => Image.setLoadStatus(image, 'failed')),
  'image-retry-loading': onImage((image) => Image.retryLoading(image)),
} satisfies Partial<Handlers>;
