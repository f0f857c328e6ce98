/**
 * The controls whose focus the calculator knows: a new one is a line among the types here, and a row
 * of the table below, which tells all that is particular about it.
 */
import { type ItemType, itemTypes } from '#core/graphing-calc/json/state';
import type { ItemModel } from '../abstract-item';
import { isClickableRuleDefined } from '../clickable-rules';
import * as Expression from '../expression';
import { getItemByIndex, isOffered } from '../list';
import { kindOf } from '../list/kinds';
import type { ModelController } from '../model-controller';
import * as Table from '../table';

export type SettingsField =
  'icon' | 'projector-mode' | 'degree-mode' | 'xmin' | 'xmax' | 'xstep' | 'ymin' | 'ymax' | 'ystep';

export type NumericMenuField =
  | 'opacity'
  | 'linewidth'
  | 'lineopacity'
  | 'pointopacity'
  | 'pointsize'
  | 'labelsize'
  | 'labelangle';

export interface TableCell {
  /** Row 0 is the header. */
  row: number;
  column: number;
}

/** Which place of an item takes the focus; it matters for tables and braille only. */
export type FocusPlace = 'start' | 'end' | 'container' | ({ location: 'cell' } & TableCell);

/** Controls of an item carry its id, and one of several of the same type has a location. */
type OfItem<Location = never> = [Location] extends [never]
  ? { id: string }
  : { id: string; location: Location };

interface OwnNames {
  settings: { location: SettingsField };
  'add-item-btn': unknown;
  'edit-list-toggle': unknown;
  'hide-expression-list-btn': unknown;
  'show-expression-list-btn': unknown;
  'search-expressions': unknown;

  expression: OfItem;
  'readonly-expression': OfItem;
  'braille-output': OfItem;
  'expression-icon': OfItem;
  /** The fields for numbers carry the id of the table when the menu is that of a column. */
  'expression-menu': OfItem<'start' | 'end' | 'anywhere' | NumericMenuField>;
  'editable-label': OfItem;
  'domain-limit': OfItem<'min' | 'max'>;
  'slider-limit': OfItem<'min' | 'max' | 'step'>;
  'slider-thumb': OfItem;
  'slider-icon': OfItem;
  'slider-animation-properties-icon': OfItem;
  'cdf-limit': OfItem<'min' | 'max'>;
  'distribution-param': OfItem<string>;
  'visualization-prop': OfItem<'axisOffset' | 'breadth'>;
  'clickableinfo-rule': OfItem<{ ruleId: string; prop: 'assignment' | 'expression' }>;
  simulation: OfItem<'fps'>;
  'simulation-icon': OfItem;
  'simulation-step-icon': OfItem;
  table: OfItem<TableCell>;
  'table-container': OfItem;
  'table-icon': OfItem & { columnId: string };
  image: OfItem<'name' | 'center' | 'width' | 'angle' | 'height' | 'opacity'>;
  'image-icon': OfItem;
  'change-image-btn': OfItem;
}

/** Every kind of item has an entry in the menu of new items, and a control called like the kind. */
type Names = OwnNames &
  Record<`add-${ItemType}-btn`, unknown> &
  Record<Exclude<ItemType, keyof OwnNames>, OfItem>;

type LocationOf<Type extends keyof Names> = { type: Type } & Names[Type];
export type FocusLocation = { [Type in keyof Names]: LocationOf<Type> }[keyof Names];
export type ItemLocation = Extract<FocusLocation, { id: string }>;

/** What the controls ask of the calculator. */
export interface FocusController extends ModelController {
  focusLocation?: FocusLocation;
  getBrailleMode(): string;
  getExpressionSearchOpen(): boolean;
  getFirstFullyVisibleItem(): ItemModel | undefined;
  isAddExpressionOpen(): boolean;
  isGrapherEnabled(): boolean;
  isGraphSettingsOpen(): boolean;
  isInEditListMode(): boolean;
  isListEnabled(): boolean;
}

/** Keys that may lead to another control; the Tab key leads on, and with Shift back. */
type WayKey = 'Left' | 'Right' | 'Up' | 'Down' | 'Enter' | 'Esc' | 'TabOn' | 'TabBack';
/** The list knows what is above and below a row. */
type Target = FocusLocation | 'list' | 'nowhere';
/** Where keys lead, as long as the target is there. Else they do what they do on any page. */
type Ways = { [Key in WayKey]?: Target | false };

