/** Reads the record of an item into the statement that is analysed, with its side formulas. */
import type { ClickableInfo, ParsableExpression } from '#core/graphing-calc/json/expression';
import type { ParsableImage } from '#core/graphing-calc/json/image';
import type { ParsableState } from '#core/graphing-calc/json/state';
import type { ParsableTable, ParsableTableColumn } from '#core/graphing-calc/json/table';
import { deepEqual } from '#core/lib/deep-equal';
import { cellToMath } from '#core/lib/number-to-latex';
import {
  type Assignment,
  Constant,
  Expression,
  Image,
  Simulation,
  Slider,
  Table,
  TableColumn,
} from '#parsenodes';
import { type ParseOptions, parse } from '#parser';
import builtinframe from '../builtinframe';
import { getFunctionSpecFromTree } from '../distribution-spec';
import { maybeRational } from '../maybe-rational';
import type { Base, MetaData } from '../parsenode/base';
import type { Cell } from '../parsenode/table';
import type { Policy } from '../policy';
import { angleInRadians, type ParsedClickableRule, styleFormulas } from './meta-data';

/** What the settings of the calculator forbid in formulas. */
export type ReadingRules = Pick<ParseOptions, 'disabledFeatures' | 'disallowFrac'>;

/**
 * Parses one formula of the item. The tags tell it from the others: the random numbers in it stay the
 * same whatever happens to other formulas and items.
 */
type Read = (latex: string, ...tags: readonly Tag[]) => Base;
type Tag = readonly [name: string, value: string | number];

type FormulaName = {
  [Name in keyof MetaData]-?: MetaData[Name] extends Base | undefined ? Name : never;
}[keyof MetaData];

/** What stays the same of the version before is taken over: what is computed from it holds. */
export function readStatement(
  state: ParsableState,
  policy: Policy,
  rules: ReadingRules,
  before?: Base,
): Base {
  const index = policy.ansEnabled() ? state.index : undefined;
  const read: Read = (latex, ...tags) => {
    const suffix = tags.map(([name, value]) => `::${name}${value}`).join('');
    return parse(latex, { ...rules, index, seedPrefix: `id${state.id}${suffix}` });
  };
  const metaData: MetaData = { extraDepNodes: [] };
  const statement = readByType(state, policy, read, metaData, before);
  const { clickableInfo } = state as { clickableInfo?: ClickableInfo };
  if (clickableInfo?.enabled) metaData.clickableRules = readRules(clickableInfo, read);
  // A copy, because the analysis of a regression notes the name of its residuals there.
  statement.userData = { ...state, index };
  statement.metaData = metaData;
  statement.computedLabels = undefined;
  return statement;
}

function readByType(
  state: ParsableState,
  policy: Policy,
  read: Read,
  metaData: MetaData,
  before: Base | undefined,
): Base {
  switch (state.type) {
    case 'table':
      return readTable(state, read, before instanceof Table ? before.columns : []);
    case 'image':
      return readImage(state, read);
    case 'simulation':
      return new Simulation(read(state.fps || '60', ['fps', state.id]) as Cell);
    default:
      return readExpression(state, policy, read, metaData, before);
  }
}

function attach(metaData: MetaData, name: FormulaName, formula: Base): void {
  metaData[name] = formula;
  metaData.extraDepNodes?.push(formula);
}

/** Basic calculators and helpers of the host page send little more than the text. */
type ExpressionRecord = Pick<ParsableExpression, 'type' | 'id' | 'latex'> &
  Partial<ParsableExpression>;

function readExpression(
  state: ExpressionRecord,
  policy: Policy,
  read: Read,
  metaData: MetaData,
  before: Base | undefined,
): Base {
  const { id, colorLatex, polarDomain, parametricDomain, vizProps, cdf } = state;
  const isKnown = before !== undefined && policy.graphingEnabled() && definesSame(before, state);
  const statement = isKnown ? before : readFormula(state.latex, policy, read);
  const add = (name: FormulaName, latex: string | undefined, tag: string) => {
    if (latex) attach(metaData, name, readNumber(latex, read, [tag, id]));
  };
  for (const { field, tag, rewrite } of styleFormulas) {
    const latex = state[field];
    add(field, latex && rewrite ? rewrite(latex) : latex, tag);
  }
  if (colorLatex) attach(metaData, 'colorLatex', read(colorLatex, ['ac', id]));
  add('polarDomainMin', polarDomain?.min, 'lm');
  add('polarDomainMax', polarDomain?.max, 'lM');
  add('parametricDomainMin', parametricDomain?.min, 'lm');
  add('parametricDomainMax', parametricDomain?.max, 'lM');
  add('vizAxisOffset', vizProps?.axisOffset, 'vo');
  add('vizBreadth', vizProps?.breadth, 'vb');

  const spec = cdf?.show ? getFunctionSpecFromTree(statement) : undefined;
  if (cdf && spec?.type === 'distribution') {
    metaData.distributionSpec = spec;
    if (cdf.min) attach(metaData, 'cdfMin', read(cdf.min, ['lm', id]));
    if (cdf.max) attach(metaData, 'cdfMax', read(cdf.max, ['lM', id]));
  }
  return statement.shouldPromoteToSlider(policy)
    ? readSlider(statement as Assignment, state, read)
    : statement;
}

