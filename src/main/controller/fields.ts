/** What the controller of one graphing calculator holds, and the links to its other parts. */
import type { GrapherState, ParsableState } from '#core/graphing-calc/json/state';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { DragDropExpressions } from '#expressions/dragdrop_expressions';
import type { Grapher } from '#graphing/grapher';
import type { MadeSlider } from '#graphing-calc/actions/create-sliders';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import type { FocusLocation } from '#graphing-calc/models/focus';
import type { ParsableHelperExpression } from '#graphing-calc/models/helper-expression';
import type { ListModel } from '#graphing-calc/models/list';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import * as i18n from '#lib/i18n';
import StateStack from '#lib/state-stack';
import { BLANK_STATE } from '#main/blank_state';
import type { Evaluator } from '#main/evaluator';
import type { GraphSettings } from '#main/graph_settings';
import { defaultLayoutModel } from '#main/layout-model';
import { defaultSettingsViewModel } from '#main/settings-view-model';
import type { Toast } from './actions';
import type { ItemToShow } from './list-scroll';
import type {
  ChangeOfHost,
  ClickableObjectQueueInfo,
  EnqueuedEvents,
  LayoutModel,
  SettingsViewModel,
  Size,
  UndoEntry,
} from './records';

/** A statement as the evaluation engine gets it. */
export type SentStatement = ParsableState | ParsableHelperExpression;

export abstract class ControllerFields {
  listModel!: ListModel;
  layoutModel: LayoutModel;
  settingsViewModel: SettingsViewModel = defaultSettingsViewModel();
  /** The size of the calculator in pixels. */
  layoutMeasurements: Size = { width: 0, height: 0 };
  /** The width that the user dragged the list to. */
  userSpecifiedExpListWidth?: number;
  /** The keypad stays open until the press has ended that takes the focus from what it types into. */
  isKeypadHeld = false;

  focusLocation?: FocusLocation;
  /** Without a message no notice is shown. */
  toastData: Partial<Toast> = {};
  toastTimer?: ReturnType<typeof setTimeout>;
  /** Until the list has slid out of view and leaves the page. */
  hidingTimer?: ReturnType<typeof setTimeout>;
  expressionSearchOpen = false;
  expressionSearchStr?: string;
  canShowKeyboardShortcuts = false;
  inPrintMode = false;
  /** Goes into the name of every breadcrumb. */
  crashReportContext = '';

  /** What the graph paper would hold, where there is none: `getState` and undo still give it back. */
  unseenGraph: GrapherState = BLANK_STATE.graph;
  stateStack = new StateStack<UndoEntry>();
  /** What the host changed after everybody else, when last, and whether it does so again and again. */
  changedByHost = new Map<string | symbol, ChangeOfHost>();
  /** These two hold from the loading of a state to the moment when the engine is told of it. */
  isCurrentlyDoingSetState = false;
  isCurrentlyDoingRestoreState = false;
  _hasUnsavedChanges = false;

  /** Deleted items whose rows are still shown for a moment. */
  itemsFadingOut = new Set<ItemModel>();
  /** The sliders that were made for variables without a definition, by id. */
  madeSliders = new Map<string, MadeSlider>();
  __nextItemId = 0;
  __pendingImageUploads = new Set<string>();
  /** When a failed picture was last loaded again, and how often since one last worked. */
  imageRetryState = { lastAttemptTime: 0, attempts: 0 };
  imageRetryTimer?: ReturnType<typeof setTimeout>;
  clickableObjectQueueInfo: ClickableObjectQueueInfo = {
    queuedItems: [],
    lockoutCounter: 0,
    didDispatchTripLockout: false,
  };
  /** Without an id no simulation plays. */
  cachedPlayingSimulationData?: { id?: string; lastTickTime: number };
  /** What the engine has of each item. */
  lastParsableObjects: ReadonlyMap<string, SentStatement> = new Map();
  /** The id that the graph paper last highlighted. */
  __lastSelectedId?: string;

  enqueuedEvents: EnqueuedEvents = noEvents();
  _requiresTickNextFrame = false;
  /** Until the shells around it have their true height, also after the list was scrolled to it. */
  itemToShow?: ItemToShow;

  /** What the last pass over the rows in view found. */
  lastInfiniteScrollFirstDOM?: HTMLElement;
  lastInfiniteScrollLastDOM?: HTMLElement;
  hasDispatchSinceLastInfiniteScrollUpdate = false;
  placeOfListAtLastTick?: string;
  /** Where the search for the rows in view begins. */
  _previousFirstVisibleId?: string;
  _previousLastVisibleId?: string;

  evaluator?: Evaluator;
  grapher?: Grapher;
  rootElt?: HTMLElement;
  dragdrop_expressions?: DragDropExpressions;

  constructor(readonly graphSettings: GraphSettings) {
    this.layoutModel = defaultLayoutModel(graphSettings.config);
  }

  // Texts in the language of this calculator. Views pass these functions on.

  s = (messageId: string, variables?: MessageVars): string =>
    i18n.s(messageId, variables, this._getLanguage());

  raw = i18n.raw;

  hasTranslation = (messageId: string): boolean =>
    i18n.hasTranslation(messageId, this._getLanguage());

  unpack = (message: PackedMessage | string | undefined): string =>
    i18n.unpack(message, this._getLanguage());

  private _getLanguage(): string | undefined {
    return this.graphSettings.config.getProperty('language') || undefined;
  }
}

/** Hosts hear of them in this order. */
export function noEvents(): EnqueuedEvents {
  return {
    change: false,
    graphReset: false,
    clearUnsavedChanges: false,
    openDrawer: false,
    showHotkeysModal: false,
    userMovedPoint: false,
    userClickedObject: false,
    userEditedLabel: false,
  };
}
