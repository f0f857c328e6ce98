/**
 * Every action that changes a graphing calculator. Views and the public interface send them; the
 * controller alone handles them.
 *
 * `Payloads` names what travels with each type. Every number that a user types travels as LaTeX
 * text. `id` is the id of an item.
 */
import type {
  ClickableInfo,
  EditableLabelMode,
  VizProps,
} from '#core/graphing-calc/json/expression';
import type { GraphSettingsState } from '#core/graphing-calc/json/graph-settings';
import type {
  GraphState,
  ItemState,
  ItemType,
  ViewportState,
} from '#core/graphing-calc/json/state';
import type { DragMode } from '#core/lib/dragmode';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import type { BranchIntersections, SketchBranch } from '#core/math/sketch-branch';
import type { LabelOrientation } from '#core/types/label-orientations';
import type { SliderLoopMode } from '#core/types/slider-loop-modes';
import type { LineStyle, PointStyle } from '#core/types/styles';
import type { DraggedPoint } from '#graphing/graphsketch';
import type { Projection } from '#graphing/projection';
import type { KeyboardAdjustment } from '#graphing-calc/models/expression/slider';
import type { FocusLocation, FocusPlace, TableCell } from '#graphing-calc/models/focus';
import type { HelperExpressionState } from '#graphing-calc/models/helper-expression';
import type { ItemMenu } from '#graphing-calc/models/list';
import type { UploadedPicture } from '#graphing-calc/models/model-controller';
import type { BrailleMode } from '#lib/vesko-helpers';

/** How a loaded state replaces the present one. */
export interface SetStateOptions {
  /** Shows the list even if it was hidden. */
  forceExpressionsOpen?: boolean;
  /** The loaded state counts as changed and not yet saved. */
  forceUnsavedChanges?: boolean;
  /** Keeps the undo history, so that undo brings the present state back. */
  allowUndo?: boolean;
  /** Brings colours to the closest ones of the calculator's palette. */
  remapColors?: boolean;
  /** It is the graph that is open: picture uploads and the host's helper expressions go on. */
  isReload?: boolean;
  /** Runs whenever undo leads back to the replaced graph, and when redo leads to this one again. */
  onCross?: () => void;
}

/** A notice over the graph paper. */
export interface Toast {
  message: string;
  /** Milliseconds until it closes by itself, 6000 unless given; 0 keeps it. */
  hideAfter?: number;
  toastStyle?: 'error' | 'cover';
  link?: { url: string; text: string };
  /** Screen readers are not told. */
  noAria?: boolean;
  /** Tells of a picture that failed: the end of the other uploads leaves it on the screen. */
  outlivesUploads?: boolean;
  undoCallback?: () => void;
  learnMoreCallback?: () => void;
  onHide?: () => void;
}

export type SliderAdjustment = KeyboardAdjustment;
/** By one stride or five. */
export type SliderStep = Exclude<SliderAdjustment, 'min' | 'max'>;

export type KeypadLayout =
  | 'mainNumbers'
  | 'letters'
  | 'capitalLetters'
  | 'noQwertyLetters'
  | 'noQwertyCapitalLetters'
  | 'audio';
export type KeypadFunctionsTab = 'trig' | 'stats' | 'dist' | 'misc';

export type AxisLimit = 'xmin' | 'xmax' | 'ymin' | 'ymax' | 'xstep' | 'ystep';

/** What the engine found out about the graphs since its last answer, by the ids of statements. */
export interface EvaluatorGraphData {
  addedGraphs: Record<string, SketchBranch[]>;
  removedGraphs: Record<string, true>;
  intersections: Record<string, BranchIntersections>;
}

/** The kinds of items that begin empty. Images come from files. */
export type NewItemType = Exclude<ItemType, 'image'>;

/** Actions that say all by their type. */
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
  | `new-${NewItemType}`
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
  | 'toast/close'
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

interface Item {
  id: string;
}

interface Column {
  tableId: string;
  columnId: string;
}

interface OnDraggedPoint {
  pointInfo: DraggedPoint;
}

