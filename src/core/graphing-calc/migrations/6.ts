/**
 * From version 5 to 6: unique ids, folders named by their members, a slider record, styles of
 * points and lines apart, the centre of images as a point.
 */
import deepCopy from '#core/lib/deepCopy';
import { isRecord } from '#core/lib/is-record';
import evaluateSingleExpression from '#core/math/evaluate-single-expression';
import { determineWhichLimitsAreCompatibleWithValue } from '#core/math/sliders';
import { getLargestId } from '../largest-id';
import { changeColumns, earlyStep, has, type Old, toText } from './old-state';

const sliderFields = new Map([
  ['sliderMin', 'min'],
  ['sliderMax', 'max'],
  ['sliderInterval', 'step'],
  ['sliderHardMin', 'hardMin'],
  ['sliderHardMax', 'hardMax'],
  ['sliderAnimationPeriod', 'animationPeriod'],
  ['sliderLoopMode', 'loopMode'],
  ['sliderPlayDirection', 'playDirection'],
  ['sliderIsPlaying', 'isPlaying'],
]);

export function migrateState(state: Old): Old {
  // Both lists have the same order and length. The one before renumbering is passed along because
  // memberIds refers to the old ids.
  const list = setFolderIds(state.expressions.list, renumberDuplicates(state.expressions.list));
  const degreeMode = state.graph?.degreeMode === true;
  const changeItems = earlyStep([5], 6, {
    expression: (item) => migrateExpression(item, degreeMode),
    table: (item) => changeColumns(item, migrateColumn),
    image: migrateImage,
  });
  return changeItems({ ...state, expressions: { list } });
}

/** The items with text ids; a missing one and the second of two equal ones become new numbers. */
function renumberDuplicates(list: Old[]): Old[] {
  // Ids are compared as texts, so 1 and '1' count as equal and the later item gets a new number.
  const used = new Set<string>();
  let free: number | undefined;
  return list.map((item) => {
    const id = String(item.id);
    // Without the first test, a missing id would pass as the text 'undefined'.
    if (has(item, 'id') && !used.has(id)) {
      used.add(id);
      return { ...item, id };
    }
    // The largest id is looked up at the first item that needs a number; from then on the number
    // is counted up. If it is 5, the new ids are 6, 7 and so on.
    free = 1 + (free ?? getLargestId(list));
    // The deep copy keeps two entries that are the same object from sharing nested records.
    return { ...deepCopy(item), id: String(free) };
  });
}

/** Each folder is followed by its members; the first other item ends the run. */
function setFolderIds(before: Old[], renumbered: Old[]): Old[] {
  // The open folder is carried from one item to the next, so the list has to be walked in order.
  let folder: Old | undefined;
  let members: Old = {};
  return renumbered.map((item, index) => {
    if (item.type === 'folder') {
      folder = item;
      const { memberIds, ...rest } = item;
      members = isRecord(memberIds) ? memberIds : {};
      return { ...rest, folderId: '' };
    }
    // Membership is tested with the old id, but the item receives the folder's new one. If folder
    // 1 has the members 2 and 3 and is followed by 2, 4, 3, then 2 gets folderId '1', 4 closes the
    // folder, and 3 stays outside.
    if (folder && !Object.hasOwn(members, String(before[index].id))) folder = undefined;
    return { ...item, folderId: folder ? folder.id : '' };
  });
}

function migrateExpression(item: Old, degreeMode: boolean): Old {
  const { style, ...changed } = splitSlider(item);
  // The limits can be tested just after splitSlider has gathered them into one record.
  if (isRecord(changed.slider)) changed.slider = dropBrokenLimits(changed, degreeMode);
  // An item that already has one of the separate styles keeps its old style field untouched.
  // Otherwise the single style goes to the side it fits and the other side gets its default:
  // DASHED gives POINT and DASHED, CROSS gives CROSS and SOLID.
  if (has(item, 'pointStyle') || has(item, 'lineStyle')) {
    if (style !== undefined) changed.style = style;
  } else {
    changed.pointStyle = ['POINT', 'OPEN', 'CROSS'].includes(style) ? style : 'POINT';
    changed.lineStyle = ['SOLID', 'DASHED', 'DOTTED'].includes(style) ? style : 'SOLID';
  }
  return {
    ...changed,
    fillOpacity: item.fillOpacity ?? 0.4,
    ...(item.label === false && { label: '' }),
    labelSize: item.labelSize || 'medium',
    labelOrientation: item.labelOrientation || 'default',
    verticalLabel: item.verticalLabel || false,
    interactiveLabel: item.interactiveLabel || false,
  };
}