/** The owner is the item, or the calculator. */
type Answer<Owner, Location, Result> =
  Result | ((owner: Owner, location: Location, controller: FocusController) => Result);

interface Control<Owner, Location> {
  /** Whether it is there right now; unless given, as long as its owner is. */
  exists?: Answer<Owner, Location, boolean>;
  /** Whether the keypad on the screen types into it. Most controls take no math. */
  takesMath?: Answer<Owner, Location, boolean>;
  ways?: Answer<Owner, Location, Ways>;
  /** What the focus goes to when the control goes, unless it ends. */
  heir?: Answer<Owner, Location, FocusLocation | undefined>;
  isOutsideList?: true;
}

interface ItemControl<Kind, Location>
  extends Control<Kind extends 'any' ? ItemModel : Extract<ItemModel, { type: Kind }>, Location> {
  /** The kind of item that has the control. */
  of: Kind;
  /**
   * What the focus does to the selection. Unless given, it selects the item, and leaves the control
   * when the item is no longer selected.
   */
  selection?: 'selects' | 'clears' | 'keeps';
}

type Controls = {
  [Type in keyof Names]: Names[Type] extends OfItem
    ? { [Kind in ItemType | 'any']: ItemControl<Kind, LocationOf<Type>> }[ItemType | 'any']
    : Control<FocusController, LocationOf<Type>>;
};

const isEdited = (_owner: unknown, _location: unknown, controller: FocusController) =>
  controller.isInEditListMode();
const isNotEdited: typeof isEdited = (...given) => !isEdited(...given);
const hasThumb = (item: Expression.ExpressionModel) =>
  item.sliderExists && !Expression.hasOpenLimits(item);

const listButton = { exists: (controller: FocusController) => controller.isListEnabled() };

/** An entry of the menu of new items, which forms a ring with its button. */
const addEntry = (kind: ItemType): Control<FocusController, FocusLocation> => ({
  exists: (controller) => controller.isAddExpressionOpen() && isOffered(controller, kind),
  ways: (controller, { type }) => ({
    TabOn: type === findLastAddEntry(controller)?.type && { type: 'add-item-btn' },
  }),
});

/** What the fields below the math of a row have in common. */
const leavesRow: Ways = { Esc: 'nowhere', Enter: 'list' };

/** The first row stands behind the button that ends the editing of the list. */
const followsToggle = ({ index }: ItemModel, _: unknown, controller: FocusController): Ways => ({
  TabBack: controller.isInEditListMode() && index === 0 && { type: 'edit-list-toggle' },
});

const sliderFields = {
  min: { Right: 'max' },
  max: { Left: 'min', Right: 'step' },
  step: { Left: 'max' },
};
/** They stand in two columns. */
const imageFields = {
  center: { Right: 'width', Down: 'angle' },
  width: { Left: 'center', Right: 'angle', Up: 'opacity', Down: 'height' },
  angle: { Left: 'width', Right: 'height', Up: 'center', Down: 'opacity' },
  height: { Left: 'angle', Right: 'opacity', Up: 'width' },
  opacity: { Left: 'height', Up: 'angle', Down: 'width' },
};

/** Ways to other fields of the same type. */
function toFields(here: ItemLocation, fields: { [Key in WayKey]?: string }): Ways {
  const ways = Object.entries(fields).map(([key, location]) => [key, { ...here, location }]);
  return Object.fromEntries(ways);
}

const controlsOfKinds: Omit<Controls, keyof OwnNames> = Object.assign(
  {},
  ...itemTypes.map((kind) => ({
    [`add-${kind}-btn`]: addEntry(kind),
    [kind]: { of: kind, ways: followsToggle },
  })),
);

