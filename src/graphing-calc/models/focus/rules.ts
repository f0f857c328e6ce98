/** Which controls exist right now, and which of them take math from the keypad on the screen. */
import type GraphingController from '#main/controller';
import type { ItemModel } from '../abstract-item';
import { isClickableRuleDefined } from '../clickable-rules';
import * as Expression from '../expression';
import type { ItemLocation, NumericMenuField } from '../focus';
import * as Table from '../table';

/**
 * Picks the members of ItemLocation with the given type, so that a helper gets the exact location
 * field of its control and not the union of them all.
 */
type LocationOf<T extends ItemLocation['type']> = Extract<ItemLocation, { type: T }>;

/** Controls come and go with items, panels and modes; one that is gone has lost the focus. */
export function isCurrentFocusLocationValid(controller: GraphingController): boolean {
  const location = controller.focusLocation;
  // No focus at all counts as valid. Controls of the calculator itself are settled here by panel
  // and mode, and what is left goes to isItemLocationValid.
  switch (location?.type) {
    case undefined:
      return true;
    case 'settings':
      // The icon stands outside the panel, so it stays valid when the settings close; a field such
      // as xmin does not.
      return location.location === 'icon' || controller.isGraphSettingsOpen();
    case 'add-item-btn':
    case 'edit-list-toggle':
    case 'hide-expression-list-btn':
    case 'show-expression-list-btn':
      return controller.isListEnabled();
    case 'add-expression-btn':
    case 'add-table-btn':
      return controller.isAddExpressionOpen();
    case 'add-folder-btn':
      // Both must hold: an open menu has no folder entry while folders are disabled.
      return controller.isAddExpressionOpen() && controller.areFoldersEnabled();
    case 'add-simulation-btn':
      return controller.isAddExpressionOpen() && controller.areSimulationsEnabled();
    case 'add-image-btn':
      return controller.isAddExpressionOpen() && controller.areImagesEnabled();
    case 'search-expressions':
      return controller.getExpressionSearchOpen();
    default:
      // The cast holds only as long as each location without an id has a case above. A new one
      // that lacks a case would be looked up as an item.
      return isItemLocationValid(controller, location as ItemLocation);
  }
}

function isItemLocationValid(controller: GraphingController, location: ItemLocation): boolean {
  const menu = controller.getOpenItemMenu();
  // The menu of a column covers everything but its table.
  const id = menu?.type === 'table-column' ? menu.model.table.id : location.id;
  // While the menu of a column is open, this is the table, whatever id the location carries. An
  // expression location of another row then meets a table and turns out invalid.
  const item = controller.getItemModel(id);
  if (!item) return false;
  // This and the next two checks come before the one for selection, because these controls may
  // have the focus while their item is not selected. The button belongs to the menu, so the open
  // menu must be that of this very image.
  if (location.type === 'change-image-btn') return item.type === 'image' && menu?.model === item;
  if (location.type === 'expression-menu') return isMenuFieldValid(item, location);
  if (location.type === 'editable-label') {
    return item.type === 'expression' && Expression.hasEditableLabel(item);
  }
  // All other controls lose the focus as soon as their item is no longer selected, even if they
  // are still drawn.
  return controller.isItemSelected(id) && isControlOfItem(controller, item, location);
}

/** The fields of styles are there as long as the graph shows anything that has a style. */
function isMenuFieldValid(item: ItemModel, { location }: LocationOf<'expression-menu'>): boolean {
  // The places start, end and anywhere exist in the menu of any item. For a numeric field such as
  // opacity, a table always passes, an expression needs something visible, and other kinds fail.
  if (!isNumericMenuField(location) || item.type === 'table') return true;
  return item.type === 'expression' && !Expression.areAllVisibilityPropsOff(item);
}

function isNumericMenuField(
  location: LocationOf<'expression-menu'>['location'],
): location is NumericMenuField {
  return location !== 'start' && location !== 'end' && location !== 'anywhere';
}

