/** Fills the global `Lumaro`, through which host pages reach everything. */
import { CURRENT_API_VERSION } from '#core/constants';
import { AxisArrowModes } from '#core/graphing-calc/json/graph-settings';
import { Mathtools } from '#core/mathtools';
import { BLACK, BLUE, GREEN, ORANGE, PURPLE, RED } from '#expressions/colors';
import { imageFileToDataURL } from '#expressions/image_file_to_data_url';
import { getClippingGraphType, mapSegmentToCanvas } from '#graphing/clipping';
import {
  SanitizedColumnMode,
  SanitizedDragMode,
  SanitizedLabelOrientation,
  SanitizedLabelSize,
  SanitizedLineStyle,
  SanitizedPointStyle,
} from '#graphing-calc/api/sanitize-expression';
import { MathFieldInterface } from '#lib/math-field';
import { FontSizes } from '#main/font_sizes';
import FourFunctionCalculator from './fourfunction';
import GraphingCalculator from './graphing';
import HeadlessGraphingCalculator from './headless';
import PillowKeypad from './pillow-keypad';
import ScientificCalculator from './scientific';

/**
 * This merges with the global interface of the same name, so the field is added to those declared
 * elsewhere.
 */
declare global {
  interface LumaroNamespace {
    /** The languages that the page holds, where it brings no catalogues along. */
    locales?: Record<string, unknown>;
  }
}

// An object that the page made before loading is kept, because its configuration and catalogues
// are read from it. Otherwise an empty one is created.
globalThis.Lumaro ??= {};
const page = globalThis.Lumaro;

/**
 * The language list is computed once, on loading: the keys of localeData if the page has it, else
 * those of locales, else none. A page with localeData { fr: … } starts with ['fr'].
 */
export const LumaroAPI = {
  version: CURRENT_API_VERSION,
  Colors: { RED, BLUE, GREEN, ORANGE, PURPLE, BLACK },
  imageFileToDataURL,
  /** Languages that are loaded later are added to this list. */
  supportedLanguages: Object.keys(page.localeData ?? page.locales ?? {}),
  Styles: { ...SanitizedLineStyle, ...SanitizedPointStyle },
  ColumnModes: SanitizedColumnMode,
  DragModes: SanitizedDragMode,
  AxisArrowModes,
  FontSizes,
  LabelSizes: SanitizedLabelSize,
  LabelOrientations: SanitizedLabelOrientation,
  GraphingCalculator,
  Calculator: GraphingCalculator,
  FourFunctionCalculator,
  ScientificCalculator,
  Private: { Mathtools, Graphtools: { getClippingGraphType, mapSegmentToCanvas } },
  MathField: MathFieldInterface,
  PillowKeypad,
  HeadlessGraphingCalculator,
};
// Properties of the page under other names survive, while those with the same name are
// overwritten. The copy is shallow, so the page and LumaroAPI share one supportedLanguages array,
// and a language pushed to it shows in both.
Object.assign(page, LumaroAPI);

export {
  FourFunctionCalculator,
  GraphingCalculator,
  GraphingCalculator as Calculator,
  HeadlessGraphingCalculator,
  PillowKeypad,
  ScientificCalculator,
};
