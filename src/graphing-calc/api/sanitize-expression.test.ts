/*
 * Pins down both directions of the exchange with a host: what validateItem makes of a given
 * record, and what sanitizeItem tells of a stored item. The cases for incoming records run through
 * one helper, which silences the console and returns the item together with the warnings. Results
 * are compared whole, so a field too many or a warning out of order fails a case.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ItemState } from '#core/graphing-calc/json/state';
import { sanitizeItem, validateItem } from './sanitize-expression';

// Spying on a method that is already spied returns the same mock, so without this the warnings of
// earlier cases would show up in later ones.
afterEach(() => vi.restoreAllMocks());

/** What becomes of a record, with the warnings that it brings. New ids are 7, 8 and so on. */
function validate(record: object, existingType?: string) {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  // Counts anew for each call. An item without an id takes 7, and the first column of a table then
  // takes 8.
  let next = 7;
  const item = validateItem(record, existingType, { generateId: () => String(next++) });
  return { item, warnings: warn.mock.calls.map(([text]) => text) };
}

/**
 * Warnings are compared letter by letter, so this text and those below must change together with
 * the code that prints them.
 */
const styleIsOld =
  "As of API v1.1 the 'style' property is deprecated and has been split into 'pointStyle' and 'lineStyle'.";
const columnModeIsOld =
  "As of API v1.1 the 'columnMode' property is deprecated and has been split into individual 'points' and 'lines' properties.";
const domainIsOld =
  "The 'domain' property is deprecated.Use 'parametricDomain' to specify the domain for parametric functions";
const bothDomains =
  "Both 'parametricDomain' and the deprecated 'domain' property were specified. Using 'parametricDomain'.";
const linesNeedPoints =
  "A 'lines' value of true and 'points' value of false is only compatible with a dragMode of 'NONE'. Proceeding by setting 'points' to true.";

// A case without a third entry expects no warnings. The undefined lineStyle brings none because
// undefined fields are removed first, while a null one is reported. The unknown field x is dropped
// silently. 'toString' is refused as a style although every object inherits a member of that name.
test.for<[given: object, taken: object, warnings?: string[]]>([
  [{ latex: 'y=x' }, { id: '7', latex: 'y=x' }],
  [{ latex: 'y = −x^{2} + ½' }, { id: '7', latex: 'y = -x^{2} + \\frac{1}{2}' }],
  [
    { id: 3, latex: 5, color: null, hidden: 0, points: undefined, lineStyle: undefined, x: 1 },
    { id: '3', latex: '5', color: '', hidden: false },
  ],
  [{ style: 'DASHED' }, { id: '7', lineStyle: 'DASHED' }, [styleIsOld]],
  [
    { style: 'OPEN', lineStyle: 'DOTTED' },
    { id: '7', pointStyle: 'OPEN', lineStyle: 'DOTTED' },
    [styleIsOld],
  ],
  [
    { style: 'toString', pointStyle: 'open', lineStyle: null, dragMode: {} },
    { id: '7' },
    [
      styleIsOld,
      "Invalid style: 'toString'.",
      "Invalid pointStyle: 'open'.",
      "Invalid lineStyle: 'null'.",
      "Invalid dragMode: '[object Object]'.",
    ],
  ],
  [
    { sliderBounds: { min: 0, max: 10 } },
    { id: '7', slider: { min: '0', max: '10', step: '', hardMin: true, hardMax: true } },
  ],
  [
    { sliderBounds: { step: 2 } },
    { id: '7', slider: { min: '', max: '', step: '2', hardMin: false, hardMax: false } },
  ],
  [
    { domain: { min: 1e-7, max: 'a' } },
    { id: '7', parametricDomain: { min: '10^{-7}', max: 'a' } },
    [domainIsOld],
  ],
  [
    { domain: null, parametricDomain: { max: 1 }, polarDomain: [] },
    { id: '7', parametricDomain: { min: '', max: '1' } },
    [bothDomains],
  ],
  [{ domain: null }, { id: '7' }],
  [
    { labelSize: 1.5, labelOrientation: 'up' },
    { id: '7' },
    ['Invalid labelSize: 1.5', 'Invalid labelOrientation: up'],
  ],
])('an expression given as %o is taken as %o', ([given, taken, warnings = []]) => {
  expect(validate(given)).toEqual({ item: { type: 'expression', ...taken }, warnings });
});

