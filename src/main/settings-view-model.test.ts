import { expect, test } from 'vitest';
import { makeCalculator } from './controller/test-calculator';
import { formatLatex, formatStep } from './settings-view-model';

test.for<[number: number, span: number, latex: string]>([
  [1000.12304, 0.0004, '1000.123'],
  [-10, 20, '-10'],
  [Math.PI, 20, '\\pi'],
  [(-3 * Math.PI) / 4, 20, '-\\frac{3\\pi}{4}'],
  [-2.5e9, 1e10, '-2.5\\cdot 10^{9}'],
  [2e-7, 4e-7, '2\\cdot 10^{-7}'],
  [1e10 + 100, 100, '10000000100'],
  [1000.1234, 0.0004, '1000.1234'],
  [1.00001e25, 1e20, '1.00001\\cdot 10^{25}'],
])('%f in a span of %f is written %s', ([number, span, latex]) => {
  expect(formatLatex(number, span)).toBe(latex);
});

test('an automatic step is written as nothing', () => {
  expect([formatStep(0, 20), formatStep(0.5, 20)]).toEqual(['', '0.5']);
});

function open(viewport: object) {
  const calculator = makeCalculator();
  const { controller, grapher } = calculator;
  Object.assign(grapher.viewport, viewport);
  controller.dispatch({ type: 'render' });
  controller.dispatch({ type: 'toggle-graph-settings' });
  const type = (limit: 'xmin' | 'xmax' | 'ymin' | 'xstep', latex: string) => {
    controller.dispatch({ type: 'set-axis-limit-latex', limit, latex });
    return grapher.viewport;
  };
  return { ...calculator, type };
}

test('a typed limit leaves the other one exactly where it is, however it is shown', () => {
  const { controller, type } = open({ xmin: 1000.12300004, xmax: 1000.1234 });
  expect(controller.getSettingsViewModel().limitLatex.xmin).toBe('1000.123');
  expect(type('xmax', '1000.1232')).toMatchObject({ xmin: 1000.12300004, xmax: 1000.1232 });
});

test('limits that cross wait for each other', () => {
  const { controller, type } = open({});
  expect(type('xmin', '20')).toMatchObject({ xmin: -10, xmax: 10 });
  expect(controller.getSettingsViewModel().limitLatex.xmin).toBe('20');
  expect(type('xmax', '10\\pi')).toMatchObject({ xmin: 20, xmax: 10 * Math.PI });
  expect(controller.graphSettings.lastChangedAxis).toBe('x');

  controller.dispatch({ type: 'close-graph-settings' });
  const viewport = { xmin: 3e-7, xmax: 4e-7, ymin: -5, ymax: -4 };
  controller.dispatch({ type: 'set-viewport', viewport });
  expect(controller.grapher?.getCurrentViewport()).toEqual(viewport);
});

test('a step must be a finite number that is not negative', () => {
  const { controller, type } = open({});
  const getStep = (latex: string) => {
    type('xstep', latex);
    return controller.graphSettings.xAxisStep;
  };
  expect(['\\frac{1}{2}', '-1', 'x', '\\infty', ''].map(getStep)).toEqual([0.5, 0.5, 0.5, 0.5, 0]);
});
