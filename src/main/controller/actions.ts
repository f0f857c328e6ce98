/**
 * Every action that changes a graphing calculator. Views and the public interface send them; the
 * controller alone handles them.
 *
 * Every number that a user types travels as LaTeX text. `id` is the id of an item.
 */

import type {
  ClickableInfo,
  EditableLabelMode,
  VizProps,
} from '#core/graphing-calc/json/expression';
import type { GraphSettingsState } from '#core/graphing-calc/json/graph-settings';
import type { GraphState, ItemState, ViewportState } from '#core/graphing-calc/json/state';
import type { DragMode } from '#core/lib/dragmode';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { BranchIntersections, SketchBranch } from '#core/math/sketch-branch';
import type { LabelOrientation } from '#core/types/label-orientations';
import type { SliderLoopMode } from '#core/types/slider-loop-modes';
import type { LineStyle, PointStyle } from '#core/types/styles';
import type { FocusLocation, FocusPlace, TableCell } from '#graphing-calc/models/focus';

/** How a loaded state replaces the present one. */
export interface SetStateOptions {
  forceExpressionsOpen?: boolean;
  forceUnsavedChanges?: boolean;
  allowUndo?: boolean;
  remapColors?: boolean;
}

/** A notice over the graph paper. */
export interface Toast {
  message: string;
  /** Milliseconds until it closes by itself; 0 keeps it. */
  hideAfter?: number;
  toastStyle?: 'cover';
  undoCallback?: () => void;
  learnMore?: () => void;
  onHide?: () => void;
}

/** The one open menu of item options. */
export interface ItemMenu {
  type: 'expression' | 'slider' | 'image' | 'table-column';
  model: { id: string };
  /** Set when the keyboard opened the menu. */
  focusFirstOption?: boolean;
  previousFocusLocation?: FocusLocation;
}

/** How the keyboard moves a slider. */
export type SliderAdjustment = 'up' | 'down' | 'bigup' | 'bigdown' | 'min' | 'max';

export type KeypadLayout =
  | 'numbers'
  | 'letters'
  | 'capitalLetters'
  | 'noQwertyLetters'
  | 'noQwertyCapitalLetters'
  | 'audioTrace';

export interface EvaluatorGraphData {
  graphChanges: Record<string, SketchBranch[] | undefined>;
  intersectionChanges: Record<string, BranchIntersections>;
  isCompleteState?: boolean;
}

/** A dragged point of the graph paper. */
export interface MovablePointRequest {
  /** The id of the sketch: of an item or a table column. */
  id: string;
  branchIndex: number;
  pointIndex: number;
}

type Plain =
  | 'render'
  | 'undo'
  | 'redo'
  | 'clear-undoredo-history'
  | 'clear-unsaved-changes'
  | 'select-previous-expression'
  | 'select-next-expression'
  | 'upward-delete-selected-expression'
  | 'downward-delete-selected-expression'
  | 'new-expression-at-end'
  | 'new-expression'
  | 'new-text'
  | 'new-folder'
  | 'new-table'
  | 'new-simulation'
  | 'stop-dragdrop'
  | 'set-none-selected'
  | 'close-item-settings-menu'
  | 'open-expression-search'
  | 'close-expression-search'
  | 'attempt-queued-clickable-object'
  | 'reset-graph'
  | 'clear-graph'
  | 're-randomize'
  | 'open-on-web'
  | 'enter-printmode'
  | 'exit-printmode'
  | 'file-is-dragged-over'
  | 'file-is-not-dragged-over'
  | 'open-drawer'
  | 'expression-size-exceeded'
  | 'toast/undo'
  | 'toast/learn-more'
  | 'keypad/shift'
  | 'keypad/123'
  | 'keypad/abc'
  | 'keypad/audio'
  | 'keypad/functions'
  | 'grapher/drag-start'
  | 'grapher/drag-move'
  | 'grapher/drag-end';

/** Actions that need nothing but an item. */
type OnItem =
  | 'table-show-more-rows'
  | 'duplicate-expression'
  | 'remove-item-by-id'
  | 'toggle-fraction-evaluation'
  | 'toggle-logmode'
  | 'plot-residuals'
  | 'expression-zoom-fit'
  | 'toggle-item-hidden'
  | 'image-load-success'
  | 'image-load-error'
  | 'image-retry-loading'
  | 'add-clickableinfo-rule'
  | 'clickable-item-clicked'
  | 'simulation-single-step'
  | 'play-slider-from-min'
  | 'convert-image-to-draggable';

/** Actions that write a LaTeX text of an item. */
type SetLatex =
  | 'set-item-latex'
  | 'set-polar-domain-minlatex'
  | 'set-polar-domain-maxlatex'
  | 'set-parametric-domain-minlatex'
  | 'set-parametric-domain-maxlatex'
  | 'set-cdf-min'
  | 'set-cdf-max'
  | 'set-slider-minlatex'
  | 'set-slider-maxlatex'
  | 'set-slider-steplatex';

