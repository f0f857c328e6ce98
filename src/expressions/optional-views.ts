/**
 * What the list may lack: some footers, menus and fields of braille.
 * Where one is absent, nothing on the screen offers it and no room is kept.
 */
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ClickableItem } from '#graphing-calc/models/clickable-rules';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import type { Class, LMRElement, LMRView, ViewClass } from '#lmrview';
import type GraphingController from '#main/controller';

type ViewOf<Props extends object> = ViewClass<Class<Props>>;

interface ControllerProps {
  controller: () => GraphingController;
}

type Footer = ViewOf<ControllerProps & { model: () => ExpressionModel }>;

/** Shows a math field as a field of braille while the calculator is in a braille mode. */
export interface BrailleWrapperProps extends ControllerProps {
  /** What the field of braille holds, as LaTeX. */
  latex: () => string;
  ariaLabel: () => string;
  brailleShouldFocus: () => boolean;
  onBrailleInput: (latex: string) => void;
  onBrailleFocusedChanged: (focused: boolean, event: FocusEvent) => void;
  onBrailleKeydown?: (event: KeyboardEvent) => void;
  hasError?: () => boolean;
  selectOnFocus?: () => boolean;
  /** It is read only. */
  isStatic?: () => boolean;
  tabindex?: () => number;
  tooltipOptions?: () => { gravity: 's' | 'sw' };
  /** Written as the attribute `data-lmr-limit`. */
  dataLMRLimit?: () => string;
}

interface BrailleView {
  MathFieldBrailleWrapper: ViewOf<BrailleWrapperProps>;
  getFocusedBrailleElement(): HTMLInputElement | undefined;
}

export const optionalViews: {
  // Below the math of an expression
  RegressionView?: Footer;
  LabelView?: Footer;
  DomainView?: Footer;
  TTestFooterView?: Footer;
  StatsFooterView?: Footer;
  DistributionParametersView?: Footer;
  VisualizationParametersView?: Footer;
  /** The rules of a clickable graph, or of a simulation. */
  ClickableInfoView?: ViewOf<ControllerProps & { model: () => Extract<ItemModel, ClickableItem> }>;

  /** Zooms to the graph of an item. */
  SuggestedZoomView?: ViewOf<ControllerProps & { model: () => ItemModel }>;
  /** The buttons of a row while the list is edited; without them the list has no such mode. */
  ExpressionEditActions?: ViewOf<ControllerProps & { id: () => string }>;
  /** The open menu of an item, whatever opened it. */
  ItemSettingsView?: ViewOf<ControllerProps>;
  braille?: BrailleView;
} = {};

/** The field, in its field of braille where the calculator has one. */
export function withBraille(
  props: BrailleWrapperProps,
  field: LMRElement | LMRView,
): LMRElement | LMRView {
  const { braille } = optionalViews;
  return braille ? new braille.MathFieldBrailleWrapper(props, [field]) : field;
}
