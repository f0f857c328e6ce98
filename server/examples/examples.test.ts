/*
 * Loads each example into the headless calculator and expects no line to be analysed as a mistake.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import HeadlessGraphingCalculator from '#api/headless';
import { exampleNames } from '#example_graphs';

test.for([...exampleNames.values()])('the example %s has no mistake in any line', async (name) => {
  const state = readFileSync(`server/examples/${name}.json`, 'utf8');
  const calculator = new HeadlessGraphingCalculator();
  calculator.setState(state);
  const { controller } = calculator;
  // The analysis is empty at first. Without waiting, the filter below would find nothing and pass.
  await vi.waitFor(() => expect(controller.getExpressionAnalysis()).not.toEqual({}), 10_000);
  const analysis = Object.entries(controller.getExpressionAnalysis());
  expect(analysis.filter(([, { isError }]) => isError)).toEqual([]);
  calculator.destroy();
});
