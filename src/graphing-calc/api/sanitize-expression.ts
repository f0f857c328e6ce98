/**
 * The records in which a host page and the calculator speak about items.
 *
 * What a host gets wrong is said on the console and left out; nothing is thrown.
 */
import type { ExpressionState } from '#core/graphing-calc/json/expression';
import { type ItemState, isItemType } from '#core/graphing-calc/json/state';
import deepCopy from '#core/lib/deepCopy';
import { DragMode } from '#core/lib/dragmode';
import { isRecord } from '#core/lib/is-record';
import numberToLatex, { numberToDecimalString } from '#core/lib/number-to-latex';
import withoutUndefined from '#core/lib/without-undefined';
import { LabelOrientation } from '#core/types/label-orientations';
import { LabelSize } from '#core/types/label-sizes';
import { LineStyle, PointStyle } from '#core/types/styles';
import { canBeHidden } from '#graphing-calc/models/list';
import { warn } from '#lib/console';
import { withCommands } from '#lib/math-field';

/**
 * Apart from LabelSize, the values in these objects are the ones that validation compares a host's
 * choice with.
 */
export {
  DragMode as SanitizedDragMode,
  LabelOrientation as SanitizedLabelOrientation,
  LabelSize as SanitizedLabelSize,
  LineStyle as SanitizedLineStyle,
  PointStyle as SanitizedPointStyle,
};

/** How older hosts say what a table column draws. */
export const SanitizedColumnMode = {
  POINTS: 'POINTS',
  LINES: 'LINES',
  POINTS_AND_LINES: 'POINTS_AND_LINES',
} as const;

/**
 * Values stay unknown until a converter or a check below has dealt with them.
 */
type Fields = Record<string, unknown>;

/**
 * Asked only when a record or a column brings no id of its own.
 */
interface IdSource {
  generateId(): string;
}

// From the host

/** The fields to set on the item of that id, or on a new one; undefined for what is no item. */
export function validateItem(
  record: object,
  existingType: string | undefined,
  idSource: IdSource,
): Partial<ItemState> | undefined {
  // From here on, a name that is in the record was given with a value, null included. Without this
  // step, a lineStyle of undefined would be reported as invalid.
  const given: Fields = withoutUndefined(record as Fields);
  const { type = 'expression' } = given;
  // A mismatch refuses the whole record, so none of its fields are taken.
  if (existingType && given.type !== undefined && type !== existingType) {
    warn(`Cannot change type of expression from '${existingType}' to '${show(type)}'.`);
    return undefined;
  }
  if (type === 'expression') return validateExpression(given, idSource);
  if (type === 'table') return validateTable(given, idSource);
  // Of these items a host can set nothing but hidden; other fields are dropped without a word.
  if (isItemType(type) && canBeHidden(type)) {
    const item = { type, id: takeId(given, idSource) };
    copyFields(given, item, ['hidden'], Boolean);
    return item;
  }
  warn(
    existingType
      ? `Cannot modify expressions of type: '${existingType}' through the API.`
      : `Invalid expression type: '${show(type)}'.`,
  );
  return undefined;
}

function validateExpression(given: Fields, idSource: IdSource): Partial<ItemState> {
  const item: Fields = { type: 'expression', id: takeId(given, idSource) };
  // Comes first: what is shown gets its points and lines back, unless the host wants none.
  copyFields(given, item, ['hidden', 'secret'], Boolean);
  copyFields(given, item, ['latex'], toLatex);
  copyFields(given, item, ['color'], toText);
  copyFields(given, item, ['points', 'lines'], Boolean);
  // Must come before the two choices below, which overwrite what it sets. A style of 'OPEN' with a
  // pointStyle of 'CROSS' ends as 'CROSS', while an invalid pointStyle leaves 'OPEN' in place.
  if ('style' in given) splitStyle(given.style, item);
  copyChoice(given, item, 'pointStyle', PointStyle);
  copyChoice(given, item, 'lineStyle', LineStyle);
  // Anything but a record is passed over without a warning.
  if (isRecord(given.sliderBounds)) {
    const { min, max } = toBounds(given.sliderBounds);
    const step = numberToLatex(given.sliderBounds.step);
    // A limit binds exactly when it was given as something that converts to text. With { min: 0 },
    // min is '0' and hard, while max is '' and not hard.
    item.slider = { min, max, step, hardMin: min !== '', hardMax: max !== '' };
  }
  copyParametricDomain(given, item);
  if (isRecord(given.polarDomain)) item.polarDomain = toBounds(given.polarDomain);
  copyChoice(given, item, 'dragMode', DragMode);
  copyFields(given, item, ['label'], toText);
  copyFields(given, item, ['showLabel'], Boolean);
  // Any string will do here, without a look at the known sizes; a number such as 1.5 is reported
  // and left out.
  if (typeof given.labelSize === 'string') item.labelSize = given.labelSize;
  else if ('labelSize' in given) warn(`Invalid labelSize: ${show(given.labelSize)}`);
  if (isOneOf(LabelOrientation, given.labelOrientation)) {
    item.labelOrientation = given.labelOrientation;
  } else if ('labelOrientation' in given) {
    warn(`Invalid labelOrientation: ${show(given.labelOrientation)}`);
  }
  copyFields(given, item, ['fill'], Boolean);
  copyFields(given, item, ['fillOpacity'], toText);
  return item;
}

