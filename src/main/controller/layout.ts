/** Divides the area of a calculator among the list, the graph paper and the keypad. */
import type GraphingController from '#main/controller';
import type { MajorLayout, Rect } from './records';

/** In pixels, as all sizes here. */
const MIN_LIST_WIDTH = 280;
const MAX_AUTOMATIC_LIST_WIDTH = 500;
const MIN_GRAPHER_WIDTH = 200;
/** The width of the list before the calculator has been measured. */
const UNMEASURED_LIST_WIDTH = 356;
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

/** The graph paper stays as it is while the keypad covers it. */
export function computeMajorLayout(controller: GraphingController): MajorLayout {
  const { width, height } = controller.layoutMeasurements;
  const whole: Rect = { left: 0, top: 0, width, height };
  const keypad = { left: 0, top: height, width, height: getKeypadRowsHeight(controller) };
  const layout = { ...divide(controller, whole), keypad };
  if (!controller.isKeypadOpen()) return layout;
  layout.keypad.top -= keypad.height;
  if (controller.isListEnabled()) layout.list.height -= keypad.height;
  return layout;
}

function divide(controller: GraphingController, whole: Rect): { list: Rect; grapher: Rect } {
  const nothing: Rect = { left: 0, top: 0, width: 0, height: 0 };
  if (!controller.isListEnabled()) return { list: nothing, grapher: whole };
  if (!controller.isGrapherEnabled()) return { list: whole, grapher: nothing };
  const { width, height } = whole;
  const isVisible = controller.isListVisible();
  if (controller.isNarrow()) {
    const listHeight = Math.round(0.58 * height);
    const top = height - listHeight;
    return {
      list: { left: 0, top: isVisible ? top : height, width, height: listHeight },
      grapher: isVisible ? { ...whole, height: top } : whole,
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