/** As people end a sum on a pocket calculator and on paper, and begin it in a spreadsheet. */
const ASKING = /^=|=(\\space)*\??$/g;

/** "5+3=" asks for a value. But "x+3=" is an equation, "a=" and "f(t)=" are definitions, and more is to come. */
function readFormula(latex: string, policy: Policy, read: Read): Base {
  const sum = latex.replace(ASKING, '');
  if (sum === latex || read(`${sum}=0`).getLegalExports(policy).length > 0) return read(latex);
  const value = read(sum);
  const bound = value.getDummyDependencies();
  const hasValue = (symbol: string) =>
    !policy.assignmentForbidden(symbol) || builtinframe.has(symbol) || bound.includes(symbol);
  const isClosed = value instanceof Expression && value.getDependencies().every(hasValue);
  return isClosed || value.isError ? value : read(latex);
}

/** Whether only styles differ. What a basic calculator may read depends on its settings. */
function definesSame({ userData }: Base, { type, latex, slider }: ExpressionRecord): boolean {
  return userData?.type === type && userData.latex === latex && deepEqual(userData.slider, slider);
}

const zero = new Constant(maybeRational(0, 1));
const one = new Constant(maybeRational(1, 1));

/** Most options hold one of these two numbers. */
function readNumber(latex: string, read: Read, tag: Tag): Base {
  if (latex === '0') return zero;
  return latex === '1' ? one : read(latex, tag);
}

function readOptional(latex: string | undefined, read: Read, ...tags: Tag[]): Base | undefined {
  return latex ? read(latex, ...tags) : undefined;
}

function readSlider(assignment: Assignment, { id, slider }: ExpressionRecord, read: Read): Slider {
  const limit = (latex: string | undefined, ...tags: Tag[]) =>
    readOptional(latex, read, ...tags) as Expression | undefined;
  return new Slider(assignment, {
    sliderMin: limit(slider?.min, ['lm', id]),
    sliderMax: limit(slider?.max, ['lM', id]),
    sliderStep: limit(slider?.step, ['ls', id]),
    sliderSoftMin: limit(slider?.softMin),
    sliderSoftMax: limit(slider?.softMax),
    sliderIsPlayingOnce: slider?.isPlayingOnce ?? false,
  });
}

function readRules({ rules = [] }: Partial<ClickableInfo>, read: Read): ParsedClickableRule[] {
  return rules.map(({ id, assignment, expression }) => ({
    ruleId: id,
    assignment: readOptional(assignment, read),
    expression: readOptional(expression, read),
  }));
}

function readImage({ id, ...image }: ParsableImage, read: Read): Image {
  const part = (latex: string, tag: string) => read(latex, [tag, id]) as Cell;
  return new Image({
    center: part(image.center, 'ic'),
    radianAngle: part(angleInRadians(image.angle), 'ia'),
    width: part(image.width, 'iw'),
    height: part(image.height, 'ih'),
    opacity: part(image.opacity, 'io'),
  });
}

function readTable({ columns }: ParsableTable, read: Read, before: readonly TableColumn[]): Table {
  const length = Math.max(0, ...columns.map(({ values }) => values.length));
  return new Table(
    columns.map((column, index) => readColumn(column, index, length, read, before[index])),
  );
}

const columnFormulas = [
  ['colorLatex', 'cl'],
  ['pointSize', 'ps'],
  ['pointOpacity', 'po'],
  ['lineWidth', 'lw'],
  ['lineOpacity', 'lo'],
] as const;

/** A column whose texts stay is the same one: what is computed from its data holds. */
function readColumn(
  column: ParsableTableColumn,
  index: number,
  length: number,
  read: Read,
  before: TableColumn | undefined,
): TableColumn {
  const isKnown =
    before?.length === length &&
    before.header.userData?.latex === column.latex &&
    deepEqual(before.header.userData.values, column.values);
  const result = isKnown
    ? before
    : new TableColumn(
        read(column.latex, ['tr', 0], ['tc', index]) as Cell,
        length,
        readCells(column, index, read),
      );
  const { header } = result;
  header.userData = column;
  header.metaData = { extraDepNodes: [] };
  for (const [name, tag] of columnFormulas) {
    const latex = column[name];
    if (latex) {
      attach(header.metaData, name, read(latex, ['tr', 0], ['tc', index], [tag, index]));
    }
  }
  return result;
}

/** Blank cells at the end are left out. */
function readCells({ values }: ParsableTableColumn, index: number, read: Read): Cell[] {
  let filled = values.length;
  while (filled > 0 && isBlank(values[filled - 1])) filled--;
  return values.slice(0, filled).map((latex, row) => {
    if (isBlank(latex)) return new Constant(Number.NaN);
    // E, or an index, can belong to a name that another row defines.
    const text = latex.replace(ASKING, '');
    const math = /[_E]/.test(text) ? text : cellToMath(text);
    return read(math, ['tr', row + 1], ['tc', index]) as Cell;
  });
}

function isBlank(latex: string): boolean {
  return latex.replaceAll('\\space', '').trim() === '';
}
