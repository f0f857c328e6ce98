/** What the graph paper asks of the calculator that it belongs to. */
import type { EditableLabelMode } from '#core/graphing-calc/json/expression';
import type { ViewportState } from '#core/graphing-calc/json/state';
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { AudioController } from './audiograph/audio-controller';

interface LayoutRect {
  left: number;
  top: number;
  width: number;
  height: number;
}

export interface PaperController extends AudioController {
  /** Elements under the root element of the calculator. */
  find$(selector: string): JQuery;
  computeMajorLayout(): { grapher: LayoutRect };
  isTraceEnabled(): boolean;
  /** Absent for items that are no expressions. */
  getItemEditableLabelMode(id: string): EditableLabelMode | undefined;
  isFocusLocationFocused(location: FocusLocation): boolean;
  /** Whether math may only have so many characters. */
  getCapExpressionSize(): boolean;
  /** The viewport of the state that the host's reset button brings back. */
  getDefaultStateViewport(): ViewportState | undefined;
}

export interface PaperEvaluator {
  /** Calls back once the engine has answered every change made so far. */
  notifyWhenSynced(callback: () => void): void;
}
