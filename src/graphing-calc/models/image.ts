/**
 * A picture on the graph paper. Its place, size, angle and opacity are LaTeX that the evaluation
 * engine works out.
 */
import {
  computeParsableState,
  FULL_DEFAULTS,
  type ImageState,
} from '#core/graphing-calc/json/image';
import { colors } from '#core/lib/color-helpers';
import { DragMode } from '#core/lib/dragmode';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import {
  assignTo,
  keepUnchanged,
  type LatexVisitor,
  updateIsHiddenFromUI,
  updateSavedForm,
} from './abstract-item';
import { isSinglePoint } from './expression/queries';
import type { ExpressionModel } from './expression/record';
import { abandonPicture, loadPicture, reloadPicture } from './image/pictures';
import type { ImageModel } from './image/record';
import { isItemSelected, isParentFolderHidden } from './list/visibility';
import type { ModelController } from './model-controller';
import { plainKind } from './plain-kind';

export { setSecret } from './abstract-item';
export * from './clickable-rules';
export type { ImageModel } from './image/record';
export { uploadImageAndGenerateToken, uploadImages } from './image/upload';

export const isOffered = (controller: ModelController) => controller.areImagesEnabled();

export const getMainControl = ({ id }: ImageModel) =>
  ({ type: 'image', id, location: 'name' }) as const;

const plain = plainKind<'image', ImageModel>('image', FULL_DEFAULTS);
export const { getState, restoreState } = plain;

/**
 * The fields added here are working state beside the saved ones. An image starts as 'loading'
 * because its picture is requested when the view state is first cached.
 */
export function initModel(state: ImageState, controller: ModelController): ImageModel {
  return Object.assign(plain.initModel(state, controller), {
    color: colors.BLUE,
    loadStatus: 'loading' as const,
    failures: 0,
    draggingOnGraphpaper: false,
  });
}

export function onControllerUpdate(image: ImageModel) {
  // The placement is copied once, at the first update of a drag. Later updates must not copy it
  // again, or the moved values would replace those from before the drag.
  if (!image.draggingOnGraphpaper) image.preTransientState = undefined;
  else if (!image.preTransientState) {
    const { center, width, height } = image;
    image.preTransientState = { center, width, height };
  }
  updateIsHiddenFromUI(image);
  // A hidden folder takes its images off the graph paper without touching their own `hidden`, so
  // they come back as they were when it is shown.
  image.shouldGraph = !image.hidden && !isParentFolderHidden(image);
  // An image that can be dragged moves with its point instead of by handles.
  image.showPoints =
    image.shouldGraph &&
    isItemSelected(image) &&
    image.loadStatus === 'loaded' &&
    !isActuallyDraggable(image);
  // The order matters: the undo state is built from the cached view state, and the parsable state
  // takes `shouldGraph` and `showPoints` as set above.
  updateCachedViewState(image);
  updateCachedUndoRedoState(image);
  updateCachedParsableState(image);
}

/** Also starts to load whatever picture has another address than before. */
export function updateCachedViewState(image: ImageModel) {
  // Read before `updateSavedForm` renews the view state, since it tells which addresses changed.
  // When there is no earlier state, each address differs from undefined, so the first call loads
  // the pictures.
  const earlier = image.cachedViewState;
  const { hoveredImage, depressedImage } = image.clickableInfo;
  if (earlier?.clickableInfo.hoveredImage !== hoveredImage) {
    loadClickablePicture(image, 'hoveredImageObj', hoveredImage);
  }
  if (earlier?.clickableInfo.depressedImage !== depressedImage) {
    loadClickablePicture(image, 'depressedImageObj', depressedImage);
  }
  if (earlier?.image_url !== image.image_url) loadMainPicture(image);
  updateSavedForm(image, FULL_DEFAULTS);
}

/**
 * The old picture loses its handlers first, so a late outcome of an earlier address cannot be
 * taken for that of the new one. The outcome goes out as an action with the image's id and does
 * not change the model here.
 */
function loadMainPicture(image: ImageModel) {
  const { controller, id } = image;
  const report = (type: 'image-load-success' | 'image-load-error') => () => {
    // Another image may have taken over the id since.
    if (controller.getItemModel(id) === image) controller.dispatch({ type, id });
  };
  abandonPicture(image.imageObj);
  image.imageObj = loadPicture(image.image_url, {
    onLoad: report('image-load-success'),
    onError: report('image-load-error'),
  });
}

/** The picture shown while the pointer is over the image, or while it is pressed. */
function loadClickablePicture(
  image: ImageModel,
  field: 'hoveredImageObj' | 'depressedImageObj',
  address: string,
) {
  abandonPicture(image[field]);
  // Emptied before the early return, so that a cleared address leaves no old picture behind.
  image[field] = undefined;
  if (address === '') return;
  // These pictures only ask for a redraw, and their failures are silent: `loadStatus` and
  // `failures` speak of the main picture alone.
  image[field] = loadPicture(address, {
    onLoad: () => image.controller.getGrapher()?.redrawAllLayers(),
    onError: () => {},
  });
}

/** A drag on the graph paper is one step: until it ends, the placement from before stands for it. */
export function updateCachedUndoRedoState(image: ImageModel) {
  const { cachedViewState: state, preTransientState } = image;
  // The placement is spread last so that it wins. If a drag changes the width from 10 to 12, this
  // state keeps 10 until `preTransientState` is cleared, and then takes 12. Fields other than
  // centre, width and height show through even during the drag.
  image.cachedUndoRedoFullState = preTransientState ? { ...state!, ...preTransientState } : state;
  image.cachedUndoRedoDiffState = image.cachedUndoRedoFullState;
}