/** Actions that write one value of an item, by the name of the payload field. */
interface ItemValues {
  'set-item-color': { color: string };
  'set-item-colorlatex': { colorLatex: string };
  'set-item-fill': { fill: boolean };
  'set-item-fillopacity': { fillOpacity: string };
  'set-item-points': { points: boolean };
  'set-item-pointstyle': { pointStyle: PointStyle };
  'set-item-pointsize': { pointSize: string };
  'set-item-pointopacity': { pointOpacity: string };
  'set-item-lines': { lines: boolean };
  'set-item-linestyle': { lineStyle: LineStyle };
  'set-item-linewidth': { lineWidth: string };
  'set-item-lineopacity': { lineOpacity: string };
  'set-item-dragmode': { dragMode: DragMode };
  'set-item-label': { label: string };
  'set-item-showlabel': { showLabel: boolean };
  'set-item-labelSize': { labelSize: string };
  'set-item-labelangle': { labelAngle: string };
  'set-item-label-orientation': { labelOrientation: LabelOrientation };
  'set-suppress-text-outline': { suppressTextOutline: boolean };
  'set-item-interactive-label': { interactiveLabel: boolean };
  'set-item-editable-label-mode': { editableLabelMode: EditableLabelMode };
  'set-item-label-dropdown-open': { open: boolean };
  'set-show-cdf': { showCDF: boolean };
  'set-item-secret': { isSecret: boolean };
  'set-note-text': { text: string };
  'set-folder-title': { title: string };
  'set-folder-collapsed': { isCollapsed: boolean };
  'set-image-name': { name: string };
  'set-image-opacity': { opacity: string };
  'set-image-in-foreground': { foreground: boolean };
  'set-image-draggable': { draggable: boolean };
  'set-hovered-image': { url: string };
  'set-depressed-image': { url: string };
  'set-simulation-isplaying': { isPlaying: boolean };
  'set-simulation-fps': { fps: string };
  'set-slider-dragging': { dragging: boolean };
  'set-slider-isplaying': { isPlaying: boolean };
  'set-slider-loopmode': { loopMode: SliderLoopMode };
  'set-slider-animationperiod': { animationPeriod: number };
  'adjust-slider-by-keyboard': { adjustment: SliderAdjustment };
  'adjust-slider-by-dragging-thumb': { target: number };
}
type SetItemValue = {
  [T in keyof ItemValues]: { type: T; id: string } & ItemValues[T];
}[keyof ItemValues];

/** Actions that write one value of a table column. */
interface ColumnValues {
  'set-tablecolumn-color': { color: string };
  'set-tablecolumn-colorlatex': { colorLatex: string };
  'set-tablecolumn-dragmode': { dragMode: DragMode };
  'set-tablecolumn-points': { bool: boolean };
  'set-tablecolumn-lines': { bool: boolean };
  'set-tablecolumn-linestyle': { lineStyle: LineStyle };
  'set-tablecolumn-linewidth': { lineWidth: string };
  'set-tablecolumn-lineopacity': { lineOpacity: string };
  'set-tablecolumn-pointsize': { pointSize: string };
  'set-tablecolumn-pointopacity': { pointOpacity: string };
  'set-tablecolumn-pointstyle': { pointStyle: PointStyle };
  'toggle-tablecolumn-hidden': object;
}
type SetColumnValue = {
  [T in keyof ColumnValues]: { type: T; tableId: string; columnId: string } & ColumnValues[T];
}[keyof ColumnValues];