/**
 * The deprecation is reported even when the value is good. Point styles are tried first, so a name
 * found in both sets would count as a point style.
 */
function splitStyle(style: unknown, item: Fields) {
  warn(
    "As of API v1.1 the 'style' property is deprecated and has been split into 'pointStyle' and 'lineStyle'.",
  );
  if (isOneOf(PointStyle, style)) item.pointStyle = style;
  else if (isOneOf(LineStyle, style)) item.lineStyle = style;
  else warn(`Invalid style: '${show(style)}'.`);
}

function copyParametricDomain(given: Fields, item: Fields) {
  if (isRecord(given.parametricDomain)) {
    item.parametricDomain = toBounds(given.parametricDomain);
    // The mere presence of the old field brings the warning, even if it is null.
    if (!('domain' in given)) return;
    warn(
      "Both 'parametricDomain' and the deprecated 'domain' property were specified. Using 'parametricDomain'.",
    );
  } else if (isRecord(given.domain)) {
    // The old field is stored under the new name, so items never receive a domain field from here.
    item.parametricDomain = toBounds(given.domain);
    warn(
      "The 'domain' property is deprecated.Use 'parametricDomain' to specify the domain for parametric functions",
    );
  }
}

function validateTable(given: Fields, idSource: IdSource): Partial<ItemState> {
  const table: Fields = { type: 'table', id: takeId(given, idSource) };
  // Without an array the table has no columns field at all, rather than an empty list.
  if (Array.isArray(given.columns)) {
    // Entries that are no records go before the mapping, so they use up no ids. Each column loses
    // its undefined fields for the same reason as the record itself: presence is what the copying
    // goes by.
    table.columns = given.columns
      .filter(isRecord)
      .map((column) => validateColumn(withoutUndefined(column), idSource));
  }
  return table;
}

function validateColumn(given: Fields, idSource: IdSource): Fields {
  const column: Fields = { id: takeId(given, idSource) };
  copyFields(given, column, ['latex'], toLatex);
  copyFields(given, column, ['color'], toText);
  copyFields(given, column, ['hidden', 'points', 'lines'], Boolean);
  copyChoice(given, column, 'pointStyle', PointStyle);
  copyChoice(given, column, 'lineStyle', LineStyle);
  // Empty cells are kept as '' so that later values stay in their rows: [1, null, 2] becomes ['1',
  // '', '2'].
  if (Array.isArray(given.values)) column.values = given.values.map(toLatex);
  // Comes after points and lines were copied and overwrites both, so columnMode 'POINTS' with
  // lines: true ends with lines false.
  if ('columnMode' in given) splitColumnMode(given, column);
  copyChoice(given, column, 'dragMode', DragMode);
  // Columns do not keep AUTO, unlike expressions, which store it as given.
  if (column.dragMode === DragMode.AUTO) column.dragMode = DragMode.NONE;
  return column;
}

/**
 * Reads dragMode from what the host gave, because the column receives its own only after this
 * call.
 */
function splitColumnMode({ columnMode, dragMode }: Fields, column: Fields) {
  warn(
    "As of API v1.1 the 'columnMode' property is deprecated and has been split into individual 'points' and 'lines' properties.",
  );
  // Everything but LINES draws points, so an unknown mode ends as points without lines. The
  // warning about it follows at the end.
  column.points = columnMode !== SanitizedColumnMode.LINES;
  column.lines =
    columnMode === SanitizedColumnMode.LINES || columnMode === SanitizedColumnMode.POINTS_AND_LINES;
  // Only LINES gets this far with points off. With a dragMode of 'X' points are turned on again;
  // with 'NONE', or none given, the column keeps lines alone.
  if (!column.points && dragMode !== undefined && dragMode !== DragMode.NONE) {
    warn(
      "A 'lines' value of true and 'points' value of false is only compatible with a dragMode of 'NONE'. Proceeding by setting 'points' to true.",
    );
    column.points = true;
  }
  if (!isOneOf(SanitizedColumnMode, columnMode)) {
    warn(`Invalid columnMode: '${show(columnMode)}'.`);
  }
}