export function updateCachedParsableState(image: ImageModel) {
  const { color, index, guid, shouldGraph = false, showPoints = false } = image;
  const own = { color, index, guid, shouldGraph, showPoints };
  // `own` comes last, so its fields win over any of the same name in the computed state.
  const state = { ...computeParsableState(image), ...own };
  image.cachedParsableState = keepUnchanged(image.cachedParsableState, state);
}

/**
 * The order of the keys is the order in which inputs are checked: if both width and centre are
 * rejected, the message is about the centre.
 */
const inputErrors = {
  center: 'graphing-calculator-error-image-invalid-center',
  angle: 'graphing-calculator-error-image-invalid-angle',
  width: 'graphing-calculator-error-image-invalid-width',
  height: 'graphing-calculator-error-image-invalid-height',
  opacity: 'graphing-calculator-error-image-invalid-opacity',
};
type InputName = keyof typeof inputErrors;

export function onFormulaUpdate(image: ImageModel, formula: EvaluationState) {
  // Stored before the inputs are checked, because `hasInputError` reads the answer from the model.
  image.formula = formula;
  const inputs = Object.keys(inputErrors) as InputName[];
  const rejected = inputs.find((input) => hasInputError(image, input));
  // With nothing rejected this is undefined, which also clears the message of an earlier answer.
  image.error = rejected && image.controller.s(inputErrors[rejected]);
}

/**
 * Before the first answer, and for an answer without an `errorMap`, no input counts as rejected.
 */
export function hasInputError(image: ImageModel, input: InputName): boolean {
  return image.formula?.errorMap?.[input] ?? false;
}

export function getMissingVariables(image: ImageModel): string[] {
  return image.formula?.variables ?? [];
}

/**
 * The second argument tells the visitor which field it is given. A new LaTeX field has to be added
 * here as well, or visitors will not see it.
 */
export function eachLatex(image: ImageModel, visit: LatexVisitor) {
  visit(image.opacity, 'imageOpacity');
  visit(image.center, 'imageCenter');
  visit(image.height, 'imageHeight');
  visit(image.width, 'imageWidth');
  visit(image.angle, 'imageAngle');
}

/**
 * 'loading' leaves the count alone, so failed, loading, failed gives 2; only 'loaded' takes it
 * back to 0.
 */
export function setLoadStatus(image: ImageModel, status: ImageModel['loadStatus']) {
  image.loadStatus = status;
  if (status === 'loaded') image.failures = 0;
  if (status === 'failed') image.failures++;
}

/**
 * The same picture element is used again, so the handlers it got in `loadMainPicture` report the
 * new outcome. The failure count is kept.
 */
export function retryLoading(image: ImageModel) {
  if (image.imageObj) reloadPicture(image.imageObj);
  setLoadStatus(image, 'loading');
}

// Dragging an image by a point

/** The expression that defines the point which the centre of the image names. */
export function getCenterExternalReferencedModel(image: ImageModel): ExpressionModel | undefined {
  const { center_reference_id: id, center_reference_symbol: symbol } = image.formula ?? {};
  if (id === undefined || symbol === undefined) return undefined;
  const item = image.controller.getItemModel(id);
  // The answer may be older than the list, so the item is checked as it is now: an expression that
  // was removed, or that defines another symbol since, no longer counts.
  const isItsPoint =
    item?.type === 'expression' && item.formula.assignment === symbol && isSinglePoint(item);
  return isItsPoint ? item : undefined;
}

export function doesImageCenterReferenceExternalPoint(image: ImageModel): boolean {
  return getCenterExternalReferencedModel(image) !== undefined;
}

export function doesImageCenterReferenceDraggablePoint(image: ImageModel): boolean {
  const mode = getCenterExternalReferencedModel(image)?.reconciledDragMode;
  // Undefined means that the centre names no such point, NONE that the point cannot be moved.
  // Neither lets the image be dragged by it.
  return mode !== undefined && mode !== DragMode.NONE;
}

/**
 * The `draggable` setting alone is not enough: without a movable point the image keeps its
 * handles, as `onControllerUpdate` decides.
 */
export function isActuallyDraggable(image: ImageModel): boolean {
  return image.draggable && doesImageCenterReferenceDraggablePoint(image);
}

/** Whether the centre is written as a point that could move to an expression of its own. */
export function canConvertToDraggableImage(image: ImageModel): boolean {
  const { center_is_point_literal: isPoint, move_strategy: strategy } = image.formula ?? {};
  // Only the third and fourth entries of the strategy are looked at, and one that is not 'none'
  // suffices. A strategy with fewer entries leaves them undefined, which counts as not movable.
  const [, , x, y] = strategy ?? [];
  return isPoint === true && [x, y].some((entry) => entry !== undefined && entry.type !== 'none');
}

// Setters

export function isClickableObject(image: ImageModel): boolean {
  return image.clickableInfo.enabled;
}

const assign = assignTo<ImageModel>();

export const setIsDraggingOnGrapher = assign('draggingOnGraphpaper');
export const setHidden = assign('hidden');
export const setName = assign('name');
export const setDraggable = assign('draggable');
export const setOpacity = assign('opacity');
export const setForeground = assign('foreground');
/**
 * The new picture starts to load in `updateCachedViewState`, once that finds a changed address.
 */
export const setImageURL = assign('image_url');

/**
 * `InputName` comes from the keys of `inputErrors`, so a field without an error message there
 * cannot be set this way.
 */
export function setMathAttribute(image: ImageModel, name: InputName, latex: string) {
  image[name] = latex;
}

export function getMathAttribute(image: ImageModel, name: InputName): string {
  return image[name];
}
