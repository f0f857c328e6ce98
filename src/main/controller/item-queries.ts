/** What views ask of the items of a calculator, and of the elements that show them. */
import $ from 'jquery';
import type { EditableLabelMode } from '#core/graphing-calc/json/expression';
import { DragMode } from '#core/lib/dragmode';
import { canDisplayAsFraction, identifierToLatex, type LabelOptions } from '#core/lib/label';
import { notify } from '#crash_reporter';
import {
  getFirstFullyVisibleItemId,
  getFirstVisibleItemId,
  getLastVisibleItemId,
} from '#expressions/measure-expressions';
import type { ItemModel } from '#graphing-calc/models/abstract-item';
import * as Expression from '#graphing-calc/models/expression';
import type { ImageModel } from '#graphing-calc/models/image';
import * as List from '#graphing-calc/models/list';
import type { SimulationModel } from '#graphing-calc/models/simulation';
import type GraphingController from '#main/controller';
import { OptionQueries } from './option-queries';
import { shouldExpressionZoomFit } from './zoom-fit';

/** Tables of this many rows, with their header, mount their rows bit by bit while they are shown. */
const ROWS_OF_TICKING_TABLE = 25;

export abstract class ItemQueries extends OptionQueries {
  getListModel = () => this.listModel;
  getItemModel = (id: string) => List.getItemById(this.listModel, id);
  getItemModelByIndex = (index: number) => List.getItemByIndex(this.listModel, index);

  private _getExpression(id: string): Expression.ExpressionModel | undefined {
    const item = this.getItemModel(id);
    return item?.type === 'expression' ? item : undefined;
  }

  getItemCount = () => List.getItemCount(this.listModel);
  getAllItemModels = () => List.getAllItemModels(this.listModel);
  /** What the list says, for those who read it as text. */
  getLines = () => List.getLines(this.listModel);
  getAllModelsWithSliders = () => List.getAllModelsWithSliders(this.listModel);
  getPlayingSliders = () => this.getAllModelsWithSliders().filter((item) => item.slider.isPlaying);

  /** The first one of the list. The answer holds until a simulation starts or stops. */
  getPlayingSimulation(): SimulationModel | undefined {
    const cache = this.cachedPlayingSimulationData;
    if (cache) {
      if (cache.id === undefined) return undefined;
      const item = this.getItemModel(cache.id);
      if (item?.type === 'simulation' && item.isPlaying) return item;
      notify(new Error('getPlayingSimulation: invalid cache'), {
        metaData: {
          cache,
          itemExists: item !== undefined,
          itemType: item?.type,
          itemPlaying: item?.type === 'simulation' && item.isPlaying,
        },
      });
    }
    const playing = this.getAllItemModels().find(
      (item): item is SimulationModel => item.type === 'simulation' && item.isPlaying,
    );
    this.cachedPlayingSimulationData = { id: playing?.id, lastTickTime: 0 };
    return playing;
  }

  invalidatePlayingSimulationCache() {
    this.cachedPlayingSimulationData = undefined;
  }

  getNumberOfItemsInFolder(folderId: string): number {
    return List.getNumberOfItemsInFolder(this.listModel, folderId);
  }

  /** The number that the next visible item would get. */
  getNextDisplayIndex = () => this.listModel.nextDisplayIndex;
  /** What the host learns about every item. */
  getExpressionAnalysis = () => this.listModel.expressionAnalysis;
  anyItemDependsOnRandomSeed = () => List.anyItemDependsOnRandomSeed(this.listModel);

  // Selection, menus and dragging

  getSelectedItem = () => List.getSelected(this.listModel);

  isItemSelected(id: string): boolean {
    const item = this.getItemModel(id);
    return item !== undefined && List.isItemSelected(item);
  }

  isItemSelectable = (id: string) => List.isItemSelectable(this.getItemModel(id));
  isItemSecret = (id: string) => List.isItemSecret(this.getItemModel(id));
  getOpenItemMenu = () => this.listModel.openItemMenu;
  getRawDragState = () => this.listModel.dragState;
  isDragDropActive = () => this.listModel.dragState !== undefined;
  getDraggedItemId = () => this.listModel.dragState?.firstItemId;
  isItemBeingDragged = (id: string) => this.getDraggedItemId() === id;

  // Values and styles

  shouldShowEvaluationForItem(id: string): boolean {
    const item = this._getExpression(id);
    return item !== undefined && Expression.shouldShowEvaluation(item);
  }

  /** A number, a list or a text; NaN for items that are no expressions. */
  getEvaluationValueForItem(id: string): unknown {
    const item = this._getExpression(id);
    return item ? Expression.getEvaluationValue(item) : Number.NaN;
  }