/** An id of the host, or a new one. */
function takeId({ id }: Fields, idSource: IdSource): string {
  // Only undefined and null call for a new id; an id of 0 is kept as '0'.
  return id === undefined || id === null ? idSource.generateId() : show(id);
}

/** Takes over those of the fields that the host gave, whatever their values are. */
function copyFields(
  given: Fields,
  item: Fields,
  names: readonly string[],
  convert: (value: unknown) => unknown,
) {
  // A null counts as given and is converted: Boolean makes it false, toText makes it ''.
  for (const name of names) if (name in given) item[name] = convert(given[name]);
}

/**
 * A wrong value leaves the item's field as it was, so a value set by an earlier step survives. A
 * field that was not given is passed over silently.
 */
function copyChoice(given: Fields, item: Fields, name: string, choices: object) {
  const value = given[name];
  if (isOneOf(choices, value)) item[name] = value;
  else if (name in given) warn(`Invalid ${name}: '${show(value)}'.`);
}

function isOneOf(choices: object, value: unknown): boolean {
  // Compares with the values, not the keys, so inherited names never match.
  return Object.values(choices).includes(value);
}

/**
 * An end that is missing becomes '', so both ends are there in each result.
 */
function toBounds({ min, max }: Fields) {
  return { min: numberToLatex(min), max: numberToLatex(max) };
}

function toText(value: unknown): string {
  if (value === undefined || value === null) return '';
  // Joined to a text directly, 1e-7 would read '1e-7', which means something else in a formula;
  // here it becomes '0.0000001'.
  return typeof value === 'number' ? numberToDecimalString(value) : show(value);
}

/** Hosts take their formulas from texts that write "−" and "≤". */
export function toLatex(value: unknown): string {
  return withCommands(toText(value));
}

/** Any value as it is joined to a text; a record may lack what it takes to be joined. */
export function show(value: unknown): string {
  // Elements go through toText, which calls back here for nested arrays: [1, null, [2, 3]] gives
  // '1,,2,3'.
  if (Array.isArray(value)) return value.map(toText).join(',');
  // The fixed text spares records the conversion by String, which throws for an object without a
  // prototype.
  return isRecord(value) ? '[object Object]' : String(value);
}

// To the host

const columnFields = [
  ...['id', 'latex', 'color', 'hidden', 'pointStyle', 'lineStyle', 'points', 'lines'],
  ...['dragMode', 'values'],
];
/**
 * A state field that is not named here does not reach the host. The slider is missing because it
 * is told in another shape, as sliderBounds.
 */
const expressionFields = [
  ...['id', 'type', 'latex', 'color', 'lineStyle', 'pointStyle', 'fillOpacity', 'points'],
  ...['lines', 'fill', 'hidden', 'secret', 'dragMode', 'label', 'showLabel', 'labelSize'],
  ...['labelOrientation', 'interactiveLabel', 'parametricDomain', 'polarDomain', 'domain'],
];

/** What the host learns of an item. The state has all its fields. */
export function sanitizeItem(item: ItemState): object {
  if (item.type === 'expression') {
    // States name the nearest of five beside it.
    const { extendedLabelOrientation: labelOrientation } = item as Fields;
    // The order counts: the extended orientation is spread after the picked fields and so replaces
    // the plain labelOrientation.
    return {
      ...pick(item, expressionFields),
      ...(labelOrientation ? { labelOrientation } : {}),
      ...getSliderBounds(item),
    };
  }
  if (item.type !== 'table') return pick(item, ['id', 'type', 'hidden', 'secret']);
  // A table without columns is told with an empty list.
  const columns = (item.columns ?? []).map((column) => pick(column, columnFields));
  return { id: item.id, type: item.type, columns };
}

/** Only the limits that bind the value are told. */
function getSliderBounds({ slider = {} }: ExpressionState): object {
  const { min, max, step, hardMin, hardMax } = slider;
  // Spreading false, undefined or '' adds nothing, so an unbound limit or an empty step leaves no
  // key. With min '-10' not hard and max '5' hard, only max remains.
  const bounds = { ...(hardMin && { min }), ...(hardMax && { max }), ...(step && { step }) };
  return Object.keys(bounds).length > 0 ? { sliderBounds: bounds } : {};
}

/** A copy of those of the fields that the record has. */
function pick(record: object, names: readonly string[]): Fields {
  // Fields that the record lacks stay absent instead of appearing as undefined.
  const own = names.filter((name) => Object.hasOwn(record, name));
  // The copy is deep, so a host can change a domain or a list of values that it was told without
  // touching the state.
  return deepCopy(Object.fromEntries(own.map((name) => [name, (record as Fields)[name]])));
}
