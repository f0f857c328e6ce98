/*
 * Uses the engine through `Mathtools` alone: a saved state goes into a calculator, its change sets
 * go into a context, and the values are read from the status changes. The second test covers how
 * the two parsers treat missing, empty and broken text.
 */
import { expect, test } from 'vitest';
import type { GraphState } from '#core/graphing-calc/json/state';
import { Mathtools } from './mathtools';

test('a saved graph evaluates without a calculator', () => {
  const state = {
    version: 8,
    randomSeed: 'seed',
    graph: { degreeMode: true },
    expressions: {
      list: [
        { type: 'expression', id: '1', latex: 'a=30' },
        { type: 'folder', id: '2', title: 'f' },
        { type: 'expression', id: '3', latex: '\\sin(a)' },
        { type: 'text', id: '4', text: 'note' },
      ],
    },
  } as unknown as GraphState;
  const calculator = Mathtools.VXCalculator(state);
  const changeSet = calculator.getChangeSet();
  // The folder and the note are no statements for the engine.
  expect(Object.keys(changeSet.statements ?? {})).toEqual(['1', '3']);
  const context = new Mathtools.context();
  // One context serves both calls, so the second shows that a new `a` also reaches statement 3,
  // which was not edited.
  const value = () =>
    context.processChangeSet(calculator.getChangeSet()).statusChanges[3].zero_values?.[0].val;
  // Depends on `degreeMode`: the sine of 30 radians would be about -0.99.
  expect(value()).toBeCloseTo(0.5, 12);
  calculator.setExpression({ type: 'expression', id: '1', latex: 'a=90' });
  expect(value()).toBeCloseTo(1, 12);
});

test('the expression parser gives every failure a place in the text', () => {
  const { parse } = Mathtools.expressionParser;
  expect(parse(undefined)).toBeUndefined();
  expect(parse('')).toMatchObject({ type: 'Err', error: { type: 'EmptyInput' } });
  expect(parse('1+')).toMatchObject({ type: 'Err', span: { input: '1+' } });
  expect(parse('\\frac{1')).toMatchObject({
    type: 'Err',
    span: { start: 0, end: 7 },
    error: { type: 'UnexpectedParseError' },
  });
  expect(Mathtools.parser.parse(null)).toEqual(Mathtools.parser.parse(''));
});
