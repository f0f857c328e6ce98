/** For tests: a controller that does just what the item models rely on. */
import type { ItemState } from '#core/graphing-calc/json/state';
import { colors } from '#core/lib/color-helpers';
import type { PackedMessage } from '#core/lib/worker-i18n';
import type { EvaluationState } from '#core/math/evaluation-state-record';
import { GraphSettings } from '#main/graph_settings';
import type { ItemModel } from './abstract-item';
import type { FocusLocation } from './focus';
import * as List from './list';
import type { ModelController, PictureAction } from './model-controller';
import type { SimulationModel } from './simulation';

/**
 * Picks from the union of item models the member with this `type`, so that `get` can return the
 * precise model.
 */
type ModelOf<Type> = Extract<ItemModel, { type: Type }>;

export class TestController implements ModelController {
  settings = new GraphSettings();
  /**
   * Fields are set in order, so the list receives a controller that has its settings but not yet
   * the fields below, such as `generateId`. The items therefore wait for the constructor body.
   */
  list = List.init(this);
  actions: PictureAction[] = [];
  focus?: FocusLocation;
  search = '';
  administersSecrets = false;
  redraws = 0;
  /**
   * Generated ids count up from "100", so they stay clear of items that a test numbers below that.
   */
  private _nextId = 100;

  constructor(items: ItemState[] = []) {
    List.setListState(this.list, { list: items });
    this.update();
  }

  /** What follows every action. */
  update() {
    List.reindex(this.list);
    List.updateDrawOrder(this.list);
    // The items are told last, after both steps on the whole list.
    for (const item of List.getAllItemModels(this.list)) List.onControllerUpdateForItem(item);
  }

  /** Changes an item as one action. */
  act<Item extends ItemModel>(item: Item, change: (item: Item) => void) {
    // The change works directly on the model, with no action dispatched, so `actions` gains
    // nothing from it here.
    change(item);
    this.update();
  }

  /** The engine's answer for one item. */
  answer(id: string, formula: EvaluationState) {
    // The answer is passed as a record with one entry, keyed by the item's id.
    List.onEvaluatorFormulaUpdates(this.list, { [id]: formula });
    this.update();
  }

  get<Type extends ItemModel['type']>(type: Type, id: string): ModelOf<Type> {
    const item = this.getItemModel(id);
    // Throws for a missing item as well as for one of another type, so a test fails here rather
    // than later on a wrong model. The check also justifies the cast below.
    if (item?.type !== type) throw new Error(`There is no ${type} of id ${id}`);
    return item as ModelOf<Type>;
  }

  /**
   * Actions are recorded and not carried out: a test reads them from `actions`, and the models
   * stay as they were.
   */
  dispatch = (action: PictureAction) => void this.actions.push(action);
  /**
   * Runs the callback at once, since no dispatch is ever under way here.
   */
  runAfterDispatch = (callback: () => void) => callback();
  getListModel = () => this.list;
  getItemModel = (id: string) => List.getItemById(this.list, id);
  getSelectedItem = () => List.getSelected(this.list);
  getFocusLocation = () => this.focus;
  /**
   * Of several items dragged together, just the first one counts.
   */
  isItemBeingDragged = (id: string) => this.list.dragState?.firstItemId === id;
  getExpressionSearchStr = () => this.search;
  getPlayingSimulation = () =>
    List.getAllItemModels(this.list).find(
      (item): item is SimulationModel => item.type === 'simulation' && item.isPlaying,
    );
  invalidatePlayingSimulationCache = () => {};
  generateId = () => String(this._nextId++);
  getNextColor = () => List.getNextColor(this.list);
  getColors = () => colors;
  canAdministerSecretFolders = () => this.administersSecrets;
  areFoldersEnabled = () => true;
  areImagesEnabled = () => true;
  areNotesEnabled = () => true;
  areSimulationsEnabled = () => true;
  areDistributionsEnabled = () => true;
  isDecimalToFractionEnabled = () => true;
  isDegreeMode = () => this.settings.degreeMode;
  getGraphSettings = () => this.settings;
  getGrapher = () => ({ redrawAllLayers: () => void this.redraws++ });
  /**
   * Gives the message id itself as the text, so tests do not depend on a translation; `unpack`
   * does likewise with a message's key.
   */
  s = (messageId: string) => messageId;
  unpack = (message: PackedMessage | string) =>
    typeof message === 'string' ? message : message.key;
}
