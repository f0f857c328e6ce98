/** What the graph paper asks of the calculator that it belongs to. */
import type { EditableLabelMode } from '#core/graphing-calc/json/expression';
import type { ViewportState } from '#core/graphing-calc/json/state';
import type { PackedVars } from '#core/lib/worker-i18n';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { Action } from '#main/controller/actions';

interface LayoutRect {
  left: number;
  top: number;
  width: number;
  height: number;
}

export interface PaperController {
  dispatch(action: Action): void;
  /** At once when no dispatch runs, else after it. */
  runAfterDispatch(callback: () => void): void;
  s(messageId: string, variables?: PackedVars): string;

  getItemCount(): number;
  getItemModelByIndex(index: number): ItemModel | undefined;
  getItemModel(id: string): ItemModel | undefined;
  getSelectedItem(): ItemModel | undefined;
  getFirstFullyVisibleItem(): ItemModel | undefined;
  isItemSelectable(id: string): boolean;
  /** Whether the item, or its folder, is hidden from those who only look at the graph. */
  isItemSecret(id: string): boolean;
  getAllModelsWithSliders(): ExpressionModel[];
  getPlayingSliders(): ExpressionModel[];

  getFocusLocation(): FocusLocation | undefined;
  getFocusedItem(): ItemModel | undefined;
  focusGraphPaper(): void;

  isListEnabled(): boolean;
  isKeypadEnabled(): boolean;
  /** Whether the trace goes through the list from its end. */
  shouldAudioTraceReverseExpressions(): boolean;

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