// The number 1e-7 becomes '0.0000001' in a column, whereas a domain limit writes it as '10^{-7}'.
// An unknown columnMode such as 'BARS' still sets points and lines, to the same values as
// 'POINTS'.
test.for<[given: object, taken: object, warnings?: string[]]>([
  [
    { values: [1e-7, null, 'a'], dragMode: 'AUTO', pointStyle: 'CROSS', lineStyle: 'DASHED' },
    { values: ['0.0000001', '', 'a'], dragMode: 'NONE', pointStyle: 'CROSS', lineStyle: 'DASHED' },
  ],
  [{ columnMode: 'POINTS', lines: true }, { points: true, lines: false }, [columnModeIsOld]],
  [
    { columnMode: 'LINES', dragMode: 'X' },
    { points: true, lines: true, dragMode: 'X' },
    [columnModeIsOld, linesNeedPoints],
  ],
  [
    { columnMode: 'BARS' },
    { points: true, lines: false },
    [columnModeIsOld, "Invalid columnMode: 'BARS'."],
  ],
])('a table column given as %o is taken as %o', ([given, taken, warnings = []]) => {
  // The table takes its id before its columns do, hence 7 and 8. The null after the given column
  // vanishes without a warning.
  const item = { type: 'table', id: '7', columns: [{ id: '8', ...taken }] };
  expect(validate({ type: 'table', columns: [given, null] })).toEqual({ item, warnings });
});

// Three ways to be refused: a type that differs from the existing one, a type that cannot be made,
// and an item whose type matches but is closed to the host.
test.for([
  [
    { type: 'table', id: '1' },
    'expression',
    "Cannot change type of expression from 'expression' to 'table'.",
  ],
  [{ type: 'text' }, undefined, "Invalid expression type: 'text'."],
  [{ type: 'text' }, 'text', "Cannot modify expressions of type: 'text' through the API."],
] as const)('%o for an item of type %s is refused', ([record, existingType, warning]) => {
  expect(validate(record, existingType)).toEqual({ item: undefined, warnings: [warning] });
});

test('the host learns the public fields, and of a slider only the limits that bind', () => {
  const bounds = { min: '0', max: '1' };
  // Only max is marked as hard, so min -10 must stay untold, and so must the empty step.
  const slider = { min: '-10', max: '5', step: '', hardMin: false, hardMax: true };
  const state = { id: '1', type: 'expression', latex: 'a=1', parametricDomain: bounds, slider };
  // When both are there, the extended orientation is the one told.
  const label = { labelOrientation: 'above', extendedLabelOrientation: 'above_left' };
  const item = sanitizeItem({ ...state, ...label, cdf: {}, folderId: '' } as ItemState);
  expect(item).toEqual({
    ...{ id: '1', type: 'expression', latex: 'a=1', labelOrientation: 'above_left' },
    ...{ parametricDomain: bounds, sliderBounds: { max: '5' } },
  });
  // The nested object must be a copy, or a host that changes its answer would change the state
  // too.
  expect((item as typeof state).parametricDomain).not.toBe(bounds);
  // Neither folderId nor secret is told of a table, and pointSize is not told of its column.
  const table = { id: '1', type: 'table', folderId: '', secret: false } as const;
  const columns = [{ id: '2', values: ['1'], pointSize: '3' }];
  expect(sanitizeItem({ ...table, columns })).toEqual({
    ...{ id: '1', type: 'table', columns: [{ id: '2', values: ['1'] }] },
  });
});