const controls: Controls = {
  ...controlsOfKinds,
  settings: {
    exists: (controller, { location }) => location === 'icon' || controller.isGraphSettingsOpen(),
    takesMath: (_, { location }) => location !== 'icon' && location !== 'degree-mode',
    ways: (_, { location }) => ({
      TabOn: location === 'degree-mode' && { type: 'settings', location: 'icon' },
      TabBack: location === 'icon' && { type: 'settings', location: 'degree-mode' },
    }),
    isOutsideList: true,
  },
  'add-item-btn': {
    ...listButton,
    ways: (controller) => ({ TabBack: findLastAddEntry(controller) }),
  },
  'edit-list-toggle': {
    ...listButton,
    ways(controller) {
      const first = controller.isInEditListMode() && getItemByIndex(controller.getListModel(), 0);
      return { TabOn: first && computeFocusLocationForItem(controller, first.id) };
    },
  },
  'hide-expression-list-btn': listButton,
  'show-expression-list-btn': listButton,
  'search-expressions': {
    exists: (controller) => controller.getExpressionSearchOpen(),
    takesMath: true,
  },

  expression: {
    of: 'expression',
    exists: isNotEdited,
    takesMath: true,
    ways: (item) => ({
      Esc: hasThumb(item) ? { type: 'slider-thumb', id: item.id } : 'nowhere',
    }),
  },
  'readonly-expression': { of: 'expression', exists: isEdited, ways: followsToggle },
  'braille-output': {
    of: 'expression',
    exists: (_item, _location, controller) => controller.getBrailleMode() !== 'none',
  },
  'expression-icon': { of: 'any' },
  'expression-menu': {
    of: 'any',
    selection: 'clears',
    // The fields of styles are there as long as the graph shows anything that has a style.
    exists: (item, location) =>
      !isNumericMenuField(item, location) ||
      item.type === 'table' ||
      (item.type === 'expression' && !Expression.areAllVisibilityPropsOff(item)),
    takesMath: isNumericMenuField,
    isOutsideList: true,
  },
  // The label of a point, on the graph paper.
  'editable-label': {
    of: 'expression',
    selection: 'keeps',
    exists: Expression.hasEditableLabel,
    takesMath: (item) => item.editableLabelMode === 'MATH',
    isOutsideList: true,
  },
  'domain-limit': {
    of: 'expression',
    exists: Expression.hasDomain,
    takesMath: true,
    ways: ({ id }, here) => ({
      ...leavesRow,
      ...toFields(here, here.location === 'min' ? { Right: 'max' } : { Left: 'min' }),
      Up: { type: 'expression', id },
      Down: 'list',
    }),
  },
  'slider-limit': {
    of: 'expression',
    exists: Expression.hasSlider,
    takesMath: true,
    ways(item, here, controller) {
      const { id, location } = here;
      const thumb = { type: 'slider-thumb', id } as const;
      // A slider that never turns back has no limits.
      const hasLimits = item.slider.loopMode !== 'PLAY_INDEFINITELY';
      return {
        ...(hasLimits && { ...toFields(here, sliderFields[location]), Esc: thumb, Enter: thumb }),
        Up: { type: 'expression', id },
        Down: 'list',
        TabOn: location === 'step' && !controller.isInEditListMode() && thumb,
        TabBack: location === 'min' && { type: 'readonly-expression', id },
      };
    },
  },
  'slider-thumb': {
    of: 'expression',
    exists: hasThumb,
    // The limit was typed a moment ago, and the engine has found it wrong since.
    heir: (item) => {
      const location = Expression.findWrongLimit(item);
      return location && { type: 'slider-limit', id: item.id, location };
    },
    ways: ({ id }) => ({ TabBack: { type: 'slider-limit', id, location: 'step' } }),
  },
  'slider-icon': { of: 'expression', exists: Expression.hasPlayButton },
  'slider-animation-properties-icon': { of: 'expression', exists: Expression.hasPlayButton },
  'cdf-limit': {
    of: 'expression',
    exists: Expression.shouldShowCDFFooter,
    takesMath: true,
    ways: leavesRow,
  },
  'distribution-param': {
    of: 'expression',
    exists: (item, { location }) =>
      Object.hasOwn(Expression.parseToplevelFunction(item)?.values ?? {}, location),
    takesMath: true,
  },
  'visualization-prop': {
    of: 'expression',
    exists: Expression.isVisualization,
    takesMath: true,
    ways: leavesRow,
  },
  'clickableinfo-rule': { of: 'any', exists: isRuleShown, takesMath: true, ways: leavesRow },

  simulation: { of: 'simulation', ways: followsToggle },
  'simulation-icon': { of: 'simulation' },
  'simulation-step-icon': { of: 'simulation' },

  table: {
    of: 'table',
    exists: (item, { location }) => Table.doesCellExist(item, location),
    // Also in computed cells, which keys of the keypad lead out of.
    takesMath: isNotEdited,
    ways: { Esc: 'nowhere' },
  },
  'table-container': { of: 'table', exists: isEdited, ways: followsToggle },
  'table-icon': {
    of: 'table',
    exists: (_item, _location, controller) => controller.isGrapherEnabled(),
  },

  image: {
    of: 'image',
    takesMath: (_, { location }) => location !== 'name',
    ways: (item, here, controller) =>
      here.location === 'name'
        ? followsToggle(item, here, controller)
        : { ...leavesRow, ...toFields(here, imageFields[here.location]) },
  },
  'image-icon': {
    of: 'image',
    exists: ({ loadStatus, error }) => loadStatus === 'loaded' && !error,
  },
  'change-image-btn': {
    of: 'image',
    selection: 'selects',
    exists: (item) => item.controller.getListModel().openItemMenu?.model === item,
  },
};