  canDisplayEvaluationForItemAsFraction(id: string): boolean {
    const item = this._getExpression(id);
    if (!item || !this.isDecimalToFractionEnabled() || Expression.isGraphable(item)) return false;
    const value = Expression.getEvaluationValue(item);
    return typeof value === 'number' && canDisplayAsFraction(value);
  }

  shouldEvaluationForItemDisplayAsFraction(id: string): boolean {
    const item = this._getExpression(id);
    return item !== undefined && Expression.shouldEvaluationDisplayAsFraction(item);
  }

  getEvaluationLabelOptionsForItem(id: string): LabelOptions {
    const item = this._getExpression(id);
    return item ? Expression.getEvaluationLabelOptions(item) : Expression.EvaluationLabelOptions;
  }

  /** The colour or the colours that the expression defines, else an empty text. */
  getColorById(id: string): unknown {
    const item = this._getExpression(id);
    return item ? Expression.getEvaluationValue(item) : '';
  }

  /** The expressions that name a colour or a list of colours. */
  getAllColorAssignments(): { id: string; assignmentLatex: string }[] {
    return this.getAllItemModels().flatMap((item) => {
      const assignment = item.type === 'expression' && Expression.getAssignment(item);
      if (!assignment) return [];
      const value = Expression.getEvaluationValue(item);
      const first: unknown = Array.isArray(value) ? value[0] : value;
      if (typeof first !== 'string') return [];
      return { id: item.id, assignmentLatex: identifierToLatex(assignment) };
    });
  }

  /** The ways in which the point of an expression can move. */
  getEnabledDragModesForItem(id: string): DragMode[] {
    const [x, y] = this._getExpression(id)?.formula.move_strategy ?? [];
    const canMoveX = x !== undefined && x.type !== 'none';
    const canMoveY = y !== undefined && y.type !== 'none';
    const modes: DragMode[] = [];
    if (canMoveX) modes.push(DragMode.X);
    if (canMoveY) modes.push(DragMode.Y);
    if (canMoveX && canMoveY) modes.push(DragMode.XY);
    return modes;
  }

  getItemEditableLabelMode(id: string): EditableLabelMode | undefined {
    const item = this._getExpression(id);
    return item && Expression.getEditableLabelMode(item);
  }

  /** Whether the graph of the item would be seen better in another viewport. */
  shouldExpressionZoomFit(this: GraphingController, item: ItemModel): boolean {
    return shouldExpressionZoomFit(this, item);
  }

  // Images

  areAnyImagesLoading = () => List.areAnyImagesLoading(this.listModel);
  isUploadingImages = () => this.__pendingImageUploads.size > 0;

  /** The failed image that failed least often. */
  getImageToRetry(): ImageModel | undefined {
    let least: ImageModel | undefined;
    for (const item of this.getAllItemModels()) {
      if (item.type !== 'image' || item.loadStatus !== 'failed') continue;
      if (!least || item.failures < least.failures) least = item;
    }
    return least;
  }

  // Rows and elements

  hasAnyTableThatRequiresTicks(): boolean {
    return this.getAllItemModels().some(
      (item) =>
        item.type === 'table' &&
        !item.renderShell &&
        item.rowModels.length >= ROWS_OF_TICKING_TABLE,
    );
  }

  getFirstFullyVisibleItem(this: GraphingController): ItemModel | undefined {
    const id = this.rootElt && getFirstFullyVisibleItemId(this);
    return id === undefined ? undefined : this.getItemModel(id);
  }

  findFirstVisibleItem(this: GraphingController): ItemModel | undefined {
    if (!this.rootElt) return undefined;
    const id = getFirstVisibleItemId(this, this._previousFirstVisibleId);
    this._previousFirstVisibleId = id;
    return id === undefined ? undefined : this.getItemModel(id);
  }

  findLastVisibleItem(this: GraphingController): ItemModel | undefined {
    if (!this.rootElt) return undefined;
    const id = getLastVisibleItemId(this, this._previousLastVisibleId);
    this._previousLastVisibleId = id;
    return id === undefined ? undefined : this.getItemModel(id);
  }

  /** The element of the item's row. */
  getItemRootNodeById = (id: string) => this.getItemModel(id)?.lmrView?.findRootNode();

  getItemSelectorById(id: string): JQuery | undefined {
    const node = this.getItemRootNodeById(id);
    return node && $(node);
  }

  /** Elements under the root element of the calculator. */
  find$(selector: string): JQuery {
    return this.rootElt ? $(this.rootElt).find(selector) : $();
  }

  /** The icon that opens the menu. */
  getActiveIcon(menu = this.getOpenItemMenu()): JQuery {
    const id = menu?.model.id;
    return id === undefined ? $() : this.find$(`[model-id="${$.escapeSelector(id)}"]`);
  }

  getExppanelSelectorOrThrow(): JQuery {
    const panel = this.find$('.lmr-exppanel');
    if (panel.length === 0) throw new Error('expected to find $exppanel but could not');
    return panel;
  }
}
