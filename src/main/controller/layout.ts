/** Divides the area of a calculator among the list, the graph paper and the keypad. */
import type GraphingController from '#main/controller';
import { isTapActive, runAfterPress } from '#touchtracking';
import type { MajorLayout, Rect } from './records';

/** In pixels, as all sizes here. */
const MIN_LIST_WIDTH = 280;
const MAX_AUTOMATIC_LIST_WIDTH = 500;
const MIN_GRAPHER_WIDTH = 200;
/** The width of the list before the calculator has been measured. */
const UNMEASURED_LIST_WIDTH = 356;
/** The bar of the list, and a row with one line of math. */
const BAR_HEIGHT = 46;
const ROW_HEIGHT = 57;
/** In a lower list, buttons over its corner would cover the row in work. */
const LOW_LIST = 200;
/** The list gives way by so much to make the graph paper an exact square. */
const SQUARE_SNAP = 10;

export function getExpListWidth(controller: GraphingController): number {
  const { width, height } = controller.layoutMeasurements;
  const listWidth = getUnsnappedListWidth(width, controller.userSpecifiedExpListWidth);
  const widthBesideSquare = width - height;
  const isNearSquare = Math.abs(listWidth - widthBesideSquare) <= SQUARE_SNAP;
  return isNearSquare ? widthBesideSquare : listWidth;
}

function getUnsnappedListWidth(width: number, userWidth: number | undefined): number {
  if (userWidth !== undefined) {
    return Math.max(MIN_LIST_WIDTH, Math.min(userWidth, width - MIN_GRAPHER_WIDTH));
  }
  if (width === 0) return UNMEASURED_LIST_WIDTH;
  return Math.max(MIN_LIST_WIDTH, Math.min(0.2 * width + 160, MAX_AUTOMATIC_LIST_WIDTH));
}

/**
 * The graph paper stays as it is while the keypad and, in a low area, the list cover it. Above an open
 * keypad the row in work always shows.
 */
export function computeMajorLayout(controller: GraphingController): MajorLayout {
  const { width, height } = controller.layoutMeasurements;
  const whole: Rect = { left: 0, top: 0, width, height };
  const keypad = { left: 0, top: height, width, height: getKeypadRowsHeight(controller) };
  const layout = { ...divide(controller, whole), keypad };
  if (!controller.isKeypadOpen()) return layout;
  keypad.height = Math.min(keypad.height, Math.max(0, height - ROW_HEIGHT));
  keypad.top -= keypad.height;
  if (!controller.isListEnabled()) return layout;
  const { list } = layout;
  list.height = Math.max(
    list.height - keypad.height,
    Math.min(BAR_HEIGHT + ROW_HEIGHT, keypad.top),
  );
  if (controller.isNarrow() && controller.isListVisible()) list.top = keypad.top - list.height;
  return layout;
}

/** Whatever a press is meant for would move away under it if the keypad closed at once. */
export function holdKeypad(controller: GraphingController, wasOpen: boolean) {
  if (!wasOpen || controller.isKeypadOpen() || !isTapActive()) return;
  controller.isKeypadHeld = true;
  runAfterPress(() => {
    controller.isKeypadHeld = false;
    controller.dispatch({ type: 'render' });
  });
}

/** Whether the keypad would leave the list too little room to come up by itself. */
export function isTooLowForKeypad(controller: GraphingController): boolean {
  const { height } = controller.layoutMeasurements;
  return height < getKeypadRowsHeight(controller) + BAR_HEIGHT + ROW_HEIGHT;
}

/** Whether the middle of the graph paper, where traces begin, shows above the keypad. */
export function hasRoomForTrace(controller: GraphingController): boolean {
  const { grapher } = computeMajorLayout(controller);
  const keypadTop = controller.layoutMeasurements.height - getKeypadRowsHeight(controller);
  return grapher.top + grapher.height / 2 < keypadTop;
}

export function hasRoomForListBar(controller: GraphingController): boolean {
  if (!controller.isKeypadOpen()) return true;
  return computeMajorLayout(controller).list.height >= BAR_HEIGHT + ROW_HEIGHT;
}

export function isListLow(controller: GraphingController): boolean {
  return computeMajorLayout(controller).list.height < LOW_LIST;
}

function divide(controller: GraphingController, whole: Rect): { list: Rect; grapher: Rect } {
  const nothing: Rect = { left: 0, top: 0, width: 0, height: 0 };
  if (!controller.isListEnabled()) return { list: nothing, grapher: whole };
  if (!controller.isGrapherEnabled()) return { list: whole, grapher: nothing };
  const { width, height } = whole;
  const isVisible = controller.isListVisible();
  if (controller.isNarrow()) {
    const share = Math.round(0.58 * height);
    const listHeight = Math.max(share, Math.min(BAR_HEIGHT + ROW_HEIGHT, height));
    return {
      list: { left: 0, top: isVisible ? height - listHeight : height, width, height: listHeight },
      grapher: isVisible ? { ...whole, height: height - share } : whole,
    };
  }
  const listWidth = getExpListWidth(controller);
  return {
    list: { left: isVisible ? 0 : -listWidth, top: 0, width: listWidth, height },
    grapher: isVisible ? { ...whole, left: listWidth, width: width - listWidth } : whole,
  };
}

function getKeypadRowsHeight(controller: GraphingController): number {
  if (!controller.graphSettings.config.getProperty('projectorMode')) return 169;
  return controller.isNarrow() ? 185 : 193;
}