function isNumericMenuField(_: ItemModel, { location }: LocationOf<'expression-menu'>): boolean {
  return !['start', 'end', 'anywhere'].includes(location);
}

/** The rules of a simulation always show. */
function isRuleShown(
  item: ItemModel,
  { location: { ruleId } }: LocationOf<'clickableinfo-rule'>,
): boolean {
  if (!('clickableInfo' in item) || !isClickableRuleDefined(item, ruleId)) return false;
  if (item.type === 'expression') return Expression.isClickableObject(item);
  return item.type === 'simulation' || item.clickableInfo.enabled;
}

function findLastAddEntry(controller: FocusController): FocusLocation | undefined {
  const entries = itemTypes.map((kind) => ({ type: `add-${kind}-btn` }) as const);
  return entries.reverse().find((entry) => isThere(controller, entry));
}

/** The control that stands for the whole item. */
export function computeFocusLocationForItem(
  controller: FocusController,
  id: string,
  where?: FocusPlace,
): FocusLocation | undefined {
  const item = controller.getItemModel(id);
  if (!item) return undefined;
  const own = kindOf(item).getMainControl?.(item, controller.isInEditListMode(), where);
  return own ?? ({ type: item.type, id } as FocusLocation);
}

// What the table is asked

type AnyControl = Control<unknown, FocusLocation> &
  Partial<Pick<ItemControl<string, FocusLocation>, 'of' | 'selection'>>;

export const getControl = ({ type }: FocusLocation) => controls[type] as AnyControl;

/** The item may be gone, or be of another kind by now. */
function findOwner(controller: FocusController, location: FocusLocation) {
  if (!('id' in location)) return controller;
  const menu = controller.getListModel().openItemMenu;
  // The menu of a column covers everything but its table.
  const id = menu?.type === 'table-column' ? menu.model.table.id : location.id;
  const item = controller.getItemModel(id);
  const { of } = getControl(location);
  return of === 'any' || of === item?.type ? item : undefined;
}

function ask<Result extends boolean | Ways | FocusLocation | undefined>(
  controller: FocusController,
  location: FocusLocation,
  answer: Answer<unknown, FocusLocation, Result> | undefined,
): Result | undefined {
  const owner = findOwner(controller, location);
  if (!owner) return undefined;
  return answer instanceof Function ? answer(owner, location, controller) : answer;
}

const isThere = (controller: FocusController, location: FocusLocation): boolean =>
  ask(controller, location, getControl(location).exists ?? true) ?? false;

/** Controls come and go with items, panels and modes; one that is gone has lost the focus. */
export function isCurrentFocusLocationValid(controller: FocusController): boolean {
  const { focusLocation: location } = controller;
  if (!location) return true;
  const needsSelection = 'id' in location && !getControl(location).selection;
  const isSelected = findOwner(controller, location) === controller.getSelectedItem();
  return isThere(controller, location) && (isSelected || !needsSelection);
}

/** What takes the focus from a control that is gone. */
export function findHeir(controller: FocusController): FocusLocation | undefined {
  const { focusLocation: location } = controller;
  if (!location || isThere(controller, location)) return undefined;
  const heir = ask(controller, location, getControl(location).heir);
  return heir && isThere(controller, heir) ? heir : undefined;
}

/** Whether the keypad on the screen types into the focused control. */
export function takesMath(controller: FocusController): boolean {
  const { focusLocation: location } = controller;
  return (location && ask(controller, location, getControl(location).takesMath)) ?? false;
}

/** Where a key leads from the focused control, unless it does what it does on any page. */
export function findWay(controller: FocusController, key: string): Target | undefined {
  const { focusLocation: location } = controller;
  // These keys lead through a list that is edited, and out of that mode.
  const isOfList = controller.isInEditListMode() && /Up|Down|Enter|Esc/.test(key);
  if (!location || isOfList) return undefined;
  const target = ask(controller, location, getControl(location).ways)?.[key as WayKey];
  if (typeof target === 'object' && !isThere(controller, target)) return undefined;
  return target || undefined;
}
