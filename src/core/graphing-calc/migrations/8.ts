/** From version 7 to 8: a random seed, style numbers as texts, rules of clickable objects. */
import deepCopy from '#core/lib/deepCopy';
import { isRecord } from '#core/lib/is-record';
import { generateRandomSeed } from '#core/lib/random-seed';
import { changeColumns, has, lateStep, type Old, rewriteTexts, toText, without } from './old-state';

/** Names that the first migration cut short. */
const cutNames = new Map([
  ['\\operatorname{stdev}p', '\\operatorname{stdevp}'],
  ['\\operatorname{stddev}p', '\\operatorname{stddevp}'],
  ['\\operatorname{stdDev}P', '\\operatorname{stdDevP}'],
  ['\\operatorname{var}iance', '\\operatorname{variance}'],
]);
const styleTexts = ['lineWidth', 'lineOpacity', 'pointOpacity', 'pointSize', 'colorLatex'];

const changeItems = lateStep(7, 8, () => ({
  expression: migrateExpression,
  image: migrateImage,
  table: (item) => changeColumns(item, migrateColumn),
}));

export default function migrateState(state: Old): Old {
  // The early steps do not carry a seed on, so states that came through them get a new one here; a
  // seed that is already set is kept.
  return { ...changeItems(state), randomSeed: state.randomSeed || generateRandomSeed() };
}

function migrateExpression(item: Old): Old {
  const changed = rewriteTexts(item, ['latex'], mendNames);
  // The old style stands for a solid line of width 1 and overrides a stored lineWidth. The loop
  // below then leaves that width alone, as it fills just null and undefined.
  if (item.lineStyle === 'SINGLE_PIXEL') {
    changed.lineStyle = 'SOLID';
    changed.lineWidth = '1';
  }
  for (const field of styleTexts) changed[field] ??= '';
  // An opacity of 0.4 becomes '0.4', unless stringFillOpacity already holds a value.
  changed.fillOpacity = numberText(item.stringFillOpacity, item.fillOpacity);
  if (isRecord(item.slider) && has(item.slider, 'newLoopMode')) {
    const { newLoopMode, ...slider } = item.slider;
    // The newer field replaces loopMode and disappears under its own name.
    changed.slider = { ...slider, loopMode: newLoopMode };
  }
  if (item.residualVariable)
    changed.residualVariable = braceSubscript(toText(item.residualVariable));
  if (isRecord(item.regressionParameters)) {
    const parameters = Object.entries(item.regressionParameters);
    // The names are the keys here, so the record is rebuilt: the entry a_1 moves to a_{1} with its
    // value unchanged.
    changed.regressionParameters = Object.fromEntries(
      parameters.map(([name, value]) => [braceSubscript(name), value]),
    );
  }
  return withRules(changed);
}

function migrateImage(item: Old): Old {
  const changed = rewriteTexts(
    without(item, 'stringOpacity'),
    ['x', 'y', 'width', 'height'],
    mendNames,
  );
  // The text is read from the original item, because the copy no longer has stringOpacity.
  changed.opacity = numberText(item.stringOpacity, item.opacity);
  return withRules(changed);
}

function migrateColumn(column: Old): Old {
  // The heading has its names mended before its subscript is braced; cells are mended but keep
  // their subscripts as written.
  return {
    ...rewriteTexts(column, ['latex'], (latex) => braceSubscript(mendNames(latex))),
    ...(Array.isArray(column.values) && {
      values: column.values.map((value) => (value ? mendNames(toText(value)) : '')),
    }),
  };
}

/** The one rule that a clickable object had becomes the first of a list. */
function withRules(item: Old): Old {
  if (!isRecord(item.clickableInfo)) return item;
  // The deep copy keeps nested parts of the record from being shared with the old state.
  const { assignment, expression, ...info } = deepCopy(item.clickableInfo);
  // A list of rules that is already there wins, and the single assignment and expression are
  // dropped. If just one of the two is set, the other becomes an empty text.
  if (!info.rules && (assignment || expression)) {
    info.rules = [{ id: '1', assignment: assignment ?? '', expression: expression ?? '' }];
  }
  return { ...item, clickableInfo: info };
}

function numberText(text: unknown, number: unknown): unknown {
  // An empty text is kept, because ?? passes over just null and undefined. The number 0 becomes
  // '0', while a value that is neither text nor number gives undefined.
  return text ?? (toText(number) || undefined);
}

function mendNames(latex: string): string {
  // A whole name is left as it is, since \operatorname{stdevp} does not contain
  // \operatorname{stdev}p with its brace before the p.
  return [...cutNames].reduce((text, [cut, whole]) => text.replaceAll(cut, whole), latex);
}

function braceSubscript(name: string): string {
  const [letter, subscript, ...rest] = name.split('_');
  // Braces are added to a subscript of one character: x_1 becomes x_{1}. The names x, x_12, x_{1}
  // and a_1_2 come back unchanged.
  return subscript?.length === 1 && rest.length === 0 ? `${letter}_{${subscript}}` : name;
}