export type Action =
  | { type: Plain }
  | { type: OnItem; id: string }
  | { type: SetLatex; id: string; latex: string }
  | SetItemValue
  | SetColumnValue
  | { type: 'on-special-key-pressed'; key: string }
  | { type: 'navigate-table-by-key'; id: string; key: string }
  | { type: 'new-images'; files: readonly File[] }
  | { type: 'change-image'; files: readonly File[]; id: string }
  /** A list of columns, each a list of cell texts. */
  | { type: 'paste-table'; data: string[][] }
  | { type: 'insert-several-expressions'; expressions: ItemState[] }
  | { type: 'append-number-list'; latex: string }
  | {
      type: 'insert-item-at-index';
      index: number;
      state: ItemState;
      focus?: boolean;
      folderId?: string;
    }
  | { type: 'replace-item-at-index'; index: number; state: ItemState; focus?: boolean }
  | {
      type: 'delete-item-and-animate-out' | 'finish-deleting-item-after-animation';
      id: string;
      setFocusAfterDelete?: boolean;
    }
  /** An empty name makes a blank expression. */
  | { type: 'create-sliders-for-item'; id: string; variables: string[] }
  | { type: 'set-expression-properties-from-api'; id: string; properties: object }
  | { type: 'add-item-to-end-from-api'; state: ItemState }
  | { type: 'add-helper-expression'; state: { id: string; latex: string } }
  /** Positions are page coordinates in pixels. */
  | { type: 'start-dragdrop'; id: string; grabY: number; mouseY: number }
  | { type: 'update-dragdrop'; mouseY: number }
  | { type: 'set-selected-id'; id: string }
  | { type: 'set-selected-index'; index: number }
  /** Without a location it clears the focus. */
  | { type: 'set-focus-location'; location?: FocusLocation }
  | { type: 'blur-focus-location'; location: FocusLocation }
  | { type: 'move-focus-to-item'; id: string; where?: FocusPlace }
  | { type: 'toggle-item-settings-menu'; menu: ItemMenu }
  | { type: 'set-edit-list-mode'; isEditListMode: boolean; focusExpressionList?: boolean }
  | { type: 'update-expression-search-str'; str: string }
  | {
      type: 'set-visualization-prop';
      id: string;
      prop: keyof VizProps;
      value: VizProps[keyof VizProps];
    }
  | { type: 'set-tablecell-latex'; tableId: string; cell: TableCell; latex: string }
  | {
      type: 'set-image-math-attribute';
      id: string;
      attribute: 'center' | 'width' | 'height' | 'angle' | 'opacity';
      latex: string;
    }
  | {
      type: 'image-upload-success';
      token: string;
      url: string;
      width: string;
      height: string;
      name: string;
      id?: string;
    }
  | { type: 'image-upload-error'; token: string; error: unknown }
  | {
      type: 'set-clickableinfo-prop';
      id: string;
      prop: keyof ClickableInfo;
      value: ClickableInfo[keyof ClickableInfo];
    }
  | {
      type: 'set-clickableinfo-rule-prop';
      id: string;
      ruleId: string;
      prop: 'assignment' | 'expression';
      value: string;
    }
  | { type: 'remove-clickableinfo-rule'; id: string; ruleId: string }
  | {
      type: 'on-evaluator-changes';
      changes: Record<string, EvaluationState>;
      timing?: { timeInWorker: number };
    }
  | { type: 'process-graph-data'; graphData: EvaluatorGraphData }
  /** The time of the frame in milliseconds. */
  | { type: 'tick'; time: number }
  | { type: 'start-moving-point' | 'stop-moving-point'; pointInfo: unknown }
  | {
      type: 'on-move-point';
      pointInfo: unknown;
      screenPt: { x: number; y: number };
      projection: unknown;
      keyboardDirection?: string;
    }
  | { type: 'commit-user-requested-viewport' | 'set-viewport'; viewport: ViewportState }
  | {
      type: 'set-axis-limit-latex';
      limit: 'xmin' | 'xmax' | 'ymin' | 'ymax' | 'xstep' | 'ystep';
      latex: string;
    }
  | { type: 'zoom'; direction: 'in' | 'out' | 'default' | 'square' }
  | { type: 'set-state'; state: GraphState | string; opts?: SetStateOptions }
  | { type: 'set-blank'; opts?: SetStateOptions }
  | ({ type: 'set-graph-settings' } & Partial<GraphSettingsState>)
  | { type: 'set-projector-mode' | 'set-inverted-colors'; value: boolean }
  | { type: 'set-braille-mode'; mode: 'none' | 'nemeth' | 'ueb' }
  | { type: 'set-six-key-input'; useSixKeyInput: boolean }
  | { type: 'show-expressions-list'; focusHideIcon?: boolean }
  | { type: 'hide-expressions-list'; focusShowIcon?: boolean }
  | { type: 'toggle-graph-settings' | 'toggle-add-expression'; focusOnOpen?: boolean }
  | { type: 'close-graph-settings' | 'close-add-expression'; focusIconAfterClose?: boolean }
  | { type: 'resize-exp-list'; expListWidth: number }
  | { type: 'ui/container-resized'; size: { width: number; height: number } }
  | { type: 'toast/show'; toast: Toast }
  | { type: 'toast/close'; onHide?: () => void }
  | { type: 'keypad/type-text'; text: string }
  | { type: 'keypad/press-key'; key: string }
  | { type: 'keypad/custom-command'; command: string }
  | { type: 'keypad/set-functions-tab'; tab: string }
  | { type: 'keypad/set-layout'; layout: KeypadLayout }
  | { type: 'keypad/set-minimized'; minimized: boolean }
  | { type: 'keypad/audio-trace'; command: string }
  /** From 0 to 4. */
  | { type: 'set-audio-trace-speed'; speed: number };

export type ActionType = Action['type'];
export type ActionOf<T extends ActionType> = Extract<Action, { type: T }>;