interface Payloads
  extends Record<Plain, object>,
    Record<OnItem, Item>,
    Record<SetLatex, Item & { latex: string }> {
  // The keyboard in the list
  'on-special-key-pressed': { key: string };
  'navigate-table-by-key': Item & { key: string };

  // Creating, inserting and removing items
  'new-images': { files: Iterable<File> };
  'change-image': Item & { files: Iterable<File> };
  /** A list of columns, each a list of cell texts: for the focused cells, or for a new table. */
  'paste-table': { data: string[][] };
  'insert-several-expressions': { expressions: ItemState[] };
  'append-number-list': { latex: string };
  'insert-item-at-index': { index: number; state: ItemState; focus?: boolean; folderId?: string };
  'replace-item-at-index': { index: number; state: ItemState; focus?: boolean };
  'delete-item-and-animate-out': Item & { setFocusAfterDelete?: boolean };
  'finish-deleting-item-after-animation': Item & { setFocusAfterDelete?: boolean };
  /** An empty name makes a blank expression. */
  'create-sliders-for-item': Item & { variables: string[]; keepFocus?: boolean };
  'set-expression-properties-from-api': Item & { properties: object };
  'add-item-to-end-from-api': { state: ItemState };
  'add-helper-expression': { state: HelperExpressionState };

  // Dragging rows; positions are pixels from the top of the window
  'start-dragdrop': Item & { grabY: number; mouseY: number; finger?: number };
  'update-dragdrop': { mouseY: number };

  // Selection, focus, menus and the modes of the list
  'set-selected-id': Item;
  'set-selected-index': { index: number };
  /** Without a location it clears the focus. */
  'set-focus-location': { location?: FocusLocation };
  'blur-focus-location': { location?: FocusLocation };
  'move-focus-to-item': Item & { where?: FocusPlace };
  'toggle-item-settings-menu': { menu: ItemMenu };
  'set-edit-list-mode': { isEditListMode: boolean; focusExpressionList?: boolean };
  'update-expression-search-str': { str: string };
  'set-folder-collapsed': Item & { isCollapsed: boolean };

  // Properties of expressions
  'set-item-color': Item & { color: string };
  'set-item-colorlatex': Item & { colorLatex: string };
  'set-item-fill': Item & { fill: boolean };
  'set-item-fillopacity': Item & { fillOpacity: string };
  'set-item-points': Item & { points: boolean };
  'set-item-pointstyle': Item & { pointStyle: PointStyle };
  'set-item-pointsize': Item & { pointSize: string };
  'set-item-pointopacity': Item & { pointOpacity: string };
  'set-item-lines': Item & { lines: boolean };
  'set-item-linestyle': Item & { lineStyle: LineStyle };
  'set-item-linewidth': Item & { lineWidth: string };
  'set-item-lineopacity': Item & { lineOpacity: string };
  'set-item-dragmode': Item & { dragMode: DragMode };
  'set-item-label': Item & { label: string };
  'set-item-showlabel': Item & { showLabel: boolean };
  'set-item-labelSize': Item & { labelSize: string };
  'set-item-labelangle': Item & { labelAngle: string };
  'set-item-label-orientation': Item & { labelOrientation: LabelOrientation };
  'set-suppress-text-outline': Item & { suppressTextOutline: boolean };
  'set-item-interactive-label': Item & { interactiveLabel: boolean };
  'set-item-editable-label-mode': Item & { editableLabelMode: EditableLabelMode };
  'set-item-label-dropdown-open': Item & { open: boolean };
  'set-show-cdf': Item & { showCDF: boolean };
  'set-visualization-prop': Item &
    {
      [P in keyof VizProps]: { prop: P; value: VizProps[P] };
    }[keyof VizProps];

  // Any item
  'set-item-secret': Item & { isSecret: boolean };
  'set-note-text': Item & { text: string };
  'set-folder-title': Item & { title: string };

  // Tables
  'set-tablecell-latex': { tableId: string; cell: TableCell; latex: string };
  'set-tablecolumn-color': Column & { color: string };
  'set-tablecolumn-colorlatex': Column & { colorLatex: string };
  'set-tablecolumn-dragmode': Column & { dragMode: DragMode };
  'set-tablecolumn-points': Column & { bool: boolean };
  'set-tablecolumn-lines': Column & { bool: boolean };
  'set-tablecolumn-linestyle': Column & { lineStyle: LineStyle };
  'set-tablecolumn-linewidth': Column & { lineWidth: string };
  'set-tablecolumn-lineopacity': Column & { lineOpacity: string };
  'set-tablecolumn-pointsize': Column & { pointSize: string };
  'set-tablecolumn-pointopacity': Column & { pointOpacity: string };
  'set-tablecolumn-pointstyle': Column & { pointStyle: PointStyle };
  'toggle-tablecolumn-hidden': Column;

  // Images
  'set-image-math-attribute': Item & {
    attribute: 'center' | 'width' | 'height' | 'angle' | 'opacity';
    latex: string;
  };
  'set-image-name': Item & { name: string };
  'set-image-opacity': Item & { opacity: string };
  'set-image-in-foreground': Item & { foreground: boolean };
  'set-image-draggable': Item & { draggable: boolean };
  'set-hovered-image': Item & { url: string };
  'set-depressed-image': Item & { url: string };
  'image-upload-success': UploadedPicture;
  'image-upload-error': { token: string; error: unknown };

  // Clickable objects and simulations
  'set-clickableinfo-prop': Item & {
    prop: keyof ClickableInfo;
    value: ClickableInfo[keyof ClickableInfo];
  };
  'set-clickableinfo-rule-prop': Item & {
    ruleId: string;
    prop: 'assignment' | 'expression';
    value: string;
  };
  'remove-clickableinfo-rule': Item & { ruleId: string; setFocusAfterDelete?: boolean };
  'set-simulation-isplaying': Item & { isPlaying: boolean };
  'set-simulation-fps': Item & { fps: string };

  // Sliders
  'adjust-slider-by-keyboard': Item & { adjustment: SliderAdjustment };
  'adjust-slider-by-dragging-thumb': Item & { target: number };
  'set-slider-dragging': Item & { dragging: boolean };
  'set-slider-isplaying': Item & { isPlaying: boolean };
  'set-slider-loopmode': Item & { loopMode: SliderLoopMode };
  'set-slider-animationperiod': Item & { animationPeriod: number };

  // The engine, the graph paper and the clock
  'on-evaluator-changes': {
    changes: Record<string, EvaluationState>;
    timing?: { timeInWorker?: number; roundTripTime: number };
  };
  'process-graph-data': { graphData: EvaluatorGraphData };
  /** The time of the frame in milliseconds. */
  tick: { time: number };
  'start-moving-point': OnDraggedPoint;
  'on-move-point': OnDraggedPoint & {
    screenPt: { x: number; y: number };
    projection: Projection;
    /** The slider steps along x and y that an arrow key asks for; an empty text stands for none. */
    keyboardDirection?: [x: SliderStep | '', y: SliderStep | ''];
  };
  'stop-moving-point': OnDraggedPoint;
  'commit-user-requested-viewport': { viewport: ViewportState };
  'set-viewport': { viewport: ViewportState };
  'set-axis-limit-latex': { limit: AxisLimit; latex: string };
  zoom: { direction: 'in' | 'out' | 'default' | 'square' };

  // The graph as a whole and its settings
  /** The state may come as its JSON text; without one the graph becomes blank. */
  'set-state': { state?: GraphState | string; opts?: SetStateOptions };
  'set-blank': { opts?: SetStateOptions };
  'set-graph-settings': Partial<GraphSettingsState>;
  'set-projector-mode': { value: boolean };
  'set-inverted-colors': { value: boolean };
  'set-braille-mode': { mode: BrailleMode };
  'set-six-key-input': { useSixKeyInput: boolean };

  // Panels, notices and the page
  'show-expressions-list': { focusHideIcon?: boolean };
  'hide-expressions-list': { focusShowIcon?: boolean };
  'toggle-graph-settings': { focusOnOpen?: boolean };
  'toggle-add-expression': { focusOnOpen?: boolean };
  'close-graph-settings': { focusIconAfterClose?: boolean };
  'close-add-expression': { focusIconAfterClose?: boolean };
  'resize-exp-list': { expListWidth: number };
  'ui/container-resized': { size: { width: number; height: number } };
  'toast/show': { toast: Toast };

  // The keypad and the audio trace
  'keypad/type-text': { text: string };
  'keypad/press-key': { key: string };
  'keypad/custom-command': { command: string };
  'keypad/set-functions-tab': { tab: KeypadFunctionsTab };
  'keypad/set-layout': { layout: KeypadLayout };
  'keypad/set-minimized': { minimized: boolean };
  'keypad/audio-trace': { command: string };
  /** From 0 to 4. */
  'set-audio-trace-speed': { speed: number };
}

export type ActionType = keyof Payloads;
export type ActionOf<T extends ActionType> = { type: T } & Payloads[T];
export type Action = { [T in ActionType]: ActionOf<T> }[ActionType];
