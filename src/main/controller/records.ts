/**
 * The records that the controller of a graphing calculator holds beside its items. Views compare
 * the layout and the settings panel by identity: a change replaces them.
 */
import type { GrapherState, ListState } from '#core/graphing-calc/json/state';
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { FormulaState } from '#lib/math-field';
import type { AxisLimit, KeypadFunctionsTab, KeypadLayout } from './actions';

export interface Size {
  width: number;
  height: number;
}

export interface Rect extends Size {
  left: number;
  top: number;
}

/** Where the parts of a calculator stand, in pixels from its top left corner. */
export interface MajorLayout {
  list: Rect;
  grapher: Rect;
  keypad: Rect;
}

/** Which panels are open. */
export interface LayoutModel {
  readonly keypadMinimized: boolean;
  /** Brought back when the audio trace ends. */
  readonly keypadMinimizedBeforeTrace?: boolean;
  readonly keypadLayout: KeypadLayout;
  readonly keypadFunctionsTab: KeypadFunctionsTab;
  readonly keypadFunctionsOpen: boolean;
  readonly graphSettingsOpen: boolean;
  readonly addExpressionOpen: boolean;
  readonly expressionsVisible: boolean;
  readonly inEditListMode: boolean;
  readonly isFileDraggedOver: boolean;
  /** When the list was last hidden, in milliseconds of the wall clock. */
  readonly expressionsHiddenTime?: number;
}

/** What the graph settings panel shows for the limits of the axes, as LaTeX. */
export interface SettingsViewModel {
  readonly limitLatex: {
    readonly xmin: string;
    readonly xmax: string;
    readonly xstep: string;
    readonly ymin: string;
    readonly ymax: string;
    readonly ystep: string;
  };
  /** Those that the user typed since the panel was opened; the others are rounded. */
  readonly typedLimits?: readonly AxisLimit[];
}

/** What the owner hears of a dispatch. */
export interface EnqueuedEvents {
  /** An undo step was made, applied or loaded. */
  change: boolean;
  graphReset: boolean;
  clearUnsavedChanges: boolean;
  openDrawer: boolean;
  showHotkeysModal: boolean;
  userMovedPoint: boolean;
  userClickedObject: boolean;
  userEditedLabel: boolean;
}

/** A click or a step that waits until the engine has answered the one before. */
export interface QueuedClick {
  /** When it was queued, in milliseconds since the page was opened. */
  time: number;
  id: string;
  type: 'clickable-object' | 'simulation-step' | 'simulation-tick';
}

export interface ClickableObjectQueueInfo {
  /** The oldest first. */
  queuedItems: QueuedClick[];
  /** How many dispatches the engine has not yet answered of those that applied rules. */
  lockoutCounter: number;
  /** The running dispatch applied rules or loaded a state. */
  didDispatchTripLockout: boolean;
}

/** The whole calculator at one step of the undo history. */
export interface UndoRedoState {
  randomSeed: string;
  layoutModel: LayoutModel;
  settingsViewModel: SettingsViewModel;
  graph: GrapherState;
  expressions: ListState;
  /** The step loaded a graph, so every item is made anew when undo or redo crosses it. */
  wasCompleteSetState: boolean;
}

export interface ChangeOfHost {
  time: number;
  isLive?: boolean;
  /** What the user changed in the step that the host may add to. */
  byUser?: readonly (string | symbol)[];
}

export interface UndoEntry {
  state: UndoRedoState;
  /** The items without what the engine and animations write, to tell steps apart. */
  items: readonly { id: string }[];
  /** Where the user was before the step and after it. */
  focus: { undo?: FocusLocation; redo?: FocusLocation };
  /** What was in the field with the focus then. As a function it stays out of crash reports, which it would swell. */
  getFormulas: () => readonly FormulaState[];
  /** The ids of all sliders and simulations that played already. */
  playing: readonly string[];
  /** The action and the field that had the focus: the same for all that is typed in one go, or that a host does. */
  typedInto?: string;
  /** From before the step. */
  hadUnsavedChanges: boolean;
  /** What the one who loaded a graph does whenever undo or redo crosses the step. */
  onCross?: () => void;
}
