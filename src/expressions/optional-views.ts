/**
 * What the list may lack: menus and fields of braille.
 * Where one is absent, nothing on the screen offers it and no room is kept.
 */
import type { Child, Class, LMRElement, LMRView, ViewClass } from '#lmrview';
import MathFieldBrailleWrapper, {
  getFocusedBrailleElement,
} from '#lmrview-helpers/math-field-braille-wrapper';
import type GraphingController from '#main/controller';

type ViewOf<Props extends object> = ViewClass<Class<Props>>;

interface ControllerProps {
  controller: () => GraphingController;
}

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
  MathFieldBrailleWrapper: new (props: BrailleWrapperProps, children: Child[]) => LMRView;
  getFocusedBrailleElement(): HTMLInputElement | undefined;
}

export const optionalViews: {
  /** The open menu of an item, whatever opened it. */
  ItemSettingsView?: ViewOf<ControllerProps>;
  braille?: BrailleView;
} = { braille: { MathFieldBrailleWrapper, getFocusedBrailleElement } };

/** The field, in its field of braille where the calculator has one. */
export function withBraille(
  props: BrailleWrapperProps,
  field: LMRElement | LMRView,
): LMRElement | LMRView {
  const { braille } = optionalViews;
  return braille ? new braille.MathFieldBrailleWrapper(props, [field]) : field;
}