/**
 * The fields sliderMin '-5' and sliderHardMin true become the slider { min: '-5', hardMin: true },
 * which replaces a slider record already there. Without such fields, an existing slider stays.
 */
function splitSlider(item: Old): Old {
  const fields = Object.entries(item);
  const moved = fields.filter(([key]) => sliderFields.has(key));
  if (moved.length === 0) return { ...item };
  const rest = fields.filter(([key]) => !sliderFields.has(key));
  const slider = moved.map(([key, value]) => [sliderFields.get(key), value]);
  return { ...Object.fromEntries(rest), slider: Object.fromEntries(slider) };
}

/** Older sliders could lie outside their limits; such limits go. */
function dropBrokenLimits({ latex, slider }: Old, degreeMode: boolean): Old {
  const sides = typeof latex === 'string' ? latex.split('=') : [];
  // The value is the right side of a single equals sign: a=3 gives 3. Playing sliders and other
  // forms keep their limits, as do values that are not finite.
  if (slider.isPlaying === true || sides.length !== 2) return slider;
  const evaluate = (text: unknown) => evaluateSingleExpression(toText(text), degreeMode);
  const target = evaluate(sides[1]);
  if (!Number.isFinite(target)) return slider;
  // Limits that are not hard go in as undefined. A hard limit without a text counts as -10 or 10,
  // so a=12 with hardMax and no max is tested as 12 against 10.
  const isKept = determineWhichLimitsAreCompatibleWithValue({
    target,
    hardMin: slider.hardMin ? evaluate(slider.min || '-10') : undefined,
    hardMax: slider.hardMax ? evaluate(slider.max || '10') : undefined,
    step: slider.step ? evaluate(slider.step) : undefined,
  });
  // The changes go into a copy, since the slider may still belong to the caller's state. A limit
  // leaves together with its hard flag.
  const kept = { ...slider };
  if (!isKept.min) {
    delete kept.hardMin;
    delete kept.min;
  }
  if (!isKept.max) {
    delete kept.hardMax;
    delete kept.max;
  }
  if (!isKept.step) delete kept.step;
  return kept;
}

function migrateImage({ x, y, ...image }: Old): Old {
  // A missing or empty coordinate counts as 0: x of 1 without y gives \left(1,0\right).
  return {
    ...image,
    center: `\\left(${toText(x) || '0'},${toText(y) || '0'}\\right)`,
    angle: image.angle || '0',
    foreground: Boolean(image.foreground),
  };
}

function migrateColumn({ style: _, ...column }: Old): Old {
  // The defaults stand before the spread, so styles that the column brings along win over them.
  const changed: Old = {
    pointStyle: 'POINT',
    lineStyle: 'SOLID',
    ...column,
    ...(has(column, 'id') && { id: String(column.id) }),
    ...(Array.isArray(column.values) && {
      values: column.values.map((value) => (value ? toText(value) : '')),
    }),
  };
  // A column that already has one of the two switches keeps its fields. Otherwise they come from
  // columnMode: LINES sets lines alone, POINTS_AND_LINES sets both, and a missing mode sets points
  // alone.
  if (has(column, 'points') || has(column, 'lines')) return changed;
  const { columnMode, ...rest } = changed;
  return {
    ...rest,
    points: columnMode !== 'LINES',
    lines: columnMode === 'LINES' || columnMode === 'POINTS_AND_LINES',
  };
}