function isControlOfItem(
  controller: GraphingController,
  item: ItemModel,
  location: ItemLocation,
): boolean {
  // Ids alone do not prove the kind of an item, so each case compares item.type before it reads
  // fields of that kind.
  switch (location.type) {
    case 'expression-icon':
      return true;
    case 'text':
    case 'folder':
    case 'image':
    case 'simulation':
      return item.type === location.type;
    case 'simulation-icon':
    case 'simulation-step-icon':
      return item.type === 'simulation';
    case 'image-icon':
      return item.type === 'image' && item.loadStatus === 'loaded' && !item.error;
    case 'table':
      return item.type === 'table' && Table.doesCellExist(item, location.location);
    case 'table-container':
      return item.type === 'table' && controller.isInEditListMode();
    case 'table-icon':
      return item.type === 'table' && controller.isGrapherEnabled();
    case 'clickableinfo-rule':
      return isRuleShown(item, location.location.ruleId);
    default:
      return item.type === 'expression' && isControlOfExpression(controller, item, location);
  }
}

/** The rules of a simulation always show. */
function isRuleShown(item: ItemModel, ruleId: string): boolean {
  // The first test narrows the type for the lines below; kinds without clickableInfo have no rules
  // to look up.
  if (!('clickableInfo' in item) || !isClickableRuleDefined(item, ruleId)) return false;
  if (item.type === 'expression') return Expression.isClickableObject(item);
  return item.type === 'simulation' || item.clickableInfo.enabled;
}

function isControlOfExpression(
  controller: GraphingController,
  item: Expression.ExpressionModel,
  location: ItemLocation,
): boolean {
  switch (location.type) {
    case 'expression':
      return !controller.isInEditListMode();
    case 'readonly-expression':
      return controller.isInEditListMode();
    case 'braille-output':
      return controller.getBrailleMode() !== 'none';
    case 'domain-limit':
      return Expression.hasDomain(item);
    case 'slider-limit':
    case 'slider-thumb':
    case 'slider-icon':
    case 'slider-animation-properties-icon':
      return item.sliderExists;
    case 'cdf-limit':
      return Expression.shouldShowCDFFooter(item);
    case 'visualization-prop':
      return Expression.isVisualization(item);
    case 'distribution-param': {
      const values = Expression.parseToplevelFunction(item)?.values;
      // Own keys only, so an inherited name such as toString is not taken for a parameter.
      return values !== undefined && Object.hasOwn(values, location.location);
    }
    default:
      return false;
  }
}

/**
 * Audio tracing is decided first, as it needs no focused control. After that the type of the
 * location counts, and whether the control still exists is not checked here.
 */
export function needsFakeKeypad(controller: GraphingController): boolean {
  if (controller.inAudioTraceMode() && controller.isKeypadEnabled()) return true;
  const location = controller.focusLocation;
  if (!location || isTypingBraille(controller)) return false;
  switch (location.type) {
    case 'expression':
    case 'search-expressions':
    case 'domain-limit':
    case 'slider-limit':
    case 'cdf-limit':
    case 'distribution-param':
    case 'visualization-prop':
    case 'clickableinfo-rule':
      return true;
    case 'settings':
      return location.location !== 'icon' && location.location !== 'degree-mode';
    case 'expression-menu':
      return isNumericMenuField(location.location);
    case 'image':
      return location.location !== 'name';
    case 'editable-label':
      return controller.getItemEditableLabelMode(location.id) === 'MATH';
    case 'table':
      // Also in computed cells, which keys of the keypad lead out of.
      return !controller.isInEditListMode();
    default:
      return false;
  }
}

/** Braille is typed on a keyboard. */
function isTypingBraille(controller: GraphingController): boolean {
  // Without a braille mode the page is not asked. Otherwise the element that really has the focus
  // decides, since the recorded location does not tell braille input from math input.
  if (controller.getBrailleMode() === 'none') return false;
  return document.activeElement?.classList.contains('lmr-braille-input') ?? false;
}
