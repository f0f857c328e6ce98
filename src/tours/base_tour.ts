/**
 * What every guided tour is written with.
 *
 * A tour keeps no script of what the user did. Whenever it is asked, it looks for items of the list
 * that already satisfy a step, and answers with the first step that is still open.
 */
import $ from 'jquery';
import type { GraphSketch } from '#graphing/graphsketch';
import { getDisplayState, type ItemModel } from '#graphing-calc/models/abstract-item';
import type { MessageVars } from '#lib/fluent-bundle-sequence';
import type CalcEmbed from '#main/calc_embed';
import type GraphingController from '#main/controller';
import { FOCUSED_OR_EMPTY_EXP, type Predicate } from '#predicates/common';
import { rememberSelection, select } from './selection';
import type { Tour, TourStep } from './tour_manager';

/** All of a list must hold. */
type Predicates = Predicate | readonly Predicate[];
/** Ids of items that are taken; absent ones count for nothing. */
type Excluded = readonly (string | null | undefined)[];

export abstract class BaseTour implements Tour {
  readonly Calc: CalcEmbed;
  readonly controller: GraphingController;
  /** The kind of item that the tour is about. */
  protected readonly subject?: Predicate;
  /** The tour also has steps in the mode in which rows are deleted and turned into tables. */
  protected readonly usesEditListMode: boolean = false;

  constructor(calculator: CalcEmbed) {
    this.Calc = calculator;
    this.controller = calculator.controller;
  }

  /** The first step that is still open. It stands to the right of its target unless it says otherwise. */
  protected abstract findStep(): TourStep | undefined;

  update(): TourStep | undefined {
    const step =
      this.requireResourcesNotOpen() ??
      this.requireExpressionsVisible() ??
      (this.usesEditListMode ? undefined : this.requireNotEditListMode()) ??
      this.findStep();
    return step && { position: 'e', ...(this._requireListBar(step) ?? step) };
  }

  /** Whether the user already has the kind of item that the tour is about. */
  shouldPopup(): boolean {
    return this.subject !== undefined && this.getMatchingExpId(this.subject) !== null;
  }

  s(id: string, vars?: MessageVars): string {
    return this.controller.s(id, vars);
  }

  /** A text of the tours, which may hold markup. So may the variables, but no text of the user. */
  label(id: string, vars?: MessageVars): string {
    return this.s(`graphing-tours-label-${id}`, vars);
  }

  // The state of the calculator

  expressionsVisible(): boolean {
    return this.controller.isListVisible();
  }

  /** The drawer of saved graphs covers the calculator. */
  resourcesOpen(): boolean {
    return document.body.classList.contains('resources-open');
  }

  editListMode(): boolean {
    return this.controller.isInEditListMode();
  }

  expressionCount(): number {
    return this.controller.getItemCount();
  }

  getExpSketch(item: ItemModel): GraphSketch | undefined {
    const sketch = this.Calc.grapher.graphSketches.get(item.id);
    return sketch?.visible ? sketch : undefined;
  }

  getModelById(id: string): ItemModel | undefined {
    return this.controller.getItemModel(id);
  }

  getSelectorById(id: string): JQuery | undefined {
    const row = this.controller.getItemSelectorById(id);
    return row && rememberSelection(row, `.lmr-expressionitem[expr-id="${id}"]`);
  }

  expList(): JQuery {
    return select('.lmr-exppanel', $(this.Calc.rootElt));
  }

  // The search for items

  expMatches(item: ItemModel | undefined, predicates: Predicates): boolean {
    if (!item) return false;
    const sketch = this.getExpSketch(item);
    return [predicates].flat().every((predicate) => predicate(item, sketch));
  }

  /** The selected item if it matches, else the first one that the list shows, scrolled away or not. */
  getMatchingExpId(predicates: Predicates, excluded: Excluded = []): string | null {
    const candidates = this.controller
      .getAllItemModels()
      .filter((item) => getDisplayState(item) !== 'none' && !excluded.includes(item.id));
    const selected = this.controller.getSelectedItem();
    if (selected && candidates.includes(selected) && this.expMatches(selected, predicates)) {
      return selected.id;
    }
    return candidates.find((item) => this.expMatches(item, predicates))?.id ?? null;
  }

  getMatchingExpSelector(predicates: Predicates, excluded?: Excluded): JQuery | null {
    const id = this.getMatchingExpId(predicates, excluded);
    return id === null ? null : (this.getSelectorById(id) ?? null);
  }

  getMatchingExpModel(predicates: Predicates, excluded?: Excluded): ItemModel | null {
    const id = this.getMatchingExpId(predicates, excluded);
    return id === null ? null : (this.getModelById(id) ?? null);
  }

  /** Where the user can type something new. */
  getAvailableExp(excluded?: Excluded): JQuery | string {
    return this.getMatchingExpSelector(FOCUSED_OR_EMPTY_EXP, excluded) ?? '.lmr-new-math-div';
  }

  // Steps that bring the list back into view

  requireResourcesNotOpen(): TourStep | undefined {
    if (!this.resourcesOpen()) return undefined;
    return {
      content: this.label('require-resources-not-open'),
      sel: '.lmr-action-opendrawer',
      delayBeforeEnter: 400,
      delayBeforeExit: 400,
    };
  }

  requireExpressionsVisible(): TourStep | undefined {
    if (this.expressionsVisible()) return undefined;
    return {
      content: this.label('require-expressions-visible'),
      sel: '.lmr-show-expressions-tab',
      delayBeforeEnter: 400,
      delayBeforeExit: 400,
    };
  }

  requireNotEditListMode(): TourStep | undefined {
    if (!this.editListMode()) return undefined;
    return {
      position: 's',
      content: this.label('require-not-edit-list-mode'),
      sel: '.lmr-action-toggle-edit',
    };
  }

  /** In a low window the keypad takes the place of the bar above the list. */
  private _requireListBar({ sel }: TourStep): TourStep | undefined {
    const isInBar = sel === '.lmr-add-expression-btn' || sel === '.lmr-action-toggle-edit';
    if (!isInBar || this.controller.hasRoomForListBar()) return undefined;
    return {
      content: this.s('graphing-calculator-label-hide-keypad'),
      sel: '.lmr-minimize-keypad',
      delayBeforeExit: 300,
    };
  }
}
